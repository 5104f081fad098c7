/*
 * Draws the head of the gate screen: a coloured bar, the clock, the late or on-time box, the hours
 * in force and the bypass switch. It keeps no state of its own. Time, status, bypass and the
 * config query come in as props, and a flip of the switch goes back out through onBypassChange.
 * The role flags decide which settings buttons appear, and Hours turns the config query into a
 * failure text, a loading text or the hours themselves.
 */
import clsx from 'clsx'
import { CalendarX2, CircleCheck, ClockAlert, LoaderCircle, RefreshCw, Settings } from 'lucide-react'
import { useNavigate } from 'react-router'

import { formatPukul } from '@/core/dates'
import { useRoleFlags } from '@/core/rights'
import { IconButton } from '@/ui/controls/AppButton'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { useGateConfig } from './queries'
import { entryHourAt, gateTime, type GateDirection, type TimeStatus } from './rules'

type Props = {
  currentTime: Date
  direction: GateDirection
  /**
   * The whole query result is passed, not just its data, because the refresh button needs refetch
   * and isFetching, and Hours tells a failed read from a running one by isError.
   */
  config: ReturnType<typeof useGateConfig>
  timeStatus?: TimeStatus
  isBypass: boolean
  onBypassChange: (isOn: boolean) => void
}

/** The gate's clock and whether it is too late, to be read from three metres. */
export function GerbangStatusHero({ currentTime, direction, config, timeStatus, isBypass, onBypassChange }: Props) {
  const { isAdmin, isKurikulum, isKepsek, isKesiswaan } = useRoleFlags()
  const navigate = useNavigate()
  // These three roles get both settings buttons. isKesiswaan alone opens the first one, for
  // special events, but not the second, for the school's hours. The flags merely hide buttons
  // here; they do not guard the pages behind them.
  const setsHours = isAdmin || isKurikulum || isKepsek
  // Without a timeStatus this is false, so the bar on top takes the success colour while the
  // status box is left out altogether.
  const isLate = timeStatus?.status === 'TERLAMBAT'
  // The markup cuts this text by position: characters 0 to 4 are shown large and those from 6 on
  // small, so 07:05:42 becomes 07:05 and 42, with the second colon dropped. A gateTime of another
  // layout would be cut in the wrong place.
  const time = gateTime(currentTime)
  return (
    <section className="card">
      <div className={clsx('h-2', isLate ? 'bg-danger' : 'bg-success')} />
      <div className="flex flex-wrap items-center gap-x-8 gap-y-3 px-gutter py-3 lg:px-6 lg:py-4">
        <p role="timer" className="flex items-baseline gap-1.5 font-semibold">
          <span className="text-3xl sm:text-display">{time.slice(0, 5)}</span>
          <span className="text-xl text-muted sm:text-3xl">{time.slice(6)}</span>
        </p>
        {timeStatus && (
          <div
            className={clsx(
              'rounded-lg px-4 py-2 text-on-status max-sm:grow lg:py-3',
              isLate ? 'bg-danger' : 'bg-success',
            )}
          >
            <p className="text-sm">Status Absensi</p>
            <p className="flex items-center gap-2 text-2xl font-semibold xl:text-3xl">
              {isLate ? <ClockAlert className="size-7" aria-hidden /> : <CircleCheck className="size-7" aria-hidden />}
              {isLate ? `TERLAMBAT +${timeStatus.lateMinutes}m` : 'TEPAT WAKTU'}
            </p>
          </div>
        )}
        <div className="flex grow items-center justify-between gap-3 sm:justify-end">
          <div className="grid gap-1.5">
            <Hours {...{ config, direction, currentTime }} />
            <LabelledSwitch label="Mode Bypass" checked={isBypass} onChange={onBypassChange} />
          </div>
          <div className="flex">
            {(setsHours || isKesiswaan) && (
              <IconButton
                label="Kejadian Khusus & Dispensasi Darurat"
                icon={CalendarX2}
                onClick={() => void navigate('/attendance/settings')}
              />
            )}
            {setsHours && (
              <IconButton
                label="Pengaturan Aturan Jam Presensi Sekolah"
                icon={Settings}
                onClick={() => void navigate('/settings?tab=attendance')}
              />
            )}
            <IconButton
              label="Refresh Config"
              icon={RefreshCw}
              className={clsx(config.isFetching && '*:animate-spin')}
              onClick={() => void config.refetch()}
            />
          </div>
        </div>
        {isBypass && (
          <AppAlert variant="warning" className="w-full font-medium">
            MODE BYPASS AKTIF: Semua scan akan dicatat sebagai HADIR (Tepat Waktu) secara manual.
          </AppAlert>
        )}
      </div>
    </section>
  )
}

type HoursProps = Pick<Props, 'config' | 'direction' | 'currentTime'>

function Hours({ config: { data, isError }, direction, currentTime }: HoursProps) {
  // Must stand before the loading case, since data is missing in both and a failed read would
  // otherwise spin on. When a later refetch fails but earlier data is still held, neither case
  // applies and the known hours stay on screen.
  if (!data && isError) return <p className="text-danger-ink">Konfigurasi gagal dimuat</p>
  if (!data) {
    return (
      <p className="flex items-center gap-1.5 text-muted">
        <LoaderCircle className="size-4 animate-spin" aria-hidden /> Memuat konfigurasi...
      </p>
    )
  }
  // The leaving hour is read straight from the config, while the entry hour is worked out from
  // currentTime as well, which is why the clock is handed down to here. The tolerance is shown
  // with the entry hour alone.
  return (
    <p className="flex flex-wrap gap-x-3 font-medium lg:text-lg">
      {direction === 'GERBANG_PULANG' ? (
        <span>Pulang: {formatPukul(data.jamPulang)}</span>
      ) : (
        <>
          <span>Masuk: {formatPukul(entryHourAt(currentTime, data))}</span>
          <span>Tol: {data.toleransi}m</span>
        </>
      )}
    </p>
  )
}
