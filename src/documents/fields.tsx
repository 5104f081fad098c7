/*
 * Draws a class chooser and a checkbox for the school logo. Both are controlled: the caller holds
 * the value and hears of a change through `onChange`. The chooser hands out plain strings, which
 * `chosenClasses` in the rules turns into a list of classes.
 */
import type { Kelas } from '@/academic/classes/rules'
import { Checkbox } from '@/ui/controls/Checkbox'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

// What the forms of all print centres share.

type ClassFieldProps = {
  label: string
  classes: Pick<Kelas, 'id' | 'nama_kelas' | 'tingkat'>[]
  isLoading: boolean
  /** Grades that can be printed at one go. */
  grades: number[]
  value: string
  onChange: (choice: string) => void
}

/** One class, every class of a grade, or the whole school. */
export function ClassField({ label, classes, isLoading, grades, value, onChange }: ClassFieldProps) {
  // Grades [10, 11] and one class with id `c1` give the values `all_tingkat_10`, `all_tingkat_11`,
  // `all` and `c1`, in this order. Keep the prefix as `chosenClasses` matches it: otherwise the
  // choice would be compared with class ids and find no class.
  const options = [
    ...grades.map((grade) => ({ value: `all_tingkat_${grade}`, label: `🖨️ CETAK TINGKAT ${grade} (MASAL)` })),
    { value: 'all', label: '🖨️ CETAK SEMUA KELAS (SELURUH SEKOLAH)' },
    ...classes.map(({ id, nama_kelas, tingkat }) => ({ value: id, label: `${nama_kelas} (Tingkat ${tingkat})` })),
  ]
  return (
    <SimpleFormField label={label}>
      {isLoading ? (
        <LoadingIndicator size="sm" text="Memuat kelas..." className="h-control flex-row justify-start" />
      ) : (
        <SearchableSelect
          options={options}
          value={value}
          onValueChange={onChange}
          placeholder="Pilih kelas"
          emptyMessage="Kelas tidak ditemukan."
        />
      )}
    </SimpleFormField>
  )
}

export const SchoolLogoField = ({ checked, onChange }: { checked: boolean; onChange: (isWanted: boolean) => void }) => (
  <Checkbox label="Sertakan Logo Sekolah (Kanan)" checked={checked} onCheckedChange={onChange} />
)
