/*
 * Lists incoming letters and moves each through its handling, from new to finished. The filter
 * drives the live query, and `actionsOf` works out from rights and status what may be done with a
 * letter. Its result feeds either the row menu or the buttons inside a card, so both offer the
 * same actions. Status changes are written directly, deletion goes through a confirmation, and
 * editing and disposition open through the shared `dialog` state.
 */
import { CircleCheck, Forward, Hourglass, Mail, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { suratMasukQueries } from '@/office/queries'
import { suratMasukStatuses, type SuratMasuk } from '@/office/rules'
import { useDeleteSuratMasuk, useSetSuratMasukStatus } from '@/office/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions, type RowAction } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { useStatusLink } from '@/ui/data/useStatusLink'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { StatusBadge, StatusFilter } from './LetterStatus'

/**
 * Fetched when a dialog is first rendered, which keeps both forms out of the code needed to show
 * the list.
 */
const DisposisiForm = lazy(() => import('./DisposisiForm'))
const SuratMasukForm = lazy(() => import('./SuratMasukForm'))

/**
 * A disposition needs a letter to act on; the letter form does without one when a new entry is
 * made.
 */
type Dialog = { form: 'letter'; letter?: SuratMasuk } | { form: 'disposisi'; letter: SuratMasuk }

/** The register of incoming letters. The principal disposes of them; the office also keeps them. */
export default function SuratMasukView() {
  // The signing right is the one for outgoing letters. Here it lets its holder dispose of incoming
  // ones, even without the right to manage this register.
  const may = useRights({ manage: 'correspondence.inbox.manage', sign: 'correspondence.outbox.sign' })
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: 'ALL' })
  useStatusLink(suratMasukStatuses, [filter.status, (status) => narrow({ status })], 'ALL')
  const letters = useLiveQuery(suratMasukQueries.list(filter))
  const [dialog, open] = useState<Dialog>()
  // Decides where the actions go. On a phone the table gets `false` for them, because `LetterCard`
  // already shows them as buttons and they would otherwise appear twice.
  const isMobile = useIsMobile()
  const move = useSetSuratMasukStatus()
  const remove = useRowAction<SuratMasuk>(useDeleteSuratMasuk(), ({ judul }) => ({
    title: 'Hapus Surat Masuk',
    description: `Hapus "${judul}" dari agenda surat masuk? Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus',
  }))
  // `false` without the right to manage, which leaves out the toolbar button and reaches `NoRows`
  // as its `onAdd`.
  const add = may.manage && (() => open({ form: 'letter' }))
  const close = () => open(undefined)

  // Returns plain entries without gaps, unlike a list holding `false`. `LetterCard` destructures
  // each entry, so an undefined one would throw there.
  function actionsOf(letter: SuratMasuk): RowAction[] {
    const { id, status } = letter
    const dispose = { label: 'Disposisi', icon: Forward, onClick: () => open({ form: 'disposisi', letter }) }
    // Somebody who only signs gets the disposition and nothing else; without either right the list
    // is empty and the card's button row hides itself through `empty:hidden`.
    if (!may.manage) return may.sign ? [dispose] : []
    const finish = { label: 'Tandai Selesai', icon: CircleCheck, onClick: () => move.mutate({ id, status: 'SELESAI' }) }
    // The current status selects the one step on offer. `BARU` and `PROSES` both lead to
    // `SELESAI`, while `DISPOSISI` leads to `PROSES` first. A status without an entry, such as
    // `SELESAI`, gives undefined, and the spread below then adds nothing.
    const next = {
      // Not every letter needs somebody to see to it.
      BARU: finish,
      DISPOSISI: { label: 'Tandai Diproses', icon: Hourglass, onClick: () => move.mutate({ id, status: 'PROSES' }) },
      PROSES: finish,
    }[status]
    // Disposition is offered whatever the status, so a letter can be passed on again even after it
    // is finished.
    return [
      dispose,
      { label: 'Edit', icon: Pencil, onClick: () => open({ form: 'letter', letter }) },
      ...(next ? [next] : []),
      { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(letter) },
    ]
  }

  return (
    <Card>
      <Table
        data={letters}
        name="Surat masuk"
        columns={columns}
        card={(letter) => <LetterCard letter={letter} actions={actionsOf(letter)} />}
        actions={!isMobile && ((letter) => <RowActions name={letter.judul} actions={actionsOf(letter)} />)}
        emptyMessage={<NoRows name="surat masuk" icon={Mail} onClear={isNarrowed && clear} onAdd={add} />}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nomor, perihal, asal..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={Number(filter.status !== 'ALL')} onClear={clear}>
              <StatusFilter
                looks={suratMasukStatuses}
                value={filter.status}
                onChange={(status) => narrow({ status })}
              />
            </Filters>
          </>
        }
        toolbarRight={add && <AddButton name="Surat Masuk" onClick={add} />}
        {...paging}
      />
      <OnDemand>
        {dialog?.form === 'letter' && <SuratMasukForm letter={dialog.letter} onClose={close} />}
        {dialog?.form === 'disposisi' && <DisposisiForm letter={dialog.letter} onClose={close} />}
      </OnDemand>
    </Card>
  )
}

/**
 * Takes the date alone on purpose of its use as a column's `render`, which also receives the row:
 * passing `formatTanggal` itself would hand it the row in place of its options.
 */
const letterDate = (date: string) => formatTanggal(date, { day: 'numeric' })

const columns: TableColumn<SuratMasuk>[] = [
  { key: 'judul', label: 'Surat', className: 'w-2/5 max-w-0 min-w-56 truncate' },
  { key: 'nomor_surat', label: 'Nomor', className: 'tabular-nums' },
  { key: 'status', label: 'Status', render: (status) => <StatusBadge looks={suratMasukStatuses} status={status} /> },
  { key: 'asal_surat', label: 'Asal Surat', className: 'max-w-44 truncate' },
  {
    key: 'PenerimaDisposisi',
    label: 'Disposisi',
    className: 'max-w-44 truncate',
    // Recipient and instruction sit in separate fields of the letter, so the second argument, the
    // whole row, supplies the instruction. It appears only in the tooltip, as the cell has room
    // for little more than the name.
    render: (recipient, { disposisi_instruksi }) =>
      recipient ? (
        <span title={`${recipient.full_name}: ${disposisi_instruksi}`}>{recipient.full_name}</span>
      ) : (
        <span className="text-muted">Belum Ada Disposisi</span>
      ),
  },
  { key: 'tanggal_surat', label: 'Tanggal', render: letterDate },
]

/**
 * The card's counterpart to the table's disposition column. It prints the instruction as a line of
 * its own, since a tooltip is hard to reach on a touch screen.
 */
const Disposition = ({ PenerimaDisposisi, disposisi_instruksi }: SuratMasuk) =>
  PenerimaDisposisi ? (
    <>
      <p className="truncate">{PenerimaDisposisi.full_name}</p>
      <p className="truncate text-sm text-muted italic" title={disposisi_instruksi}>
        {disposisi_instruksi}
      </p>
    </>
  ) : (
    <p className="text-muted">Belum Ada Disposisi</p>
  )

/**
 * Keyed by plain strings and deliberately partial: `BARU` has no entry and falls back to `info` in
 * `StatusChip`, as would any status added later.
 */
const chips: Record<string, BadgeVariant> = { DISPOSISI: 'warning', PROSES: 'primary', SELESAI: 'success' }

const StatusChip = ({ status }: Pick<SuratMasuk, 'status'>) => (
  <Badge variant={chips[status] ?? 'info'}>{status.toUpperCase()}</Badge>
)

/**
 * The chip stands in the folded line until the letter is `SELESAI`, then moves into the details,
 * so it shows once in either case. The buttons use their label as React key, which requires the
 * labels in `actions` to differ.
 */
const LetterCard = ({ letter, actions }: { letter: SuratMasuk; actions: RowAction[] }) => (
  <UnfoldingCard
    title={letter.judul}
    line={
      <>
        {letter.status !== 'SELESAI' && <StatusChip {...letter} />} {letterDate(letter.tanggal_surat)} •{' '}
        {letter.asal_surat}
      </>
    }
  >
    <p className="flex items-center justify-between gap-2 font-mono text-xs text-muted">
      {letter.nomor_surat} {letter.status === 'SELESAI' && <StatusChip {...letter} />}
    </p>
    <dl className="grid grid-cols-[minmax(0,1fr)_auto] gap-x-4 gap-y-1.5 [&_dt]:text-xs [&_dt]:text-muted">
      <div>
        <dt>Asal Surat</dt>
        <dd>{letter.asal_surat}</dd>
      </div>
      <div>
        <dt>Tanggal Surat</dt>
        <dd>{letterDate(letter.tanggal_surat)}</dd>
      </div>
      <div className="col-span-full">
        <dt>Status Disposisi</dt>
        <dd>
          <Disposition {...letter} />
        </dd>
      </div>
    </dl>
    <div className="flex flex-wrap gap-1.5 empty:hidden">
      {actions.map(({ label, isDanger, onClick }) => (
        <AppButton key={label} size="sm" variant={isDanger ? 'remove' : 'outline'} onClick={onClick}>
          {label}
        </AppButton>
      ))}
    </div>
  </UnfoldingCard>
)
