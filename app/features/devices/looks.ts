import type { CheckItem } from '../../../contract/devices/endpoints'

/** What has to be filled in before a check can be sent. */
export function missingIn(items: CheckItem[]): string | undefined {
  if (!items.length) return '点检明细不能为空'
  if (items.some(({ isNormal, checkResult }) => isNormal && !checkResult.trim())) return '点检异常的异常描述不能为空'
}

/** Items as they are sent: what nobody has touched is normal. */
export const looksOf = (items: CheckItem[]) =>
  items.map(({ id, standardId, isNormal, checkResult, imgList, isHandle }) => ({
    id,
    standardId,
    isNormal: isNormal ?? 0,
    checkResult,
    description: checkResult,
    imgList,
    isHandle,
  }))
