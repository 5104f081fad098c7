/*
 * Lists achievements with filters, totals, an export and dialogs to add, edit, view and delete
 * them. The outer component settles rights and page frame; the inner one reads the whole list for
 * a year and class, then filters, sorts and pages it in the browser. Totals and export use the
 * rows before they are cut into pages, so they cover everything the filters leave. A single dialog
 * state holds either the form or the detail, so the two are never open together.
 */
import { Trophy } from 'lucide-react'
import { lazy, useState } from 'react'
import { useSearchParams } from 'react-router'

import { useKelasOptions } from '@/academic/classes/queries'
import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import { KelasSelect } from '@/pickers/selects'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { kesiswaanQueries, useRecordRights } from '@/student-affairs/queries'
import type { AchievementRecord } from '@/student-affairs/rules'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { NoRows } from '@/ui/data/NoRows'
import { sortRows, useSort } from '@/ui/data/sorting'
import { Table } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'
import { PageFigures } from '@/ui/frame/PageParts'

import {
  AchievementButtons,
  achievementColumns,
  AchievementCard,
  AchievementDetail,
  type AchievementActions,
} from './AchievementRows'
import { ACHIEVEMENT_FIELDS, ACHIEVEMENT_LEVELS, levelLabelOf, levelOf } from './rules'
import { useDeleteAchievement } from './writes'

/**
 * The form's code is fetched when it is first opened, so readers who only look at the list do not
 * load it.
 */
const PrestasiForm = lazy(() => import('./PrestasiForm'))

/** Students' achievements and awards. */
export default function PrestasiView({ hideLayout, readOnly }: { hideLayout?: boolean; readOnly?: boolean }) {
  const may = useRecordRights()
  // `readOnly` takes the managing controls away even from a user who has the right to manage.
  const list = <Achievements mayManage={may.manage && !readOnly} />
  if (hideLayout) return list
  return (
    <AcademicPageLayout title="Prestasi Siswa" hardeningModuleKey="kesiswaan_prestasi" canView={may.view}>
      {list}
    </AcademicPageLayout>
  )
}

/**
 * The values that mean "not narrowed": an empty string for the class, 'ALL' for the rest. The
 * panel's clear button writes them back, and its count compares against them, so both follow a
 * change here. The search is kept outside, so clearing the panel leaves the typed text.
 */
const choices = { tahun_pelajaran_id: 'ALL', kelas_id: '', level: 'ALL', field: 'ALL' }

