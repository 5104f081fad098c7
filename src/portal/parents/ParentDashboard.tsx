/*
 * The parents' home screen: a header for one child, a row of tabs and the open tab's content.
 * ParentDashboard settles whether there is a child to show and hands it, together with the `me`
 * query, to Dashboard, which draws it even while that query is still loading or has failed. The
 * open tab lives in the address and the chosen child in the store, so neither is kept as state
 * here. Notifications and tracking are read once and passed down to the tabs that take them.
 * Socket events and the refresh button both work by reading the queries again.
 */
import {
  CalendarCheck,
  FilePen,
  GraduationCap,
  House,
  MessageCircle,
  NotebookText,
  RefreshCw,
  UserRound,
} from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'
import { useSearchParams } from 'react-router'

import { Chip } from '@/ui/controls/Chip'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'

import { dayAt } from './clock'
import { AttendanceTab, LogoutButton, NotesTab, ProfileTab, ReportTab, TodayTab } from './DashboardTabs'
import { LeaveLetters } from './LeaveLetters'
import { ParentChatView } from './ParentChatView'
import { useParentEvent } from './ParentSocket'
import { useNotifications, useParentMe, useTracking } from './queries'
import { initialsOf, type ParentChild } from './rules'
import { parentCache, useChosenChild, useParentAuthStore } from './state'

/**
 * The order of the checks matters: a child already in the store wins over a running or failed
 * query, so somebody who has been here before sees the last visit at once. Only without a child do
 * the error, the spinner and the empty notice have their turn.
 */
export default function ParentDashboard() {
  const child = useChosenChild()
  // Hooks may not stand behind a return, so this also runs while no child is known; both dayAt and
  // the query then receive undefined.
  const me = useParentMe(dayAt(child), child?.siswa_id)
  // Only decides on the hint below a failed read: without a token the parent is told to open the
  // school's link, with one the error stands alone.
  const hasLink = useParentAuthStore(({ token }) => !!token)
  if (child) return <Dashboard child={child} me={me} />
  if (me.isError) {
    return (
      <>
        <Reading query={me} name="Portal Orang Tua" />
        {!hasLink && (
          <p className="px-gutter text-center text-muted">Buka tautan akses dari WhatsApp sekolah di peramban ini.</p>
        )}
      </>
    )
  }
  // Beyond this check the query has succeeded and there is still no child, which is what the
  // notice reports.
  if (me.isPending) return <Spinner text="Sedang Menyiapkan Portal Orang Tua..." />
  return (
    <Notice
      icon={UserRound}
      title="Belum ada data anak"
      text="Hubungi sekolah untuk menautkan anak Anda ke portal ini."
    >
      <LogoutButton />
    </Notice>
  )
}

/**
 * The ids are the values of `?tab=` in the address, so changing one breaks links that carry it.
 * `as const` keeps them as literal types, which lets the compiler reject a misspelt comparison
 * further down. The first entry doubles as the fallback tab.
 */
const tabs = [
  { id: 'ringkasan', short: 'Beranda', label: 'Ringkasan Hari Ini', Icon: House },
  { id: 'kehadiran', short: 'Kehadiran', label: 'Riwayat Kehadiran', Icon: CalendarCheck },
  { id: 'rapor', short: 'Rapor', label: 'Rapor & Nilai', Icon: GraduationCap },
  { id: 'perizinan', short: 'Izin', label: 'Kirim Surat Izin', Icon: FilePen },
  { id: 'chat', short: 'Chat', label: 'Chat Wali Kelas', Icon: MessageCircle },
  { id: 'catatan', short: 'Catatan', label: 'Poin & Catatan', Icon: NotebookText },
  { id: 'profil', short: 'Profil', label: 'Profil & Notifikasi', Icon: UserRound },
] as const

/**
 * `me` is handed in rather than read a second time, so the refetch on an event, the warning above
 * the content and the summary's placeholder all speak of the same query.
 */
