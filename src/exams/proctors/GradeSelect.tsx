import { Select } from '@/ui/controls/Select'

type Props = { grades: number[]; value: number; onChange: (grade: number) => void }

/** Narrows an exam's rooms to one grade; 0 stands for all. */
export const GradeSelect = ({ grades, value, onChange }: Props) => (
  <Select
    className="w-44"
    aria-label="Tingkat"
    options={[0, ...grades].map((grade) => ({ value: grade, label: grade ? `Kelas ${grade}` : 'Semua Tingkat' }))}
    value={value}
    onChange={onChange}
  />
)
