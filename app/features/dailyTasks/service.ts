export { default as DailyStatus } from './DailyStatus.vue'
export { default as Feedback } from './Feedback.vue'
export { default as TaskHead } from './TaskHead.vue'
