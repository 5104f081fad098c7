/*
 * Draws the filter controls of the student register without keeping the filter itself: values come
 * in through filter, and changes go out as partial updates through narrow. Fields that depend on
 * one another change in one call, so the list is not asked for a class outside the chosen grade or
 * a semester of another year. The class picker stands beside the menu on wide screens, inside it
 * on a phone, and is left out when the list is bound to one class.
 */
import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { JENIS_KELAMIN_OPTIONS } from '@/academic/reference/rules'
import { romanGrade } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { JurusanSelect, KelasSelect, SemesterSelect, TahunPelajaranSelect } from '@/pickers/selects'
import { STUDENT_STATUS_OPTIONS } from '@/students/rules'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select, type SelectChoice } from '@/ui/controls/Select'
import { MoreFilters } from '@/ui/data/MoreFilters'

/** The register opens on those who are at school now. */
export const usualFilters = {
  status: 'AKTIF',
  kelas_id: '',
  tingkat: '',
  jurusan_id: '',
  gender: '',
  app: '',
  tahun_pelajaran_id: '',
  semester_id: '',
}

type Filters = typeof usualFilters

type Props = { filter: Filters; narrow: (change: Partial<Filters>) => void; isOneClass: boolean }

const appOptions = [
  { value: 'INSTALLED', label: 'Terpasang' },
  { value: 'MISSING', label: 'Belum pasang' },
]

export function SiswaFilters({ filter, narrow, isOneClass }: Props) {
  const { tingkatList, hasMajors } = useJenjang()
  const isPhone = useIsPhoneFrame()
  // These keys drive the count on the filter menu: status '' and gender 'L' give 2, since an
  // emptied status differs from AKTIF too.
  const names = Object.keys(usualFilters) as (keyof Filters)[]
  // The empty value stands for no restriction. Entries in others travel in the same narrow call,
  // as when a new grade also clears kelas_id.
  const choice = (name: keyof Filters, label: string, options: SelectChoice<string>[], others?: Partial<Filters>) => (
    <FieldFrame label={label}>
      <Select
        options={[{ value: '', label: 'Semua' }, ...options]}
        value={filter[name]}
        onChange={(value) => narrow({ [name]: value, ...others })}
      />
    </FieldFrame>
  )
  const picker = (name: keyof Filters, others?: Partial<Filters>) => ({
    clearable: true,
    placeholder: 'Semua',
    value: filter[name],
    onValueChange: (value: string) => narrow({ [name]: value, ...others }),
  })
  const { activeYear } = useTahunPelajaranOptions()
  // No year at all counts as now. Until activeYear is known, a chosen year counts as another one.
  const isNow = (year: string) => !year || year === activeYear?.id
  // chooseYear compares this with the new choice: leaving the current year empties the status,
  // coming back sets AKTIF, and moving between two other years keeps what was picked.
  const onlyActive = isNow(filter.tahun_pelajaran_id)
  /** Those of another year may have left or finished since. */
  const chooseYear = (tahun_pelajaran_id: string) =>
    narrow({
      tahun_pelajaran_id,
      semester_id: '',
      ...(isNow(tahun_pelajaran_id) !== onlyActive && { status: onlyActive ? '' : usualFilters.status }),
    })
  // Shared by both places of the class picker, so they offer the same classes for the chosen major
  // and grade.
  const classes = { onlyActive, ...picker('kelas_id'), jurusanId: filter.jurusan_id, tingkat: filter.tingkat }
  // Filter values are strings, so grade 11 becomes the value '11' under the label XI.
  const grades = tingkatList.map((grade) => ({ value: String(grade), label: romanGrade(grade) }))
  return (
    <>
      {!isOneClass && !isPhone && (
        <KelasSelect {...classes} aria-label="Kelas" placeholder="Semua kelas" className="w-48" />
      )}
      <MoreFilters
        count={names.filter((name) => filter[name] !== usualFilters[name]).length}
        onClear={() => narrow(usualFilters)}
      >
        <div className="grid grid-cols-2 gap-3">
          {choice('status', 'Status', STUDENT_STATUS_OPTIONS)}
          {choice('gender', 'Jenis Kelamin', JENIS_KELAMIN_OPTIONS)}
          {choice('app', 'Aplikasi Mobile', appOptions)}
          {!isOneClass && choice('tingkat', 'Tingkat', grades, { kelas_id: '' })}
        </div>
        {!isOneClass && hasMajors && (
          <FieldFrame label="Jurusan">
            <JurusanSelect {...picker('jurusan_id', { kelas_id: '' })} />
          </FieldFrame>
        )}
        {!isOneClass && isPhone && (
          <FieldFrame label="Kelas">
            <KelasSelect {...classes} />
          </FieldFrame>
        )}
        <FieldFrame label="Terdaftar pada Tahun Pelajaran">
          <TahunPelajaranSelect {...picker('tahun_pelajaran_id')} onValueChange={chooseYear} />
        </FieldFrame>
        {filter.tahun_pelajaran_id && (
          <FieldFrame label="Semester">
            <SemesterSelect {...picker('semester_id')} tahunPelajaranId={filter.tahun_pelajaran_id} />
          </FieldFrame>
        )}
      </MoreFilters>
    </>
  )
}
