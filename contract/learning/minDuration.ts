/**
 * Why a course cannot be issued with this minimum of seconds; nothing when it can. `fileType` 0: a video. 1: an
 * article.
 */
export function durationFault(fileType: number | undefined, seconds: number): string | undefined {
  if (seconds < 1) return '最短学习时长必须大于0'
  const most = [3600, 600][fileType ?? -1]
  return most && seconds > most ? `最短学习时长不能超过${most} S` : undefined
}
