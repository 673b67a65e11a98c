import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** Passwords travel only as this, and without blanks: the fields for new ones drop them. */
export const digest = (password: string) => bytesToHex(md5(utf8ToBytes(password.replace(/\s/g, ''))))
