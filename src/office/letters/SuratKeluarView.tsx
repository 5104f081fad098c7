/*
 * Lists outgoing letters and offers for each one the actions that its status and the user's rights
 * allow. The filter feeds the live query, whose rows the table shows either as columns or as
 * `LetterCard`. Row actions either write at once, copy a link, open the PDF, or set `dialog`, the
 * one piece of state that decides which form is open. Both dialogs end through the same `close`,
 * which empties that state.
 */
import { BookOpen, FileOutput, FileText, Link, Pencil, PenLine, Send, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { copyText } from '@/core/clipboard'
import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { getServerOrigin } from '@/core/server'
import { suratKeluarQueries } from '@/office/queries'
import { awaitsSignature, suratKeluarStatuses, type SuratKeluarRecord } from '@/office/rules'
import { useDeleteSuratKeluar, useSubmitSuratKeluar } from '@/office/writes'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useStatusLink } from '@/ui/data/useStatusLink'
import { Modal } from '@/ui/dialog/Modal'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { openSuratKeluarPdf } from './letterFiles'
import { StatusBadge, StatusFilter } from './LetterStatus'

/**
 * Loaded on first render rather than with the register, so the list appears without waiting for
 * the code of either dialog. Both are rendered inside `OnDemand`.
 */
const LetterApproval = lazy(() => import('./LetterApproval'))
const SuratKeluarForm = lazy(() => import('./SuratKeluarForm'))

/**
 * The `form` tag tells the two dialogs apart. A `letter` dialog without a letter enters a new one,
 * while signing needs an existing letter, so there it is required.
 */
type Dialog = { form: 'letter'; letter?: SuratKeluarRecord } | { form: 'sign'; letter: SuratKeluarRecord }

/** The register of outgoing letters, those of the print centres included. */
export default function SuratKeluarView() {
  const navigate = useNavigate()
  // The two rights are independent: somebody may sign without managing the register, and the other
  // way round. `actionsOf` therefore tests them separately.
  const may = useRights({ manage: 'correspondence.outbox.manage', sign: 'correspondence.outbox.sign' })
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: 'ALL' })
  useStatusLink(suratKeluarStatuses, [filter.status, (status) => narrow({ status })], 'ALL')
  const letters = useLiveQuery(suratKeluarQueries.list(filter))
  // `columns` is declared further down as a `const`. Reading it here works because the component
  // runs after the whole module has been evaluated; using it at module level above its declaration
  // would throw.
  const { layout, columnsTool } = useColumns(() => columns)
  const [dialog, open] = useState<Dialog>()
  const submit = useSubmitSuratKeluar()
  // The question is built from sentences, and those that don't apply are `false` and filtered out
  // before joining. A signed letter without a `dokumen` gets three: the question with its number,
  // the warning about the QR code, and the closing one. A signed diploma handover gets all four.
  const remove = useRowAction<SuratKeluarRecord>(useDeleteSuratKeluar(), ({ nomor_surat, status, dokumen }) => ({
    title: 'Hapus Surat Keluar',
    description: [
      `Hapus surat ${nomor_surat} dari agenda surat keluar?`,
      status === 'DIKIRIM' && 'Surat ini sudah ditandatangani: kode QR pada kertasnya tidak akan berlaku lagi.',
      dokumen?.jenis === 'serah_terima_ijazah' && 'Serah terima ijazahnya ikut dibatalkan.',
      'Tindakan ini tidak dapat dibatalkan.',
    ]
      .filter(Boolean)
      .join(' '),
    confirmText: 'Hapus',
  }))
  // Either `false` or a function, so this one value both withholds the toolbar button and tells
  // `NoRows` whether adding is possible.
  const add = may.manage && (() => open({ form: 'letter' }))
  const close = () => open(undefined)

  // Builds the list anew for each row. An action that doesn't apply stays in it as a falsy entry
  // instead of being removed. With `manage` alone, a `DRAFT` without `dokumen` offers PDF, edit,
  // submit and delete; once it is `DIKIRIM` and has a token, edit and submit give way to the
  // public link.
  function actionsOf(letter: SuratKeluarRecord) {
    const { id, status, public_token, dokumen } = letter
    const isSigned = status === 'DIKIRIM'
    return [
      { label: 'Buka PDF', icon: FileText, onClick: () => openSuratKeluarPdf(letter) },
      may.sign &&
        awaitsSignature(letter) && {
          label: 'Tanda Tangani',
          icon: PenLine,
          isWorded: true,
          // Signing opens the same `LetterApproval` that the approval page shows, here in a modal
          // that closes through `onDone`.
          onClick: () => open({ form: 'sign', letter }),
        },
      // What is printed can't be changed beside it.
      may.manage &&
        !isSigned &&
        !dokumen && { label: 'Edit', icon: Pencil, onClick: () => open({ form: 'letter', letter }) },
      may.manage &&
        ['DRAFT', 'DITOLAK'].includes(status) && {
          label: 'Ajukan Tanda Tangan',
          icon: Send,
          // Submitting asks for no confirmation, unlike deletion. A rejected letter can be
          // submitted again just as a draft can.
          onClick: () => submit.mutate(letter),
        },
      status === 'MENUNGGU_TTD' && linkAction('Persetujuan', `/correspondence/surat-keluar/${id}/approve`),
      isSigned && !!public_token && linkAction('Publik', `/surat/${public_token}`),
      may.manage && { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(letter) },
    ]
  }

  return (
    <Card>
      <Table
        data={letters}
        name="Surat keluar"
        {...layout}
        card={(letter) => <LetterCard letter={letter} />}
        actions={(letter) => <RowActions name={letter.nomor_surat} actions={actionsOf(letter)} />}
        emptyMessage={<NoRows name="surat keluar" icon={FileOutput} onClear={isNarrowed && clear} onAdd={add} />}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nomor, perihal, tujuan, siswa..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={Number(filter.status !== 'ALL')} onClear={clear}>
              <StatusFilter
                looks={suratKeluarStatuses}
                value={filter.status}
                onChange={(status) => narrow({ status })}
              />
            </Filters>
          </>
        }
        toolbarRight={
          <>
            <ListTools
              tools={[
                { label: 'Buku Agenda', icon: BookOpen, onClick: () => void navigate('/correspondence/buku-agenda') },
                columnsTool,
              ]}
            />
            {add && <AddButton name="Surat Keluar" onClick={add} />}
          </>
        }
        {...paging}
      />
      <OnDemand>
        {dialog?.form === 'letter' && <SuratKeluarForm letter={dialog.letter} onClose={close} />}
        {dialog?.form === 'sign' && (
          <Modal title="Persetujuan Surat" size="lg" onClose={close}>
            <LetterApproval id={dialog.letter.id} onDone={close} />
          </Modal>
        )}
      </OnDemand>
    </Card>
  )
}

