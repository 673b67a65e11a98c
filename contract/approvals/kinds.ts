/** What can be applied for. The name of a kind is what its applications, steps and counts carry. */
export interface ApplicationKind {
  /** The page that decides on it, below a role's folder of handling pages. */
  businessForm?: `/check/${string}`
  /** Its folder among the creator's pages: `myCreation/<folder>/detail`. */
  folder: string
}

/** In the order of the menus. */
export const applicationKinds = {
  请假申请: { businessForm: '/check/leaveApplication', folder: 'leave' },
  加班申请: { businessForm: '/check/overtimeApproval', folder: 'overtime' },
  物料入库申请: { businessForm: '/check/materialWarehousing', folder: 'materialWarehousing' },
  /** Shown on the page of returns: it has none of its own. */
  物料出库申请: { folder: 'materialReturn' },
  物料退库申请: { businessForm: '/check/materialReturn', folder: 'materialReturn' },
  物料转移申请: { businessForm: '/check/materialTransfer', folder: 'materialTransfer' },
  隐患整改确认: { businessForm: '/check/hiddenRectification', folder: 'hidden' },
  质量整改确认: { businessForm: '/check/qualityRectification', folder: 'quality' },
  标准化整改确认: { businessForm: '/check/standardRectification', folder: 'standard' },
  其他整改确认: { businessForm: '/check/elseRectification', folder: 'else' },
} as const satisfies Record<string, ApplicationKind>
export type Kind = keyof typeof applicationKinds

export const flowClasses = Object.keys(applicationKinds) as Kind[]
