export { default as DailyStatus } from './DailyStatus.vue'
export { default as Feedback } from './Feedback.vue'
export { usedOf } from './goods'
export { default as TaskHead } from './TaskHead.vue'
