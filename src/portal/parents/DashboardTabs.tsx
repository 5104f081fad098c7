/*
 * Draws the tabs of the parents' dashboard for one child, together with the links, lists and
 * logout button they share. The child and the notifications query come in from the caller, so the
 * tabs that show notifications read the same result and start no request for them here. Summonses
 * are not fetched apart: they are picked out of the notifications with isSummons. The one state
 * kept here is whether the absence form is open.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { ChevronRight, LogOut } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'
import { Link, useNavigate } from 'react-router'

import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { dateAt, dayAt, timeAt } from './clock'
import { HistoryList } from './ParentHistory'
import { Counters, Loaded, Nothing, Panel, Points } from './ParentPage'
import { ReportCard } from './ParentRaporView'
import { DayTimeline } from './ParentTrackingHarian'
import {
  attendanceLabel,
  isSummons,
  summonsBadge,
  type ParentChild,
  type ParentDailyTracking,
  type ParentNotification,
} from './rules'
import { useParentAuthStore } from './state'

/**
 * Loaded when the form is first opened, so the dashboard itself doesn't carry its code.
 */
const LaporAbsenModal = lazy(() => import('./LaporAbsenModal'))

type OfChild = { child: ParentChild }
/**
 * The whole query is handed on, not just its data, so that Loaded can tell waiting and failure
 * from an empty list.
 */
type Notified = OfChild & { notifications: UseQueryResult<ParentNotification[]> }

export function TodayTab({
  child,
  notifications,
  tracking,
  unread,
}: Notified & {
  tracking: UseQueryResult<ParentDailyTracking>
  /** Said in place of the status, as long as today's is not known. */
  unread?: string
}) {
  const [isReporting, setReporting] = useState(false)
  // While the status is not known, the one stored on the child is set aside, since it may be out
  // of date. The heading then shows the unread text, and 'Belum Ada Presensi' appears only when
  // there is neither a status nor such a text.
  const today = unread ? null : child.status_kehadiran_hari_ini
  // Until the notifications arrive this is an empty list, so the summons panel is simply absent.
  // Waiting and failure are shown by the notifications panel further down.
  const summonses = notifications.data?.filter(isSummons) ?? []
  // The absence form is mounted only while it is open, so each opening starts with an empty
  // report.
  return (
    <>
      <Panel>
        <div>
          <p className="text-sm text-muted">{dateAt(child, dayAt(child), { weekday: 'long' })}</p>
          <p className="flex items-center gap-2 text-2xl font-semibold">
            {today ? attendanceLabel(today.status, today.label) : (unread ?? 'Belum Ada Presensi')}
            {today?.status === 'HADIR' && today.is_terlambat && <Badge variant="orange">Terlambat</Badge>}
          </p>
        </div>
        <AppButton variant="outline" onClick={() => setReporting(true)}>
          Laporkan Tidak Masuk
        </AppButton>
      </Panel>
      {summonses.length > 0 && (
        <Panel title="Panggilan dari Sekolah">
          <Summonses child={child} summonses={summonses} />
        </Panel>
      )}
      <Panel title="Aktivitas Hari Ini" action={<More to="tracking-harian" label="Hari lain" />}>
        <DayTimeline child={child} tracking={tracking} />
      </Panel>
      <Notifications child={child} notifications={notifications} />
      {isReporting && (
        <OnDemand>
          <LaporAbsenModal
            studentId={child.siswa_id}
            onClose={() => setReporting(false)}
            onSuccess={() => toast.success('Laporan terkirim kepada Wali Kelas.')}
          />
        </OnDemand>
      )}
    </>
  )
}

/**
 * Without a monthly summary the counters are left out, but the panel and its link to the full
 * recap remain.
 */
export const AttendanceTab = ({ child }: OfChild) => (
  <>
    <Panel title="Bulan Ini" action={<More to="rekap-bulanan" label="Rekap Bulanan" />}>
      {child.ringkasan_kehadiran && <Counters counts={child.ringkasan_kehadiran} />}
    </Panel>
    <Panel title="Hari Terakhir" action={<More to="history" label="Semua riwayat" />}>
      <HistoryList child={child} most={7} />
    </Panel>
  </>
)

export const ReportTab = ({ child }: OfChild) => (
  <Panel title="Nilai Rapor" action={<More to="p5" label="Rapor Projek P5" />}>
    <ReportCard child={child} />
  </Panel>
)

/**
 * The points are compared with undefined rather than tested for truth, so that a child with 0
 * points still gets the figure. With 0 earned and no violation fields, the panel shows the
 * attendance points alone.
 */
