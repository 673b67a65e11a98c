import { computed, type ComputedRef, type Ref } from 'vue'
import { RectifyWayState } from '../../../contract/core/recordModel'
import type { IssueRecord } from '../../../contract/issues/endpoints'
import { rectifiedKinds, type Rectified, type RectifiedKind } from '../../../contract/issues/kinds'
import type { InfoRow } from '../../components/infoRows'
import { useDict } from '../../core/dict'
import { fdate, fdict } from '../../core/filters'

const ways = RectifyWayState.toDictMap()
export const isOutside = (issue: IssueRecord | undefined) => issue?.rectifyWayState === RectifyWayState.EXTRENAL.value

/** People are named with their job numbers. */
export const fuser = (people: IssueRecord['rectifyHelpers'] | undefined) => (people ?? []).map(({ userName, jobNumber }) => `${userName}-${jobNumber}`).join(',')

export type IssueRows = Record<
  'plan' | 'type' | 'urgency' | 'level' | 'day' | 'directors' | 'team' | 'period' | 'description' | 'pictures' | 'require'
  | 'way' | 'leader' | 'helpers' | 'deadline' | 'demand' | 'rectifyTime' | 'result' | 'resultPictures', InfoRow>

/** Everything that an issue says, a row for each thing. Pages choose among them, and may name them in their own words. */
export function useIssueRows(kind: Rectified, issue: Ref<IssueRecord | undefined>): ComputedRef<IssueRows> {
  const { typeDict, typeLabel = '', descriptionLabel }: RectifiedKind = rectifiedKinds[kind]
  const types = typeDict ? useDict(typeDict) : undefined
  const [urgencies, levels] = [useDict('urgency_degree'), useDict('check_level')]

  return computed(() => {
    const record = issue.value
    return {
      plan: { label: '所属计划：', value: record?.planName },
      type: { label: `${typeLabel}：`, value: fdict(record?.type, types?.value) },
      urgency: { label: '紧急程度：', value: fdict(record?.urgencyDegree, urgencies.value) },
      level: { label: '检查级别：', value: fdict(record?.checkLevel, levels.value) },
      day: { label: '检查时间：', value: fdate(record?.checkDate) },
      directors: { label: '内部责任人：', value: fuser(record?.directorUsers) },
      team: { label: '整改班组：', value: record?.teamName },
      period: { label: '整改期限：', value: fdate(record?.rectifyPeriod) },
      description: { label: `${descriptionLabel}：`, value: record?.description },
      pictures: { label: '图片', files: record?.fileList },
      require: { label: '整改要求：', value: record?.rectifyRequire },

      way: { label: '整改途径：', value: fdict(record?.rectifyWayState, ways) },
      leader: { label: '负责人：', value: record?.rectifyLeaderName },
      helpers: { label: '协同人员：', value: fuser(record?.rectifyHelpers) },
      deadline: { label: '整改期限：', value: isOutside(record) ? '' : fdate(record?.teamRectifyPeriod) },
      demand: { label: '整改说明：', value: record?.teamRectifyRequire },

      rectifyTime: { label: '整改时间：', value: record?.rectifyTime },
      result: { label: '整改方案：', value: record?.rectifyResult },
      resultPictures: { label: '图片', files: record?.rectifyFileList },
    }
  })
}
