/*
 * Serves the store's product categories: anyone signed in may list them, while adding, editing and
 * removing need their own permission. Adding and editing share save, which keeps names unique and
 * carries a new name into the products, since a product refers to its category by name and not by
 * id. Removal looks products up by that same name and is refused while one still uses it.
 */
import { signedIn } from '../../engine/access.ts'
import { action, found, Refusal, text, type Answer, type CallWith, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { isSameName } from '../../engine/resource.ts'
import type { Row } from '../../engine/rows.ts'
import { announcing } from './common.ts'

const kind = 'cooperative/product-categories'
const path = 'cooperative/toko/categories'
const who = 'cooperative.store.categories.manage'
const body = { name: required(is.text, 'Nama kategori wajib diisi.'), ...texts('code', 'description') }

function save({ records, body: sent }: CallWith<typeof body>, before?: Row<typeof kind>): Answer {
  const category = {
    id: before?.id ?? crypto.randomUUID(),
    name: sent.name.trim(),
    code: text(sent.code).trim(),
    description: text(sent.description),
  }
  // The category's own id is skipped, so an edit that changes only the code or description does
  // not collide with itself.
  if (records.find(kind).some(({ id, name }) => id !== category.id && isSameName(name, category.name))) {
    throw new Refusal(409, 'Nama kategori sudah digunakan.')
  }
  // From here on before still holds the old name, the only key by which its products can be found.
  // A new category has no before, so the loop then runs over an empty list.
  records.put(kind, category)
  // Products carry the name.
  for (const product of before ? records.find('cooperative/products', { category: before.name }) : []) {
    records.put('cooperative/products', { ...product, category: category.name })
  }
  return { data: category }
}

export const productCategories: Family = {
  actions: announcing([
    { method: 'get', path, who: signedIn, run: ({ records }) => ({ bare: records.find(kind) }) },
    action({ method: 'post', path, who, body, run: (call) => save(call) }),
    action({
      method: 'put',
      path: `${path}/:id`,
      who,
      body,
      run: (call) => save(call, found(call.records.get(kind, call.id))),
    }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who,
      run: ({ records, id }) => {
        const { length } = records.find('cooperative/products', { category: found(records.get(kind, id)).name })
        if (length) throw new Refusal(409, `Kategori ini masih dipakai oleh ${length} produk.`)
        records.remove(kind, id)
        return { data: null }
      },
    },
  ]),
}
