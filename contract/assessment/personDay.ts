import { Amount, Code, Day, Files, Maybe, Text, Type, type Static } from '../core/schema'

/** Above 0 something was left undone. */
const exceptionFlag = Code

/** What somebody had to put right. */
const Rectification = Type.Object({
  description: Text,
  planName: Text,
  type: Text,
  rectifyPeriod: Maybe(Day),
  teamRectifyPeriod: Maybe(Day),
  /** An `IsRectify`: whether it has been put right. And an `InspectStatus`. */
  isRectify: Code,
  status: Code,
  exceptionFlag,
})

const found = {
  description: Text,
  planName: Text,
  type: Text,
  checkLevel: Text,
  userNames: Text,
  orgName: Text,
  createdName: Text,
  createdTime: Text,
  fileList: Files,
}

/** What somebody had to do on a day, by kind. What he had nothing of is left out. */
export const PersonDay = Type.Partial(
  Type.Object({
    dailyTask: Type.Array(
      Type.Object({
        taskName: Text,
        planLabel: Text,
        beginTime: Day,
        endTime: Day,
        precautions: Text,
        /** As given, and as confirmed so far. */
        taskNum: Amount,
        verifyCompletedNum: Amount,
        /** 1: not reported. 2: less done than given. */
        exceptionFlag,
        taskVos: Type.Array(
          Type.Object({
            dailyTime: Day,
            completedNum: Maybe(Amount),
            verifyCompletedNum: Maybe(Amount),
            completedHours: Maybe(Amount),
          }),
        ),
      }),
    ),
    dailyQuestion: Type.Object({
      /** 0: answered. */
      isAnswer: Code,
      /** 1: right. */
      answer: Maybe(Code),
      createdTime: Text,
      /** 1: a point of knowledge, to be read. */
      exam: Type.Object({ sourceType: Code }),
    }),
    deviceCheckRecord: Type.Object({ planCheckNum: Code, actualCheckNum: Code, exceptionNum: Code, exceptionFlag }),
    learningDistribution: Type.Object({
      exceptionFlag,
      totalLearnNum: Code,
      alreadyLearnNum: Code,
      toLearnNum: Code,
      /** By his own choice. */
      learnMyselfNum: Code,
      learningList: Type.Array(
        Type.Object({ title: Text, endTime: Text, fileNum: Code, alreadyLearnNum: Code, toLearnNum: Code }),
      ),
    }),
    exam: Type.Array(
      Type.Object({ title: Text, validityTimeStart: Text, validityTimeEnd: Text, finish: Code, exceptionFlag }),
    ),
    threeViolateRecord: Type.Array(
      Type.Object({ ...found, nature: Text, occurTime: Day, disposeResult: Text, punishBasis: Text }),
    ),
    qualityIssues: Type.Array(
      Type.Object({
        ...found,
        urgencyDegree: Text,
        checkTime: Day,
        exDirectorName: Text,
        dealResult: Text,
        qualityDes: Text,
      }),
    ),
    hiddenDangerRecordFectify: Type.Array(Rectification),
    qualityIssuesFectify: Type.Array(Rectification),
    standardIssuesFectify: Type.Array(Rectification),
    unStandardIssuesFectify: Type.Array(Rectification),
  }),
)
export type PersonDay = Static<typeof PersonDay>
export type Rectification = Static<typeof Rectification>
