/*
 * Lists, adds, changes and retires the store's suppliers. Adding and changing both go through
 * save, which merges the typed fields into a starting record, refuses a name already taken and
 * stores the result. Purchase figures are worked out from the receipts for each answer and are not
 * stored with the supplier.
 */
import { sumBy } from '../../../src/cooperative/rules.ts'
import { action, found, Refusal, text, type Answer, type CallWith, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { isSameName } from '../../engine/resource.ts'
import type { Row } from '../../engine/rows.ts'
import type { Records } from '../../engine/store.ts'
import { productKeepers, stockKeepers, stockReaders } from './access.ts'
import { announcing } from './common.ts'
import { goodsValue } from './purchases.ts'

/**
 * Serves as both the name of the record collection and the route, so changing it moves both.
 */
const path = 'cooperative/suppliers'
const who = [productKeepers, stockKeepers]
const fields = {
  name: required(is.text, 'Nama supplier minimal 2 karakter'),
  ...texts('contact', 'phone', 'email', 'address', 'notes'),
  isActive: is.flag,
}

type Supplier = Row<typeof path>

export const blankSupplier = { name: '', contact: '', phone: '', email: '', address: '', notes: '', isActive: true }

/**
 * The total includes shipping: goods worth 33,000 with 7000 for shipping count as 40,000. A
 * supplier without receipts gets zeros.
 */
function withFigures(records: Records, supplier: Supplier) {
  const receipts = records.find('cooperative/stock-in', { supplierId: supplier.id })
  return {
    ...supplier,
    totalPurchases: receipts.length,
    totalValue: sumBy(receipts, (one) => goodsValue(one) + one.shippingFee),
  }
}

/**
 * `before` is the stored supplier, or a blank one with a new id.
 */
function save({ records, body }: CallWith<typeof fields>, before: Supplier): Answer {
  // The flag is taken out first because the remaining fields are turned into trimmed text. Left
  // out of the request, it keeps its former value.
  const { isActive = before.isActive, ...typed } = body
  const trimmed = Object.entries(typed).map(([field, value]) => [field, text(value).trim()])
  const supplier: Supplier = { ...before, ...Object.fromEntries(trimmed), isActive }
  // Skipping its own id lets a supplier be saved under an unchanged name. Inactive suppliers are
  // compared too, so a retired one still holds its name.
  if (records.find(path).some(({ id, name }) => id !== supplier.id && isSameName(name, supplier.name))) {
    throw new Refusal(409, 'Nama supplier sudah terdaftar.')
  }
  records.put(path, supplier)
  return { data: withFigures(records, supplier) }
}

export const suppliers: Family = {
  actions: announcing([
    {
      method: 'get',
      path,
      who: stockReaders,
      run: ({ records }) => ({ data: records.find(path).map((one) => withFigures(records, one)) }),
    },
    action({
      method: 'post',
      path,
      who,
      body: fields,
      run: (call) => save(call, { ...blankSupplier, id: crypto.randomUUID() }),
    }),
    action({
      method: 'put',
      path: `${path}/:id`,
      who,
      body: fields,
      run: (call) => save(call, found(call.records.get(path, call.id))),
    }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who,
      // Its receipts go on naming it.
      run: ({ records, id }) => {
        records.put(path, { ...found(records.get(path, id)), isActive: false })
        return { data: null }
      },
    },
  ]),
}
