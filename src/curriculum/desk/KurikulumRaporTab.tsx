/*
 * Shows how far the teachers have come with entering grades in the desk's period, and opens a
 * teacher's grade sheet on top of it. One query feeds the figures, the list and the notice for a
 * period without lessons. Pressing a task in the list stores it as the open sheet, and SheetDialog
 * then mounts the entry view with the same year and semester. The dialog closes through a guard,
 * so unsaved grades are not dropped without asking.
 */
import { useQuery } from '@tanstack/react-query'
import { FileSpreadsheet, RefreshCw, Settings } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'

import { InputNilaiView } from '@/grades/entry/embeds'
import { raporQueries } from '@/grades/queries'
import type { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { AppButton } from '@/ui/controls/AppButton'
import { ListTools } from '@/ui/data/ListTools'
import { Modal } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { PageFigures } from '@/ui/frame/PageParts'

import { TeacherGradeProgressList, type OpenSheet } from './TeacherGradeProgressList'

/** How far every teacher has entered the report grades of the desk's period. */
export default function KurikulumRaporTab({ filter }: { filter: ReturnType<typeof useAcademicFilter> }) {
  // Records and not ids, as the notice below also needs their names; either may be undefined.
  const { activeTpYear: year, activeSemester: semester } = filter
  const navigate = useNavigate()
  const progress = useQuery(raporQueries.monitoring({ tahun_pelajaran_id: year?.id, semester_id: semester?.id }))
  // Undefined means that no sheet is open.
  const [sheet, openSheet] = useState<OpenSheet>()
  // The zeros stand in while there is no reply or when a field is missing from it; null would not
  // be replaced. They are no real results, so the figures are left out after a failed read.
  const {
    total_tasks = 0,
    total_guru = 0,
    completed_tasks = 0,
    percentage = 0,
    guru_completed = 0,
    guru_partial = 0,
    guru_empty = 0,
  } = progress.data?.meta ?? {}
  // Teachers to be reminded are those with nothing entered plus those partly done: 3 empty and 2
  // partial give 5 Guru, with 3 named below as having no input.
  const figures = [
    { title: 'Rombel KBM', value: `${total_tasks} Tugas`, subtitle: `${total_guru} Guru Pengampu` },
    { title: 'Penyelesaian', value: `${percentage}%`, subtitle: `${completed_tasks} dari ${total_tasks} tuntas` },
    { title: 'Guru Tuntas', value: `${guru_completed} Guru`, subtitle: 'Seluruh rombel selesai' },
    { title: 'Perlu Pengingat', value: `${guru_empty + guru_partial} Guru`, subtitle: `${guru_empty} belum ada input` },
  ]
  // A reply without teachers counts as an empty list and leads to the notice, which waits until
  // the read has ended without an error.
  const teachers = progress.data?.teachers ?? []

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center justify-end gap-2 max-lg:px-gutter">
        <AppButton
          variant="outline"
          className="max-lg:hidden" // a phone's bar has one
          title="Muat ulang data monitoring"
          isLoading={progress.isFetching}
          disabled={!semester}
          onClick={() => void progress.refetch()}
        >
          {!progress.isFetching && <RefreshCw aria-hidden />} Refresh
        </AppButton>
        <ListTools
          tools={[
            { label: 'Penampung Google Sheet', icon: FileSpreadsheet, onClick: () => void navigate('/rapor/staging') },
            {
              label: 'Pengaturan Titimangsa & Blanko Rapor',
              caption: 'Pengaturan',
              icon: Settings,
              // navigate may return a promise, and void marks it as deliberately not awaited.
              onClick: () => void navigate('/rapor/settings'),
            },
          ]}
        />
        <AppButton onClick={() => void navigate('/rapor/cetak')}>Cetak Rapor</AppButton>
      </div>
      {!progress.isError && <PageFigures stats={figures} isLoading={progress.isLoading} />}
      {(progress.isLoading || progress.isError) && <Reading query={progress} name="Kemajuan input nilai" />}
      {!progress.isLoading && !progress.isError && !teachers.length && (
        <AppAlert variant="warning">
          <AppAlertTitle>
            Tidak Ditemukan Jadwal KBM{year && semester && ` [${year.nama} • ${semester.nama}]`}
          </AppAlertTitle>
          Belum ada rombongan belajar atau jadwal mengajar guru yang terdaftar pada periode akademik ini. Seluruh
          statistik monitoring bernilai 0.
        </AppAlert>
      )}
      {teachers.length > 0 && <TeacherGradeProgressList teachers={teachers} onOpen={openSheet} />}
      {sheet && (
        <SheetDialog
          sheet={sheet}
          tahunPelajaranId={year?.id}
          semesterId={semester?.id}
          onClose={() => openSheet(undefined)}
        />
      )}
    </div>
  )
}

/**
 * Year and semester are optional because the filter may not have them yet.
 */
type SheetProps = { sheet: OpenSheet; tahunPelajaranId?: string; semesterId?: string; onClose: () => void }

/**
 * The rest of the props is the period, passed on to the entry view unchanged.
 */
function SheetDialog({ sheet: { teacher, task }, onClose, ...period }: SheetProps) {
  // The entry view reports changes through onUnsavedChange. The parent unmounts the dialog on
  // closing, so the next sheet starts at false again.
  const [isUnsaved, setUnsaved] = useState(false)
  // With unsaved grades the guard asks before it runs onClose; going on with the entry leaves the
  // dialog and its values in place.
  const guard = useDiscardGuard(isUnsaved)
  return (
    <Modal title={`Input Nilai: ${teacher.nama_guru}`} size="full" onClose={() => guard(onClose)}>
      <OnDemand>
        <InputNilaiView
          hideLayout
          guruId={teacher.guru_id}
          kelasId={task.kelas_id}
          mapelId={task.mapel_id}
          onUnsavedChange={setUnsaved}
          {...period}
        />
      </OnDemand>
    </Modal>
  )
}
