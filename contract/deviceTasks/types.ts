/** What a to-do for a device asks for. A fault is what a check has found. */
export const DeviceTaskType = { maintenance: '0', check: '1', fault: '2' } as const
export type DeviceTaskType = (typeof DeviceTaskType)[keyof typeof DeviceTaskType]
