/*
 * Lists the requests about a team's culture, activities, moments, manuscripts, innovations and
 * medals, with a schema for what comes in and one for what goes out. A key is the method, one
 * space and the path. Activities, manuscripts and innovations share one schema between their list
 * and their single lookup, so a new field has to be filled by both. Besides `teamLife` only types
 * are exported, because the lint rules let the app import nothing but types from endpoint files.
 */
import { acting, endpoint } from '../core/endpoint'
import {
  Code,
  Day,
  Flag,
  Id,
  Instant,
  Nothing,
  paged,
  PickedDay,
  Switched,
  Text,
  Type,
  Until,
  Words,
  type Static,
} from '../core/schema'

/**
 * Used in answers and in `NewMoment` alike, so a change here also changes what has to be sent.
 * `Type.Unsafe` narrows the TypeScript type to two words, while the check at run time stays that
 * of `Text`.
 */
const MediaFile = Type.Object({
  fileName: Type.Optional(Text),
  filePath: Type.String({ format: 'file' }),
  fileTypeName: Type.Unsafe<'IMAGE' | 'VIDEO'>(Text),
})
export type MediaFile = Static<typeof MediaFile>

/** An activity, which everybody fills with moments. */
const ActivityPhotos = Type.Object({
  id: Id,
  title: Text,
  introduction: Text,
  mapUrl: Text,
  beginTime: Day,
  endTime: Day,
  createdTime: Instant,
  createdBy: Id,
  createdName: Text,
  /** How many people have shared something. */
  shareNum: Code,
})
export type ActivityPhotos = Static<typeof ActivityPhotos>

const PublicityManuscript = Type.Object({
  id: Id,
  name: Text,
  publishTime: Instant,
  orgName: Text,
  author: Text,
  liked: Flag,
  likeNum: Code,
  /** 1: a website. 0: a video (`type` 2), or a form that phones do not show. */
  source: Code,
  type: Code,
  videoUrl: Text,
  manuscriptUrl: Text,
})
export type PublicityManuscript = Static<typeof PublicityManuscript>

/**
 * `sourceId` is the value given when the moment was added, and `GET /SplendidMoment/query` asks by
 * it.
 */
const SplendidMoment = Type.Object({
  id: Id,
  sourceId: Id,
  images: Type.Array(MediaFile),
  videos: Type.Array(MediaFile),
  cover: Text,
  author: Text,
  liked: Flag,
  likeNum: Code,
})
export type SplendidMoment = Static<typeof SplendidMoment>

const Like = Type.Object({
  id: Id,
  author: Text,
  authorAvatar: Text,
  createdTime: Instant,
  images: Type.Array(MediaFile),
})

/**
 * Nine images and one video at most. Each list may be left out, so a moment with images alone
 * needs no empty `videos`.
 */
const NewMoment = Type.Object({
  sourceId: Id,
  images: Type.Optional(Type.Array(MediaFile, { maxItems: 9 })),
  videos: Type.Optional(Type.Array(MediaFile, { maxItems: 1 })),
})

/**
 * `effectiveMoney` is a plain number and may have a fraction: 1.5 stands for 15,000 yuan.
 */
const InnovateRecord = Type.Object({
  id: Id,
  orgName: Text,
  creator: Text,
  participants: Text,
  reportTime: Day,
  innovateCategory: Text,
  awards: Text,
  /** In units of 10,000 yuan. */
  effectiveMoney: Type.Number(),
  description: Text,
  mapList: Type.Array(Type.Object({ filePath: Text })),
  fileList: Type.Array(Type.Object({ filePath: Text, fileName: Text })),
})

/**
 * Shared by single lookups, the deletion of an activity and the count of its visits: a field
 * required here is required by them all.
 */
const ById = Type.Object({ id: Id })
/**
 * `Switched` is spread, so its fields lie flat beside `id`. Moments and manuscripts are both liked
 * with this.
 */
const Liking = Type.Object({ id: Id, ...Switched })

/**
 * GET requests that change something, such as a like or a counted visit, are wrapped in `acting`.
 */
export const teamLife = {
  /** What a unit stands for, and how many of its people are at work today. */
  'GET /TeamCulture/findByOrgId': endpoint(
    Type.Object({ orgId: Id }),
    Type.Object({
      name: Text,
      teamEmblem: Text,
      teamIdea: Text,
      teamGoal: Text,
      allNum: Code,
      dutyNum: Code,
      teamAllNum: Code,
    }),
  ),

  'GET /ActivityPhotos/pageQuery': paged(
    Type.Object({ blurry: Type.Optional(Text), createdBy: Type.Optional(Id) }),
    ActivityPhotos,
  ),
  'GET /ActivityPhotos/findById': endpoint(ById, ActivityPhotos),
  'GET /ActivityPhotos/addBrowseTimes': acting(endpoint(ById, Nothing)),
  'POST /ActivityPhotos/add': endpoint(
    Type.Object({
      title: Words(100),
      introduction: Words(200),
      mapUrl: Type.String({ format: 'file' }),
      beginTime: PickedDay,
      endTime: PickedDay,
    }),
    Nothing,
  ),
  'DELETE /ActivityPhotos/deleteById': endpoint(ById, Nothing),

  'GET /SplendidMoment/query': endpoint(Type.Object({ sourceId: Id }), Type.Array(SplendidMoment)),
  'POST /SplendidMoment/add': endpoint(NewMoment, Nothing),
  'GET /SplendidMoment/giveAlike': acting(endpoint(Liking, Nothing)),
  /** The likes that others and the user gave to the user's moments. */
  'GET /SplendidMoment/likePageQuery': paged(Type.Object({ meId: Type.Optional(Id) }), Like),

  'GET /PublicityManuscript/pageQuery': paged(Type.Object({ blurry: Type.Optional(Text) }), PublicityManuscript),
  'GET /PublicityManuscript/findById': endpoint(ById, PublicityManuscript),
  'GET /PublicityManuscript/giveAlike': acting(endpoint(Liking, Nothing)),

  'GET /InnovateRecord/pageQuery': paged(
    Type.Object({
      userId: Type.Optional(Id),
      orgId: Type.Optional(Id),
      reportStartTime: Type.Optional(Day),
      reportEndTime: Type.Optional(Day),
    }),
    InnovateRecord,
  ),
  'GET /InnovateRecord/findById': endpoint(ById, InnovateRecord),
  'GET /HonorMedal/userQuery': endpoint(
    Type.Object({ userId: Type.Optional(Id), beginTime: Type.Optional(Day), endTime: Type.Optional(Until) }),
    Type.Array(Type.Object({ id: Id, awardTime: Day, honorName: Text, honorLevel: Text })),
  ),
}
