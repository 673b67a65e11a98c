/*
 * Declares the endpoint that takes an app's version and platform and answers whether an update
 * exists, with a note and separate iOS and Android texts.
 */
import { openEndpoint } from '../core/endpoint'
import { Flag, Some, Text, Type } from '../core/schema'

export const launch = {
  'GET /version/seupdate': openEndpoint(
    Some({ appid: Text, version: Text, imei: Text, platformtype: Text, platform: Text }),
    Type.Object({ isUpdate: Flag, note: Text, iOS: Text, Android: Text }),
  ),
}
