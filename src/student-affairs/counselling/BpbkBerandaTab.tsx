/*
 * Forms the opening tab of the counselling desk: figures, shortcuts to other sections, and a list
 * of students at risk. Figures and shortcuts report a section's id through onOpen and leave the
 * switching to the parent. The risk list is fetched whole, then narrowed by level, searched and
 * cut into pages in the browser. From a row, the follow-up form or the student's profile opens,
 * and the form can call up the history on top of itself.
 */
import { ChartLine, HeartHandshake, ScrollText, ShieldAlert, ShieldCheck, Trophy, UserRound } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import { useLiveQuery } from '@/core/live'
import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import { SiswaDetailView } from '@/students/record/embeds'
import { HubActionGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import CounsellingFigures from './CounsellingFigures'
import { bpbkQueries, useCounsellorRights } from './queries'
import { riskTone, type EwsRiskStudent } from './rules'

/**
 * Both dialogs are loaded on first use and rendered inside OnDemand.
 */
const HistoryDialog = lazy(() => import('./HistoryDialog'))
const EwsFollowUpModal = lazy(() => import('./EwsFollowUpModal'))

/**
 * The argument is the id of a desk section, such as 'laporan'.
 */
type Props = { onOpen: (section: string) => void }

/** What waits for the counsellors, and whom they should see first. */
export default function BpbkBerandaTab({ onOpen }: Props) {
  const may = useCounsellorRights()
  // These ids must match the section keys in BpbkDashboard, since they are passed on unchanged.
  // The audit log is offered to those with the manage right alone.
  const links = [
    { id: 'pelanggaran', label: 'Pelanggaran', icon: ShieldAlert },
    { id: 'prestasi', label: 'Prestasi', icon: Trophy },
    { id: 'laporan', label: 'Laporan', icon: ChartLine },
    ...(may.manage ? [{ id: 'audit', label: 'Log Audit', icon: ScrollText }] : []),
  ]
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <HubCard noPadding>
        <CounsellingFigures onOpen={onOpen} />
        <HubActionGrid
          className="border-t"
          items={links.map((link) => ({ ...link, onClick: () => onOpen(link.id) }))}
        />
      </HubCard>
      <EarlyWarning mayManage={may.manage} />
    </div>
  )
}

/**
 * Takes the right as a prop; it decides whether a row offers the follow-up, while the profile is
 * offered regardless.
 */
