/*
 * Shows the fields for the office's class papers: the kind of document, its class, a month and
 * year for attendance lists, and the school logo. It keeps no state; each field shows a value from
 * the props and reports a change through the matching setter. Which fields appear follows from
 * `selectedPrintType` alone.
 */
import type { Kelas } from '@/academic/classes/rules'
import { MONTH_NAMES } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'

import { ClassField, SchoolLogoField } from './fields'
import { academicDocuments } from './rules'

type Props = {
  selectedPrintType: string
  setSelectedPrintType: (printType: string) => void
  selectedClassId: string
  setSelectedClassId: (choice: string) => void
  /** 1 to 12 */
  selectedMonth: number
  setSelectedMonth: (month: number) => void
  selectedYear: number
  setSelectedYear: (year: number) => void
  includeSchoolLogo: boolean
  setIncludeSchoolLogo: (isWanted: boolean) => void
  /**
   * Just the parts of a class that the choice needs, so fuller records fit as well.
   */
  classes: Pick<Kelas, 'id' | 'nama_kelas' | 'tingkat'>[]
  loadingClasses: boolean
  /** The grades that have classes. */
  uniqueTingkatList: number[]
}

/**
 * Places count from 0 and months from 1, so the first name gets the value 1, as `selectedMonth`
 * expects.
 */
const months = MONTH_NAMES.map((label, place) => ({ value: place + 1, label }))

/** Chooses among the papers that the school office prepares for its classes. */
export default function CetakFormAcademic({ selectedPrintType, ...props }: Props) {
  const thisYear = Number(getTenantToday().slice(0, 4))
  // Two years to either side of this one: in 2025 the list runs from 2023 to 2027.
  const years = Array.from({ length: 5 }, (_, place) => thisYear - 2 + place)
  // The rule lies with the document list, so a document added there with `requireClass` gets the
  // class field without a change here.
  const isForClass = academicDocuments.some(({ value, requireClass }) => value === selectedPrintType && requireClass)
  return (
    <>
      <SimpleFormField label="Jenis Dokumen Fisik">
        <Select options={academicDocuments} value={selectedPrintType} onChange={props.setSelectedPrintType} />
      </SimpleFormField>
      {isForClass && (
        <ClassField
          label="Pilih Kelas"
          classes={props.classes}
          isLoading={props.loadingClasses}
          grades={props.uniqueTingkatList}
          value={props.selectedClassId}
          onChange={props.setSelectedClassId}
        />
      )}
      {selectedPrintType === 'attendance' && (
        <div className="grid grid-cols-2 gap-3">
          <SimpleFormField label="Bulan">
            <Select options={months} value={props.selectedMonth} onChange={props.setSelectedMonth} />
          </SimpleFormField>
          <SimpleFormField label="Tahun">
            <Select
              options={years.map((year) => ({ value: year, label: String(year) }))}
              value={props.selectedYear}
              onChange={props.setSelectedYear}
            />
          </SimpleFormField>
        </div>
      )}
      <SchoolLogoField checked={props.includeSchoolLogo} onChange={props.setIncludeSchoolLogo} />
    </>
  )
}
