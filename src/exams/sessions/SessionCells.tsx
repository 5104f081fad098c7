/*
 * Renders exam sessions as table columns and, on phones, as cards. Each row is either a main
 * session or a follow-up nested under one, and a flag on the row sends it to the matching layout
 * before anything else is read. Expansion is not held here: the row carries it, and the button
 * only reports the id to the caller. The scope id decides what a viewer sees, such as a duty badge
 * on sessions they do not own.
 */
import clsx from 'clsx'
import { ChevronDown, CornerDownRight } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { sessionTimes } from '@/exams/rules'
import { AppButton } from '@/ui/controls/AppButton'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import {
  classLabelOf,
  getSessionRoomLabels,
  ownsSession,
  sessionStates,
  slotLabelOf,
  timeSpanOf,
  type SessionRow,
} from './rules'

/**
 * An empty scopeId means the list is not tied to one teacher: nobody is a guest then, and the
 * table shows bank codes.
 */
type Context = { scopeId: string; onToggle: (id: string) => void }
type Props = Context & { row: SessionRow }

/**
 * The token is shown only while the session is ACTIVE. Every status needs an entry in
 * sessionStates, since there is no fallback.
 */
const State = ({ row: { status, token_ujian } }: Pick<Props, 'row'>) => (
  <Badge variant={sessionStates[status].variant}>
    {sessionStates[status].label}
    {status === 'ACTIVE' && token_ujian && <span className="font-mono">• {token_ujian}</span>}
  </Badge>
)

function FollowUp({ row }: Pick<Props, 'row'>) {
  const { target_siswa_ids, remedial_policy, ruang_ujian } = row.setting_keamanan
  // Replaces the first underscore and capitalises each word's first letter without lowering the
  // others: MAX_KKTP reads MAX KKTP, and rata_rata would read Rata Rata. Without a policy the
  // label is Max KKTP.
  const policy = remedial_policy?.replace('_', ' ').replace(/\b\w/g, (letter) => letter.toUpperCase()) || 'Max KKTP'
  // The number of students comes from the targeted ids where the settings hold them, otherwise
  // from the participant count.
  return (
    <div className="flex gap-2 py-1.5 pl-3 whitespace-normal">
      <CornerDownRight size={16} className="mt-1 shrink-0 text-muted" aria-hidden />
      <div>
        <Badge variant="purple">{/susulan/i.test(row.nama_sesi) ? 'Remedial & Susulan' : 'Sesi Remedial'}</Badge>{' '}
        {row.nama_sesi} <State row={row} />
        <p className="text-sm font-normal text-muted">
          {target_siswa_ids?.length ?? row._count.Peserta} Siswa Terdaftar • Kebijakan: {policy}
          {ruang_ujian && ` • ${ruang_ujian}`}
        </p>
      </div>
    </div>
  )
}

function Duty({ row: { setting_keamanan: settings }, scopeId }: Omit<Props, 'onToggle'>) {
  // The second invigilator is treated as the proctor, as in the name fallback of the session cell.
  // This check comes first, so someone holding both kinds of post sees only the proctor badge.
  if ([settings.proktor_id, settings.pengawas_2_id].includes(scopeId)) {
    return (
      <Badge variant="info" title="Anda ditugaskan sebagai Proktor Teknis pada sesi ujian ini">
        Tugas Proktor
      </Badge>
    )
  }
  return (
    settings.pengawas_1_id === scopeId && (
      <Badge variant="info" title="Anda ditugaskan sebagai Pengawas Ruang pada sesi ujian ini">
        Tugas Pengawas
      </Badge>
    )
  )
}

/**
 * The double negation matters: a bare count of 0 would be rendered as the text 0 instead of
 * nothing.
 */
const FollowUpsButton = ({ row, onToggle }: Omit<Props, 'scopeId'>) =>
  !!row._childCount && (
    <AppButton
      variant="secondary"
      size="xs"
      aria-expanded={row._isExpanded}
      title={row._isExpanded ? 'Sembunyikan Sesi Lanjutan' : 'Tampilkan Sesi Lanjutan (Remedial & Susulan)'}
      onClick={() => onToggle(row.id)}
    >
      {row._childCount} Sesi Lanjutan <ChevronDown className={clsx(row._isExpanded && 'rotate-180')} aria-hidden />
    </AppButton>
  )

