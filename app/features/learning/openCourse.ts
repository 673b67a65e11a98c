import type { IssuedToMe } from '../../../contract/learning/records'
import { push } from '../../platform/navigator'

/**
 * Opens what was issued to the user: a package as a list, a course in the player, which then asks for his signature.
 */
export function openRequired(
  inTree: (page: string) => string,
  { id, knowledgeBaseId, isPackage, packageId }: Pick<IssuedToMe, 'id' | 'knowledgeBaseId' | 'isPackage' | 'packageId'>,
): void {
  const query = { id: knowledgeBaseId, distributionId: id }
  if (isPackage === 1) push(inTree('learning/packageList'), { ...query, packageId })
  else push(inTree('learning/videoDetail'), query)
}
