/*
 * Fills the replacement tables with example records by spreading past days over the devices.
 * Devices and goods whose code begins with WZ02 are read from the database, so both must be stored
 * before this runs. For each device and day it builds a record together with its goods rows, then
 * inserts the records first and the goods after them.
 */
import { asc, eq, like } from 'drizzle-orm'
import { costOf, sum } from '../../../contract/core/amounts'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { newId } from '../../core/ids'
import { devices } from '../devices/tables'
import { usersById } from '../directory/service'
import { goods, goodsCategories } from '../stock/tables'
import { replacementGoods, replacements } from './tables'

/** How many days ago each team fitted parts: today, so that no month is empty, and in the months before. */
const days = [0, 2, 6, 17, 34, 48, 71]

/** Every team has worn out some parts of the machines that it looks after. */
export function sparePartsDemo(): void {
  const parts = db
    .select()
    .from(goods)
    .innerJoin(goodsCategories, eq(goodsCategories.id, goods.categoryId))
    .where(like(goods.code, 'WZ02%'))
    .orderBy(asc(goods.code))
    .all()
  const machines = db.select().from(devices).orderBy(asc(devices.id)).all()
  // Seven days are dealt out in turns of six, so a device at index 0 gets days 0 and 71, while
  // index 1 gets day 2 alone, with 1 + (1 + 2) % 3 = 1 kind of part.
  const fitted = machines.flatMap((device, index) =>
    days
      .filter((_, turn) => turn % 6 === index % 6)
      .map(ago => ({ device, ago, kinds: 1 + ((index + ago) % 3), start: index * 3 + ago })),
  )
  const fitters = usersById(machines.map(({ liableId }) => liableId))
  const rows = fitted.map(({ device, ago, kinds, start }) => {
    const replacementId = idAt(timeAgo(ago, '15:20'))
    // The new id has to follow the spread, or the catalogue id would be reused and clash as
    // primary key. Parts above 200 are fitted singly, others 2 to 5 at a time: start 5 and sort 0
    // give 2 + 5 % 4 = 3.
    const used = Array.from({ length: kinds }, (_, sort) => {
      const { goods: part, goods_category: category } = pick(parts, start + sort * 5)
      return {
        ...part,
        id: newId(),
        replacementId,
        sort,
        goodsName: part.name,
        goodsCode: part.code,
        categoryName: category.label,
        replaceNum: part.price > 200 ? 1 : 2 + ((start + sort) % 4),
      }
    })
    return {
      used,
      replacement: {
        id: replacementId,
        deviceId: device.id,
        replaceTime: daysAgo(ago),
        replaceUserId: device.liableId,
        unitId: fitters.get(device.liableId)!.orgId,
        replaceMoney: sum(used.map(({ price, replaceNum }) => costOf(price, replaceNum))),
        updatedBy: device.liableId,
        updatedTime: timeAgo(ago, '15:20'),
      },
    }
  })
  db.insert(replacements)
    .values(rows.map(({ replacement }) => replacement))
    .run()
  db.insert(replacementGoods)
    .values(rows.flatMap(({ used }) => used))
    .run()
}