/**
 * Sits outside the component because it needs no state from it. The path must start with a slash,
 * as it is appended directly to the server origin to make an address that works outside the app.
 */
const linkAction = (name: string, path: string) => ({
  label: `Salin Tautan ${name}`,
  icon: Link,
  // Success and failure are both handled in the one `then`, so a refused clipboard ends in a
  // message and not in an unhandled rejection. `void` marks that nobody waits for the promise.
  onClick: () =>
    void copyText(getServerOrigin() + path).then(
      () => toast.success('Tautan disalin'),
      () => toast.error('Tautan gagal disalin'),
    ),
})

/**
 * Yields `false`, which React renders as nothing, for any status but `DITOLAK`, so callers can
 * place it without a test. `whitespace-normal` lets a long reason wrap even inside a cell that
 * keeps its text on one line.
 */
const Rejection = ({ status, alasan_penolakan }: SuratKeluarRecord) =>
  status === 'DITOLAK' && <p className="text-sm font-normal whitespace-normal text-danger-ink">{alasan_penolakan}</p>

/** The student, where the addressee is somebody else. */
const aboutWhom = ({ Siswa, tujuan_surat }: SuratKeluarRecord) =>
  [tujuan_surat, Siswa?.nama_siswa !== tujuan_surat && Siswa?.nama_siswa].filter(Boolean).join(' · ')

/**
 * The status badge has two places and fills exactly one: in the line under the title while the
 * letter is not yet `DIKIRIM`, and among the unfolded details afterwards. A change to one
 * condition needs the opposite change in the other.
 */
const LetterCard = ({ letter }: { letter: SuratKeluarRecord }) => (
  <UnfoldingCard
    title={letter.judul}
    line={
      <>
        {letter.status !== 'DIKIRIM' && <StatusBadge looks={suratKeluarStatuses} status={letter.status} />}{' '}
        {formatTanggal(letter.tanggal_surat)} • {letter.nomor_surat}
      </>
    }
  >
    <p className="flex items-center justify-between gap-2">
      {aboutWhom(letter)}{' '}
      {letter.status === 'DIKIRIM' && <StatusBadge looks={suratKeluarStatuses} status={letter.status} />}
    </p>
    <p className="text-muted">{letter.kategori_surat}</p>
    <Rejection {...letter} />
  </UnfoldingCard>
)

const columns: TableColumn<SuratKeluarRecord>[] = [
  {
    key: 'judul',
    label: 'Surat',
    className: 'w-2/5 max-w-0 min-w-56',
    // Only the title is truncated, with its full text in the tooltip. The rejection stands in a
    // paragraph of its own so that it is not cut off along with the title.
    render: (title, letter) => (
      <>
        <p className="truncate font-medium" title={title}>
          {title}
        </p>
        <Rejection {...letter} />
      </>
    ),
  },
  { key: 'nomor_surat', label: 'Nomor', className: 'whitespace-nowrap tabular-nums' },
  {
    key: 'status',
    label: 'Status',
    render: (status) => <StatusBadge looks={suratKeluarStatuses} status={status} />,
  },
  {
    key: 'tujuan_surat',
    label: 'Tujuan',
    className: 'w-2/5 max-w-0 truncate',
    // The cell may be cut short, so the same text is repeated as a tooltip. An addressee "Dinas"
    // with student "Ani" reads "Dinas · Ani"; a letter addressed to "Ani" herself shows the name
    // once.
    render: (_, letter) => <span title={aboutWhom(letter)}>{aboutWhom(letter)}</span>,
  },
  { key: 'tanggal_surat', label: 'Tanggal', className: 'whitespace-nowrap', render: (date) => formatTanggal(date) },
  { key: 'kategori_surat', label: 'Kategori', isExtra: true },
]
