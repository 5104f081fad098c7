import { Printer, Wrench } from 'lucide-react'
import { useMemo, useState } from 'react'

import { semesterName } from '@/academic/periods/rules'
import { refreshData, useLiveData } from '@/academic/queries'
import { useRights } from '@/navigation/roles/state'
import { GuruTimeOffModal } from '@/schedule/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { AcademicFilterBar } from '@/ui/filter/AcademicFilterBar'
import { useAcademicFilter } from '@/ui/filter/useAcademicFilter'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { guruMapelApi } from './api'
import { GuruMapelForm, GuruMapelSkPrintModal, GuruMapelWizardForm, UnitPengajaranConfigModal } from './embeds'
import { GuruMapelList } from './GuruMapelList'
import { AddingPicker, PeriodTools, type Method } from './GuruMapelTools'
import type { AssignmentDialog, Teacher } from './pengampuActions'
import { PengampuDialog } from './PengampuDialog'
import { usePeriodActions, type Period } from './periodActions'
import { judgeLoad } from './rules'
import { downloadTemplate } from './sheets'
import { usePlotting } from './usePlotting'

const codes = { view: 'academic.teaching.view', manage: 'academic.teaching.manage' }

type Dialog = 'method' | 'tools' | 'print' | Method | AssignmentDialog

/** Which teacher teaches which subject, one period at a time. */
export default function GuruMapelView() {
  const may = useRights(codes, 'isKurikulum')
  const { period, isReady, toolbarProps } = usePeriod()
  const { tahun_pelajaran_id, semester_id, isActive } = period
  const filter = useMemo(() => ({ tahun_pelajaran_id, semester_id }), [tahun_pelajaran_id, semester_id])
  const canView = may.view || may.manage
  const { assignments, beban, loads } = usePlotting(filter, canView && isReady)
  useLiveData('guru-mapel')
  useLiveData('beban-guru')

  const [dialog, open] = useState<Dialog>()
  const [teacher, showTeacher] = useState<Teacher>()
  const close = () => open(undefined)
  const all = usePeriodActions(period)
  // New assignments belong to the period at work, and a changed one is a new one.
  const rights = { canManage: may.manage, isEditable: may.manage && isActive }

  const teachers = new Set(assignments.data?.map(({ guru_id }) => guru_id))
  const idle = loads && [...loads.keys()].filter((id) => !teachers.has(id)).length
  const overloaded = loads && [...loads.values()].filter((load) => judgeLoad(load, null).state === 'over').length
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
      toolbar={
        <>
          <AcademicFilterBar {...toolbarProps} className="px-0 max-sm:w-full" />
          {may.manage && (
            <AppButton variant="outline" onClick={() => open('tools')}>
              <Wrench aria-hidden /> Alat
            </AppButton>
          )}
          <AppButton variant="outline" onClick={() => open('print')}>
            <Printer aria-hidden /> Cetak SK
          </AppButton>
        </>
      }
    >
      {beban.isError && (
        <AppAlert variant="warning" className="max-lg:mx-gutter">
          Beban mengajar gagal dimuat.{' '}
          <button type="button" className="font-semibold underline" onClick={() => void beban.refetch()}>
            Coba lagi
          </button>
        </AppAlert>
      )}
      {may.manage && period.semester && !isActive && (
        <AppAlert variant="info" className="max-lg:mx-gutter">
          Periode ini tidak sedang berjalan. Penugasan baru dan perubahan cakupan hanya untuk semester aktif.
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
      {dialog === 'method' && (
        <AddingPicker
          onPick={(method) => {
            if (method !== 'sync') return open(method)
            close()
            all.sync()
          }}
          onClose={close}
        />
      )}
      {dialog === 'tools' && (
        <PeriodTools
          onClear={(what) => {
            close()
            all.clear(what)
          }}
          onClose={close}
        />
      )}
      <ExcelImportModal
        isOpen={dialog === 'import'}
        title="Import Penugasan Guru Mapel"
        sampleDataHint="Nama guru, mata pelajaran, dan kelas harus sama dengan data sekolah."
        onDownloadTemplate={downloadTemplate}
        onImport={guruMapelApi.importGuruMapel}
        onSuccess={() => void refreshData('guruMapel')}
        onClose={close}
      />
      <OnDemand>
        {dialog === 'form' && <GuruMapelForm onSuccess={close} onCancel={close} />}
        {dialog === 'wizard' && <GuruMapelWizardForm assignments={assignments} onClose={close} />}
        {dialog === 'print' && (
          <GuruMapelSkPrintModal
            isOpen
            tahunPelajaranId={tahun_pelajaran_id}
            tahunPelajaranNama={period.tahun}
            semesterId={semester_id}
            semesterNama={period.semester}
            onClose={close}
          />
        )}
        {typeof dialog === 'object' && 'units' in dialog && (
          <UnitPengajaranConfigModal guruMapel={dialog.units} isOpen onClose={close} />
        )}
        {typeof dialog === 'object' && 'timeOff' in dialog && (
          <GuruTimeOffModal isOpen guruId={dialog.timeOff.id} guruName={dialog.timeOff.name} onClose={close} />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/** The one at work, until another one is chosen. */
function usePeriod() {
  const { values, activeAcademicYear, activeSemester, toolbarProps } = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
  })
  const period: Period = {
    tahun_pelajaran_id: values.tahunPelajaranId,
    semester_id: values.semesterId,
    tahun: activeAcademicYear?.tahun ?? '',
    semester: activeSemester ? semesterName(activeSemester) : '',
    isActive: !!activeAcademicYear?.is_active && !!activeSemester?.is_active,
  }
  const isReady = !!values.semesterId || !(toolbarProps.isLoadingTp || toolbarProps.isLoadingSem)
  return { period, isReady, toolbarProps }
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
