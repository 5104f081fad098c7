/*
 * Shows the activity log as a timeline that can be searched, filtered and paged, for accounts with
 * one of two capabilities. Filters and place in the list are kept as state, and together they make
 * up the query, so changing either asks for other rows. The filters are checked against a schema
 * on each render, and while they fail no request goes out and a notice takes the place of the
 * list. Every change of a filter goes through one function that also returns to the first page.
 */
import { useQuery } from '@tanstack/react-query'
import {
  Activity,
  ArrowRightLeft,
  GraduationCap,
  History,
  LogIn,
  LogOut,
  RefreshCw,
  SearchX,
  UserCog,
  X,
  type LucideIcon,
} from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import { z } from 'zod'

import { userHasCapability } from '@/core/auth'
import { formatTanggal } from '@/core/dates'
import { useAuthStore } from '@/core/session'
import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { DatePicker } from '@/ui/controls/DatePicker'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'
import { Pagination, useTopOfPage } from '@/ui/data/Pagination'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Timeline, TimelineItem } from '@/ui/feedback/Timeline'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { activityLogQuery, userQueries } from './queries'
import type { ActivityLogEntry, ActivityLogFilters } from './rules'

const actions = [
  { value: '', label: 'Semua Jenis Aksi' },
  { value: 'USER_LOGIN', label: 'Pengguna Masuk Aplikasi' },
  { value: 'USER_LOGOUT', label: 'Pengguna Keluar Aplikasi' },
  { value: 'VIEW_REKAP_HARIAN_SISWA', label: 'Siswa Akses Rekap Harian' },
  { value: 'ACADEMIC_STUDENT_CLASS_CHANGED', label: 'Perubahan Kelas Siswa' },
  { value: 'ACADEMIC_STUDENT_SYNC', label: 'Sinkronisasi Siswa Akademik' },
  { value: 'ACADEMIC_TRANSITION_EXECUTE', label: 'Kelulusan & Kenaikan' },
  { value: 'ATTENDANCE_MANUAL_INPUT', label: 'Input Absensi Manual' },
  { value: 'USER_CREATED', label: 'Pembuatan Pengguna' },
  { value: 'USER_UPDATED', label: 'Pembaruan Pengguna' },
]

/**
 * The status type is derived from the timeline item's own prop. The same value also serves as the
 * badge's variant, so it has to be valid for both.
 */
type Visual = { status: NonNullable<ComponentProps<typeof TimelineItem>['status']>; icon: LucideIcon }

/**
 * Shared by the actions below that change a pupil's class or attendance, as the next one is by
 * those that concern an account.
 */
const changed: Visual = { status: 'warning', icon: ArrowRightLeft }
const account: Visual = { status: 'info', icon: UserCog }
const visuals: Record<string, Visual> = {
  USER_LOGIN: { status: 'success', icon: LogIn },
  USER_LOGOUT: { status: 'default', icon: LogOut },
  ACADEMIC_STUDENT_SYNC: { status: 'info', icon: RefreshCw },
  ACADEMIC_TRANSITION_EXECUTE: { status: 'success', icon: GraduationCap },
  ACADEMIC_STUDENT_CLASS_CHANGED: changed,
  ATTENDANCE_MANUAL_INPUT: changed,
  USER_CREATED: account,
  USER_UPDATED: account,
  USER_DELETED: account,
}

/**
 * An action without an entry still gets drawn: VIEW_REKAP_HARIAN_SISWA, for one, falls back to the
 * neutral status and the general icon.
 */
const activityLogVisual = (action: string): Visual => visuals[action] ?? { status: 'default', icon: Activity }

/**
 * Names every field, so merging it over the current filters clears them all.
 */
const noFilters: ActivityLogFilters = { search: '', selectedUser: '', selectedAction: '', dateFrom: '', dateTo: '' }

/**
 * Either no date at all or an ISO day such as 2026-12-26.
 */
const day = z.union([z.literal(''), z.iso.date()])
/**
 * Checks the filters before they reach the query: a search of 100 characters passes, one of 101
 * does not.
 */
const rules = z.object({
  search: z.string().max(100),
  selectedUser: z.string(),
  selectedAction: z.string().max(100),
  dateFrom: day,
  dateTo: day,
})

/** What accounts did in the system, the latest first. */
export default function StaffActivityLogPage() {
  // Either capability is enough. The selector returns a plain boolean, so a change in the session
  // draws the page again only when the answer differs.
  const canView = useAuthStore(({ user }) =>
    (['core.users.view.list', 'core.system.config.view'] as const).some((code) => userHasCapability(user, code)),
  )
  return (
    <AcademicPageLayout title="Log Aktivitas" canView={canView} hardeningModuleKey="staffactivitylogpage">
      <ActivityLog />
    </AcademicPageLayout>
  )
}

