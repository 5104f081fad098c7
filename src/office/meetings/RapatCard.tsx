/*
 * Shows one meeting with its facts, attendance and the buttons that act on it. The card writes
 * just the status itself; the other tools and deletion are passed up through `onOpen` and
 * `onDelete`. Its pieces are built once as elements and then placed into one of two layouts,
 * folded on a phone and open elsewhere. The right to manage governs the status step, editing and
 * deletion, while the papers are open to every viewer of the card.
 */
import clsx from 'clsx'
import { CalendarDays, Clock, FileText, MapPin, Pencil, QrCode, Trash2, UserRound, Users, Video } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { formatHariTanggal } from '@/core/dates'
import { isWebAddress } from '@/core/links'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

import { codeText, leaderOf, rapatTime, type Rapat, type RapatStatus } from './rules'
import { useSetRapatStatus } from './writes'

/**
 * Names what the parent is asked to open. `form` comes from the pencil button, the others from
 * `papers`.
 */
export type RapatTool = 'form' | 'qr' | 'minutes' | 'people'

type Props = { rapat: Rapat; canManage: boolean; onOpen: (tool: RapatTool) => void; onDelete: () => void }

/**
 * One step per status: planned leads to running, running to finished, and finished back to
 * running. `DIBATALKAN` has no entry, so a cancelled meeting gets no status button.
 */
const nextSteps: Partial<Record<RapatStatus, { label: string; status: RapatStatus; hint?: string }>> = {
  DIJADWALKAN: { label: 'Mulai Rapat (Live)', status: 'BERLANGSUNG' },
  BERLANGSUNG: { label: 'Tutup / Selesaikan', status: 'SELESAI' },
  SELESAI: {
    label: 'Buka Ulang',
    status: 'BERLANGSUNG',
    hint: 'Buka kembali sesi rapat jika ada yang perlu diperbaiki',
  },
}

/**
 * A status missing here, such as `DIJADWALKAN`, is drawn in blue by the fallback where the badge
 * is built.
 */
const tones: Partial<Record<RapatStatus, BadgeVariant>> = {
  BERLANGSUNG: 'green',
  SELESAI: 'neutral',
  DIBATALKAN: 'red',
}

/**
 * `as const` keeps each `tool` a literal; widened to `string` it would no longer be accepted by
 * `onOpen`.
 */
const papers = [
  { tool: 'qr', label: 'QR Cetak', hint: 'Cetak Lembar QR Presensi Resmi', icon: QrCode },
  { tool: 'minutes', label: 'Berita Acara', hint: 'Cetak Berita Acara & Daftar Hadir', icon: FileText },
  { tool: 'people', label: 'Peserta', hint: 'Lihat & Kelola Daftar Peserta', icon: Users },
] as const

/**
 * Both limits belong to the higher band: 80 is green, 79 and 50 are amber, 49 is indigo. The order
 * of the tests matters, as the second one relies on 80 and above having already returned.
 */
const barColour = (percent: number) => {
  if (percent >= 80) return 'bg-green-solid'
  return percent >= 50 ? 'bg-amber-solid' : 'bg-indigo-solid'
}

