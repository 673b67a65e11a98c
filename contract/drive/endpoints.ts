import { acting, endpoint, fresh, openEndpoint } from '../core/endpoint'
import { Code, Id, Instant, Maybe, Nothing, Plus, Some, Switched, Text, Type, type Static } from '../core/schema'

/** A file or a folder of the drive. */
export const PanFile = Type.Object({
  id: Id,
  userFileId: Id,
  /** Of a file without its extension. */
  fileName: Text,
  extendName: Text,
  /** 1: a folder. */
  isDir: Code,
  /** The path of the folder that holds it. */
  filePath: Text,
  fileSize: Code,
  uploadTime: Instant,
  isCollection: Maybe(Code),
  /** Opens this one file without the drive's token, for a day. */
  shareBatchNum: Maybe(Text),
  extractionCode: Maybe(Text),
})
export type PanFile = Static<typeof PanFile>

/** With the name as it is shown: escaped, and with the found part marked. */
const FoundFile = Plus(PanFile, { highLight: Type.Object({ fileName: Type.Array(Text) }) })
export type FoundFile = Static<typeof FoundFile>

const range = (most: number) => ({
  currentPage: Type.Integer({ default: 1, minimum: 0 }),
  pageCount: Type.Integer({ default: 20, minimum: 1, maximum: most }),
  filePath: Text,
})

/** All but the first are asked with the drive's own token, and know nothing of the session. */
export const drive = {
  'GET /user/login': fresh(acting(endpoint(Type.Object({}), Type.Object({ token: Text })))),
  'GET /user/checkuserlogininfo': openEndpoint(Some({ orgId: Id }), Nothing),
  'GET /panFile/getfilelist': openEndpoint(Type.Object(range(10_000)), Type.Object({ list: Type.Array(PanFile) })),
  'GET /panFile/search': openEndpoint(Type.Object({ ...range(1000), fileName: Text }), Type.Array(FoundFile)),
  /** The same for whoever gets its link, as long as there are the file and the account of whoever asks. */
  'GET /panFile/share': openEndpoint(Type.Object({ userFileId: Id }), Type.Object({ shareBatchNum: Text })),
  'POST /panFile/changeCollection': openEndpoint(
    Type.Object({ userFileId: Id, userId: Type.Optional(Id), ...Switched }),
    Nothing,
  ),
}
