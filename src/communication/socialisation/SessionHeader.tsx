/*
 * Shows one meeting at the top of its screen and, as a second component, its attendance figures
 * with the button that closes or reopens it. The header keeps no state: it derives badge, facts
 * and link from the session on each render, and hands clicks to its parent through `onOpen` and
 * `onRead`. The figures count the participants once, and write the changed status themselves
 * through `useUpdateSession`.
 */
import { CalendarDays, Clock, Copy, FileText, MapPin, Pencil, Plus, QrCode, RefreshCw, ScanLine } from 'lucide-react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { formatTanggal } from '@/core/dates'
import { errorText } from '@/core/request'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'
import { Card } from '@/ui/frame/Page'

import { attendanceLinkOf } from './attendanceLink'
import {
  countAttendance,
  eventNameOf,
  getSosialisasiSessionStatus,
  timeRangeOf,
  type SosialisasiSession,
} from './rules'
import { useUpdateSession } from './writes'

/**
 * The header has one button for each of these names and only reports which was pressed, so a name
 * added here also needs handling by whoever passes `onOpen`.
 */
export type SessionDialog = 'new' | 'edit' | 'qr' | 'minutes' | 'scanner'

type Props = {
  session: SosialisasiSession
  /**
   * Only makes the refresh icon spin. The button is not disabled by it, so `onRead` can be called
   * again while a reading runs.
   */
  isReading: boolean
  onRead: () => void
  onOpen: (dialog: SessionDialog) => void
}

/**
 * Keyed by the `variant` of `getSosialisasiSessionStatus`. `as const` keeps the values as literals
 * instead of widening them to `string`, which the badge's own `variant` type relies on.
 */
const pills = { live: 'success', upcoming: 'blue', ended: 'neutral' } as const

export function SessionHeader({ session, isReading, onRead, onOpen }: Props) {
  // Judged by the clock at the moment of rendering, so the badge changes only when something
  // renders the header again. With today's date, status `AKTIF` and no times given, 08:00 to 11:30
  // is assumed: the badge is `live` from 07:30 up to and including 12:00 in Jakarta, `upcoming`
  // before that and `ended` after it. `SELESAI` gives `ended` whatever the clock says.
  const { label, variant, description } = getSosialisasiSessionStatus(session)
  // Undefined while the session lacks its tenant or its token. The row with the link and the copy
  // button is then left out, so `copyLink` is never called without a link.
  const link = attendanceLinkOf(session)
  return (
    <Card>
      <div className="grid grid-cols-1 gap-2 px-gutter py-3 lg:p-4">
        <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-sm text-muted">
          <Badge variant={pills[variant]} title={description} className={variant === 'live' ? 'animate-pulse' : ''}>
            {label.toUpperCase()}
          </Badge>
          <span className="wrap-anywhere">TOKEN: {session.qr_token || '-'}</span>
        </div>
        <h2 className="text-xl font-semibold">{eventNameOf(session)}</h2>
        <ul className="flex flex-wrap gap-x-4 gap-y-1 text-base text-muted *:flex *:items-center *:gap-1.5 [&_svg]:size-4">
          <li>
            <CalendarDays aria-hidden /> {formatTanggal(session.tanggal)}
          </li>
          <li>
            <Clock aria-hidden /> {timeRangeOf(session)}
          </li>
          <li>
            <MapPin aria-hidden /> {session.tempat || 'Ruang Rapat'}
          </li>
          <li>
            Pimpinan: <b className="text-ink">{session.pimpinan_rapat || '-'}</b>
          </li>
        </ul>
        <div className="mt-1 flex flex-wrap gap-2 max-sm:*:not-last:grow">
          <AppButton onClick={() => onOpen('scanner')}>
            <ScanLine aria-hidden /> Live Scanner Panitia
          </AppButton>
          <AppButton variant="outline" onClick={() => onOpen('qr')}>
            <QrCode aria-hidden /> Cetak QR Cetak
          </AppButton>
          <AppButton variant="outline" onClick={() => onOpen('minutes')}>
            <FileText aria-hidden /> Cetak Berita Acara & Notulen
          </AppButton>
          <AppButton variant="ghost" className="sm:ml-auto" onClick={() => onOpen('edit')}>
            <Pencil aria-hidden /> Ubah Sesi
          </AppButton>
          <AppButton variant="ghost" onClick={() => onOpen('new')}>
            <Plus aria-hidden /> Sesi Baru
          </AppButton>
          <IconButton
            label="Perbarui Data"
            icon={RefreshCw}
            className={isReading ? '*:animate-spin' : ''}
            onClick={onRead}
          />
        </div>
      </div>
      {link && (
        <div className="flex flex-wrap items-center gap-x-2 border-t px-gutter py-1.5 text-sm lg:px-4">
          <span className="max-sm:basis-full">📱 Link Presensi Guru:</span>
          <a
            href={link}
            target="_blank"
            rel="noreferrer"
            className="min-w-0 grow basis-0 truncate text-work-ink underline"
          >
            {link}
          </a>
          <AppButton variant="ghost" size="sm" onClick={() => void copyLink(link)}>
            <Copy aria-hidden /> Salin Link
          </AppButton>
        </div>
      )}
    </Card>
  )
}

/**
 * Both outcomes end in a toast, as `then` gets a handler for failure too. That is why the click
 * handler can drop the promise with `void`.
 */
const copyLink = (link: string) =>
  copyText(link).then(
    () => toast.success('Tautan presensi guru disalin ke clipboard!'),
    (error: unknown) => toast.error(errorText(error)),
  )

export function SessionFigures({ session }: { session: SosialisasiSession }) {
  // The percentage is a whole number that feeds both the card and the progress bar. 2 of 3 present
  // gives 66, and 199 of 200 gives 99 rather than 100. An empty list gives 0, since the count
  // guards the division.
  const { totalGuru, hadirCount, belumHadirCount, persentaseHadir } = countAttendance(session.peserta)
  const update = useUpdateSession('Gagal mengubah status sesi rapat.')
  // Goes by the stored status alone, not by the clock as the header's badge does. A meeting of
  // yesterday that is still `AKTIF` reads as open here while the badge says that its date has
  // passed. The button sends the opposite status, `SELESAI` for an open meeting and `AKTIF` for
  // one that is not, along with nothing but the id.
  const isOpen = session.status === 'AKTIF'
  return (
    <>
      <AnalyticsRow>
        <AnalyticsCard mobileCompact title="Total Guru Terdaftar" value={totalGuru} />
        <AnalyticsCard
          mobileCompact
          title="Guru Hadir (Tercatat)"
          value={
            <>
              {hadirCount} <span className="text-sm font-normal text-muted">({persentaseHadir}%)</span>
            </>
          }
        />
        <AnalyticsCard mobileCompact title="Belum Hadir" value={belumHadirCount} />
        <AnalyticsCard
          mobileCompact
          title="Status Keberjalanan"
          value={isOpen ? 'Sesi Terbuka' : 'Ditutup'}
          subCards={
            <AppButton
              variant="outline"
              size="sm"
              className="mt-1 self-start"
              isLoading={update.isPending}
              onClick={() => update.mutate({ id: session.id, status: isOpen ? 'SELESAI' : 'AKTIF' })}
            >
              {isOpen ? 'Tutup Sesi Rapat' : 'Buka Sesi Kembali'}
            </AppButton>
          }
        />
      </AnalyticsRow>
      <div className="max-lg:px-gutter">
        <Progress aria-label="Kehadiran" value={persentaseHadir} />
      </div>
    </>
  )
}
