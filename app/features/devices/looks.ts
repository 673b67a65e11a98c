import type { CheckItem } from '../../../contract/devices/endpoints'
import { storedOf } from '../../components/forms/useUploads'

/** What has to be filled in before a check can be sent. */
export function missingIn(items: CheckItem[]): string | undefined {
  if (!items.length) return '点检明细不能为空'
  if (items.some(({ isNormal, checkResult }) => isNormal && !checkResult.trim())) return '点检异常的异常描述不能为空'
}

/** Items as a form begins with them: what nobody has looked at yet is normal until somebody says otherwise. */
export const toLookAt = (items: CheckItem[]): CheckItem[] =>
  items.map(item => ({ ...item, isNormal: item.isNormal ?? 0 }))

/**
 * Items as they are sent, without those that a record leaves out. A picture of what is normal again holds up nothing.
 */
export const looksOf = (items: CheckItem[]) =>
  items.flatMap(({ id, standardId, isNormal, checkResult, imgList, isHandle }) =>
    isNormal === null
      ? []
      : { id, standardId, isNormal, checkResult, description: checkResult, imgList: storedOf(imgList), isHandle },
  )
