/*
 * Lists the students who are away, as a table with a card form for each permit, and offers the
 * follow-up for each of them. The parent owns the list: cancelling only reports the permit through
 * `onCancel`, and nothing here removes a row. `Duration` picks the time limit by type of permit
 * and `PermitDurationBadge` turns the elapsed time into text and colour. `FollowUp` opens WhatsApp
 * chats or escalates the case, and serves both the table and the cards.
 */
import { ShieldCheck, X } from 'lucide-react'
import { Suspense } from 'react'
import toast from 'react-hot-toast'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { buildWaChatLink, toWaNumber } from '@/core/links'
import { useServerNow } from '@/core/useNow'
import { formatJamZona } from '@/core/zoned'
import { ModuleSopTrigger } from '@/shell/embeds'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { SteadyRows } from '@/ui/data/SteadyRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { Initial, PanelHead, PermitTypeBadge } from './PermitParts'
import { Returned } from './Returned'
import {
  classOf,
  type ExitPermit,
  getPermitDuration,
  getPermitTypeBadge,
  MAX_MINUTES_OUT,
  nameOf,
  nisOf,
  overstayNotices,
} from './rules'
import { useEscalate } from './writes'

type Props = { activeOutStudents: ExitPermit[]; onCancel: (permit: ExitPermit) => void }

/** The students who are away, how long, and what can be done about it. */
export function ActiveOutStudentsPanel({ activeOutStudents, onCancel }: Props) {
  // On a phone the explanatory text is left out, and `beside` moves from the head of the card to a
  // strip below the list.
  const isPhone = useIsPhoneFrame()
  // Built once because it has two possible places, of which one is used per render. The `Suspense`
  // has no fallback, so the badge with the count shows even while the SOP button is loading.
  const beside = (
    <>
      <Suspense>
        <ModuleSopTrigger moduleKey="piket" buttonLabel="📜 SOP Perizinan" />
      </Suspense>
      <Badge>{activeOutStudents.length} Siswa di Luar</Badge>
    </>
  )
  return (
    <Card>
      <PanelHead
        title="Daftar Siswa Sedang di Luar"
        text={!isPhone && 'Monitoring real-time keberadaan siswa dan tindakan kepulangan'}
      >
        {!isPhone && beside}
      </PanelHead>
      <SteadyRows ids={activeOutStudents.map(({ id }) => id)}>
        <Table
          data={activeOutStudents}
          columns={[
            ...columns,
            {
              key: 'actions',
              label: 'Aksi Kepulangan & Penindakan',
              // Side by side from 1280 px, also beside the unfolded menu.
              className: 'px-2 py-1 xl:min-w-77',
              // This column is defined inside the component because it needs `onCancel`; the
              // others need no props and stay outside, where they are not rebuilt on each render.
              render: (_, permit) => (
                <div className="flex flex-wrap items-center gap-y-0.5">
                  <Returned permit={permit} /> <FollowUp permit={permit} onCancel={onCancel} />
                </div>
              ),
            },
          ]}
          card={(permit) => (
            <UnfoldingCard
              title={nameOf(permit)}
              line={
                <>
                  <Duration permit={permit} isPlain /> • {classOf(permit)} • {permit.alasan}
                </>
              }
              action={<Returned permit={permit} />}
            >
              <p>
                NIS: {nisOf(permit)} • {getPermitTypeBadge(permit.tipe_izin).label} {formatJamZona(permit.jam_keluar)}
              </p>
              <div className="flex items-center gap-2">
                <FollowUp permit={permit} onCancel={onCancel} />
              </div>
            </UnfoldingCard>
          )}
          emptyMessage={
            <Notice
              icon={ShieldCheck}
              title="Semua Siswa Terjaga di Sekolah"
              text="Tidak ada siswa yang terdeteksi sedang berada di luar kelas atau keluar lingkungan sekolah saat ini."
            />
          }
        />
      </SteadyRows>
      {isPhone && <div className="flex items-center justify-between border-t px-gutter py-2">{beside}</div>}
    </Card>
  )
}

/**
 * Keys with an underscore, such as `_siswa`, are not fields of the permit, so their `render`
 * ignores the first argument and works from the row. The other columns use the value of the field
 * named by `key`.
 */
const columns: TableColumn<ExitPermit>[] = [
  {
    key: '_siswa',
    label: 'Siswa / Kelas',
    className: 'min-w-58 py-2 pr-2 whitespace-normal',
    render: (_, row) => <Student permit={row} />,
  },
  { key: 'tipe_izin', label: 'Tipe Izin', className: 'px-2', render: (type) => <PermitTypeBadge type={type} /> },
  {
    key: 'alasan',
    label: 'Alasan Keluar',
    className: 'min-w-44 px-2 py-2 text-sm whitespace-normal',
    render: (text) => `"${text}"`,
  },
  {
    key: 'jam_keluar',
    label: 'Keluar Sejak',
    className: 'px-2',
    render: (moment) => (
      <>
        {formatJamZona(moment)}
        <p className="text-sm text-muted">{formatTanggal(moment, { day: 'numeric', year: undefined })}</p>
      </>
    ),
  },
  { key: '_durasi', label: 'Durasi Keluar', className: 'px-2', render: (_, row) => <Duration permit={row} /> },
]

