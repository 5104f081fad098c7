/*
 * Takes taps from a key or card reader, the camera or a search by name, and sends them all through
 * one function. That function runs under a one-at-a-time guard, drops repeats, records the tap or
 * the bypass, then updates the list and counters, plays a tone, shows a toast and tells the
 * parent. A failure touches neither list nor counters and ends in an error toast. Direction,
 * bypass and mute are read from the render in which the tap began.
 */
import clsx from 'clsx'
import { Camera, CameraOff, ScanLine, ShieldCheck, TriangleAlert } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { bypassGateTap } from '@/attendance/gate/api'
import { useGateConfig } from '@/attendance/gate/queries'
import { gateTime, type ManualInputCandidate } from '@/attendance/gate/rules'
import { useGateLogic, useOneAtATime, useRepeats } from '@/attendance/gate/state'
import { tapGerbangCard } from '@/attendance/gate/writes'
import { notFoundText } from '@/core/request'
import { getTenantNow, getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { scrollable } from '@/ui/controls/scrollable'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Apart } from '@/ui/form/OnDemand'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { bypassEntryOf, tapEntryOf, type SatpamTapEntry } from './rules'
import { playSatpamTone } from './tones'

/**
 * These four load when first rendered, the camera's code therefore only once filming is switched
 * on. The others appear at once, and this component sets up no Suspense boundary for them, so one
 * has to stand above it.
 */
const CardCamera = lazy(() => import('@/attendance/gate/CardCamera'))
const DirectionSwitch = lazy(() => import('@/attendance/gate/DirectionSwitch'))
const GatePersonSearch = lazy(() => import('@/attendance/gate/GatePersonSearch'))
const GerbangKeyRfidInput = lazy(() => import('@/attendance/gate/GerbangKeyRfidInput'))

/**
 * Undefined and null differ for the activities: with null an empty list shows the notice that
 * there are no taps yet, with undefined it shows nothing.
 */
type Props = { initialActivities?: SatpamTapEntry[] | null; onTapSuccess: () => void }

/**
 * Upper bound of the list, applied to the initial activities and again after each tap; with 25
 * rows shown, a new tap pushes out the oldest.
 */
const KEPT = 25
const gate = 'Gerbang Utama'
/**
 * The shared id makes each toast replace the one before, so quick taps do not pile up. The
 * explicit undefined icon clears a custom icon which the replaced toast would otherwise hand on.
 */
const below = { id: 'satpam-tap-toast', position: 'bottom-center', icon: undefined } as const

