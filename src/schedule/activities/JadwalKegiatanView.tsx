/*
 * Shows the activities of a chosen year as a week, as a list, or as the attendance rules, and owns
 * the form and the writes for them. The raw records are narrowed by year, grouped into rows with
 * the activity types and narrowed again by scope; the week and the list both draw from those rows.
 * Their callbacks come back here to open the form, ask before a deletion or switch an activity.
 * The form is compared with the raw records instead, so it also sees activities outside the scope.
 */
import { Plus } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useRoleFlags } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { useJadwalKegiatan } from '@/schedule/queries'
import { hasEnded, type JadwalKegiatan } from '@/schedule/rules'
import { useJenisKegiatanMaster } from '@/student-affairs/activity-types/queries'
import { KegiatanWajibPolicyPanel } from '@/student-affairs/mandatory-activities/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { closing } from '@/ui/dialog/closing'
import { useConfirm } from '@/ui/dialog/Confirm'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { ActivityList } from './ActivityList'
import JadwalKegiatanGrid from './JadwalKegiatanGrid'
import { activityRows, isInScope, plain, type Named, type Opening } from './rules'
import { useDeleteActivity, useSaveActivity, useSwitchActivity } from './writes'

/**
 * Loaded when the form is first rendered, so the page itself opens without its code.
 */
const JadwalKegiatanFormModal = lazy(() => import('./JadwalKegiatanFormModal'))

type Props = {
  /**
   * Narrows the rows, is passed to the rules panel, and under KETARUNAAN starts a new activity
   * inside the cadet cycle.
   */
  scope?: 'ALL' | 'ESKUL' | 'DHUHA' | 'KETARUNAAN'
  /** Whether the Dhuha prayer is a part of the cadet programme. */
  dhuhaCounts?: boolean
  /** Activities are edited, but neither deleted nor switched off. */
  restricted?: boolean
}

const tabs = [
  { id: 'week', label: 'Mingguan' },
  { id: 'list', label: 'Daftar Kegiatan' },
  { id: 'rules', label: 'Aturan Presensi Guru' },
] as const