function Dashboard({ child, me }: { child: ParentChild; me: ReturnType<typeof useParentMe> }) {
  const [query, setQuery] = useSearchParams()
  // `?tab=rapor` opens the report card; an address without `tab`, or with a value not in the list,
  // opens the first tab.
  const tab = tabs.find(({ id }) => id === query.get('tab')) ?? tabs[0]
  // The store's `error` is a message of its own and goes before the general sentence in the
  // warning, which appears when either this or `me` has failed.
  const { data, error, setSelectedStudentId } = useParentAuthStore()
  // Without store data the list is empty, and then neither the child chooser nor a leave letter is
  // drawn.
  const children = data?.siswa ?? []
  const notifications = useNotifications(child.siswa_id)
  const tracking = useTracking(child.siswa_id, dayAt(child))
  // Disables the button as well as spinning its icon, so a second press cannot start another round
  // while the first is running.
  const [isRefreshing, setRefreshing] = useState(false)

  useParentEvent('notification', () => void notifications.refetch())
  useParentEvent('attendance_update', (event) => {
    // A parent of two may get events for the child not on screen; those are passed over, as is an
    // event without data, whose undefined id matches nobody.
    if (event?.data?.siswa_id === child.siswa_id) void Promise.all([me.refetch(), notifications.refetch()])
  })

  // Success is judged afterwards from the state of the queries, because invalidateQueries does not
  // reject when a read it started fails. For the same reason the button is released after a
  // failure too.
  async function refresh() {
    setRefreshing(true)
    await parentCache.invalidateQueries() // also what the open tab alone has read
    // Active queries are those a mounted component is using. One left in error by a tab that has
    // since been closed must not turn this refresh into a failure.
    const shown = parentCache.getQueryCache().findAll({ type: 'active' })
    // The day's activities are an extra: the attendance is up to date without them.
    const hasFailed = shown.some(({ state, queryKey }) => state.status === 'error' && queryKey[0] !== 'parent-tracking')
    if (hasFailed) toast.error('Gagal memperbarui data.')
    else toast.success('Data kehadiran anak berhasil diperbarui!')
    setRefreshing(false)
  }

  return (
    <div data-inset className="mx-auto w-full max-w-xl">
      <header className="flex items-center gap-3 bg-bar p-gutter on-bar">
        <span
          aria-hidden
          className="grid size-12 shrink-0 place-items-center rounded-full bg-white text-lg font-semibold text-bar"
        >
          {initialsOf(child.nama_siswa)}
        </span>
        <div className="min-w-0 grow">
          <h1 className="text-lg font-semibold wrap-anywhere">{child.nama_siswa}</h1>
          <p className="truncate text-sm">{[child.kelas, child.sekolah].filter(Boolean).join(' · ')}</p>
        </div>
        <button
          type="button"
          aria-label="Perbarui data"
          disabled={isRefreshing}
          className="grid size-control shrink-0 place-items-center"
          onClick={() => void refresh()}
        >
          <RefreshCw className={isRefreshing ? 'size-5 animate-spin' : 'size-5'} aria-hidden />
        </button>
      </header>
      <nav aria-label="Menu orang tua" className="sticky top-0 z-10 flex flex-wrap border-b bg-surface">
        {tabs.map(({ id, short, label, Icon }) => (
          <button
            key={id}
            type="button"
            title={label}
            aria-current={id === tab.id ? 'page' : undefined}
            className="grid flex-auto justify-items-center gap-0.5 border-b-2 border-transparent py-2 text-2xs text-muted aria-[current]:border-work-mark aria-[current]:text-work-ink"
            onClick={() => setQuery({ tab: id })}
          >
            <Icon className="size-5" aria-hidden />
            {short}
          </button>
        ))}
      </nav>
      <div className="grid grid-cols-1 gap-3 p-gutter">
        {/* The browser remembers the last visit, which must not pass for today. */}
        {(error || me.isError) && (
          <p role="alert" className="rounded-md bg-danger-soft p-3 text-sm text-danger-ink">
            {error ?? 'Data terbaru gagal dimuat.'} Yang tampil adalah data kunjungan terakhir Anda.
          </p>
        )}
        {children.length > 1 && (
          <div role="group" aria-label="Pilih anak" className="flex flex-wrap gap-2">
            {children.map(({ siswa_id, nama_siswa }) => (
              <Chip key={siswa_id} isOn={siswa_id === child.siswa_id} onClick={() => setSelectedStudentId(siswa_id)}>
                {nama_siswa}
              </Chip>
            ))}
          </div>
        )}
        <h2 className="text-xl font-semibold">{tab.label}</h2>
        {tab.id === 'ringkasan' && (
          <TodayTab
            child={child}
            notifications={notifications}
            tracking={tracking}
            // An earlier visit's "Hadir", which the browser remembers, would tell of a child who is still on the way.
            unread={me.data ? undefined : me.isError ? 'Belum Diketahui' : 'Memuat...'}
          />
        )}
        {tab.id === 'kehadiran' && <AttendanceTab child={child} />}
        {tab.id === 'rapor' && <ReportTab child={child} />}
        {tab.id === 'chat' && <ParentChatView embedded />}
        {tab.id === 'catatan' && <NotesTab child={child} notifications={notifications} />}
        {tab.id === 'profil' && <ProfileTab child={child} notifications={notifications} />}
        {/* Each child's letter outlives a look at another tab, and is never sent for the other child. */}
        {children.map((one) => (
          <div key={one.siswa_id} hidden={tab.id !== 'perizinan' || one !== child}>
            <LeaveLetters child={one} />
          </div>
        ))}
      </div>
    </div>
  )
}