function Session({ row, scopeId, onToggle }: Props) {
  // Follow-ups leave here, so they get neither an expand button nor a duty badge.
  if (row._isChildRow) return <FollowUp row={row} />
  const settings = row.setting_keamanan
  // Someone viewing within a scope but not owning the session is there because of a duty, or by
  // some other listing; Duty then shows nothing if no post matches.
  const isGuest = !!scopeId && !ownsSession(row, scopeId)
  // The report card slot is named only when automatic transfer is on, and not to guests.
  const slot = settings.auto_transfer_rapor && !isGuest && slotLabelOf(settings.target_rapor_slot)
  const [supervisor, proctor] = [settings.pengawas_1_nama, settings.proktor_nama || settings.pengawas_2_nama]
  // Entries that do not apply are falsy and get filtered out before joining, so no stray
  // separators remain. The line names one person, the supervisor before the proctor, while its
  // tooltip gives both.
  const facts = [
    !scopeId && (row.BankSoal?.kode_bank || '-'),
    settings.ruang_ujian,
    (supervisor || proctor) && `Pengawas: ${supervisor || proctor}`,
  ]
  return (
    <div className="grid grid-cols-1">
      <div className="flex items-center gap-x-1.5">
        <span className="truncate" title={row.nama_sesi}>
          {row.nama_sesi}
        </span>
        <State row={row} />
        <FollowUpsButton row={row} onToggle={onToggle} />
        {isGuest && <Duty row={row} scopeId={scopeId} />}
        {slot && <Badge title={`Nilai otomatis ditransfer ke kolom ${slot} di e-Rapor`}>Auto → {slot}</Badge>}
      </div>
      <p
        className="truncate text-sm font-normal text-muted"
        title={`Pengawas: ${supervisor || '-'} | Proktor: ${proctor || '-'}`}
      >
        {facts.filter(Boolean).join(' • ')}
      </p>
    </div>
  )
}

const dayOf = (row: SessionRow) => formatTanggal(row.tanggal_mulai, { day: '2-digit' })
/**
 * Without an end time only the duration remains, for example 90 mnt.
 */
const timeOf = (row: SessionRow) =>
  [row.tanggal_selesai && timeSpanOf(row, '–'), `${row.durasi_menit} mnt`].filter(Boolean).join(' • ')

/**
 * The columns close over the given context, so they must be built again when the scope or the
 * toggle handler changes.
 */
export const sessionColumns = (context: Context): TableColumn<SessionRow>[] => [
  {
    key: 'nama_sesi',
    label: 'Sesi Ujian',
    className: 'w-3/5 max-w-0',
    render: (_, row) => <Session row={row} {...context} />,
  },
  { key: '_kelas', label: 'Kelas', render: (_, row) => (classLabelOf(row) ? <Badge>{classLabelOf(row)}</Badge> : '-') },
  {
    key: 'display_mapel',
    label: 'Mata Pelajaran',
    className: 'w-1/5 whitespace-normal',
    // The first argument is the row's display_mapel value; the bank may be missing, and then only
    // the subject or a dash is shown.
    render: (mapel, { BankSoal: bank }) => (
      <>
        {mapel || '-'} {bank?.kolaborasi_badge && <Badge variant="info">{bank.kolaborasi_badge}</Badge>}{' '}
        {bank?.UnitPengajaran && <Badge>Unit</Badge>}
        {bank?.tingkat && <p className="text-sm text-muted">Kelas {bank.tingkat}</p>}
      </>
    ),
  },
  {
    key: 'tanggal_mulai',
    label: 'Jadwal',
    className: 'whitespace-nowrap',
    render: (_, row) => (
      <>
        {dayOf(row)}
        <p className="text-sm text-muted">{timeOf(row)}</p>
      </>
    ),
  },
]

/** On a phone: the name, when it is, and what is not over yet. */
export function SessionCard({ row, scopeId, onToggle }: Props) {
  if (row._isChildRow) return <FollowUp row={row} />
  // Empty times are filtered out below, so a session with only a start shows no dangling dash.
  const { start, end } = sessionTimes(row)
  const isGuest = !!scopeId && !ownsSession(row, scopeId)
  // A teacher gives parallel classes the same test. Where its name tells no class, its room does.
  const room = !getSessionRoomLabels(row).rombel && row.setting_keamanan.ruang_ujian
  // A completed session gets its label as plain text, which leaves the coloured badge to those in
  // another state.
  return (
    <div className="min-w-0">
      <p className="font-medium">{row.nama_sesi}</p>
      <p className="flex flex-wrap items-center gap-x-1.5 text-sm text-muted">
        {[formatTanggal(row.tanggal_mulai, { year: undefined }), [start, end].filter(Boolean).join('–'), room]
          .filter(Boolean)
          .join(' • ')}
        {row.status === 'COMPLETED' ? ` • ${sessionStates.COMPLETED.label}` : <State row={row} />}
        {isGuest && <Duty row={row} scopeId={scopeId} />}
      </p>
      <FollowUpsButton row={row} onToggle={onToggle} />
    </div>
  )
}
