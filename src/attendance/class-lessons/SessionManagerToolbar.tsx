/*
 * Lets the user step through the days, pick a class, reload or synchronise the list and start a
 * new session. It holds neither the day nor the class: both come in as props, and each click goes
 * out through a callback. `ClassArea` decides whether the class is a select, a plain badge or
 * nothing, and its place depends on the width of the screen.
 */
import { ChevronLeft, ChevronRight, Plus, RefreshCw } from 'lucide-react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { addDays, isDay } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'
import { Toolbar } from '@/ui/frame/Page'

type Props = {
  tanggal?: string
  onChangeTanggal?: (day: string) => void
  onSetToday?: () => void
  selectedKelasId?: string
  onChangeKelas?: (id: string) => void
  kelasOptions?: { value: string; label: string }[]
  kelasLabel?: (id: string) => string
  /**
   * Works only with a class selected: the select gives way to a badge that still names the class.
   */
  hideKelas?: boolean
  isGuru?: boolean
  isPetugasSiswa?: boolean
  onRefresh?: () => void
  loading?: boolean
  /** Takes the place of `onRefresh`. */
  onSyncSchedule?: () => void
  /**
   * Read only when `onSyncSchedule` is given; otherwise `loading` tells whether the button is
   * busy.
   */
  syncLoading?: boolean
  canCreateSession?: boolean
  onOpenCreateModal?: () => void
}

/** The day and the class whose sessions are shown. */
export function SessionManagerToolbar(props: Props) {
  const { onChangeTanggal, onSyncSchedule, onRefresh, onOpenCreateModal } = props
  const tanggal = props.tanggal || getTenantToday()
  // A value that is no valid day cannot be counted from, so either arrow then leads to today.
  const move = (days: number) => onChangeTanggal?.(isDay(tanggal) ? addDays(tanggal, days) : getTenantToday())
  const isPhone = useIsPhoneFrame()
  // Picks text, action and busy state together, so that they cannot get mixed. If neither callback
  // is given, `run` is undefined and the button is left out.
  const [label, hint, run, isBusy] = onSyncSchedule
    ? (['Sinkron Jadwal', 'Sinkronkan sesi dari jadwal', onSyncSchedule, props.syncLoading] as const)
    : (['Muat Ulang', 'Muat ulang daftar sesi', onRefresh, props.loading] as const)
  // The two places for `ClassArea` exclude each other through `isPhone`, so it is drawn once. The
  // long date is hidden on narrow screens, where a short one stands in for it on days other than
  // today.
  return (
    <Toolbar
      lead={isPhone && <ClassArea {...props} />}
      action={
        <>
          {run && (
            <AppButton variant="outline" aria-label={label} title={hint} disabled={isBusy} onClick={run}>
              <RefreshCw className={isBusy ? 'animate-spin' : undefined} aria-hidden />
              <span className="max-sm:hidden">{label}</span>
            </AppButton>
          )}
          {props.canCreateSession && onOpenCreateModal && (
            <AppButton onClick={onOpenCreateModal}>
              <Plus aria-hidden /> Buat Sesi
            </AppButton>
          )}
        </>
      }
    >
      <span className="flex items-center">
        <IconButton label="Kemarin" icon={ChevronLeft} onClick={() => move(-1)} />
        <AppButton variant="outline" onClick={props.onSetToday ?? (() => onChangeTanggal?.(getTenantToday()))}>
          Hari Ini
        </AppButton>
        <IconButton label="Besok" icon={ChevronRight} onClick={() => move(1)} />
      </span>
      <span className="font-medium max-sm:hidden">
        {isDay(tanggal) ? formatTanggal(tanggal, { weekday: 'long', month: 'long' }) : tanggal}
      </span>
      {tanggal !== getTenantToday() && <span className="font-medium sm:hidden">{formatTanggal(tanggal)}</span>}
      {!isPhone && <ClassArea {...props} />}
    </Toolbar>
  )
}

function ClassArea({ selectedKelasId: id = '', kelasOptions = [], onChangeKelas, isGuru, ...props }: Props) {
  // An officer's selected class cannot be changed here, but without a selected class nothing is
  // fixed and the select may appear.
  const isFixed = !!id && (props.hideKelas || props.isPetugasSiswa)
  if (!isFixed && kelasOptions.length && !isGuru) {
    // An option with an empty value is dropped, as it would stand beside "Semua Kelas" with the
    // same meaning.
    const options = [{ value: '', label: 'Semua Kelas' }, ...kelasOptions.filter(({ value }) => value)]
    return (
      <Select
        aria-label="Kelas"
        className="w-44 max-sm:w-36"
        options={options}
        value={id}
        onChange={(next) => onChangeKelas?.(next)}
      />
    )
  }
  // What is left to show is a fixed class or the selected class of a teacher.
  if (!isFixed && !(id && isGuru)) return null
  const label = props.kelasLabel?.(id) || kelasOptions.find(({ value }) => value === id)?.label || id
  // A fixed class is named at any width, a teacher's only from the `md` breakpoint up.
  return <Badge className={isFixed ? undefined : 'max-md:hidden'}>Kelas: {label}</Badge>
}
