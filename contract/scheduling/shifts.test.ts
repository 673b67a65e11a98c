/*
 * Pins which schedule entries count as shifts and how groups are labelled; a missing team name
 * becomes empty text, so the dash before 甲组 stays.
 */
import { expect, test } from 'vitest'
import { groupName, isShift } from './shifts'

test('a shift is what somebody works, and not what stands in its place', () => {
  expect(['早班', '', '休', '作废', '中班'].filter(isShift)).toEqual(['早班', '中班'])
})

test('a part of a team is named with its team', () => {
  expect([
    groupName({ orgName: '采煤一班', schedulingTeamName: '甲组' }),
    groupName({ orgName: '采煤一班', schedulingTeamName: null }),
    groupName({ schedulingTeamName: '甲组' }),
  ]).toEqual(['采煤一班-甲组', '采煤一班', '-甲组'])
})