function Achievements({ mayManage }: { mayManage: boolean }) {
  // The year is taken from the address's `tahun` parameter, so a link can open the list on one
  // year; without it all years are meant.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', ...choices }, undefined, {
    tahun_pelajaran_id: useSearchParams()[0].get('tahun') || 'ALL',
  })
  const { tahun_pelajaran_id, kelas_id, level, field } = filter
  const years = useTahunPelajaranOptions()
  // The list is narrowed by today's class. Of an earlier year the class of then is meant, which the records tell.
  const isPast = years.rawList.find(({ id }) => id === tahun_pelajaran_id)?.is_active === false
  // Set only when the chosen year is known to be inactive. The class is then left out of the
  // request, and rows are matched by the class name in the record instead. With all years chosen
  // no year has the id 'ALL', so the class goes to the server as it is. Inactive classes are
  // included in the lookup, since an earlier year's class may be one of them.
  const classThen = useKelasOptions({ onlyActive: false }).rawList.find(({ id }) => isPast && id === kelas_id)
  // Read whole, since the level of older records stands only in their words.
  const read = useLiveQuery(
    kesiswaanQueries.prestasi.whole({ tahun_pelajaran_id, kelas_id: classThen ? '' : kelas_id }),
  )
  const { sort, sorting } = useSort<AchievementRecord>()
  // A form without a record adds a new achievement; the detail is rendered only with one.
  const [dialog, open] = useState<{ mode: 'form' | 'detail'; record?: AchievementRecord }>()
  const close = () => open(undefined)

  // A row must pass every condition. A record with no stored level but "Provinsi" in its title is
  // kept for the level PROVINSI, and one without a type passes the field condition only under
  // 'ALL'. Before the data has come this is undefined, not an empty list.
  const found = read.data?.filter(
    (record) =>
      (!classThen || record.Siswa?.Kelas?.nama_kelas === classThen.nama_kelas) &&
      (level === 'ALL' || levelOf(record) === level) &&
      (field === 'ALL' || record.Jenis?.kategori === field) &&
      mentions(filter.search, record.nama_prestasi, record.keterangan, record.Siswa?.nama_siswa, record.Siswa?.nis),
  )
  // Without a chosen sort the rows keep the order in which they were read. Undefined is passed on,
  // which lets the figures show "-" instead of a zero while nothing is known.
  const rows = found && sort ? sortRows(found, sort) : found
  const { layout, columnsTool } = useColumns(() => achievementColumns)
  const exportTool = useExportTool({
    // Exports the rows already filtered and sorted, from all pages, without another request. The
    // toolbar offers the export only once `rows` is there, so the empty fallback is not normally
    // reached.
    read: async () => rows ?? [],
    columns: sheet,
    fileName: 'Prestasi_Siswa',
    title: 'Prestasi & Penghargaan Siswa',
  })
  // The question names the title and the points the student will lose; a record that came without
  // its student says "siswa" instead of a name.
  const remove = useRowAction(useDeleteAchievement(), ({ nama_prestasi, poin, Siswa }: AchievementRecord) => ({
    title: 'Hapus Prestasi',
    description: `"${nama_prestasi}" akan dihapus, dan ${Siswa?.nama_siswa ?? 'siswa'} kehilangan ${poin} poin prestasi.`,
    confirmText: 'Hapus Prestasi',
  })).run
  // Without the right to manage, edit and delete are false instead of functions, while the detail
  // stays open to every reader of the list.
  const actions: AchievementActions = {
    onDetail: (record) => open({ mode: 'detail', record }),
    onEdit: mayManage && ((record) => open({ mode: 'form', record })),
    onDelete: mayManage && remove,
  }
  // False hides the add button in the toolbar, and the same value goes to the message for an empty
  // list.
  const onAdd = mayManage && (() => open({ mode: 'form' }))
  // Counts the panel's filters that differ from their neutral value: a chosen year and the level
  // KOTA give 2, and a typed search adds nothing.
  const narrowed = Object.entries(choices).filter(([name, none]) => filter[name as keyof typeof choices] !== none)

  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <PageFigures
        isLoading={read.isLoading}
        stats={[
          { title: 'Prestasi', value: rows?.length ?? '-' },
          { title: 'Siswa Berprestasi', value: rows ? new Set(rows.map(({ siswa_id }) => siswa_id)).size : '-' },
          { title: 'Total Poin', value: rows?.reduce((sum, { poin }) => sum + poin, 0).toLocaleString('id-ID') ?? '-' },
        ]}
      />
      <Card>
        <Table
          data={{ ...read, data: rows && pageOf<AchievementRecord>(filter)([...rows]) }}
          name="Prestasi"
          {...layout}
          card={(record) => <AchievementCard record={record} onOpen={() => actions.onDetail(record)} />}
          actions={(record) => <AchievementButtons record={record} {...actions} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari siswa atau prestasi..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <MoreFilters count={narrowed.length} onClear={() => narrow(choices)}>
                <Select
                  aria-label="Tahun pelajaran"
                  options={[{ value: 'ALL', label: 'Semua Tahun Pelajaran' }, ...years.options]}
                  value={tahun_pelajaran_id}
                  onChange={(id) => narrow({ tahun_pelajaran_id: id })}
                />
                <KelasSelect
                  aria-label="Kelas"
                  placeholder="Semua Kelas"
                  clearable
                  onlyActive={!isPast}
                  value={kelas_id}
                  onValueChange={(id) => narrow({ kelas_id: id })}
                />
                <Select
                  aria-label="Tingkat"
                  options={ACHIEVEMENT_LEVELS}
                  value={level}
                  onChange={(code) => narrow({ level: code })}
                />
                <Select
                  aria-label="Bidang"
                  options={ACHIEVEMENT_FIELDS}
                  value={field}
                  onChange={(code) => narrow({ field: code })}
                />
              </MoreFilters>
            </>
          }
          toolbarRight={
            <>
              <ListTools tools={[!!rows && exportTool, columnsTool]} />
              {onAdd && <AddButton name="Prestasi" onClick={onAdd} />}
            </>
          }
          emptyMessage={<NoRows name="prestasi" icon={Trophy} onClear={isNarrowed && clear} onAdd={onAdd} />}
          {...paging}
          {...sorting}
        />
      </Card>
      <OnDemand>{dialog?.mode === 'form' && <PrestasiForm record={dialog.record} onClose={close} />}</OnDemand>
      {dialog?.mode === 'detail' && dialog.record && <AchievementDetail record={dialog.record} onClose={close} />}
    </div>
  )
}

/**
 * The level goes through `levelLabelOf`, so older records that name it only in words are exported
 * with a proper label too. The component above may use this constant because it runs only after
 * the module has loaded.
 */
const sheet: ExportColumn<AchievementRecord>[] = [
  { header: 'Tanggal', accessor: ({ tanggal }) => formatTanggal(tanggal), width: 14 },
  { header: 'Nama Siswa', accessor: ({ Siswa }) => Siswa?.nama_siswa, width: 32 },
  { header: 'NIS', accessor: ({ Siswa }) => Siswa?.nis ?? '', width: 14 },
  { header: 'Kelas', accessor: ({ Siswa }) => Siswa?.Kelas?.nama_kelas, width: 14 },
  { header: 'Prestasi', accessor: ({ nama_prestasi }) => nama_prestasi, width: 50 },
  { header: 'Tingkat', accessor: levelLabelOf, width: 18 },
  { header: 'Bidang', accessor: ({ Jenis }) => Jenis?.kategori, width: 16 },
  { header: 'Poin', accessor: ({ poin }) => poin, width: 8 },
  { header: 'Keterangan & Penyelenggara', accessor: ({ keterangan }) => keterangan, width: 50 },
]
