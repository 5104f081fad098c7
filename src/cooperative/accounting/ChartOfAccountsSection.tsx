/*
 * Shows the tree of accounts as a flat list of rows that can be searched, folded and edited. The
 * live query supplies the tree; search text and folded ids then decide which accounts become rows.
 * Row buttons and the add button open one shared form by setting the dialog state, while deleting
 * goes through a confirmation first.
 */
import { ListTree, SearchX } from 'lucide-react'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { useLiveQuery } from '@/core/live'
import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { toggled } from '@/ui/controls/Chip'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { closing } from '@/ui/dialog/closing'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { AccountFormModal } from './AccountFormModal'
import { AccountRow } from './AccountRow'
import { accountQueries } from './queries'
import { flattenAccounts, type CoopAccount } from './rules'
import { useDeleteAccount, useEnsureDefaultAccounts, useSaveAccount } from './writes'

/**
 * With account the form edits it; with parentId it adds a child there; an empty object adds an
 * account with no parent preset. Undefined, not an empty object, means closed.
 */
type Dialog = { account?: CoopAccount; parentId?: string }

export function ChartOfAccountsSection({ canManage }: { canManage: boolean }) {
  const tree = useLiveQuery(accountQueries.tree(), { shortestPause: 3000 })
  const [search, setSearch] = useState('')
  // Everything starts open, and so does an account that has just got its first child.
  const [collapsed, setCollapsed] = useState<string[]>([])
  const [dialog, open] = useState<Dialog>()
  // Bound to the account in the dialog, so its id is undefined while a new one is being added.
  const save = useSaveAccount(dialog?.account?.id)
  const ensureDefaults = useEnsureDefaultAccounts()
  const remove = useRowAction(useDeleteAccount(), ({ code, name }: CoopAccount) => ({
    title: 'Hapus Akun',
    description: `Akun ${code} - ${name} akan dihapus dari bagan akun.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))

  const isMobile = useIsMobile()
  // The whole tree, regardless of search and folding. It feeds the count and the form's list of
  // accounts, and tells an empty chart from a search without matches.
  const all = flattenAccounts(tree.data ?? [])
  // An account also stays when any descendant matches, so a hit keeps its path of parents. A
  // parent that matches does not bring along children that don't.
  const isShown = (account: CoopAccount): boolean =>
    mentions(search, `${account.code} ${account.name}`) || account.children.some(isShown)
  // A search opens every account so that hits cannot hide in a folded one. The folded ids are left
  // alone, and the earlier folding returns once the search is cleared.
  const isExpanded = ({ id }: CoopAccount) => !!search.trim() || !collapsed.includes(id)
  // Walks depth first, so each parent stands directly before its children. If A holds B and C, the
  // rows are A, B, C while A is open and only A once it is folded.
  const unfold = (accounts: CoopAccount[]): CoopAccount[] =>
    accounts.filter(isShown).flatMap((account) => [account, ...(isExpanded(account) ? unfold(account.children) : [])])
  const rows = unfold(tree.data ?? [])

  return (
    <Card>
      <Toolbar
        lead={isMobile && canManage && `${all.length} akun`}
        action={canManage && <AddButton name="Akun" onClick={() => open({})} />}
      >
        <DebouncedSearchInput
          value={search}
          onChange={setSearch}
          delay={150}
          placeholder="Cari kode atau nama akun..."
        />
      </Toolbar>
      {!tree.data && <Reading query={tree} name="Bagan akun" />}
      {tree.data?.length === 0 && (
        <Notice icon={ListTree} title="Belum ada bagan akun">
          {canManage && (
            <AppButton
              variant="outline"
              isLoading={ensureDefaults.isPending}
              onClick={() => ensureDefaults.mutate(undefined)}
            >
              Buat akun standar
            </AppButton>
          )}
        </Notice>
      )}
      {all.length > 0 && rows.length === 0 && <Notice icon={SearchX} title="Tidak ada akun yang cocok" />}
      <ul className="divide-y">
        {rows.map((account) => (
          <AccountRow
            key={account.id}
            account={account}
            isExpanded={isExpanded(account)}
            onToggle={() => setCollapsed(toggled(collapsed, account.id))}
            actions={
              canManage && {
                onAdd: () => open({ parentId: account.id }),
                onEdit: () => open({ account }),
                onDelete: () => remove.run(account),
              }
            }
          />
        ))}
      </ul>
      {dialog && (
        <AccountFormModal
          onClose={closing(open, dialog)}
          onSubmit={(payload) => save.mutateAsync(payload)}
          editingAccount={dialog.account ?? null}
          defaultParentId={dialog.parentId ?? null}
          allAccounts={all}
          isSubmitting={save.isPending}
        />
      )}
    </Card>
  )
}