export function RapatCard({ rapat, canManage, onOpen, onDelete }: Props) {
  const { status, judul_rapat } = rapat
  // Counts that are missing become 0, so the text and the bar always have a number to work with.
  const { hadirCount = 0, totalPeserta = 0, persentaseHadir = 0 } = rapat.stats
  const move = useSetRapatStatus(rapat.id)
  // `false` without the right to manage and undefined where no step follows; either way the button
  // is not rendered.
  const next = canManage && nextSteps[status]
  const isMobile = useIsMobile()
  const isLive = status === 'BERLANGSUNG'
  // The tuple type given by `as const` keeps icon and text apart, so that the first can be
  // rendered as a component. Without it, each element would have the union of both types.
  const facts = [
    [CalendarDays, formatHariTanggal(rapat.tanggal_rapat)],
    [Clock, rapatTime(rapat)],
    [MapPin, rapat.tempat],
    [UserRound, leaderOf(rapat)],
  ] as const
  const state = (
    <Badge variant={tones[status] ?? 'blue'} className={clsx(isLive && 'animate-pulse')}>
      {isLive ? '🔴 LIVE BERLANGSUNG' : status}
    </Badge>
  )
  // Empty codes are dropped before mapping, so a meeting without a category or target group shows
  // no blank badge.
  const group = [rapat.kategori_rapat, rapat.target_peserta].filter(Boolean).map((code) => (
    <Badge key={code} variant="outline">
      {codeText(code)}
    </Badge>
  ))
  const number = <span className="ml-auto font-mono text-xs text-muted">{rapat.nomor_surat}</span>
  // Shared by both layouts, so a change here reaches phone and desktop alike. The online link
  // becomes an anchor only if `isWebAddress` accepts it; other text, a meeting code for instance,
  // is shown as it was entered.
  const details = (
    <>
      {rapat.deskripsi && <p className="line-clamp-2 text-base text-muted">{rapat.deskripsi}</p>}
      <ul className="flex flex-wrap gap-x-4 gap-y-1 text-sm text-muted">
        {facts.map(([Icon, fact], place) => (
          <li key={place} className="flex items-center gap-1.5">
            <Icon aria-hidden size={14} className="shrink-0" /> {fact}
          </li>
        ))}
        {rapat.link_daring && (
          <li className="flex items-center gap-1.5">
            <Video aria-hidden size={14} className="shrink-0" />
            {isWebAddress(rapat.link_daring) ? (
              <a href={rapat.link_daring} target="_blank" rel="noreferrer" className="text-work-ink underline">
                Ikuti secara daring
              </a>
            ) : (
              rapat.link_daring
            )}
          </li>
        )}
      </ul>
      <div className="grid items-center gap-x-4 gap-y-1 text-sm sm:grid-cols-[17rem_1fr]">
        <p>
          Kehadiran Peserta:{' '}
          <b>
            {hadirCount} / {totalPeserta} Hadir ({persentaseHadir}%)
          </b>
        </p>
        <Progress
          aria-label="Kehadiran peserta"
          value={persentaseHadir}
          indicatorClassName={`bg-none ${barColour(persentaseHadir)}`}
        />
      </div>
      <div className="flex flex-wrap items-center gap-1.5">
        {next && (
          <AppButton
            size="sm"
            variant="ecosystemSubtle"
            title={next.hint}
            isLoading={move.isPending}
            onClick={() => move.mutate(next.status)}
          >
            {next.label}
          </AppButton>
        )}
        {papers.map(({ tool, label, hint, icon: Icon }) => (
          <AppButton key={tool} size="sm" variant="outline" title={hint} onClick={() => onOpen(tool)}>
            <Icon aria-hidden /> {label}
          </AppButton>
        ))}
        {canManage && (
          <span className="ml-auto flex gap-1">
            <IconButton small icon={Pencil} label="Ubah Rapat & Notulen" onClick={() => onOpen('form')} />
            <IconButton small icon={Trash2} label="Hapus Rapat" onClick={onDelete} />
          </span>
        )}
      </div>
    </>
  )
  // On a phone the status badge sits in the folded line and is left out for a finished meeting,
  // while the wide layout shows it for every status. The article carries the title as its label in
  // both cases, and a running meeting gets a green ring.
  return (
    <article
      aria-label={judul_rapat}
      className={clsx(
        'grid grid-cols-1 gap-2 px-gutter py-2 lg:px-4 lg:py-3',
        isLive && 'ring-2 ring-green-solid ring-inset',
      )}
    >
      {isMobile ? (
        <UnfoldingCard
          title={judul_rapat}
          line={
            <>
              {status !== 'SELESAI' && state} {formatHariTanggal(rapat.tanggal_rapat)} • {rapatTime(rapat)}
            </>
          }
        >
          <div className="flex flex-wrap items-center gap-1.5">
            {group}
            {number}
          </div>
          {details}
        </UnfoldingCard>
      ) : (
        <>
          <div className="flex flex-wrap items-center gap-1.5">
            {state}
            {group}
            {number}
          </div>
          <h3 className="text-lg font-semibold">{judul_rapat}</h3>
          {details}
        </>
      )}
    </article>
  )
}
