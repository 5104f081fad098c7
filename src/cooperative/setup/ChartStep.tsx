/*
 * Shows the chart of accounts, or a notice while it is empty, and lets the user create the
 * standard accounts. The wizard owns the query and passes it in whole, so this step can also show
 * its loading or error state. Creating accounts doesn't move the wizard on: "Lanjutkan" does, and
 * it appears once the list has rows.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { FileText, Folder, ListTree } from 'lucide-react'

import { ACCOUNT_TYPE_META, type CoopAccount } from '@/cooperative/accounting/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { useInitializeCoa } from './writes'

/**
 * Badge colour by account type. The label inside falls back to the raw type when
 * `ACCOUNT_TYPE_META` has no entry for it.
 */
const colours = { ASSET: 'sky', LIABILITY: 'amber', EQUITY: 'purple', REVENUE: 'green', EXPENSE: 'rose' } as const

export function ChartStep({ accounts, onDone }: { accounts: UseQueryResult<CoopAccount[]>; onDone: () => void }) {
  const initialize = useInitializeCoa()
  // Tests the data, not the query's state, so rows already read stay visible when a refetch fails.
  // An empty array passes and reaches the notice.
  if (!accounts.data) return <Reading query={accounts} name="Bagan akun" />
  // With accounts present, creating the standard ones becomes the secondary button.
  const hasAccounts = accounts.data.length > 0
  return (
    <>
      {hasAccounts ? (
        <div className="overflow-x-auto">
          <table className="w-full text-left whitespace-nowrap [&_:is(td,th)]:px-2 [&_:is(td,th)]:py-1.5">
            <thead className="text-sm text-muted">
              <tr>
                <th>Kode</th>
                <th>Nama Akun</th>
                <th>Tipe</th>
                <th>Jenis</th>
              </tr>
            </thead>
            <tbody>
              {accounts.data.map((account) => (
                <AccountLine key={account.id} {...account} />
              ))}
            </tbody>
          </table>
        </div>
      ) : (
        <Notice
          icon={ListTree}
          title="Belum ada bagan akun"
          text="Buat akun standar SAK ETAP. Nanti Anda dapat menambah akun sendiri."
        />
      )}
      <ModalFooter>
        <AppButton
          variant={hasAccounts ? 'outline' : 'primary'}
          isLoading={initialize.isPending}
          onClick={() => initialize.mutate(undefined)}
        >
          Inisialisasi Akun Standar
        </AppButton>
        {hasAccounts && <AppButton onClick={onDone}>Lanjutkan</AppButton>}
      </ModalFooter>
    </>
  )
}

/**
 * A level indents by 18 pixels, up to 54: level 1 gives 0, level 3 gives 36, and level 5 would
 * give 72 but stays at 54. Headers are shaded, bold at level 1 and semibold below it.
 */
function AccountLine({ code, name, type, level, isHeader }: CoopAccount) {
  const Icon = isHeader ? Folder : FileText
  return (
    <tr className={clsx('border-t', isHeader && (level === 1 ? 'bg-work-soft font-bold' : 'bg-sunken font-semibold'))}>
      <td className="font-mono">{code}</td>
      <td>
        <span className="flex items-center gap-2" style={{ paddingLeft: Math.min((level - 1) * 18, 54) }}>
          <Icon size={16} className="text-muted" aria-hidden />
          {name}
        </span>
      </td>
      <td>
        <Badge variant={colours[type]}>{ACCOUNT_TYPE_META[type]?.label ?? type}</Badge>
      </td>
      <td className="text-sm">{isHeader ? 'Induk (Header)' : 'Detail (Posting)'}</td>
    </tr>
  )
}
