import { faultOfPrice, faultOfQuantity } from '../../../contract/spareParts/rules'

type Key = 'name' | 'specsModel' | 'unit' | 'price' | 'replaceNum'
type Typed = Record<Key, string>

/** The sheet for goods that are typed by hand: its fields, what stands in them at first, and what it asks for. */
export interface TypedForm {
  fields: { key: Key; label: string; placeholder: string; maxlength: number; required?: boolean }[]
  start: Partial<Typed>
  /** The first mistake. */
  faultOf: (part: Typed) => string | undefined
}

/** Letters, digits and marks of a plain keyboard. */
const faultOfModel = (model: string) => (/^[!-~]*$/.test(model) ? undefined : '规格型号不能中文')

export const registered: TypedForm = {
  fields: [
    { key: 'name', label: '物资名称：', placeholder: '请输入物资名称', maxlength: 12, required: true },
    { key: 'specsModel', label: '规格型号：', placeholder: '请输入规格型号', maxlength: 12 },
    { key: 'unit', label: '计量单位：', placeholder: '请输入计量单位', maxlength: 12 },
    { key: 'price', label: '单价(元)：', placeholder: '请输入物资价格', maxlength: 11 },
    { key: 'replaceNum', label: '换件数量：', placeholder: '请输入使用数量', maxlength: 8, required: true },
  ],
  start: { price: '0.00' },
  faultOf: ({ name, specsModel, price, replaceNum }) =>
    (name ? undefined : '物资名称不能为空') ??
    faultOfModel(specsModel) ??
    faultOfPrice(price) ??
    faultOfQuantity(replaceNum),
}

/** The same on the page of goods, which wants to know the price of everything. */
export const listed: TypedForm = {
  fields: [
    { key: 'name', label: '物资名称：', placeholder: '请输入物资名称', maxlength: 12, required: true },
    { key: 'specsModel', label: '规格型号：', placeholder: '请输入规格型号', maxlength: 12, required: true },
    { key: 'price', label: '单价(元)：', placeholder: '请输入单价', maxlength: 10, required: true },
    { key: 'replaceNum', label: '换件数量：', placeholder: '请输入换件数量', maxlength: 10, required: true },
  ],
  start: { price: '0', replaceNum: '0' },
  faultOf({ name, specsModel, price, replaceNum }) {
    if (!name) return '物资名称不能为空'
    if (!specsModel) return '规格型号不能为空'
    if (!price) return '单价不能为空'
    return (
      faultOfModel(specsModel) ??
      (Number(price) === 0 ? '单价不能为0' : undefined) ??
      faultOfPrice(price) ??
      faultOfQuantity(replaceNum)
    )
  },
}
