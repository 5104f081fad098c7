/*
 * Shows a searchable points table in a dialog for a class, a major or the whole school. The parent
 * owns the scope and the list: a tab click calls onScopeChange, and new entries come back through
 * props. Search is held here and filters the given entries, after which the rows are drawn in
 * growing portions and the reader's own row is highlighted.
 */
import clsx from 'clsx'
import { useState, type ReactNode } from 'react'

import { useJenjang } from '@/academic/state'
import { leaderboardPoints } from '@/attendance/rules'
import { mentions } from '@/core/search'
import { AppInput } from '@/ui/controls/AppInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useGrowing } from '@/ui/data/rows'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'

import type { LeaderboardScope, StudentLeaderboardEntry as Entry } from './rules'

/**
 * Several optional ways to recognise the reader; the caller passes those it has, and isMine tries
 * them together.
 */
type Props = Partial<Record<'mySiswaProfileId' | 'userSiswaId' | 'userId' | 'userName' | 'rekapNamaSiswa', string>> & {
  onClose: () => void
  leaderboardScope: LeaderboardScope
  onScopeChange: (scope: LeaderboardScope) => void
  /**
   * Shown in the order given, as nothing here sorts it.
   */
  activeLeaderboardList: Entry[]
  isScopedLoading?: boolean
  /** Stands in place of a list that could not be read. */
  failure?: ReactNode
}

/**
 * The ids have to cover every LeaderboardScope, since the active one is looked up here for its
 * search hint and loading text.
 */
const scopes = [
  { id: 'KELAS', label: '🏫 1 Kelas', search: 'Cari nama teman sekelas...', loading: 'Memuat klasemen se-kelas...' },
  { id: 'JURUSAN', label: '🎓 1 Jurusan', search: 'Cari siswa sejurusan...', loading: 'Memuat klasemen se-jurusan...' },
  {
    id: 'SEKOLAH',
    label: '🌟 Se-Sekolah',
    search: 'Cari siswa se-sekolah...',
    loading: 'Memuat klasemen se-sekolah...',
  },
] as const

/**
 * Indexed by row position, so the first three rows get a colour. From the fourth on the lookup is
 * undefined, which clsx ignores.
 */
const medals = ['bg-yellow-soft text-yellow-ink', 'bg-slate-soft text-slate-ink', 'bg-orange-soft text-orange-ink']
/**
 * Uses || so that an empty nama also falls through to nama_siswa. The final '' means the search
 * gets a string even for an entry without a name.
 */
const nameOf = ({ nama, nama_siswa }: Entry) => nama || nama_siswa || ''

/**
 * Zero counts are dropped by the filter, except days present, which is already a non-empty string.
 * With hadir 18, izin 1 and sakit 2 the line reads "18 Hari Hadir • 3 Izin", as leave and sickness
 * are added together.
 */
const daysOf = ({ hadir = 0, terlambat = 0, izin = 0, sakit = 0, alpa = 0 }: Entry) =>
  [
    `${hadir} Hari Hadir`,
    terlambat && `${terlambat} Telat`,
    izin + sakit && `${izin + sakit} Izin`,
    alpa && `${alpa} Alpa`,
  ]
    .filter(Boolean)
    .join(' • ')

export default function StudentAttendanceLeaderboardModal(props: Props) {
  const [search, setSearch] = useState('')
  const { hasMajors } = useJenjang()
  // Looked up in the full list, not the filtered tabs, so it is found even where the major tab is
  // hidden for want of majors.
  const scope = scopes.find(({ id }) => id === props.leaderboardScope)!
  const entries = props.activeLeaderboardList.filter((entry) => mentions(search, nameOf(entry)))
  // Only the first count rows are drawn. The thin element holding the end ref stays below them
  // until isComplete, so it must remain inside the scrolling box.
  const { count, isComplete, end } = useGrowing(entries, 40)
  // The !! guards matter: an entry without an id would otherwise match a prop that was not passed,
  // because includes finds undefined in the list, and strangers' rows would be marked as the
  // reader's. The same goes for names.
  const isMine = ({ is_me, id, nama }: Entry) =>
    is_me ||
    (!!id && [props.mySiswaProfileId, props.userSiswaId, props.userId].includes(id)) ||
    (!!nama && [props.userName, props.rekapNamaSiswa].includes(nama))
  // While loading, the list is hidden and not unmounted. A failure is shown above it, and the list
  // is then whatever entries the parent passed.
  return (
    <Modal onClose={props.onClose} title="🏆 Klasemen Poin Kedisiplinan" size="lg">
      <TabSwitcher
        className="*:px-1.5 *:text-sm"
        aria-label="Lingkup klasemen"
        options={scopes.filter(({ id }) => hasMajors || id !== 'JURUSAN')}
        activeTab={scope.id}
        onChange={props.onScopeChange}
      />
      <AppInput
        type="search"
        className="my-3"
        maxLength={100}
        aria-label="Cari nama siswa pada klasemen"
        placeholder={scope.search}
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      {props.isScopedLoading ? <Spinner text={scope.loading} /> : props.failure}
      <div hidden={props.isScopedLoading} className="max-h-[420px] overflow-y-auto">
        <ol className="divide-y">
          {entries.slice(0, count).map((entry, i) => (
            <li
              key={entry.id ?? i}
              className={clsx(
                'flex items-center gap-3 p-2',
                isMine(entry) && 'rounded-md bg-pick-soft ring-1 ring-pick ring-inset',
              )}
            >
              <span className={clsx('min-w-9 shrink-0 rounded-sm py-0.5 text-center text-sm font-semibold', medals[i])}>
                #{i + 1}
              </span>
              <span className="min-w-0 grow">
                <span className="font-medium">{nameOf(entry)}</span>{' '}
                {isMine(entry) && <Badge variant="info">Saya</Badge>}
                <span className="block text-sm text-muted">
                  {[entry.nama_kelas, daysOf(entry)].filter(Boolean).join(' • ')}
                </span>
              </span>
              <span className="shrink-0 font-semibold">{leaderboardPoints(entry)} Pts</span>
            </li>
          ))}
        </ol>
        {!isComplete && <div ref={end} className="h-px" />}
      </div>
    </Modal>
  )
}