const Student = ({ permit }: { permit: ExitPermit }) => (
  <div className="flex items-center gap-2.5">
    <Initial name={nameOf(permit)} />
    <div>
      <p className="font-semibold">{nameOf(permit)}</p>
      <p className="text-sm font-normal text-muted">
        NIS: {nisOf(permit)} • <span className="whitespace-nowrap">{classOf(permit)}</span>
      </p>
    </div>
  </div>
)

/** Nobody waits for a student who has gone home. */
const Duration = ({ permit, isPlain }: { permit: ExitPermit; isPlain?: boolean }) => (
  <PermitDurationBadge
    jamKeluar={permit.jam_keluar}
    maxMinutes={permit.tipe_izin === 'PULANG_AWAL' ? Infinity : undefined}
    isPlain={isPlain}
  />
)

/**
 * Keyed by the levels that `getPermitDuration` returns, so a new level needs an entry here.
 * `variant` and `circle` serve the badge, `ink` the plain text.
 */
const levels = {
  OVERSTAY: { variant: 'rose', circle: '🔴', ink: 'font-semibold text-danger-ink' },
  WARNING: { variant: 'amber', circle: '🟡', ink: 'font-semibold text-warning-ink' },
  NORMAL: { variant: 'emerald', circle: '🟢', ink: '' },
} as const

/** `isPlain` within a line of text. */
type DurationProps = { jamKeluar: string; maxMinutes?: number; isPlain?: boolean }

/**
 * The default limit also applies when `Duration` passes `undefined`. For `PULANG_AWAL` it passes
 * `Infinity`, a limit that no time away can exceed, so such a permit does not turn into an
 * overstay.
 */
function PermitDurationBadge({ jamKeluar, maxMinutes = MAX_MINUTES_OUT, isPlain }: DurationProps) {
  // The hook supplies the current moment in milliseconds, and the duration is worked out from it
  // on each render instead of being stored. It has to be called before the early return for
  // `isPlain`, as hooks must run in the same order on every render.
  const { text, level } = getPermitDuration(jamKeluar, useServerNow(15_000), maxMinutes)
  const isOver = level === 'OVERSTAY'
  const { variant, circle, ink } = levels[level]
  // The word is added so that the overstay does not depend on colour: 65 minutes under the usual
  // limit read `1j 5m (OVERSTAY)`. The circle repeats the level for the eye alone and is hidden
  // from screen readers.
  const words = isOver ? `${text} (OVERSTAY)` : text
  if (isPlain) return <span className={ink}>{words}</span>
  return (
    <Badge variant={variant} className={isOver ? 'motion-safe:animate-pulse' : undefined}>
      <span aria-hidden>{circle}</span> {words}
    </Badge>
  )
}

/**
 * Opens the chat only if there is a phone number and `toWaNumber` can use it; otherwise the toast
 * shows the notice's own `missing` text. It runs directly in the click, since browsers tend to
 * block windows opened later. `noopener` gives the new tab no handle on this page.
 */
function write({ phone, missing, text }: ReturnType<typeof overstayNotices>['student']) {
  if (phone && toWaNumber(phone)) window.open(buildWaChatLink(phone, text), '_blank', 'noopener')
  else toast.error(missing)
}

/**
 * Each row calls `useEscalate` for itself, so the spinner and the disabled state belong to one
 * student. After a success the button stays disabled while the row is mounted, which prevents a
 * second escalation by a repeated click; after a failure it can be pressed again.
 */
function FollowUp({ permit, onCancel }: { permit: ExitPermit; onCancel: Props['onCancel'] }) {
  const escalate = useEscalate()
  // The texts for student and parents are prepared on each render, so a click has just to pick one
  // and hand it to `write`.
  const { student, parents } = overstayNotices(permit)
  return (
    <>
      <AppButton size="xs" variant="ghost" title="Kirim Pesan Teguran WA Siswa" onClick={() => write(student)}>
        WA Siswa
      </AppButton>
      <AppButton size="xs" variant="ghost" title="Kirim Notifikasi WA Orang Tua" onClick={() => write(parents)}>
        WA Ortu
      </AppButton>
      <AppButton
        size="xs"
        variant="ghost"
        title="Eskalasi Kasus ke BK / Kesiswaan"
        isLoading={escalate.isPending}
        disabled={escalate.isSuccess}
        onClick={() => escalate.mutate(permit)}
      >
        BK
      </AppButton>
      <IconButton
        small
        label={`Batalkan izin ${nameOf(permit)}`}
        title="Batalkan Izin Ini"
        icon={X}
        onClick={() => onCancel(permit)}
      />
    </>
  )
}
