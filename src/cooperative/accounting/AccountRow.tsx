/*
 * Draws one account of the chart as a list item: indentation and fold button, code and name,
 * badges, balance, and the buttons that change it. The row holds no state of its own; whether it
 * is open comes in as a prop, and each click goes back out through a callback. The account's
 * children serve only to decide whether there is something to fold, since their own rows are drawn
 * by the caller. Phones get a menu instead of the button strip, and fewer badges.
 */
import clsx from 'clsx'
import { ChevronDown, ChevronRight, FileText, Folder, FolderOpen, Pencil, Plus, Trash2 } from 'lucide-react'

import { formatCoopCompactRupiah, formatCoopFullRupiah } from '@/cooperative/rules'
import { useIsMobile } from '@/core/breakpoints'
import { IconButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import { Badge } from '@/ui/feedback/Badge'

import { ACCOUNT_TYPE_META, type CoopAccount } from './rules'

/**
 * The caller owns the folding: onToggle only asks for a change, and the row looks different once
 * isExpanded comes back changed.
 */
type Props = {
  account: CoopAccount
  isExpanded: boolean
  onToggle: () => void
  /**
   * False leaves out both the phone menu and the buttons, for readers who may not change accounts.
   * Otherwise all three callbacks must be given, even for a system account, whose delete entry is
   * dropped on phones and disabled elsewhere.
   */
  actions: false | Record<'onAdd' | 'onEdit' | 'onDelete', () => void>
}

export function AccountRow({ account, isExpanded, onToggle, actions }: Props) {
  const { code, name, isHeader, isSystem, isActive, balance, journalCount } = account
  // The folder follows isHeader while the fold button follows children, so a header without
  // children shows a folder beside a plain bullet.
  const Icon = isHeader ? (isExpanded ? FolderOpen : Folder) : FileText
  // Also sets the indent per level, 8 or 20 pixels, capped at 80. Level 1 gets 0; level 3 gets 16
  // on a phone and 40 elsewhere; from level 5 on, wide screens stay at 80 so that the name keeps
  // its room.
  const isMobile = useIsMobile()
  // A type without an entry here gives undefined, and the row then leaves out the type badge
  // instead of failing.
  const type = ACCOUNT_TYPE_META[account.type]
  return (
    <li className={clsx('flex flex-wrap items-center justify-end gap-x-2 px-3 py-1.5', isHeader && 'bg-sunken')}>
      <div
        className="flex min-w-0 grow basis-0 items-center gap-2 sm:basis-72"
        style={{ paddingLeft: Math.min((account.level - 1) * (isMobile ? 8 : 20), 80) }}
      >
        <span
          className={clsx(
            'grid w-7 shrink-0 place-items-center text-faint',
            !account.children.length && 'max-sm:hidden',
          )}
        >
          {account.children.length ? (
            <IconButton
              small
              icon={isExpanded ? ChevronDown : ChevronRight}
              label={`${isExpanded ? 'Tutup' : 'Buka'} ${name}`}
              aria-expanded={isExpanded}
              onClick={onToggle}
            />
          ) : (
            '•'
          )}
        </span>
        <Icon size={16} className="shrink-0 text-muted max-sm:hidden" aria-hidden />
        <span className="shrink-0 font-mono font-bold">{code}</span>
        <span title={name} className={clsx('wrap-anywhere sm:truncate', isHeader && 'font-bold')}>
          {name}
        </span>
      </div>
      <span className="flex gap-1">
        {isHeader && !isMobile && <Badge variant="indigo">Header</Badge>}
        {isSystem && !isMobile && <Badge title="Akun sistem bawaan koperasi">Sistem</Badge>}
        {!isActive && <Badge variant="warning">Non-aktif</Badge>}
      </span>
      <span className="w-22 max-md:hidden">{type && <Badge variant={type.colour}>{type.label}</Badge>}</span>
      <span className="w-24 text-right leading-tight tabular-nums md:w-28">
        <span
          title={formatCoopFullRupiah(balance)}
          className={clsx('block font-semibold', balance < 0 && 'text-danger-ink')}
        >
          {formatCoopCompactRupiah(balance)}
        </span>
        <span className="text-xs text-muted">
          {isHeader ? 'Saldo Rollup' : journalCount > 0 && `${journalCount} mutasi`}
        </span>
      </span>
      {actions && isMobile && (
        <RowActions
          name={name}
          actions={[
            { label: 'Tambah Sub-Akun', icon: Plus, onClick: actions.onAdd },
            { label: 'Edit', icon: Pencil, onClick: actions.onEdit },
            !isSystem && { label: 'Hapus', icon: Trash2, isDanger: true, onClick: actions.onDelete },
          ]}
        />
      )}
      {actions && !isMobile && (
        <span className="flex">
          <IconButton small icon={Plus} label={`Tambah Sub-Akun di bawah ${name}`} onClick={actions.onAdd} />
          <IconButton
            small
            icon={Pencil}
            label={`Edit ${name}`}
            title="Edit Nama / Induk Akun"
            onClick={actions.onEdit}
          />
          <IconButton
            small
            icon={Trash2}
            label={`Hapus ${name}`}
            title={isSystem ? 'Akun sistem tidak dapat dihapus' : 'Hapus Akun'}
            disabled={isSystem}
            onClick={actions.onDelete}
          />
        </span>
      )}
    </li>
  )
}