export default function JadwalKegiatanView({ scope = 'ALL', dhuhaCounts, restricted }: Props) {
  const confirm = useConfirm()
  const { canAny, isAdmin, isKesiswaan, isKurikulum, isKetarunaan, isPembinaDhuha } = useRoleFlags()
  const hasPost = isAdmin || isKesiswaan || isKurikulum || isKetarunaan || isPembinaDhuha
  // Any one of the posts is enough to edit. A user without a post needs just one of the two
  // permissions.
  const readOnly = !hasPost && !canAny(['kesiswaan.manage', 'academic.schedules.manage'])
  const filter = useAcademicFilter({ enableTp: true })
  const { rawList, query } = useJadwalKegiatan()
  // The list is split from the rest of the read, whose state lets a failure be reported above the
  // activities while they stay visible.
  const { rawList: types, ...typesRead } = useJenisKegiatanMaster()
  const { rawList: classes, ...classesRead } = useKelasOptions()
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('week')
  // Undefined while the form is closed. `stored` keeps the records as they were on opening: the
  // save is told what it replaces, and their ids are left out of the comparison so that an
  // activity does not clash with itself.
  const [form, setForm] = useState<Opening & { stored: JadwalKegiatan[] }>()
  const [save, remove, turn] = [useSaveActivity(), useDeleteActivity(), useSwitchActivity()]

  // What runs now is shown with the active year, whichever year it was entered in.
  const { tahunPelajaranId } = filter.values
  // False as well while no year has been found, so records are then matched by their year.
  const isYearNow = !!filter.activeTpYear?.is_active
  // With another year chosen, its own records and those without a year remain. If A is chosen,
  // records of A and of no year pass and those of B do not; in the active year all three pass.
  const isOfYear = ({ tahun_pelajaran_id: year }: JadwalKegiatan) => isYearNow || !year || year === tahunPelajaranId
  // In the active year the week leaves ended records out. The list still has them, unless
  // `isTakenOut` applies.
  const isOver = (record: JadwalKegiatan) => hasEnded(record, getTenantToday())
  // One flagged record is enough to count the whole activity as part of the cadet cycle.
  const isWanted = (activity: Named, records: JadwalKegiatan[]) =>
    isInScope(
      activity,
      scope,
      records.some((record) => record.termasuk_siklus_ketarunaan),
      dhuhaCounts,
    )
  // A day that was taken out of an activity only keeps its record for the attendance.
  const isTakenOut = (record: JadwalKegiatan) =>
    isYearNow && isOver(record) && rawList.some((one) => plain(one.nama) === plain(record.nama) && !isOver(one))
  // If the Saturday record of an activity has ended and its Sunday record still runs, only Sunday
  // is kept. When all records of a name have ended, none of them has a running counterpart and
  // they stay, so a finished activity does not disappear from the list.
  const records = rawList.filter((record) => isOfYear(record) && !isTakenOut(record))
  const rows = activityRows(records, types).filter((row) => isWanted(row, row.dbItems))

  // The opening is spread after the default, so a cycle flag given by the caller wins. The records
  // are copied into a new array, which is empty for a new activity.
  const open = (opening: Opening) =>
    setForm({ inCadetCycle: scope === 'KETARUNAAN', ...opening, stored: [...(opening.records ?? [])] })
  // Takes a single id from the week and all ids of a row from the list. Three ids read "Seluruh 3
  // slot jadwal". Even one record may cover several days, which is why the text speaks of all its
  // days.
  async function askAndDelete(ids: string[], name: string) {
    const description = `${ids.length > 1 ? `Seluruh ${ids.length} slot jadwal` : 'Jadwal'} "${name}" dihapus dari semua hari pelaksanaannya.`
    if (await confirm({ title: 'Hapus jadwal kegiatan?', description, confirmText: 'Hapus' })) remove.mutate(ids)
  }

  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
        <TabSwitcher className="max-lg:w-full" options={tabs} value={tab} onChange={setTab} />
        <AcademicFilterBar {...filter.toolbarProps} className="grow basis-0" />
        {!readOnly && (
          <AppButton disabled={!query.data} onClick={() => open({})}>
            <Plus aria-hidden /> Tambah Kegiatan
          </AppButton>
        )}
      </div>
      {tab !== 'rules' && query.data && (
        <>
          <FailedRead query={{ ...typesRead, isFetching: typesRead.isLoading }} name="Jenis kegiatan" />
          <FailedRead query={{ ...classesRead, isFetching: classesRead.isLoading }} name="Daftar kelas" />
        </>
      )}
      {tab === 'rules' ? (
        <Suspense fallback={<Spinner />}>
          <KegiatanWajibPolicyPanel scope={scope} readOnly={readOnly} />
        </Suspense>
      ) : !query.data ? (
        <Reading query={query} name="Jadwal kegiatan" />
      ) : tab === 'week' ? (
        <JadwalKegiatanGrid
          {...{ classes, readOnly }}
          jadwalItems={rows.flatMap((row) => row.dbItems).filter((one) => !isYearNow || !isOver(one))}
          onAddNewToDay={(day) => open({ day })}
          onEditItem={(record, day) => open({ records: [record], day })}
          onDeleteItem={restricted ? undefined : (id, name) => void askAndDelete([id], name)}
        />
      ) : (
        <ActivityList
          {...{ rows, classes, readOnly, restricted }}
          isBusy={turn.isPending || remove.isPending}
          onOpen={open}
          onDelete={(ids, name) => void askAndDelete(ids, name)}
          onSwitch={(ids, aktif) => turn.mutate({ ids, aktif })}
        />
      )}
      {form && (
        <OnDemand>
          <JadwalKegiatanFormModal
            {...form}
            tahunPelajaranId={tahunPelajaranId}
            allRecords={rawList.filter((one) => !isTakenOut(one) && !form.stored.some(({ id }) => id === one.id))}
            onSave={(records) => save.mutateAsync({ stored: form.stored, records }).then(closing(setForm, form))}
            onClose={() => setForm(undefined)}
          />
        </OnDemand>
      )}
    </div>
  )
}
