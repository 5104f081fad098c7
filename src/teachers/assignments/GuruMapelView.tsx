/*
 * Shows the assignments of one period, with four figures above the list and notices about the
 * state of the period. The period comes from the filter bar and is passed down as a pair of ids,
 * by which the list and the figures are read. Viewing and changing are separate rights, and
 * changing also needs a period that is running. The page owns which dialog is open and which
 * teacher is looked at; the list and the teacher's dialog only report what was pressed.
 */
import { useMemo, useState } from 'react'
import { Link } from 'react-router'

import { useIsSemesterKnown, useSemesterOptions } from '@/academic/periods/queries'
import { semesterName } from '@/academic/periods/rules'
import { useIsReader, useRights } from '@/core/rights'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { readsAssignments } from '@/teachers/readers'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { GuruMapelDialogs, type GuruMapelDialog } from './GuruMapelDialogs'
import { GuruMapelList } from './GuruMapelList'
import type { Teacher } from './pengampuActions'
import { PengampuDialog } from './PengampuDialog'
import type { Period } from './periodActions'
import { judgeLoad } from './rules'
import { usePlotting } from './usePlotting'

const codes = { manage: 'academic.teaching.manage' } as const

/** Which teacher teaches which subject, one period at a time. */
export default function GuruMapelView() {
  const may = useRights(codes, 'isKurikulum')
  const { period, isReady, toolbarProps } = usePeriod()
  const { tahun_pelajaran_id, semester_id, isActive } = period
  // Keeps the same object for as long as both ids stay the same, though period itself is built
  // anew at each render.
  const filter = useMemo(() => ({ tahun_pelajaran_id, semester_id }), [tahun_pelajaran_id, semester_id])
  const { allRawList: semesters } = useSemesterOptions()
  // An empty list does not count, as the semesters may not have been read yet.
  const hasNoneAtWork = semesters.length > 0 && !semesters.some((semester) => semester.is_active)
  const canView = useIsReader(readsAssignments)
  // The second argument holds only for somebody who may read assignments, and only once the
  // semester is known.
  const { assignments, beban, loads } = usePlotting(filter, canView && isReady)

  // One state for all these dialogs, so opening one replaces another.
  const [dialog, open] = useState<GuruMapelDialog>()
  // Kept apart from the dialog above, so that a teacher's dialog can stay open underneath one that
  // was opened from it.
  const [teacher, showTeacher] = useState<Teacher>()
  // New assignments belong to the period at work, and a changed one is a new one.
  const rights = { canManage: may.manage, isEditable: may.manage && isActive }

  // A set, because a teacher has one row for each assignment: three rows of two teachers count as
  // 2.
  const teachers = new Set(assignments.data?.map(({ guru_id }) => guru_id))
  // Teachers who have a load entry but no assignment: with five entries, three of them assigned,
  // this is 2. Before the assignments are read the set is empty and everybody would seem idle, so
  // the figure below also waits for them.
  const idle = loads && [...loads.keys()].filter((id) => !teachers.has(id)).length
  // Stays undefined until the loads are read, which the figures show as a dash. A real 0 is shown
  // as 0, because ?? replaces only null and undefined.
  const overloaded = loads && [...loads.values()].filter((load) => judgeLoad(load, null).state === 'over').length
  // The two notices about the period exclude each other. The first is for managers and needs a
  // named semester while some semester is active; the second appears when there is no name or none
  // is active, and waits until the period is known, so that it does not flash up during loading.
  return (
    <AcademicPageLayout
      title="Plotting Guru & Mapel"
      instruction={guide}
      hardeningModuleKey="gurumapelpage"
      canView={canView}
      permissionMessage="Anda tidak memiliki izin untuk mengakses data penugasan guru."
      isLoadingStats={assignments.isLoading}
      stats={[
        { title: 'Total Penugasan', value: assignments.data?.length ?? '-' },
        { title: 'Guru Ditugaskan', value: assignments.data ? teachers.size : '-' },
        { title: 'Guru Belum Ditugaskan', value: (assignments.data && idle) ?? '-' },
        { title: 'Guru Melebihi Beban', value: overloaded ?? '-' },
      ]}
      toolbar={<AcademicFilterBar {...toolbarProps} />}
    >
      {beban.isError && (
        <AppAlert variant="warning" className="max-lg:mx-gutter">
          Beban mengajar gagal dimuat.{' '}
          <button type="button" className="font-semibold underline" onClick={() => void beban.refetch()}>
            Coba lagi
          </button>
        </AppAlert>
      )}
      {may.manage && period.semester && !isActive && !hasNoneAtWork && (
        <AppAlert variant="info" className="max-lg:mx-gutter">
          Periode ini tidak sedang berjalan. Penugasan baru dan perubahan cakupan hanya untuk semester aktif.
        </AppAlert>
      )}
      {isReady && !toolbarProps.isError && (!period.semester || hasNoneAtWork) && (
        <AppAlert variant="warning" className="max-lg:mx-gutter">
          Penugasan dicatat per semester, dan sekolah ini belum memiliki semester aktif.{' '}
          <Link to="/academic/semester" className="font-semibold underline">
            Atur semester
          </Link>
        </AppAlert>
      )}
      <GuruMapelList {...rights} period={filter} isReady={isReady} onTeacher={showTeacher} onOpen={open} />
      {teacher && (
        <PengampuDialog
          {...rights}
          teacher={teacher}
          assignments={assignments.data ?? []}
          loads={loads}
          onOpen={open}
          onClose={() => showTeacher(undefined)}
        />
      )}
      <GuruMapelDialogs dialog={dialog} open={open} period={period} assignments={assignments} />
    </AcademicPageLayout>
  )
}

/** The one at work, until another one is chosen. */
function usePeriod() {
  // The year and semester returned here are those picked in the filter, whatever their names
  // suggest: is_active still has to be asked of both.
  const { values, activeAcademicYear, activeSemester, toolbarProps } = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
  })
  // Names fall back to an empty text, and the view takes an empty semester to mean that none was
  // found. A semester counts as running only if its year does too, so an active year with a past
  // semester gives false.
  const period: Period = {
    tahun_pelajaran_id: values.tahunPelajaranId,
    semester_id: values.semesterId,
    tahun: activeAcademicYear?.tahun ?? '',
    semester: activeSemester ? semesterName(activeSemester) : '',
    isActive: !!activeAcademicYear?.is_active && !!activeSemester?.is_active,
  }
  return { period, isReady: useIsSemesterKnown(values.semesterId), toolbarProps }
}

const guide = {
  title: 'Panduan Plotting Guru & Mapel',
  description: (
    <>
      <p>
        Penugasan menentukan guru mana yang mengajar mata pelajaran apa: di seluruh sekolah, di satu jurusan, atau di
        satu kelas. Jadwal pelajaran, sesi mengajar, dan nilai memakai penugasan ini.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Di awal semester, sebelum jadwal pelajaran disusun.
      </p>
    </>
  ),
  items: [
    { text: 'Bandingkan beban setiap guru dengan JP maksimalnya sebelum menambah penugasan.' },
    { text: 'Bagi satu mapel ke beberapa guru lewat "Atur unit".' },
    { text: 'Cetak lampiran SK pembagian tugas setelah semua guru ditugaskan.' },
  ],
}
