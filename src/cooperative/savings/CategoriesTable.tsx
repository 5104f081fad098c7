/*
 * Lists the savings categories with their rules, as unfolding cards on a phone and as a table
 * elsewhere. It holds no data: categories, the loading flag and the handlers come from the parent,
 * and a press on edit, toggle or delete passes the category or its id back up. The handlers and
 * the edit right travel together as `actions` through row or card, and the handlers go on to the
 * shared buttons. Without the right, the create button, the action column and those buttons are
 * not drawn, and the status button is disabled.
 */
import { Check, Plus, X } from 'lucide-react'
import { memo } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { formatRupiahRounded, type CoopSavingCategory } from './rules'

/**
 * Toggle and delete hand over the bare id, while edit hands over the whole category. No question
 * is asked here before deleting; a handler that wants one must ask it itself.
 */
type Actions = {
  onToggleActive: (id: string) => void
  onEdit: (category: CoopSavingCategory) => void
  onDelete: (id: string) => void
  canEditCategories: boolean
}

/**
 * The component is memoised, so a parent that passes fresh closures at each render makes it draw
 * again. Handlers of stable identity keep the memo effective.
 */
type Props = Actions & {
  /**
   * Missing, null and an empty list are treated alike: once loading is over, they lead to the
   * table with its 'Belum ada' row.
   */
  categories?: CoopSavingCategory[] | null
  loadingCategories: boolean
  onOpenCreate: () => void
}

/**
 * The order must match the cells that CategoryRow writes out by hand. The heading text is also the
 * React key, so no two may be equal.
 */
const heads = [
  'No',
  'Kode / Jenis Simpanan',
  'Akun Jurnal',
  'Mandatori (Bulanan)?',
  'Bisa Ditarik?',
  'Masuk SHU?',
  'Status',
]

