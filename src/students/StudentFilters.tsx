/*
 * Narrows a list of students, while the values stay with the parent: each control reports its own
 * field through narrow, and the parent must keep the other.
 */
import { KelasSelect } from '@/pickers/selects'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'

type Choice = { search: string; kelas_id: string }

/**
 * A chosen class counts as 1 filter. The search is not counted, and clearing leaves it alone.
 */
type Props = { placeholder: string; filter: Choice; narrow: (change: Partial<Choice>) => void }

/** Above a list of students: by name or number, and by class. */
export const StudentFilters = ({ placeholder, filter, narrow }: Props) => (
  <>
    <DebouncedSearchInput placeholder={placeholder} value={filter.search} onChange={(search) => narrow({ search })} />
    <Filters count={Number(!!filter.kelas_id)} onClear={() => narrow({ kelas_id: '' })}>
      <KelasSelect
        aria-label="Kelas"
        className="w-44"
        placeholder="Semua Kelas"
        clearable
        value={filter.kelas_id}
        onValueChange={(kelas_id) => narrow({ kelas_id })}
      />
    </Filters>
  </>
)
