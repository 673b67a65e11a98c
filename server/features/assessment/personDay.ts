/*
 * Gathers from the other features what one person had to do on a day, one field for each kind.
 * Nothing is checked here about who asks: the handler resolves the person first and passes on his
 * id.
 */
import type { PersonDay } from '../../../contract/assessment/personDay'
import { workOn } from '../dailyTasks/service'
import { checksOn } from '../devices/service'
import { papersOn, questionOn } from '../exams/service'
import { learningOn } from '../issuedLearning/service'
import { qualityIssuesOn, rectificationsOn, violationsOn } from '../issues/service'

/**
 * An undefined field drops out of the JSON answer, where an empty list would stay.
 */
const some = <Row>(rows: Row[]): Row[] | undefined => (rows.length ? rows : undefined)

/** Everything that somebody had to do on a day. Of what he had nothing there is nothing. */
export function personDay(userId: string, day: string): PersonDay {
  const checks = checksOn(userId, day)
  const learning = learningOn(userId, day)
  // Gives a function, which is then asked for each kind in turn.
  const rectifications = rectificationsOn(userId, day)
  // Learning stays if either number is above 0, and papers with the higher exceptionFlag come
  // first. The question is passed on as it is.
  return {
    dailyTask: some(workOn(userId, day)),
    dailyQuestion: questionOn(userId, day),
    deviceCheckRecord: checks.planCheckNum ? checks : undefined,
    learningDistribution: learning.totalLearnNum || learning.learnMyselfNum ? learning : undefined,
    exam: some(papersOn(userId, day).sort((a, b) => b.exceptionFlag - a.exceptionFlag)),
    threeViolateRecord: some(violationsOn(userId, day)),
    qualityIssues: some(qualityIssuesOn(userId, day)),
    hiddenDangerRecordFectify: some(rectifications('hidden')),
    qualityIssuesFectify: some(rectifications('quality')),
    standardIssuesFectify: some(rectifications('standard')),
    unStandardIssuesFectify: some(rectifications('else')),
  }
}
