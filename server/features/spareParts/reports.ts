/*
 * Builds the four exports of spare parts from the same queries that feed the lists, so figures on
 * paper and on screen agree. Each one fetches its rows without paging, states filter and total as
 * facts and passes title, facts and tables to storeReport, whose result is the answer. Two exports
 * cover many records or devices, and the other two show the goods of a single one.
 */
import { costOf, sum } from '../../../contract/core/amounts'
import type { DeviceReplaceGoods, spareParts } from '../../../contract/spareParts/endpoints'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { tableFrom } from '../../core/reportLayout'
import { storeReport } from '../../core/reports'
import type { Handlers } from '../../core/session'
import { factsOf } from '../archive/service'
import { findKnownDevice } from '../devices/service'
import { findOrg } from '../directory/service'
import {
  amountsOf,
  findRecord,
  goodsOf,
  goodsOfAmount,
  newestFirst,
  partsOfId,
  recordsWhere,
  replacementsOfAmount,
  shown,
} from './records'
import { replacements } from './tables'

type Reports =
  | 'GET /DeviceReplace/exportPdf'
  | 'GET /DeviceReplace/GoodsexportExcelpdf'
  | 'GET /DeviceReplace/SummaryexportPdf'
  | 'GET /DeviceReplace/SummaryIdexportPdf'

/**
 * Two decimals are always printed, so 5 becomes 5.00.
 */
const money = (amount: number) => amount.toFixed(2)
/**
 * Serves both the single record and the monthly detail. The last column uses costOf for each row,
 * just as the stored totals do, so the printed rows add up to the printed sum.
 */
const goodsTable = (goods: DeviceReplaceGoods[]) =>
  tableFrom(goods, {
    物资名称: part => part.goodsName,
    编码: part => part.goodsCode,
    规格型号: part => part.specsModel,
    '单价(元)': part => money(part.price),
    换件数量: part => part.replaceNum,
    '金额(元)': part => money(costOf(part.price, part.replaceNum)),
  })
const totalOf = (amounts: number[]) => ({ 换件总金额: `${money(sum(amounts))}元` })

/** The same records as the lists, all of them. */
export const reports: Handlers<Pick<typeof spareParts, Reports>> = {
  'GET /DeviceReplace/exportPdf'(filter, me) {
    // The filter goes into the query as it was sent; the fallback to the caller's unit further
    // down concerns the heading alone.
    const where = recordsWhere(filter, me)
    const records = shown(
      db
        .select()
        .from(replacements)
        .where(where)
        .orderBy(...newestFirst)
        .all(),
    )
    // Without a month the heading says 全部, as the query then covers all months. The total is the
    // sum of the stored replaceMoney of the listed records.
    return storeReport({
      title: '换件记录统计表',
      facts: {
        生成月份: filter.replaceTimeYYYYMM ?? '全部',
        ...factsOf({ ...filter, orgId: filter.orgId ?? me.orgId }, me),
        ...totalOf(records.map(({ replaceMoney }) => replaceMoney)),
      },
      tables: [
        tableFrom(records, {
          设备名称: ({ device }) => device.deviceName,
          设备编码: ({ device }) => device.deviceCode,
          规格型号: ({ device }) => device.specsModel,
          换件人: record => record.replaceUserName,
          换件时间: record => record.replaceTime,
          '金额(元)': record => money(record.replaceMoney),
        }),
      ],
    })
  },

  'GET /DeviceReplace/GoodsexportExcelpdf'({ id }, me) {
    // The record is checked against the caller's scope before its goods are read, because goodsOf
    // itself checks nothing. One row goes into shown and one comes out, so record is present
    // below.
    const [record] = shown([must(findRecord(id, me), '换件记录不存在')])
    const { device, replaceUserName, replaceTime, replaceMoney } = record!
    return storeReport({
      title: `${device.deviceName}换件登记记录`,
      facts: {
        设备编码: device.deviceCode,
        规格型号: device.specsModel,
        换件人: replaceUserName,
        换件时间: replaceTime,
        ...totalOf([replaceMoney]),
      },
      tables: [goodsTable(goodsOf([id]))],
    })
  },

  'GET /DeviceReplace/SummaryexportPdf'(filter, me) {
    // Limits on the amount apply here too, so the total covers only the devices that are listed.
    const amounts = amountsOf(filter, me)
    return storeReport({
      title: '设备换件金额统计表',
      facts: {
        生成月份: filter.mouth.slice(0, 7),
        ...factsOf({ orgId: filter.orgId ?? me.orgId }, me),
        ...totalOf(amounts.map(({ moeny }) => moeny)),
      },
      tables: [
        tableFrom(amounts, {
          设备名称: row => row.deviceName,
          设备编码: row => row.deviceCode,
          规格型号: row => row.specsModel,
          '换件金额(元)': row => money(row.moeny),
        }),
      ],
    })
  },

  'GET /DeviceReplace/SummaryIdexportPdf'(filter, me) {
    // With limits the total counts just the parts that pass: of parts costing 5, 3 and 2, a range
    // from 3 to 4 leaves 3.00.
    const goods = goodsOfAmount(filter, me)
    const { deviceId, month } = partsOfId(filter.replacsIds)
    // The export is also asked for by teams that have since lost the device, so this lookup has to
    // find it for them as well.
    const { deviceName } = findKnownDevice(deviceId, me).device
    // A device that moved within the month can have several teams, and the set names each once.
    // The limits on cost play no part here, so a team stays named even if all its parts were
    // filtered out.
    const teams = new Set(replacementsOfAmount(filter.replacsIds, me).map(({ teamId }) => findOrg(teamId)?.label))
    return storeReport({
      title: `${deviceName}换件明细金额统计表`,
      facts: {
        生成月份: month,
        所属组织: [...teams].join('、'),
        ...totalOf(goods.map(({ price, replaceNum }) => costOf(price, replaceNum))),
      },
      tables: [goodsTable(goods)],
    })
  },
}
