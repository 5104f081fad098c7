import { useQuery } from '@tanstack/react-query'
import { Sprout } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useKelasOptions } from '@/academic/classes/queries'
import { cache } from '@/core/cache'
import { errorText } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { raporQueries } from '@/grades/queries'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { PeriodReading, useGuardedPeriod } from '@/pickers/period/useGuardedPeriod'
import { siswaQueries } from '@/students/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { useTyped } from '@/ui/data/useTyped'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { P5Ratings } from './P5Ratings'
import { p5RowOf, parseP5Deskripsi, toP5Grades, type P5Row } from './rules'
import { useSaveP5Nilai } from './writes'

/** Rates the students of one class in one project: for its facilitators, the homeroom teacher and the curriculum office. */
export default function P5Assessment() {
  const { can, isKurikulum, isKepsek, walikelasKelas, activeGuruId } = useRoleFlags()
  const period = useGuardedPeriod()
  const [choice, setChoice] = useState({ projek: '', kelas: '' })
  const choose = (change: Partial<typeof choice>) => period.leave(() => setChoice({ ...choice, ...change }))

  const projects = useQuery(raporQueries.p5Projek(period.ids))
  const guided = (id?: string) =>
    projects.data?.find((one) => one.id === id)?.tim.find(({ guru_id }) => guru_id === activeGuruId)
  const projek =
    projects.data?.find(({ id }) => id === choice.projek) ??
    projects.data?.find(({ id }) => guided(id)) ??
    projects.data?.[0]
  const { tema, fase, dimensiList } = parseP5Deskripsi(projek?.deskripsi)

  const mayWrite = (id: string) =>
    isKurikulum ||
    can('rapor.manage') ||
    id === walikelasKelas?.id ||
    !!guided(projek?.id)?.kelas.some((one) => one.id === id)
  const allClasses = useKelasOptions()
  const classes = allClasses.options.filter(({ value }) => isKepsek || mayWrite(value))
  const kelasId = (classes.find(({ value }) => value === choice.kelas) ?? classes[0])?.value
  const isReadOnly = !!kelasId && (!mayWrite(kelasId) || !period.isThisYear)

  // In another year the class had other students: the stored ratings tell who.
  const of = period.isThisYear ? { kelas_id: kelasId, status: 'AKTIF' } : { semester_id: period.ids.semester_id }
  const students = useQuery({ ...siswaQueries.whole(of), enabled: !!kelasId && !!projek })
  const stored = useQuery(raporQueries.p5Nilai({ projek_id: projek?.id, kelas_id: kelasId }))
  const typed = useTyped<P5Row>(`${projek?.id} ${kelasId}`, period.setUnsaved)
  const rows =
    stored.data &&
    students.data
      ?.filter(({ id }) => period.isThisYear || stored.data.some(({ siswa_id }) => siswa_id === id))
      .toSorted((a, b) => a.nama_siswa.localeCompare(b.nama_siswa, 'id'))
      .map(({ id, nama_siswa, nis }) => ({ ...p5RowOf(id, stored.data), ...typed.of(id), nama_siswa, nis }))

  const save = useSaveP5Nilai()
  const confirm = useConfirm()
  async function handleSave() {
    if (isReadOnly) return void toast.error('Anda berada dalam Mode Hanya Baca.')
    if (!projek || !kelasId) return void toast.error('Pastikan Projek dan Kelas telah dipilih')
    if (!rows?.length) return void toast.error('Tidak ada data siswa untuk disimpan')
    // A save sends every student: as a colleague has rated them by now.
    const latest = await cache
      .fetchQuery({ ...raporQueries.p5Nilai({ projek_id: projek.id, kelas_id: kelasId }), staleTime: 0 })
      .catch((error: unknown) => void toast.error(errorText(error)))
    if (!latest) return
    const sent = rows.map(({ siswa_id }) => ({ ...p5RowOf(siswa_id, latest), ...typed.of(siswa_id) }))
    const unrated = sent.filter(({ ratings }) => dimensiList.some((name) => !ratings[name])).length
    const description = `${unrated} siswa belum dinilai pada semua dimensi dan akan disimpan dengan predikat BSH.`
    if (unrated && !(await confirm({ title: 'Simpan nilai P5?', description, confirmText: 'Simpan', style: 'info' })))
      return
    save.mutate({ projek_id: projek.id, grades: toP5Grades(sent, dimensiList) }, { onSuccess: typed.settle })
  }

  function body() {
    if (!period.chosen) return <PeriodReading period={period} />
    if (!projects.data) return <Reading query={projects} name="Projek P5" />
    if (!projek)
      return (
        <Notice
          icon={Sprout}
          title="Belum ada projek P5"
          text="Projek dibuat bagian kurikulum pada Pengaturan Rapor."
        />
      )
    if (!kelasId && !allClasses.rawList.length)
      return <Reading query={{ ...allClasses, error: null, isFetching: false }} name="Daftar kelas" />
    if (!kelasId)
      return (
        <Notice
          icon={Sprout}
          title="Belum ada rombel binaan"
          text="Anda belum ditugaskan sebagai fasilitator pada projek ini."
        />
      )
    if (!rows) return <Reading query={students.isError ? students : stored} name="Nilai P5" />
    return <P5Ratings rows={rows} dimensions={dimensiList} isReadOnly={isReadOnly} onChange={typed.set} />
  }
  return (
    <Card>
      <Toolbar>
        <AcademicFilterBar {...period.toolbarProps} />
        <Select
          aria-label="Projek"
          placeholder="Pilih projek"
          className="sm:w-80"
          options={projects.data?.map(({ id, judul }) => ({ value: id, label: judul })) ?? []}
          value={projek?.id}
          onChange={(id) => choose({ projek: id })}
        />
        <Select
          aria-label="Kelas"
          placeholder="Pilih kelas"
          className="sm:w-56"
          options={classes}
          value={kelasId}
          onChange={(id) => choose({ kelas: id })}
        />
        {projek && <span className="text-sm text-muted">{`Tema ${tema} · ${fase}`}</span>}
      </Toolbar>
      {body()}
      <footer className="foot-bar flex items-center justify-between gap-3 border-t bg-surface px-3 py-2">
        <span role="status" className="text-sm font-semibold">
          {isReadOnly ? 'Mode Hanya Baca' : typed.isUnsaved && 'Ada perubahan belum disimpan'}
        </span>
        <AppButton
          variant={isReadOnly ? 'outline' : 'primary'}
          isLoading={save.isPending}
          onClick={() => void handleSave()}
        >
          Simpan Nilai P5
        </AppButton>
      </footer>
    </Card>
  )
}
