/** What stands in a schedule in place of a shift. */
export const REST = '休'
/** An entry that no longer counts. It is shown, and never changed. */
export const VOID = '作废'
/** Whether an entry of a schedule is a shift, and not what stands in its place. */
export const isShift = (shiftType: string) => !['', REST, VOID].includes(shiftType)
/** The label of those whom no schedule names. */
export const UNSCHEDULED = '未排班'
/** The longest range that one schedule covers. */
export const MOST_DAYS = 32

/** A group by its team and, if it is only a part of it, the name of the part. */
export const groupName = ({
  orgName,
  schedulingTeamName,
}: {
  orgName?: string | null
  schedulingTeamName?: string | null
}): string => (orgName ?? '') + (schedulingTeamName ? `-${schedulingTeamName}` : '')