/** The post's terminal: a reader, the camera, or a name for those who have no card. */
export function SatpamScanTab({ initialActivities, onTapSuccess }: Props) {
  const { internalDirection: arah, setInternalDirection } = useGateLogic(useGateConfig().data)
  const [isBypass, setBypass] = useState(false)
  const [isMuted, mute] = useState(false)
  const [isFilming, film] = useState(false)
  const [search, setSearch] = useState('')
  // Only the activities given at the first render are taken; after that the list grows through
  // taps alone.
  const [taps, setTaps] = useState(initialActivities?.slice(0, KEPT) ?? [])
  // Counts the taps made since mounting. The initial activities are not included, which is why the
  // heading speaks of this post.
  const [counts, setCounts] = useState({ masuk: 0, keluar: 0 })
  const { run, isBusy } = useOneAtATime()
  const isRepeat = useRepeats()

  // Sends one tap and shapes the answer into a list entry. A picked person's id goes before the
  // code, and the time is taken before the request leaves.
  async function send(code: string, picked?: ManualInputCandidate) {
    const scan = { code, picked, gate, jam: gateTime(getTenantNow()) }
    const siswa_id = picked?.id ?? code
    // A bypass ignores the chosen direction; the other branch passes it both to the request and to
    // the entry.
    if (isBypass) return bypassEntryOf(await bypassGateTap({ siswa_id, note: 'Bypass Gerbang Satpam' }), scan)
    return tapEntryOf(await tapGerbangCard({ siswa_id, arah, device_id: 'POS_GERBANG_1', rfid: code }), arah, scan)
  }

  const tap = (code: string, picked?: ManualInputCandidate) =>
    run(async () => {
      // A repeated code ends here in silence: no request, tone, toast or count.
      if (isRepeat(code)) return
      try {
        const entry = await send(code, picked)
        // A bypass counts as an arrival whatever the switch says. From 3 in and 1 out, a bypass
        // leads to 4 in and 1 out.
        const way = isBypass || arah === 'GERBANG_DATANG' ? 'masuk' : 'keluar'
        // Updater functions are used here and for the counters because the state may have changed
        // while the request was awaited.
        setTaps((earlier) => [entry, ...earlier].slice(0, KEPT))
        setCounts((before) => ({ ...before, [way]: before[way] + 1 }))
        if (!isMuted) playSatpamTone(entry.status === 'TERLAMBAT' ? 'warning' : 'success')
        announce(entry, isBypass)
        onTapSuccess()
        // The search text is cleared only if it is still what it was when the person was picked; a
        // name typed meanwhile stays.
        if (picked) setSearch((typed) => (typed === search ? '' : typed))
      } catch (error) {
        if (!isMuted) playSatpamTone('error')
        const failed = isBypass ? 'Gagal memproses bypass gerbang' : 'Gagal mencatat tap gerbang'
        toast.error(notFoundText(error, 'Kartu atau ID tidak terdaftar di sistem', failed), below)
      }
    })

  // Rises by one with every recorded tap, so refocusOn changes even if the direction does not, say
  // from "GERBANG_DATANG 4" to "GERBANG_DATANG 5". While it is 0, no row is enlarged, since the
  // top one was not tapped here.
  const total = counts.masuk + counts.keluar
  return (
    <div className="grid grid-cols-1 items-start gap-2 lg:gap-3 xl:grid-cols-2">
      <section className={clsx('grid card grid-cols-1 gap-3 p-gutter', isBypass && 'ring-2 ring-warning')}>
        <DirectionSwitch direction={arah} onChange={setInternalDirection} />
        <GerbangKeyRfidInput isBypass={isBypass} refocusOn={`${arah} ${total}`} onSubmit={tap} />
        <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-3">
          <LabelledSwitch label="Mode Bypass" checked={isBypass} onChange={setBypass} />
          <LabelledSwitch label="Senyap" checked={isMuted} onChange={mute} />
          <AppButton variant="outline" className="max-sm:w-full" onClick={() => film(!isFilming)}>
            {isFilming ? <CameraOff aria-hidden /> : <Camera aria-hidden />}
            {isFilming ? 'Tutup Kamera' : 'Pindai dengan Kamera'}
          </AppButton>
        </div>
        {isBypass && <AppAlert variant="warning">Semua scan dicatat sebagai HADIR (Tepat Waktu).</AppAlert>}
        {isFilming && (
          <Apart onClose={() => film(false)}>
            <CardCamera isBusy={isBusy} onCode={(code) => void tap(code)} />
          </Apart>
        )}
        <GatePersonSearch
          text={search}
          onTextChange={setSearch}
          isBusy={isBusy}
          onPick={(person) => void tap(person.displayId, person)}
          onCard={(code) => void tap(code)}
        />
      </section>
      <section className="card">
        <header className="flex flex-wrap items-center justify-between gap-x-3 px-gutter py-2.5">
          <h2 className="font-semibold">Tap Terakhir</h2>
          <p className="text-sm text-muted">
            Di pos ini: {counts.masuk} masuk • {counts.keluar} pulang
          </p>
        </header>
        {initialActivities !== undefined && !taps.length && <Notice icon={ScanLine} title="Belum ada tap hari ini" />}
        <div {...scrollable('Tap Terakhir')} className="max-h-120 overflow-y-auto">
          <ol>
            {taps.map((entry, place) => (
              <Entry key={entry.id} entry={entry} isLast={place === 0 && total > 0} />
            ))}
          </ol>
        </div>
      </section>
    </div>
  )
}

/**
 * Bypass is tested first, so its toast never speaks of lateness, whatever the status. A late
 * arrival uses the error style although the tap was recorded.
 */
function announce({ nama, kelas, jam, status }: SatpamTapEntry, isBypass: boolean) {
  if (isBypass) {
    const icon = <ShieldCheck className="size-5 shrink-0 text-success-ink" aria-hidden />
    toast.success(`BYPASS BERHASIL: ${nama} (${kelas})`, { ...below, icon })
  } else if (status === 'TERLAMBAT') {
    const icon = <TriangleAlert className="size-5 shrink-0 text-warning-ink" aria-hidden />
    toast.error(`Terlambat: ${nama} (${jam})`, { ...below, icon })
  } else toast.success(`Hadir: ${nama} (${status === 'PULANG' ? 'Pulang' : 'Masuk'})`, below)
}

/**
 * Needs a colour for each status an entry can have, as the badge looks its variant up here
 * directly.
 */
const colours = { HADIR: 'success', TERLAMBAT: 'warning', PULANG: 'info' } as const

/** The officer compares the last one's photo with whoever stands there. */
const Entry = ({ entry, isLast }: { entry: SatpamTapEntry; isLast: boolean }) => (
  <li className={clsx('flex items-center gap-3 border-t px-gutter py-2', isLast && 'bg-sunken py-3')}>
    <PersonPhoto name={entry.nama || '?'} foto={entry.foto} variant={isLast ? 'portrait' : 'circle'} size="sm" />
    <div className="min-w-0 grow">
      <p className={clsx('wrap-anywhere', isLast ? 'text-xl font-semibold' : 'font-medium')}>{entry.nama}</p>
      <p className="text-sm wrap-anywhere text-muted">
        {entry.kelas} • {entry.nisn}
        {isLast && ` • ${entry.gate}`}
      </p>
    </div>
    <div className="grid shrink-0 justify-items-end text-xs text-muted">
      <Badge variant={colours[entry.status]}>{entry.status}</Badge>
      {entry.jam} {getTimezoneLabel()}
    </div>
  </li>
)