function ActivityLog() {
  const [filters, setFilters] = useState(noFilters)
  // Kept apart from the filters, so that turning a page does not count as filtering.
  const [place, setPlace] = useState({ page: 1, limit: 25 })
  const isValid = rules.safeParse(filters).success
  // The spread keeps the key and the read function of activityLogQuery; enabled holds back the
  // request while the filters are invalid.
  const logs = useQuery({ ...activityLogQuery({ ...filters, ...place }), enabled: isValid })
  const users = useQuery(userQueries.whole())
  // Gets the page of the rows that have arrived, not the one asked for, which may still be
  // loading.
  const top = useTopOfPage(logs.data?.page)
  // Merges the change into the filters and goes back to page 1, since a narrower result may not
  // reach as far as the page now open. The number of rows per page stays.
  const narrow = (change: Partial<ActivityLogFilters>) => {
    setFilters((old) => ({ ...old, ...change }))
    setPlace((old) => ({ ...old, page: 1 }))
  }
  // Counts the search too, unlike the list below, because the search field stands outside the
  // filter panel. With a search and a start date set, this is true and inUse has one entry.
  const isFiltered = Object.values(filters).some(Boolean)
  const inUse = Object.entries(filters).filter(([name, value]) => name !== 'search' && value)
  const reset = (
    <AppButton variant="outline" onClick={() => narrow(noFilters)}>
      <X aria-hidden /> Hapus saringan
    </AppButton>
  )
  const { rows = [], pages = 1, total = 0 } = logs.data ?? {}

  // The order of the cases matters. Invalid filters come first, because the held-back query may
  // have no data and would otherwise be shown as still being read. Missing data comes next, so
  // that the empty notice appears only after an answer without rows.
  return (
    <Card>
      <div
        ref={top}
        className="flex flex-wrap gap-2 border-b px-gutter py-2.5 lg:px-2.5 *:[div]:w-auto *:[div]:min-w-40 *:[div]:flex-1"
      >
        <DebouncedSearchInput
          placeholder="Cari aktivitas..."
          aria-label="Cari aktivitas"
          value={filters.search}
          onChange={(search) => narrow({ search })}
        />
        <Filters count={inUse.length} onClear={() => narrow({ ...noFilters, search: filters.search })}>
          <SearchableSelect
            placeholder="Semua Pengguna"
            emptyMessage="Pengguna tidak ditemukan."
            clearable
            options={users.data?.map(({ id, full_name, email }) => ({ value: id, label: full_name || email }))}
            isLoading={users.isPending}
            isError={users.isError}
            refetch={users.refetch}
            value={filters.selectedUser}
            onValueChange={(selectedUser) => narrow({ selectedUser })}
          />
          <SearchableSelect
            placeholder="Semua Jenis Aksi"
            emptyMessage="Jenis aksi tidak ditemukan."
            options={actions}
            value={filters.selectedAction}
            onValueChange={(selectedAction) => narrow({ selectedAction })}
          />
          <DatePicker
            aria-label="Dari tanggal"
            placeholder="Dari tanggal"
            value={filters.dateFrom}
            onChange={(dateFrom) => narrow({ dateFrom })}
          />
          <DatePicker
            aria-label="Sampai tanggal"
            placeholder="Sampai tanggal"
            value={filters.dateTo}
            onChange={(dateTo) => narrow({ dateTo })}
          />
        </Filters>
      </div>
      {!isValid ? (
        <Notice
          icon={SearchX}
          tone="danger"
          title="Parameter filter tidak valid"
          text="Kata kunci paling banyak 100 huruf."
        >
          {reset}
        </Notice>
      ) : !logs.data ? (
        <Reading query={logs} name="Log aktivitas" />
      ) : rows.length ? (
        <>
          <Timeline className={`px-gutter py-4 lg:px-4 ${logs.isPlaceholderData ? 'opacity-60' : ''}`}>
            {rows.map((entry, i) => (
              <Entry key={entry.id} entry={entry} isLast={i === rows.length - 1} />
            ))}
          </Timeline>
          <Pagination
            currentPage={place.page}
            totalPages={pages}
            total={total}
            itemsPerPage={place.limit}
            onPageChange={(page) => setPlace((old) => ({ ...old, page }))}
            onLimitChange={(limit) => setPlace({ page: 1, limit })}
          />
        </>
      ) : (
        <Notice icon={History} title={isFiltered ? 'Tidak ada aktivitas yang cocok' : 'Belum ada aktivitas'}>
          {isFiltered && reset}
        </Notice>
      )}
    </Card>
  )
}

/**
 * Intl refuses timeStyle beside day, month or year, so these are set to undefined, which it treats
 * as absent. The medium style includes the seconds.
 */
const onlyClock = { day: undefined, month: undefined, year: undefined, timeStyle: 'medium' } as const

function Entry({ entry, isLast }: { entry: ActivityLogEntry; isLast: boolean }) {
  // An entry without a user is put down to the system, and the address is drawn only if there is
  // one.
  const { action, description, created_at, user } = entry
  // The one status colours both the badge and the item on the timeline, so they cannot disagree.
  const { status, icon } = activityLogVisual(action)
  return (
    <TimelineItem
      title={
        <>
          {user?.name || 'Sistem Otomatis'}{' '}
          {user?.email && (
            <span className="font-mono text-xs font-normal wrap-anywhere text-muted">&lt;{user.email}&gt;</span>
          )}
        </>
      }
      subtitle={
        <span className="inline-flex flex-wrap items-center gap-x-2">
          <Badge variant={status}>{action}</Badge>
          {formatTanggal(created_at)}
        </span>
      }
      time={`${formatTanggal(created_at, onlyClock)} ${getTimezoneLabel()}`}
      status={status}
      icon={icon}
      isLast={isLast}
    >
      {description}
    </TimelineItem>
  )
}
