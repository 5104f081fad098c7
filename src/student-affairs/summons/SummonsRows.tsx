/*
 * Draws summonses as table columns and as cards, and offers the buttons that fit each status.
 * Columns and cards share the `State` badge, while the card also places `SummonsButtons` in its
 * own body. A summons goes from BARU through DIKIRIM to HADIR or TIDAK_HADIR, and the last of
 * these can lead to a new one. Sending is done here through `useSendSummons`; the other steps,
 * apart from restoring, are handed to the handlers of the parent.
 */
import { Clock, History, MapPin, Pencil, Send, Trash2 } from 'lucide-react'
import { memo } from 'react'

import { formatPukul, formatTanggal } from '@/core/dates'
import type { Pemanggilan } from '@/student-affairs/counselling/rules'
import { studentColumns } from '@/student-affairs/studentColumns'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import type { TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { RestoreButton } from './RestoreButton'
import { useSendSummons } from './writes'

type Handler = (item: Pemanggilan) => void

export type SummonsActions = {
  onViewDetail: Handler
  /** Given to those who may change summonses, who may then also send them. */
  changes: false | Record<'onEdit' | 'onDelete' | 'onRecordOutcome' | 'onReSummon', Handler>
}

type Props = SummonsActions & { item: Pemanggilan }

/**
 * `satisfies` makes the type check fail when a status has no badge, yet keeps the narrow types of
 * the values.
 */
const variants = {
  BARU: 'warning',
  DIKIRIM: 'warning',
  HADIR: 'success',
  TIDAK_HADIR: 'error',
} satisfies Record<Pemanggilan['status'], BadgeVariant>

/**
 * `replace` with a string changes the first underscore alone, which is enough here: TIDAK_HADIR
 * becomes 'TIDAK HADIR', and no status in the map has two.
 */
const State = ({ item: { status } }: Pick<Props, 'item'>) => (
  <Badge variant={variants[status]}>{status.replace('_', ' ')}</Badge>
)

export const summonsColumns: TableColumn<Pemanggilan>[] = [
  ...studentColumns,
  {
    key: 'tanggal_pemanggilan',
    label: 'Tanggal',
    // Gets the day as the cell's value and the rest from the row. Hour and place may be missing
    // and are then left out. A long place is cut off, so its full text is in the title.
    render: (day, { waktu_pertemuan, tempat_pertemuan }) => (
      <>
        {formatTanggal(day)}
        {waktu_pertemuan && <span className="text-muted"> • {formatPukul(waktu_pertemuan)}</span>}
        {tempat_pertemuan && (
          <span className="block max-w-48 truncate text-sm text-muted" title={tempat_pertemuan}>
            {tempat_pertemuan}
          </span>
        )}
      </>
    ),
  },
  { key: 'alasan', label: 'Alasan', className: 'w-full max-w-0 min-w-24 truncate' },
  { key: 'status', label: 'Status', render: (_, item) => <State item={item} /> },
]

/**
 * `memo` compares props by identity. It saves a rendering only while the parent passes the same
 * `item`, `onViewDetail` and `changes`; a `changes` object built anew each time would undo it.
 */
export const SummonsCard = memo(function SummonsCard(props: Props) {
  const { item } = props
  const { Siswa, waktu_pertemuan: time, tempat_pertemuan: place } = item
  return (
    <UnfoldingCard
      title={Siswa?.nama_siswa || 'Siswa'}
      badge={<State item={item} />}
      line={`${formatTanggal(item.tanggal_pemanggilan, { year: undefined })} • ${item.alasan}`}
    >
      <p>
        {Siswa?.Kelas?.nama_kelas || '-'} • {item.alasan}
      </p>
      {(time || place) && (
        <p className="flex items-center gap-1.5 text-muted [&_svg]:size-3.5">
          {time && <Clock aria-label="Jam" />} {time && formatPukul(time)} {place && <MapPin aria-label="Tempat" />}{' '}
          {place}
        </p>
      )}
      <SummonsButtons {...props} isCard />
    </UnfoldingCard>
  )
})

/** What a summons offers in its state. */
export function SummonsButtons({ item, onViewDetail, changes, isCard }: Props & { isCard?: boolean }) {
  // Has to stay above the early return: hooks must run in the same order each time, also when a
  // shown summons becomes deleted. Since every row has its own mutation, sending one does not
  // block the buttons of another.
  const send = useSendSummons()
  const { id, status } = item
  // Deletion outranks the status, so a deleted summons offers neither sending nor history.
  if (item.isDeleted) return <RestoreButton kind="Pemanggilan" id={id} />
  const main = (text: string, title: string, onClick: () => void, disabled?: boolean) => (
    <AppButton size="sm" variant="outline" title={title} disabled={disabled} onClick={onClick}>
      {text}
    </AppButton>
  )
  // The label carries the student's name, as in 'Hapus Ani', so that equal icons in different rows
  // can be told apart. The title stays short.
  const icon = (title: string, Icon: typeof Send, onClick: () => void, disabled?: boolean) => (
    <IconButton
      small
      label={`${title} ${item.Siswa?.nama_siswa ?? ''}`}
      title={title}
      icon={Icon}
      disabled={disabled}
      onClick={onClick}
    />
  )
  // Disables the sending button while a message is on its way, so that a second click does not
  // start another.
  const { isPending: isSending } = send
  // Without `changes` just the history remains. TIDAK_HADIR shows two main buttons, the minutes
  // and the new summons, whereas HADIR shows the minutes alone.
  return (
    <div className="flex items-center justify-end gap-1 max-md:flex-wrap max-md:gap-2">
      {changes && status === 'BARU' && (
        <>
          {main(
            isSending ? 'Mengirim...' : 'Kirim',
            'Kirim Panggilan ke Orang Tua (App & WhatsApp)',
            () => send.mutate({ item, resend: false }),
            isSending,
          )}
          {icon(isCard ? 'Edit' : 'Edit Jadwal & Alasan', Pencil, () => changes.onEdit(item))}
        </>
      )}
      {changes && status === 'DIKIRIM' && (
        <>
          {main('Catat Hasil', 'Catat Kehadiran & Berita Acara Pertemuan', () => changes.onRecordOutcome(item))}
          {icon(
            isCard ? 'Kirim Ulang WA' : 'Kirim Ulang Pengingat WhatsApp',
            Send,
            () => send.mutate({ item, resend: true }),
            isSending,
          )}
        </>
      )}
      {changes &&
        (status === 'HADIR' || status === 'TIDAK_HADIR') &&
        main('Berita Acara', 'Lihat / Edit Berita Acara Pertemuan', () => changes.onRecordOutcome(item))}
      {changes &&
        status === 'TIDAK_HADIR' &&
        main('Panggil Ulang', 'Buat Jadwal Panggilan Ulang', () => changes.onReSummon(item))}
      {isCard ? (
        icon('Riwayat Siswa', History, () => onViewDetail(item))
      ) : (
        <AppButton
          size="sm"
          variant="ghost"
          title="Lihat Riwayat & Rekam Jejak BP/BK Siswa"
          onClick={() => onViewDetail(item)}
        >
          Riwayat
        </AppButton>
      )}
      {changes && icon('Hapus', Trash2, () => changes.onDelete(item))}
    </div>
  )
}