export function NotesTab({ child, notifications }: Notified) {
  // Two separate counts: lost covers the whole time at school, now the current semester.
  const { poin_pelanggaran: lost, poin_pelanggaran_semester: now } = child
  const earned = child.ringkasan_kehadiran?.total_poin
  return (
    <>
      {(earned ?? lost) !== undefined && (
        <Panel>
          {earned !== undefined && <Points title="Poin Kehadiran" note="Bulan ini" points={earned} />}
          {now !== undefined && <Points title="Poin Pelanggaran" note="Semester ini" points={now} />}
          {lost !== undefined && <Points title="Poin Pelanggaran" note="Selama bersekolah" points={lost} />}
        </Panel>
      )}
      <Panel title="Panggilan dari Sekolah">
        <Loaded query={notifications} failed="Gagal memuat notifikasi.">
          {(all) =>
            all.some(isSummons) ? (
              <Summonses child={child} summonses={all.filter(isSummons)} />
            ) : (
              <Nothing>Tidak ada panggilan terbaru.</Nothing>
            )
          }
        </Loaded>
      </Panel>
    </>
  )
}

export function ProfileTab({ child, notifications }: Notified) {
  // The keys serve as the visible labels and as React keys, and their order here is the order on
  // screen. A fact with no value is left out together with its label.
  const facts = { NIS: child.nis, Kelas: child.kelas, 'Wali Kelas': child.wali_kelas, Sekolah: child.sekolah }
  return (
    <>
      <Panel title={child.nama_siswa}>
        <dl className="grid gap-2">
          {Object.entries(facts).map(
            ([name, value]) =>
              value && (
                <div key={name}>
                  <dt className="text-xs text-muted">{name}</dt>
                  <dd>{value}</dd>
                </div>
              ),
          )}
        </dl>
      </Panel>
      <Notifications child={child} notifications={notifications} />
      <LogoutButton />
    </>
  )
}

/**
 * Logs out first and then moves to the access page, with the reason in the query. Replacing the
 * history entry keeps the Back button from returning to the page that was just left.
 */
export function LogoutButton() {
  const navigate = useNavigate()
  const logout = useParentAuthStore((session) => session.logout)
  function leave() {
    logout()
    void navigate('/parent-app/access?error=logout', { replace: true })
  }
  return (
    <AppButton variant="toolbarDanger" onClick={leave}>
      <LogOut aria-hidden /> Keluar dari Portal
    </AppButton>
  )
}

/**
 * Takes the part of the path after /parent-app/, which must match a route in ParentApp. An unknown
 * one gives no error there but is redirected to DASHBOARD.
 */
const More = ({ to, label }: { to: string; label: string }) => (
  <Link to={`/parent-app/${to}`} className="target flex shrink-0 items-center text-sm font-medium text-work-ink">
    {label} <ChevronRight className="size-4" aria-hidden />
  </Link>
)

/**
 * Expects a list that has already been filtered with isSummons. Line breaks in the school's
 * message are kept, and the note on the meeting appears only if there is one.
 */
const Summonses = ({ child, summonses }: OfChild & { summonses: ParentNotification[] }) =>
  summonses.map((summons) => {
    const { label, colour } = summonsBadge(summons)
    return (
      <article key={summons.id} className="grid justify-items-start gap-1">
        <Badge variant={colour}>{label}</Badge>
        <h3 className="font-medium">
          {summons.title}{' '}
          <span className="text-sm font-normal text-muted">
            · {dateAt(child, summons.created_at, { month: 'short' })}
          </span>
        </h3>
        <p className="text-sm whitespace-pre-line">{summons.message}</p>
        {summons.data?.keterangan_pertemuan && (
          <p className="text-sm text-muted">Catatan Pertemuan: {summons.data.keterangan_pertemuan}</p>
        )}
      </article>
    )
  })

/**
 * Each link carries the notification and the child's id in the router's state, while the address
 * holds just the notification's id; an address opened afresh comes without that state. The id is
 * encoded because a slash in it would otherwise add a path segment: 'a/b' becomes 'a%2Fb' and
 * still matches notification/:id.
 */
const Notifications = ({ child, notifications }: Notified) => (
  <Panel title="Notifikasi Terbaru">
    <Loaded query={notifications} failed="Gagal memuat notifikasi.">
      {(all) =>
        all.length ? (
          all.map((notif) => (
            <Link
              key={notif.id}
              to={`/parent-app/notification/${encodeURIComponent(notif.id)}`}
              state={{ notif, siswaId: child.siswa_id }}
              className="border-t pt-3"
            >
              <span className="block font-medium">{notif.title}</span>
              <span className="line-clamp-2 text-sm">{notif.message}</span>
              <span className="text-xs text-muted">
                {dateAt(child, notif.created_at, { month: 'short' })} · {timeAt(child, notif.created_at)}
              </span>
            </Link>
          ))
        ) : (
          <Nothing>Belum ada notifikasi.</Nothing>
        )
      }
    </Loaded>
  </Panel>
)
