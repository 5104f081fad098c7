/*
 * Shows the table of saving categories with its create, edit, switch and delete actions. The rows
 * come from the shared query, while `dialog` decides whether the lazily loaded modal is up.
 * Switching and deleting start from just an id, and `find` looks up the rest in the rows last
 * read.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { CategoriesTable } from '@/cooperative/savings/embeds'
import { savingsQueries } from '@/cooperative/savings/queries'
import type { CoopSavingCategory } from '@/cooperative/savings/rules'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { useDeleteCategory, useSwitchCategory } from './writes'

const CategoryModal = lazy(() => import('./CategoryModal'))

export default function SavingCategories({ canEditCategories }: { canEditCategories: boolean }) {
  const categories = useQuery(savingsQueries.categories())
  // Undefined means closed, `{}` opens the modal without a category, and `{ category }` opens it
  // for that one.
  const [dialog, open] = useState<{ category?: CoopSavingCategory }>()
  const find = (wanted: string) => categories.data?.find(({ id }) => id === wanted)
  // A row without `isActive` counts as active: just an explicit false is switched to true.
  const toggle = useSwitchCategory()
  const remove = useRowAction(useDeleteCategory(), ({ id }) => ({
    title: 'Hapus Jenis Simpanan',
    description: `${find(id)?.name} akan dihapus. Jenis yang sudah memiliki transaksi hanya dapat dinonaktifkan.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  // Covers a first read that failed. When a later refetch fails, the rows already read stay in the
  // table.
  if (categories.isLoadingError) return <Reading query={categories} name="Jenis simpanan" />
  return (
    <>
      <CategoriesTable
        categories={categories.data}
        loadingCategories={categories.isLoading}
        canEditCategories={canEditCategories}
        onOpenCreate={() => open({})}
        onEdit={(category) => open({ category })}
        onToggleActive={(id) => toggle.mutate({ id, isActive: find(id)?.isActive === false })}
        onDelete={(id) => remove.run({ id })}
      />
      <OnDemand>{dialog && <CategoryModal category={dialog.category} onClose={() => open(undefined)} />}</OnDemand>
    </>
  )
}