/** The kinds of savings that the cooperative offers. The settings' screen owns them and does what is asked here. */
export default memo(function CategoriesTable({ categories, loadingCategories, onOpenCreate, ...actions }: Props) {
  const isMobile = useIsMobile()
  // The 'Aksi' heading appears under the same condition as the last cell of CategoryRow, and the
  // two must change together. The length also sets the colSpan of the empty row: 8 with the right
  // to edit, 7 without.
  const columns = actions.canEditCategories ? [...heads, 'Aksi'] : heads
  // Loading is tested first, so rows already at hand give way to the spinner. Phones get cards
  // only if there is something to list; an empty list falls through to the table, since the
  // message for it lives there.
  return (
    <Card>
      <div className="flex flex-wrap items-center justify-between gap-2 border-b px-gutter py-3 lg:px-4">
        <div>
          <h2 className="font-semibold">Kategori Simpanan Koperasi</h2>
          <p className="text-sm text-muted">Daftar jenis simpanan yang berlaku di koperasi saat ini</p>
        </div>
        {actions.canEditCategories && (
          <AppButton onClick={onOpenCreate}>
            <Plus aria-hidden /> Tambah Jenis Simpanan
          </AppButton>
        )}
      </div>
      {loadingCategories ? (
        <div className="grid min-h-50 place-items-center">
          <Spinner />
        </div>
      ) : isMobile && categories?.length ? (
        <ul className="divide-y">
          {categories.map((category) => (
            <li key={category.id} className="px-gutter py-2">
              <CategoryCard category={category} {...actions} />
            </li>
          ))}
        </ul>
      ) : (
        <div className="relative overflow-x-auto">
          <table className="w-full text-left [&_:is(td,th)]:px-3 [&_:is(td,th)]:py-2">
            <thead className="border-b bg-sunken text-sm text-muted">
              <tr>
                {columns.map((head) => (
                  <th key={head} className="font-medium">
                    {head}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody className="divide-y">
              {categories?.map((category, place) => (
                <CategoryRow key={category.id} category={category} no={place + 1} {...actions} />
              ))}
              {!categories?.length && (
                <tr>
                  <td colSpan={columns.length} className="h-24 text-center text-muted">
                    Belum ada kategori simpanan kustom
                  </td>
                </tr>
              )}
            </tbody>
          </table>
        </div>
      )}
    </Card>
  )
})

/**
 * Missing flags are not all read the same way: isWithdrawable counts as yes unless it is false,
 * whereas isMandatory and isIncludedInShu count as no unless set. CategoryCard follows the same
 * reading, so a category without these fields says the same in both forms.
 */
function CategoryRow({
  category,
  no,
  onToggleActive,
  onEdit,
  onDelete,
  canEditCategories,
}: Actions & { category: CoopSavingCategory; no: number }) {
  // A default amount of 0 or none is not shown. The `!!` in front of it turns 0 into false,
  // because React would print a bare 0 in the cell. A category without a colour gets a fixed one
  // for its dot.
  const { id, name, code, color, defaultAmount, withdrawRule } = category
  // A category without the flag counts as active. CategoryButtons and CategoryCard also compare
  // with false, so button, badge and label agree.
  const isActive = category.isActive !== false
  // Names the action, not the state: an active category offers 'Nonaktifkan'. In the button's
  // title it is lowercased to follow 'Klik untuk'.
  const toggle = isActive ? 'Nonaktifkan' : 'Aktifkan'
  return (
    <tr>
      <td>{no}</td>
      <td className="whitespace-nowrap">
        <span className="mr-2 inline-block size-2.5 rounded-full" style={{ background: color || '#6B7280' }} />
        <b className="font-medium">{name}</b> <Badge className="uppercase">{code}</Badge>
        {!!defaultAmount && defaultAmount > 0 && (
          <p className="text-sm text-muted">Default: {formatRupiahRounded(defaultAmount)}</p>
        )}
      </td>
      <td>{category.accountCode}</td>
      <td>{category.isMandatory ? <Badge variant="info">YA (Wajib)</Badge> : <Badge>TIDAK</Badge>}</td>
      <td>
        {category.isWithdrawable === false ? (
          <Badge variant="warning">TIDAK</Badge>
        ) : (
          <Badge variant="success">BISA</Badge>
        )}
        {withdrawRule && <p className="min-w-28 text-2xs text-muted uppercase">{withdrawRule}</p>}
      </td>
      <td>{category.isIncludedInShu ? <Badge variant="info">Dihitung SHU</Badge> : <Badge>Bukan SHU</Badge>}</td>
      <td>
        <AppButton
          variant="secondary"
          size="xs"
          className={isActive ? 'rounded-full bg-success-soft text-success-ink' : 'rounded-full'}
          disabled={!canEditCategories}
          title={canEditCategories ? `Klik untuk ${toggle.toLowerCase()}` : 'Aksi tidak diizinkan'}
          onClick={() => onToggleActive(id)}
        >
          {isActive ? <Check aria-hidden /> : <X aria-hidden />} {isActive ? 'Aktif' : 'Nonaktif'}
        </AppButton>
      </td>
      {canEditCategories && (
        <td className="whitespace-nowrap">
          <CategoryButtons category={category} {...{ onToggleActive, onEdit, onDelete }} />
        </td>
      )}
    </tr>
  )
}

/**
 * Shared by the table row and the card. Both check the right to edit before drawing it, hence
 * canEditCategories is left out of its props. The aria-labels include the category's name, so a
 * screen reader can tell the equal buttons of different categories apart.
 */
function CategoryButtons({
  category,
  onToggleActive,
  onEdit,
  onDelete,
}: Omit<Actions, 'canEditCategories'> & { category: CoopSavingCategory }) {
  const { id, name } = category
  const toggle = category.isActive === false ? 'Aktifkan' : 'Nonaktifkan'
  return (
    <>
      <AppButton variant="ghost" size="xs" aria-label={`Edit ${name}`} onClick={() => onEdit(category)}>
        Edit
      </AppButton>
      <AppButton
        variant="ghost"
        size="xs"
        aria-label={`${toggle} ${name}`}
        title={`${toggle} kategori`}
        onClick={() => onToggleActive(id)}
      >
        {toggle}
      </AppButton>
      <AppButton variant="remove" size="xs" aria-label={`Hapus ${name}`} onClick={() => onDelete(id)}>
        Hapus
      </AppButton>
    </>
  )
}

/**
 * Takes canEditCategories out before spreading the rest, which leaves the three handlers that
 * CategoryButtons wants. The line under the title joins code and default amount and drops what is
 * missing, so a category without an amount shows its code with no bullet after it.
 */
const CategoryCard = ({ category, canEditCategories, ...actions }: Actions & { category: CoopSavingCategory }) => (
  <UnfoldingCard
    title={category.name}
    badge={category.isActive === false && <Badge>Nonaktif</Badge>}
    line={[category.code, !!category.defaultAmount && `Default: ${formatRupiahRounded(category.defaultAmount)}`]
      .filter(Boolean)
      .join(' • ')}
  >
    <p className="text-muted">
      Akun Jurnal {category.accountCode} • {category.isMandatory ? 'Wajib tiap bulan' : 'Tidak wajib'} •{' '}
      {category.isWithdrawable === false ? 'Tidak bisa ditarik' : 'Bisa ditarik'} •{' '}
      {category.isIncludedInShu ? 'Dihitung SHU' : 'Bukan SHU'}
    </p>
    {category.withdrawRule && <p className="text-muted">{category.withdrawRule}</p>}
    {canEditCategories && (
      <div className="flex justify-end gap-2">
        <CategoryButtons category={category} {...actions} />
      </div>
    )}
  </UnfoldingCard>
)
