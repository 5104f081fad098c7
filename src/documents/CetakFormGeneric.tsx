/*
 * Shows the fields that the chosen document asks for, and reports each change to the print centre
 * that holds the choices. The document list decides on the class field, while `asks` decides on
 * student, teacher and the details of the letter. Class, teacher, student and details also need
 * their setter among the props, so a centre that passes none of these gets just the document and
 * the logo. Defaults such as the present month are displayed but not stored until the user picks
 * something.
 */
import { MONTH_NAMES } from '@/core/dates'
import { getCurrentMonth, getTenantToday, getTimezoneLabel } from '@/core/time'
import type { LetterDetails } from '@/print/pdf/request'
import { siswaLabel } from '@/students/rules'
import { guruLabel } from '@/teachers/rules'
import { AppInput } from '@/ui/controls/AppInput'
import { DatePicker } from '@/ui/controls/DatePicker'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { ClassField, SchoolLogoField } from './fields'
import { gradesIn, type DocumentOption, type FormProps } from './rules'

/** The choices that a print centre doesn't have are left out. */
type Props = Pick<
  FormProps,
  'docOptions' | 'selectedPrintType' | 'setSelectedPrintType' | 'includeSchoolLogo' | 'setIncludeSchoolLogo'
> &
  Partial<FormProps>

/**
 * Tied to the letter's own fields, so a misspelt detail in `asks` or a missing label fails the
 * type check.
 */
type Detail = keyof LetterDetails

/**
 * The order here is the order of the fields on screen.
 */
const meeting: Detail[] = ['tanggalPertemuan', 'waktuPertemuan', 'tempatPertemuan', 'agendaPertemuan']

/** What is asked for each document besides its class. */
const asks: Record<string, { student?: boolean; teacher?: boolean; details?: Detail[] } | undefined> = {
  letter_summons: { student: true, details: ['nomorSurat', ...meeting] },
  letter_bk_call: { student: true, details: ['nomorSurat', ...meeting] },
  attendance_warning: { student: true, details: ['nomorSurat', 'bulanRekap', 'agendaPertemuan'] },
  bk_consult: { student: true },
  student_attendance_card: { student: true },
  bk_minutes: { student: true, details: meeting },
  bk_statement: { student: true, details: ['agendaPertemuan'] },
  monthly_recap: { details: ['bulanRekap'] },
  monthly_matrix: { details: ['bulanRekap'] },
  semester_recap: { details: ['bulanRekap'] },
  blank_attendance: { details: ['bulanRekap'] },
  teacher_attendance: { details: ['tanggalLaporan'] },
  roster_teacher: { teacher: true },
}

/** Chooses a document and says for whom it is, for the print centres of all offices. */
export default function CetakFormGeneric(props: Props) {
  const { docOptions, selectedPrintType, eventDetails = {}, setEventDetails } = props
  const { selectedClassId = '', setSelectedClassId, classes = [], students = [], gurus = [] } = props
  const option = docOptions.find(({ value }) => value === selectedPrintType)
  // A document without an entry in `asks` has no fields of its own, only what `option` calls for.
  const { student, teacher, details = [] } = asks[selectedPrintType] ?? {}
  // A student can be named only within one class; for a choice like `all_tingkat_11` the field is
  // left out.
  const isOneClass = !!selectedClassId && !selectedClassId.startsWith('all')
  return (
    <>
      <SimpleFormField label="Jenis Dokumen">
        <Select options={docOptions} value={selectedPrintType} onChange={props.setSelectedPrintType} />
      </SimpleFormField>
      {option?.requireClass && setSelectedClassId && (
        <ClassField
          label="Kelas"
          classes={classes}
          isLoading={!!props.loadingClasses}
          grades={option.noGrades ? [] : gradesIn(classes)}
          value={selectedClassId}
          onChange={setSelectedClassId}
        />
      )}
      {teacher && props.setSelectedGuruId && (
        <SimpleFormField label="Guru">
          <SearchableSelect
            options={[
              { value: 'all', label: 'Seluruh Guru' },
              ...gurus.map((guru) => ({ value: guru.id, label: guruLabel()(guru) })),
            ]}
            value={props.selectedGuruId}
            onValueChange={(id) => props.setSelectedGuruId?.(id || 'all')}
            isLoading={props.loadingGurus}
            placeholder="Pilih guru"
            emptyMessage="Tidak ditemukan."
          />
        </SimpleFormField>
      )}
      {student && isOneClass && props.setSelectedStudentId && (
        <SimpleFormField label="Siswa">
          <SearchableSelect
            clearable
            options={students.map((siswa) => ({ value: siswa.id, label: siswaLabel({ ...siswa, Kelas: null }) }))}
            value={props.selectedStudentId}
            onValueChange={props.setSelectedStudentId}
            isLoading={props.loadingStudents}
            placeholder="Pilih siswa"
            emptyMessage="Siswa tidak ditemukan."
          />
        </SimpleFormField>
      )}
      {setEventDetails &&
        details.map((detail) => (
          <DetailField
            key={detail}
            detail={detail}
            isAhead={selectedPrintType === 'blank_attendance'}
            value={eventDetails[detail] ?? ''}
            onChange={(value) => setEventDetails({ ...eventDetails, [detail]: value })}
          />
        ))}
      <SchoolLogoField checked={props.includeSchoolLogo} onChange={props.setIncludeSchoolLogo} />
    </>
  )
}

