// A placement as a row of the table, as a phone's card, and what can be done with it.
import {
  ArrowLeftRight,
  Building2,
  CircleCheck,
  ClipboardList,
  FileCheck,
  FileText,
  Files,
  History,
  MapPinned,
  MessageCircle,
  NotebookText,
  Pencil,
  Star,
  Trash2,
  type LucideIcon,
} from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { buildWaChatLink } from '@/core/links'
import type { Mitra } from '@/internship/partners/rules'
import { PklStatusBadge } from '@/internship/PklStatusBadge'
import type { PklViewer } from '@/internship/scope'
import { IconButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'
import { StudentIdentityChip } from '@/ui/people/StudentIdentityChip'
import { mergeClassNames } from '@/ui/theme/classNames'

import type { PlacementDialog } from './PenempatanModals'
import {
  shownStatusOf,
  type Penempatan,
  classNameOf,
  formatMitraName,
  remarksOf,
  studentNameOf,
  toTitleCaseWords,
} from './rules'

/**
 * The number of visits at which monitoring is complete. Only the percentage is capped, so a fourth
 * visit reads 4/3.
 */
const VISIT_TARGET = 3

type OnRow = (row: Penempatan) => void

/**
 * What the rows of one list share, whether drawn as columns, card or menu. The `OnRow` callbacks
 * are given the whole placement, while `open` is given a dialog's name and the placement's id.
 */
export type RowOptions = {
  /**
   * Searched for a phone number only when the row's own partner carries none.
   */
  rawMitra: Mitra[]
  viewer: PklViewer
  /**
   * Drops the supervisor's line from the full table and the card. With one line a row it decides
   * which of the supervisor and period columns is the extra one.
   */
  hidePembimbing: boolean
  /** The list holds more than one school year. */
  showsYear: boolean
  /**
   * Asked only about placements that are not cancelled, since the menu tests that first.
   */
  hasKolektif: (row: Penempatan) => boolean
  open: (dialog: PlacementDialog) => void
  /**
   * Without it the menu has no entry for the daily journal.
   */
  onOpenDetail?: OnRow
  onSelesai: OnRow
  onHapus: OnRow
  onFilterSiswaHistory: OnRow
}

type Props = RowOptions & { row: Penempatan }

/**
 * Prepares both chats of a placement with their opening message. A side without a phone number is
 * undefined, which disables its link in the table and drops its entry from the phone's menu.
 */
function chatsOf({ Siswa, Mitra, mitra_id }: Penempatan, rawMitra: Mitra[]) {
  const name = Siswa?.nama_siswa || 'Siswa'
  // An empty number counts as none. The number is returned beside the link because the tooltip
  // shows it.
  const chat = (phone: string | null | undefined, text: string) =>
    phone ? { phone, link: buildWaChatLink(phone, text) } : undefined
  // The partner's number is taken from the placement's own `Mitra` and, if that is null or empty,
  // from the entry of `rawMitra` with the same id.
  return {
    student: chat(
      Siswa?.no_hp,
      `Halo ${name}, saya pembimbing PKL Anda dari sekolah. Bagaimana perkembangan praktik Anda hari ini?`,
    ),
    partner: chat(
      Mitra?.kontak || rawMitra.find(({ id }) => id === mitra_id)?.kontak,
      `Halo Bapak/Ibu dari ${Mitra?.nama || 'Mitra'}, saya pembimbing PKL dari sekolah untuk siswa ${name}. Bagaimana progres magang siswa kami di sana?`,
    ),
  }
}

/**
 * The year of the academic record goes before the one kept with the student. A semester is shown
 * only beside a year: 2025/2026 with Ganjil gives "2025/2026 (Ganjil)", without a semester
 * "2025/2026", and a semester alone gives nothing.
 */
function periodLabel({ SiswaAkademik, Siswa }: Penempatan) {
  const year = SiswaAkademik?.tahunPelajaran?.tahun || Siswa?.TahunPelajaran?.tahun
  const semester = SiswaAkademik?.semester?.nama_semester
  return year && semester ? `${year} (${semester})` : year
}

const supervisorOf = ({ Pembimbing }: Penempatan) => Pembimbing?.nama_guru || 'Belum ditunjuk'
/**
 * An open period reads "s/d Selesai", so `formatTanggal` is not called without a last day.
 */
const endOf = ({ tanggal_selesai }: Penempatan) => `s/d ${tanggal_selesai ? formatTanggal(tanggal_selesai) : 'Selesai'}`
/**
 * An empty remark becomes undefined, so that the badge is left out.
 */
const transferOf = (placement: Penempatan) => remarksOf(placement).transfer || undefined

/**
 * Used by both layouts. It sorts by the same value that the badge shows, not by the stored
 * `status`: a placement stored as AKTIF may be shown as TERJADWAL before it begins.
 */
const status: TableColumn<Penempatan> = {
  key: 'status',
  label: 'Status',
  sortable: true,
  sortValue: shownStatusOf,
  render: (_, row) => (
    <span title={`${formatTanggal(row.tanggal_mulai)} ${endOf(row)}`}>
      <PklStatusBadge status={shownStatusOf(row)} />
    </span>
  ),
}

/** One line a row, or with `hasAll` everything that is known of a placement. */
export const buildPenempatanColumns = (options: RowOptions, hasAll: boolean) =>
  hasAll ? allColumns(options) : mainColumns(options)

/** In a table with one line a row. */
export const Intern = ({ row, year }: { row: Penempatan; year?: string | null | false }) => (
  <span title={`NIS: ${row.Siswa?.nis || '-'}`}>
    {studentNameOf(row)}{' '}
    <span className="text-sm font-normal text-muted">{[classNameOf(row), year].filter(Boolean).join(' • ')}</span>
  </span>
)

/**
 * The supervisor and period columns have opposite `isExtra` values, so exactly one of them is
 * extra. In the first column `max-w-0` together with a width lets a long name be cut off instead
 * of stretching the table.
 */
const mainColumns = (options: RowOptions): TableColumn<Penempatan>[] => [
  {
    key: '_siswa',
    label: 'Siswa PKL',
    sortable: true,
    sortValue: studentNameOf,
    className: 'w-1/3 max-w-0 truncate',
    // With a single school year this passes `false`, which `Intern` filters out, so no bullet is
    // left without a year behind it.
    render: (_, row) => <Intern row={row} year={options.showsYear && periodLabel(row)} />,
  },
  {
    key: '_mitra',
    label: 'Mitra',
    // `options` brings the `viewer` and `open` that `PartnerName` needs. It is spread last, but
    // has no `row`, `name` or `className` that could replace those given here.
    render: (_, row) => (
      <div className="flex items-center gap-2">
        <PartnerName row={row} name={row.Mitra?.nama} className="max-w-44 truncate font-normal" {...options} />
        {transferOf(row) && (
          <Badge variant="amber" title={transferOf(row)}>
            Mutasi
          </Badge>
        )}
      </div>
    ),
  },
  {
    key: '_pembimbing',
    label: 'Pembimbing',
    className: 'max-w-40 truncate',
    isExtra: options.hidePembimbing,
    // The name decides, not `pembimbing_id`: a supervisor of whom only the id is known is shown as
    // "Belum ditunjuk".
    render: (_, row) =>
      row.Pembimbing?.nama_guru ? (
        <span title={row.Pembimbing.nama_guru}>{row.Pembimbing.nama_guru}</span>
      ) : (
        <Badge variant="warning">{supervisorOf(row)}</Badge>
      ),
  },
  // A supervisor's own interns leave room for it.
  { key: '_periode', label: 'Periode', isExtra: !options.hidePembimbing, render: (_, row) => endOf(row) },
  status,
  {
    key: '_kunjungan',
    label: 'Monitoring',
    // Needs `kunjungan_json` to be an array, which `cleanPenempatan` sets through `readVisits`.
    // The count is coloured as a warning up to two visits and muted from the third.
    render: (_, { kunjungan_json: { length } }) => (
      <span className={length < VISIT_TARGET ? 'text-warning-ink' : 'text-muted'}>
        {length}/{VISIT_TARGET} Visit
      </span>
    ),
  },
  { key: '_kontak', label: 'WA', render: (_, row) => <Chats row={row} {...options} /> },
]

/**
 * The supervisor is a line within the partner's cell here, so hiding it removes that line and no
 * column. The keys are those of the one-line layout, without `_pembimbing`.
 */
const allColumns = (options: RowOptions): TableColumn<Penempatan>[] => [
  {
    key: '_siswa',
    label: 'Siswa PKL',
    sortable: true,
    sortValue: studentNameOf,
    className: 'min-w-72 py-1 whitespace-normal',
    render: (_, row) => (
      <StudentIdentityChip
        foto={row.Siswa?.foto}
        nama={studentNameOf(row)}
        nis={row.Siswa?.nis}
        kelas={classNameOf(row)}
        tahunPelajaran={options.showsYear ? periodLabel(row) : undefined}
      />
    ),
  },
  {
    key: '_mitra',
    label: 'Mitra & Pembimbing',
    // The transfer remark is written out in full; the one-line layout has it only in the tooltip
    // of its badge.
    render: (_, row) => (
      <div className="grid min-w-40 justify-items-start py-1 text-sm whitespace-normal">
        <PartnerName row={row} name={row.Mitra?.nama} {...options} />
        {!options.hidePembimbing && <span className="text-muted">Pmb: {supervisorOf(row)}</span>}
        {transferOf(row) && (
          <Badge variant="amber" className="whitespace-normal">
            🏷️ {transferOf(row)}
          </Badge>
        )}
      </div>
    ),
  },
  {
    key: '_periode',
    label: 'Periode',
    render: (_, row) => (
      <p className="text-sm whitespace-nowrap">
        {formatTanggal(row.tanggal_mulai)}
        <span className="block text-muted">{endOf(row)}</span>
      </p>
    ),
  },
  status,
  {
    key: '_kunjungan',
    label: 'Progres Monitoring',
    className: 'whitespace-normal',
    render: (_, row) => <VisitProgress count={row.kunjungan_json.length} />,
  },
  {
    key: '_kontak',
    label: 'Hubungi (WA)',
    className: 'whitespace-normal',
    render: (_, row) => <Chats row={row} {...options} />,
  },
]

/**
 * Both links are drawn even when a number is missing. The title then tells which contact is
 * lacking, and the missing `link` makes `ChatLink` draw a disabled button.
 */
function Chats({ row, rawMitra }: Pick<Props, 'row' | 'rawMitra'>) {
  const { student, partner } = chatsOf(row, rawMitra)
  return (
    <div className="flex gap-1">
      <ChatLink
        label="Siswa"
        icon={MessageCircle}
        link={student?.link}
        title={student ? `Hubungi Siswa (${student.phone})` : 'No HP Siswa tidak tersedia'}
      />
      <ChatLink
        label="HRD"
        icon={Building2}
        link={partner?.link}
        title={partner ? `Hubungi HRD/Mitra (${partner.phone})` : 'Kontak Mitra tidak tersedia'}
      />
    </div>
  )
}

function VisitProgress({ count }: { count: number }) {
  // One visit gives 33, two give 67 and three give 100; five would give 167 and are held at 100,
  // the end of the bar. As two visits round to 67, the test for 100 below is met from the third
  // visit on and not before.
  const percent = Math.min(100, Math.round((count / VISIT_TARGET) * 100))
  return (
    <div className="grid min-w-24 gap-1 text-xs">
      <p className="flex justify-between">
        {count}/{VISIT_TARGET} Visit{' '}
        <b className={percent === 100 ? 'text-success-ink' : 'text-warning-ink'}>{percent}%</b>
      </p>
      <Progress
        value={percent}
        aria-label="Progres monitoring"
        indicatorClassName={percent === 100 ? 'from-success to-success' : 'from-warning to-warning'}
      />
    </div>
  )
}

function ChatLink({
  label,
  icon: Icon,
  link,
  title,
}: {
  label: string
  icon: LucideIcon
  link?: string
  title: string
}) {
  // A link without an address could still look usable, so a disabled button of the small size
  // takes its place and keeps the pair of icons in line from row to row.
  if (!link) return <IconButton small disabled label={label} title={title} icon={Icon} />
  return (
    <a
      href={link}
      target="_blank"
      rel="noreferrer"
      aria-label={label}
      title={title}
      className="grid size-control-sm place-items-center rounded-md text-success-ink hover:bg-success-soft"
    >
      <Icon aria-hidden className="size-4" />
    </a>
  )
}

/**
 * The partner's name, as a button for whoever supervises this placement and as plain text for the
 * others. A placement without a partner stays text too, since there would be no contact to open.
 */
function PartnerName({ row, name, viewer, open, className }: Props & { name?: string | null; className?: string }) {
  if (!row.mitra_id || !viewer.supervises(row))
    return (
      <span className={mergeClassNames('font-medium', className)} title={name ?? undefined}>
        {name}
      </span>
    )
  // The dialog is given the placement's id, not the partner's, as with the other dialogs opened
  // from a row.
  return (
    <button
      type="button"
      title="Klik untuk melihat / perbarui kontak & PIC DUDI"
      className={mergeClassNames('text-left font-medium hover:underline', className)}
      onClick={() => open({ name: 'partner', id: row.id })}
    >
      {name}
    </button>
  )
}

/** The supervisor is named by the row's own form and by the table; here only a missing one counts. */
export function PenempatanMobileCard(props: Props) {
  // `props` is kept whole because `PartnerName` below takes its viewer and `open` from it.
  const { row, hidePembimbing, viewer, open } = props
  // An empty name has no first letter; the round initial then shows a question mark.
  const name = toTitleCaseWords(studentNameOf(row))
  // Only a status other than AKTIF and SELESAI gets a badge on the card, for instance TERJADWAL.
  const status = shownStatusOf(row)
  // One badge for two uses: a manager gets it inside a button that opens the placement's form,
  // others see it plain. It appears if either the supervisor's id or name is missing.
  const missing = <Badge variant="warning">Pmb: Belum Ada</Badge>
  return (
    <div className="flex min-w-0 grow items-center gap-2">
      <span className="grid size-7 shrink-0 place-items-center rounded-full bg-indigo-soft text-sm font-semibold text-indigo-ink">
        {name[0] ?? '?'}
      </span>
      <div className="min-w-0 grow">
        <p className="font-semibold wrap-anywhere">{name}</p>
        <div className="flex items-center gap-1 text-sm whitespace-nowrap text-muted">
          {classNameOf(row) && `${classNameOf(row)} •`}
          <PartnerName {...props} name={formatMitraName(row.Mitra?.nama)} className="min-w-0 truncate font-normal" />
        </div>
        {!['AKTIF', 'SELESAI'].includes(status) && <PklStatusBadge status={status} />}
        {!hidePembimbing &&
          !(row.pembimbing_id && row.Pembimbing?.nama_guru) &&
          (viewer.canManage ? (
            <button
              type="button"
              title="Klik untuk menugaskan guru pembimbing"
              onClick={() => open({ name: 'form', id: row.id })}
            >
              {missing}
            </button>
          ) : (
            missing
          ))}
      </div>
    </div>
  )
}

/**
 * Builds the menu of one placement from two separate rights: visits, grade and journal review need
 * `supervises`, while changing, transferring, finishing and deleting need `canManage`. The
 * monitoring sheet and the history are offered to everyone who sees the menu.
 */
export function PenempatanRowActions({ row, viewer, open, onOpenDetail, ...options }: Props) {
  const { canManage } = viewer
  const supervises = viewer.supervises(row)
  // Before its first day a placement is changed: a transfer would begin today, and nothing is finished yet.
  const isActive = row.status === 'AKTIF' && shownStatusOf(row) !== 'TERJADWAL'
  // Nobody is sent to a partner by a placement that was cancelled.
  const isAssigned = row.status !== 'BATAL'
  // An entry that opens a dialog. Its name must be one that `PlacementDialog` knows, which the
  // type enforces.
  const opening = (name: PlacementDialog['name'], label: string, icon: LucideIcon) => ({
    label,
    icon,
    onClick: () => open({ name, id: row.id }),
  })
  // The table has buttons for these.
  const chats = useIsMobile() ? chatsOf(row, options.rawMitra) : undefined
  // Gives undefined without a chat, be it because the screen is wide or because no number is
  // known.
  const chatting = (label: string, chat?: { link: string }) =>
    chat && { label, icon: MessageCircle, onClick: () => void window.open(chat.link, '_blank', 'noreferrer') }
  // The order of the array is the order of the entries. A condition that fails leaves `false` or
  // undefined in its place, so `RowActions` has to accept such gaps.
  return (
    <RowActions
      name={studentNameOf(row)}
      buttons={0}
      actions={[
        onOpenDetail && { label: 'Detail & Jurnal Harian', icon: NotebookText, onClick: () => onOpenDetail(row) },
        supervises && opening('visits', 'Catat Kunjungan', MapPinned),
        supervises && opening('grade', 'Input Nilai', Star),
        supervises && !!row.jurnal_json && opening('review', 'Review Jurnal Akhir', FileCheck),
        chatting('Hubungi Siswa', chats?.student),
        chatting('Hubungi HRD/Mitra', chats?.partner),
        isAssigned && opening('tugas', 'Cetak Surat Tugas', FileText),
        isAssigned && options.hasKolektif(row) && opening('kolektif', 'Cetak Surat Tugas Kolektif', Files),
        opening('monitoring', 'Cetak Lembar Monitoring', ClipboardList),
        { label: 'Riwayat Penempatan', icon: History, onClick: () => options.onFilterSiswaHistory(row) },
        canManage && opening('form', 'Ubah Penempatan', Pencil),
        canManage && isActive && opening('transfer', 'Mutasi Tempat PKL', ArrowLeftRight),
        canManage && isActive && { label: 'Tandai Selesai', icon: CircleCheck, onClick: () => options.onSelesai(row) },
        canManage && { label: 'Hapus Penempatan', icon: Trash2, isDanger: true, onClick: () => options.onHapus(row) },
      ]}
    />
  )
}