function EarlyWarning({ mayManage }: { mayManage: boolean }) {
  const navigate = useNavigate()
  const query = useLiveQuery(bpbkQueries.earlyWarning())
  // The search text never reaches the query, which takes no arguments; it is applied to the loaded
  // list further down.
  const { filter, narrow, isNarrowed, paging } = useListFilter({ search: '' })
  // One state serves both dialogs, so the follow-up form and the profile cannot be open together.
  // The student is kept whole, so the dialog does not depend on the row still being listed.
  const [dialog, open] = useState<{ mode: 'follow' | 'profile'; student: EwsRiskStudent }>()
  // The history opens above the form, which keeps what was typed.
  const [historyOf, showHistory] = useState<string>()
  const close = () => open(undefined)
  // The figure above counts the high ones, so the list begins with them.
  const [level, setLevel] = useState<'high' | 'all'>('high')
  // Null is an answer without a list and removes the card, while undefined means that no data has
  // come yet and lets the table show its state. This return has to stay below the hooks, which
  // React needs in the same order on each render.
  if (query.data === null) return null
  // Judged by the tone of the badge and not by level names, so a student is in this tab exactly
  // when the badge is red. It stays undefined until the data has come, and the tab then shows a
  // dash for its count.
  const high = query.data?.filter(({ riskLevel }) => riskTone(riskLevel) === 'danger')
  const shown = level === 'high' ? high : query.data
  // Name, NIS and class are searched as one text. The counts on the tabs are taken before this
  // step, so they do not shrink while someone types. The result is cut into pages last; cutting
  // first would search a single page.
  const found = shown?.filter((one) => mentions(filter.search, `${one.nama_siswa} ${one.nis} ${one.kelas}`))
  return (
    <HubCard
      title="Peringatan Dini (EWS)"
      subtitle="Siswa dengan risiko tertinggi di urutan pertama"
      headerAction={
        <AppButton size="sm" variant="ghost" onClick={() => void navigate('/bpbk/siswa')}>
          Data Siswa
        </AppButton>
      }
      noPadding
    >
      <div className="p-2">
        <TabSwitcher
          aria-label="Tingkat risiko"
          options={[
            { id: 'high', label: `Risiko Tinggi (${high?.length ?? '–'})` },
            { id: 'all', label: `Semua (${query.data?.length ?? '–'})` },
          ]}
          activeTab={level}
          onChange={(next) => {
            // The level is kept outside the list filter, so the search text survives a change of
            // tab, and isNarrowed does not count the level. That is why the empty message names
            // the level by itself.
            setLevel(next)
            narrow({})
          }}
        />
      </div>
      <Table
        name="Peringatan dini"
        data={{ ...query, data: found && pageOf<EwsRiskStudent>(filter)(found) }}
        columns={columns}
        card={(student) => (
          <>
            <p className="font-semibold">{student.nama_siswa}</p>
            <p className="text-sm text-muted">
              <Risk {...student} /> {student.kelas} • +{student.violations} poin
              {student.alpaCount > 0 && ` • Alpa ${student.alpaCount}x`}
            </p>
          </>
        )}
        actions={(student) => (
          <RowActions
            name={student.nama_siswa}
            actions={[
              mayManage && {
                label: 'Tindak Lanjut',
                icon: HeartHandshake,
                onClick: () => open({ mode: 'follow', student }),
              },
              { label: 'Profil', icon: UserRound, onClick: () => open({ mode: 'profile', student }) },
            ]}
          />
        )}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari siswa atau kelas..."
            delay={150}
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        emptyMessage={
          <Notice
            icon={ShieldCheck}
            title={
              isNarrowed
                ? 'Tidak ada siswa yang cocok'
                : `Tidak ada siswa yang berisiko${level === 'high' ? ' tinggi' : ''}`
            }
          />
        }
        {...paging}
      />
      <OnDemand>
        {dialog?.mode === 'follow' && (
          <EwsFollowUpModal student={dialog.student} onClose={close} onOpenFullProfile={showHistory} />
        )}
        {dialog?.mode === 'profile' && (
          <Modal title="Profil Siswa" size="4xl" onClose={close}>
            <Suspense fallback={<Spinner />}>
              <SiswaDetailView siswaId={dialog.student.id} canEdit={false} onBack={close} />
            </Suspense>
          </Modal>
        )}
        {historyOf && <HistoryDialog siswaId={historyOf} onClose={() => showHistory(undefined)} />}
      </OnDemand>
    </HubCard>
  )
}

/**
 * A level that is not listed here is shown by its code.
 */
const levels: Record<string, string> = { CRITICAL: 'Kritis', HIGH: 'Tinggi', MEDIUM: 'Sedang', LOW: 'Rendah' }

/**
 * HIGH with a score of 72 reads 'Tinggi (72)'. The tone is taken from the code, not from the
 * translated word.
 */
const Risk = ({ riskLevel, riskScore }: EwsRiskStudent) => (
  <Badge variant={riskTone(riskLevel)}>{`${levels[riskLevel] ?? riskLevel} (${riskScore})`}</Badge>
)

/**
 * Points and absences get their signs here: 15 becomes '+15' and 2 becomes '2x'. The table also
 * prints '0x', whereas the card leaves out absences when there are none.
 */
const columns: TableColumn<EwsRiskStudent>[] = [
  { key: 'nama_siswa', label: 'Siswa' },
  { key: 'nis', label: 'NIS' },
  { key: 'kelas', label: 'Kelas' },
  { key: 'riskScore', label: 'Risiko', render: (_, student) => <Risk {...student} /> },
  { key: 'violations', label: 'Poin 6 Bulan', align: 'right', render: (points) => `+${points}` },
  { key: 'alpaCount', label: 'Alpa (30 Hari)', align: 'right', render: (count) => `${count}x` },
]
