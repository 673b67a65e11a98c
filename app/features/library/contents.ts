import type { Envelope } from '../../../contract/core/endpoint'
import { CHAPTER, libraryKinds } from '../../../contract/library/kinds'
import { $api } from '../../core/api'
import { mapped } from '../../core/useAnswer'

/** What a page shows of an item, whatever its kind calls it. */
interface Content {
  name: string
  /** The author, or the unit that has published it. */
  by: string
  createdTime: string
  /** 0: shown by us. 1: another website, at `site`. */
  source: number
  site: string
  body: string
  cover?: string
  video?: string
  /** An office file in place of the text. */
  document?: string
}

interface Kind {
  resourceType: number
  sourceType?: number | ''
  load: (id: string) => Promise<Envelope<Content>>
}

const { expertise, accidentCases, docLearning } = libraryKinds

const contents = {
  expertise: {
    resourceType: expertise.resourceType,
    load: id =>
      mapped($api.get('/Expertise/findById', { id }), item => ({
        ...item,
        by: item.author,
        site: item.url,
        video: item.url,
      })),
  },
  chapter: {
    resourceType: CHAPTER,
    sourceType: '',
    load: id =>
      mapped($api.get('/SubExpertise/findById', { id }), item => ({ ...item, by: item.author, site: item.url })),
  },
  accident: {
    resourceType: accidentCases.resourceType,
    sourceType: accidentCases.sourceType,
    load: id =>
      mapped($api.get('/AccidentCases/findById', { id }), item => ({ ...item, by: item.orgName, site: item.url })),
  },
  accidentVideo: {
    resourceType: accidentCases.resourceType,
    sourceType: accidentCases.sourceType,
    load: id =>
      mapped($api.get('/AccidentCases/findById', { id }), item => ({
        ...item,
        name: '',
        by: '',
        site: item.videoUrl,
        body: item.videoDesc,
        cover: item.videoImage,
        video: item.videoLocalUrl,
      })),
  },
  document: {
    resourceType: docLearning.resourceType,
    sourceType: docLearning.sourceType,
    load: id =>
      mapped($api.get('/DocLearning/findById', { id }), item => ({
        ...item,
        by: item.orgName,
        site: item.url,
        body: item.docType === 1 ? item.body : '',
        document: item.docType === 0 ? item.filePath : undefined,
      })),
  },
} satisfies Record<string, Kind>
export type ContentKind = keyof typeof contents
/** What a kind has besides its content, for all of them alike. */
export const kindOf = (kind: ContentKind): Kind => contents[kind]
