/*
 * Sends the drive's requests and builds the addresses under which its files are shown or
 * downloaded. Listing, searching, sharing and marking pass through inside, which logs in when no
 * token is stored, asks, and drops the token if the reply has a nonzero code. Requests carry the
 * token in a header, addresses carry it as a query parameter.
 */
import type { PanFile } from '../../../contract/drive/endpoints'
import { $api, BASE_URL } from '../../core/api'
import { getOrgId, getUserId } from '../../core/session'
import { storage } from '../../platform/storage'

/**
 * This is a function so that the token is read when the request is made. The callbacks given to
 * inside run after open, so they find a token that was stored a moment before.
 */
const withToken = () => ({ header: { token: storage.get('ptoken') } })

/** The drive has a token of its own, for as long as the session lasts. */
async function open(): Promise<void> {
  if (storage.get('ptoken')) return
  const { code, data } = await files.login()
  // A refused login stores nothing, and the next call through inside tries to log in again.
  if (code === 0) storage.set('ptoken', data.token)
}

/** A token that is no longer good goes, so that the next try gets another one. */
async function inside<Reply extends { code: number }>(ask: () => Promise<Reply>): Promise<Reply> {
  await open()
  const reply = await ask()
  if (reply.code !== 0) storage.remove('ptoken')
  return reply
}

type Folder = { filePath: string; currentPage: number; pageCount: number }

export const files = {
  login: () => $api.act('/user/login'),
  // The query is spread last, so an orgId given by the caller replaces that of the session.
  checkUserLoginInfo: (query: { orgId?: string } = {}) =>
    $api.get('/user/checkuserlogininfo', { orgId: getOrgId(), ...query }, withToken()),
  getFiles: (folder: Folder) => inside(() => $api.get('/panFile/getfilelist', folder, withToken())),
  searchFiles: (search: Folder & { fileName: string }) =>
    inside(() => $api.get('/panFile/search', search, withToken())),
  share: ({ userFileId }: PanFile) => inside(() => $api.get('/panFile/share', { userFileId }, withToken())),
  changeCollection: ({ userFileId }: PanFile, wanted: { isOn: boolean }) =>
    inside(() =>
      $api.payload('/panFile/changeCollection', { userFileId, userId: getUserId(), ...wanted }, withToken()),
    ),
}

/**
 * A stored apphost takes precedence over BASE_URL. Missing share values become empty strings,
 * because URLSearchParams would write them out as "undefined" or "null".
 */
function addressOf(way: string, file: PanFile, isMin: boolean, token: string): string {
  const { userFileId, shareBatchNum, extractionCode } = file
  const keys = { userFileId, isMin, shareBatchNum: shareBatchNum ?? '', extractionCode: extractionCode ?? '', token }
  return `${storage.get('apphost') || BASE_URL}/filetransfer/${way}?${new URLSearchParams(keys as never).toString()}`
}

export const thumbnailOf = (file: PanFile) => addressOf('preview', file, true, storage.get('ptoken'))
export const previewOf = (file: PanFile) => addressOf('preview', file, false, storage.get('ptoken'))
export const downloadOf = (file: PanFile) => addressOf('downloadfile', file, false, storage.get('ptoken'))
/** Opens this one file, and nothing else of the drive: for other apps. */
export const linkTo = (file: PanFile) => addressOf('preview', file, false, '')
