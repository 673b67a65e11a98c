/*
 * Fills the goods catalogue and then the shelves of the units with example stock. The catalogue
 * becomes categories on two levels with goods below them, and the shelves are filled from the
 * goods read back from the database. Ids, codes and quantities follow from positions in these
 * lists, so the same input gives the same data each time.
 */
import { fromHundredths, hundredths } from '../../../contract/core/amounts'
import { db } from '../../core/database'
import { two } from '../../core/dates'
import { allOrgs } from '../directory/service'
import { catalogue } from './catalogue'
import { goods, goodsCategories, stockGoods } from './tables'

/**
 * A sub of 0 stands for the top category itself, which is why the kinds below it are counted from
 * 1.
 */
const categoryId = (top: number, sub = 0) => `goods-kind-${two(top)}${two(sub)}`

function fillCatalogue(): void {
  Object.entries(catalogue).forEach(([label, kinds], t) => {
    const top = categoryId(t + 1)
    db.insert(goodsCategories)
      .values({ id: top, label, path: `,${top},`, sort: t })
      .run()
    Object.entries(kinds).forEach(([label, items], k) => {
      const id = categoryId(t + 1, k + 1)
      db.insert(goodsCategories)
        .values({ id, label, parentId: top, path: `,${top},${id},`, sort: k })
        .run()
      db.insert(goods)
        .values(
          items.map(([name, specsModel, unit, price], index) => {
            // The first item of the first kind in the second category becomes WZ020101. The spare
            // parts demo selects goods by the prefix WZ02, so reordering the catalogue changes
            // what it fits.
            const code = `WZ${two(t + 1)}${two(k + 1)}${two(index + 1)}`
            return { id: `goods-${code}`, code, name, specsModel, unit, price, categoryId: id }
          }),
        )
        .run()
    })
  })
}

/** Dear goods lie on a shelf by the piece, cheap ones by the hundred. */
const usual = (price: number) => (price > 1000 ? 4 : price > 100 ? 18 : price > 10 ? 120 : 600)

/** Every unit that works underground has a store; the first team has a bit of everything. */
export function stockDemo(): void {
  // Has to come first, as the next query reads the goods that it inserts.
  fillCatalogue()
  const items = db.select().from(goods).orderBy(goods.code).all()
  const units = allOrgs().filter(({ organizationLevel }) => organizationLevel !== '中心')
  units.forEach(({ id: orgId }, u) => {
    // Other units lack every third item, shifted by their position: unit 1 goes without index 2,
    // because (2 + 1) % 3 is 0.
    const held = items.filter((_, index) => orgId === 'team-1-1' || (index + u) % 3)
    db.insert(stockGoods)
      .values(
        held.flatMap(({ code, price, unit }, index) => {
          const id = `stock-${orgId}-${code}`
          // Index 7 and every 13th after it are sold out, which gives empty shelves to work with.
          // Otherwise the usual number varies by up to 10: a price of 150 at index 2 in unit 1
          // gives 18 + (14 + 3) % 11 = 24.
          const num = index % 13 === 7 ? 0 : usual(price) + ((index * 7 + u * 3) % 11)
          const row = {
            id,
            orgId,
            goodsCode: code,
            price,
            num: unit === '米' ? num + 0.5 : num,
            returnNum: index % 9 === 4 ? 2 : 0,
          }
          // Some were bought twice, and cost less the first time.
          return index % 11 === 3
            ? [row, { ...row, id: `${id}-old`, price: fromHundredths(Math.round(hundredths(price) * 0.95)), num: 6 }]
            : [row]
        }),
      )
      .run()
  })
}
