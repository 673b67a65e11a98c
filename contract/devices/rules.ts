/** Why somebody cannot work on a device. */
export const notOurs = { check: '只能点检本班组的设备', maintain: '只能保养本单位的设备' }
