/*
 * Fills the database with a library of operations: units, categories, operations and a standard
 * with a PDF for each operation. `operationsDemo` walks from branch to kind to operation, and
 * `addOperation` calls itself for the parts of a work. Codes grow by two digits on each level, and
 * the ids of categories, operations, standards and documents derive from them. The goods must be
 * in their table before, because a standard whose goods are not found there makes the run fail.
 */
import type { OperationStandard } from '../../../contract/operations/endpoints'
import { sum } from '../../../contract/core/amounts'
import { db } from '../../core/database'
import { two } from '../../core/dates'
import { storeFile } from '../../core/demo'
import { pdf } from '../../core/pdf'
import { goods } from '../stock/tables'
import { driving } from './library/driving'
import type { Branch, Step, Work } from './library/library'
import { maintenance } from './library/maintenance'
import { mining } from './library/mining'
import { boltPattern } from './library/pictures'
import { ventilation } from './library/ventilation'
import { operationCategories, operations, operationStandards, units } from './tables'

const library = [mining, driving, maintenance, ventilation]
const unitNames = [
  '米',
  '刀',
  '架',
  '根',
  '台',
  '个',
  '件',
  '套',
  '次',
  '处',
  '节',
  '项',
  '班',
  '吨',
  '排',
  '平方米',
  '立方米',
]

/**
 * The presence of `parts` tells a work from a step. `partsOf` gives what becomes operations below,
 * which is nothing for a step; `stepsOf` gives what the standard is made of, so there a step
 * stands for itself.
 */
const partsOf = (operation: Work | Step) => ('parts' in operation ? operation.parts : [])
const stepsOf = (operation: Work | Step) => ('parts' in operation ? operation.parts : [operation])

/** Numbered lines; the standard of work in several steps has those of each under its name. */
const listed = (operation: Work | Step, lines: (step: Step) => string[]) =>
  stepsOf(operation)
    .map(
      step =>
        `${'parts' in operation ? `<p><b>${step.label}</b></p>` : ''}<ol>${lines(step)
          .map(line => `<li>${line}</li>`)
          .join('')}</ol>`,
    )
    .join('')

function rulesOf(operation: Work | Step, code: string) {
  const text = stepsOf(operation).flatMap(({ label, steps, hazards, measures }) => [
    label,
    ...steps.map((line, index) => `${index + 1}. ${line}`),
    '',
    '危险源',
    ...hazards,
    '',
    '防护措施',
    ...measures,
    '',
  ])
  const title = `${operation.label}作业规程`
  return {
    id: `operation-${code}-pdf`,
    fileName: `${title}.pdf`,
    filePath: storeFile(`operation-${code}.pdf`, pdf(title, text)),
  }
}

/** What all steps use together, each goods once. */
function goodsOf(operation: Work | Step): OperationStandard['goodsList'] {
  // A code can come several times: 2 of A, 1 of B and 3 of A end as A with 5 and B with 1, in the
  // order of first use.
  const used = stepsOf(operation).flatMap(step => step.goods)
  const byCode = new Map(
    db
      .select()
      .from(goods)
      .all()
      .map(item => [item.code, item]),
  )
  return [...new Set(used.map(([code]) => code))].map(goodsCode => {
    const { name, specsModel, unit } = byCode.get(goodsCode)!
    return {
      goodsCode,
      name,
      specsModel,
      unit,
      num: sum(used.filter(([code]) => code === goodsCode).map(([, num]) => num)),
    }
  })
}

function addOperation(
  operation: Work | Step,
  code: string,
  place: { categoryId: string; parentId?: string; sort: number; rank: number },
): void {
  const [id, standardId] = [`operation-${code}`, `standard-${code}`]
  // Parts extend the code of their work, so one prefix gives the picture to the works of this kind
  // and to their parts alike.
  const picture = code.startsWith('JJ02') ? '<p><img src="/files/bolt-pattern.svg"></p>' : ''
  db.insert(operationStandards)
    .values({
      id: standardId,
      operationStandard: listed(operation, ({ steps }) => steps) + picture,
      safetyStandard: listed(operation, ({ hazards }) => hazards),
      note: listed(operation, ({ measures }) => measures),
      description:
        stepsOf(operation)
          .map(({ other }) => other && `<p>${other}</p>`)
          .filter(Boolean)
          .join('') || '<p>作业前开好班前会，交代清楚安全注意事项。</p>',
      timeQuota: sum(stepsOf(operation).map(({ hours }) => hours)),
      goodsList: goodsOf(operation),
      fileList: [rulesOf(operation, code)],
    })
    .run()
  db.insert(operations)
    .values({ id, ...place, label: operation.label, operationCode: code, weight: operation.weight, standardId })
    .run()
  // The spread stands first so that the part's own parent, sort and rank win, while the category
  // is inherited. The first part of a work with a code ending in 0203 ends in 020301, with sort 0
  // and rank 2.
  partsOf(operation).forEach((part, sort) =>
    addOperation(part, code + two(sort + 1), { ...place, parentId: id, sort, rank: place.rank + 1 }),
  )
}

function addBranch({ label, code, kinds }: Branch, sort: number): void {
  // Kinds count from 01, which leaves 00 free for the branch itself.
  const top = `work-kind-${code}00`
  db.insert(operationCategories).values({ id: top, label, sort }).run()
  kinds.forEach((kind, k) => {
    const categoryId = `work-kind-${code}${two(k + 1)}`
    db.insert(operationCategories).values({ id: categoryId, label: kind.label, parentId: top, sort: k }).run()
    kind.operations.forEach((operation, sort) =>
      addOperation(operation, `${code}${two(k + 1)}${two(sort + 1)}`, { categoryId, sort, rank: 1 }),
    )
  })
}

export function operationsDemo(): void {
  storeFile('bolt-pattern.svg', boltPattern)
  db.insert(units)
    .values(unitNames.map((unit, sort) => ({ id: `unit-${two(sort + 1)}`, unit, sort })))
    .run()
  // `forEach` hands over the index as `sort`, so the branches stand in the order of the array.
  library.forEach(addBranch)
}
