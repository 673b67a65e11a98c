export { default as ApprovalFrame } from './ApprovalFrame.vue'
export { default as CreatorFooter } from './CreatorFooter.vue'
export { default as RecordHead } from './RecordHead.vue'
export { dataOf, toFiles, toProofs, useStart } from './forms'