/**
 * Being a full record, it has to gain a label with each new detail.
 */
const detailLabels: Record<Detail, string> = {
  nomorSurat: 'Nomor Surat',
  tanggalPertemuan: 'Tanggal Pertemuan',
  waktuPertemuan: 'Waktu',
  tempatPertemuan: 'Tempat',
  agendaPertemuan: 'Agenda',
  bulanRekap: 'Bulan',
  tanggalLaporan: 'Tanggal Laporan',
}

type DetailProps = {
  detail: Detail
  /** Blank lists are printed before their month begins. */
  isAhead: boolean
  value: string
  onChange: (value: string) => void
}

/**
 * Picks the control by the detail's name: a list for the month, a date picker for names that begin
 * with 'tanggal', a text field for the rest. Only the report's date shows today when empty; a
 * meeting's date stays blank. A month later than the present one widens the list even if `isAhead`
 * is false, so a month chosen for a blank list remains visible after a change to another document.
 */
function DetailField({ detail, isAhead, value, onChange }: DetailProps) {
  // Details other than these two find nothing here and have no placeholder.
  const placeholder = {
    nomorSurat: 'Otomatis jika dikosongkan',
    waktuPertemuan: `08.00 ${getTimezoneLabel()} s.d. Selesai`,
  }[detail as string]
  return (
    <SimpleFormField label={detailLabels[detail]}>
      {detail === 'bulanRekap' ? (
        <Select
          options={recentMonths(isAhead || value > getCurrentMonth())}
          value={value || getCurrentMonth()}
          onChange={onChange}
        />
      ) : detail.startsWith('tanggal') ? (
        <DatePicker value={value || (detail === 'tanggalLaporan' ? getTenantToday() : '')} onChange={onChange} />
      ) : (
        <AppInput value={value} placeholder={placeholder} onChange={({ target }) => onChange(target.value)} />
      )}
    </SimpleFormField>
  )
}

/** Two years back from this month, or from the next. */
function recentMonths(isAhead: boolean): DocumentOption[] {
  // The month is a number from 1 to 12 here; the defaults only satisfy the type check on the split
  // text.
  const [year = 0, month = 1] = getCurrentMonth().split('-').map(Number)
  return Array.from({ length: 24 }, (_, back) => {
    // Counts months as one running number, so that going back crosses the year by itself. In
    // January 2025 the start is 2025 * 12 + 1 - 1 = 24300, which gives year 2025 and place 0,
    // hence `2025-01`. One step back is 24299, year 2024 and place 11, hence `2024-12`. With
    // `isAhead` nothing is taken off, and the list starts at 24301, `2025-02`.
    const count = year * 12 + month - (isAhead ? 0 : 1) - back
    const [ofYear, place] = [Math.floor(count / 12), count % 12]
    // The place counts from 0, so 1 is added, and the padding keeps the form `YYYY-MM`, in which
    // months can be compared as text.
    const value = `${ofYear}-${String(place + 1).padStart(2, '0')}`
    return { value, label: `${MONTH_NAMES[place]} ${ofYear}` }
  })
}
