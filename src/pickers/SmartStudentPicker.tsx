import { useQuery } from '@tanstack/react-query'
import { QrCode } from 'lucide-react'
import { lazy, useState, type Ref } from 'react'
import toast from 'react-hot-toast'

import { cache } from '@/core/cache'
import { errorText } from '@/core/request'
import { isAttending, siswaLabel, studentStatusLabels, type Siswa, type StudentStatus } from '@/students/rules'
import { guruLabel, type Guru } from '@/teachers/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'
import { SearchableSelect } from '@/ui/select/SearchableSelect'
import { mergeClassNames } from '@/ui/theme/classNames'

import {
  isLongEnough,
  namedBy,
  personSearch,
  type AlsoFound,
  type Person,
  type PersonMode,
  type PersonOf,
} from './personSearch'

const CodeScanner = lazy(() => import('@/ui/dialog/CodeScanner'))

type Props<Mode extends PersonMode> = {
  /** Whom to look for: students, teachers, or both. */
  mode?: Mode
  onSelect?: (person: PersonOf[Mode]) => void
  /** The same, as some screens name it. */
  onSelectStudent?: (person: PersonOf[Mode]) => void
  /** Is asked first about a code that was scanned or entered, and says whether it has known it. */
  onCode?: (code: string) => Promise<boolean>
  /** Offers only students of this major: its id, code or name. */
  jurusan?: string
  alsoFind?: AlsoFound
  /** Everybody in the school. */
  scope?: 'global'
  placeholder?: string
  id?: string
  autoFocus?: boolean
  className?: string
  ref?: Ref<HTMLInputElement>
  'aria-label'?: string
}

const isTeacher = (person: Person) => !!person.nama_guru
/** Being at school is normal, and no badge. */
const standingOf = ({ status, nama_siswa }: Person) =>
  !nama_siswa || !status || isAttending({ status })
    ? undefined
    : (studentStatusLabels[status.toUpperCase() as StudentStatus] ?? status)
const labelOf = (person: Person) => (isTeacher(person) ? guruLabel()(person as Guru) : siswaLabel(person as Siswa))

/** One field that finds a person by name or number, by a card at the reader, or by a code before the camera. */
export function SmartStudentPicker<Mode extends PersonMode = 'siswa'>(props: Props<Mode>) {
  const { onSelect = props.onSelectStudent, onCode, jurusan, alsoFind, scope: _, className, ...field } = props
  const mode: PersonMode = props.mode ?? 'siswa'
  const [text, setText] = useState('')
  const [isScanning, scan] = useState(false)
  const people = useQuery(personSearch(mode, text, jurusan, alsoFind))
  const found = people.data ?? []
  const select = (person: Person) => onSelect?.(person as PersonOf[Mode])

  /** Whether the code has named one person. */
  async function lookUp(code: string) {
    try {
      if (await onCode?.(code.trim())) return true
      if (!isLongEnough(code)) return false
      const known = await cache.fetchQuery(personSearch(mode, code, jurusan, alsoFind))
      const person = namedBy(code.trim(), known)
      if (person) select(person)
      else if (!known.length) toast.error(`Tidak ada yang cocok dengan "${code}".`)
      return !!person
    } catch (error) {
      toast.error(errorText(error, 'Pencarian gagal. Coba lagi.'))
      return false
    }
  }

  return (
    <div className={mergeClassNames('flex min-w-0 gap-2', className)}>
      <SearchableSelect
        {...field}
        placeholder={field.placeholder ?? 'Ketik nama atau NIS siswa...'}
        value=""
        options={found.map((person) => ({
          value: person.id,
          label: labelOf(person),
          rightBadge: mode === 'universal' ? (isTeacher(person) ? 'Guru' : 'Siswa') : standingOf(person),
        }))}
        isLoading={people.isLoading}
        isError={people.isError}
        refetch={people.refetch}
        emptyMessage={isLongEnough(text) ? 'Tidak ada yang cocok.' : 'Ketik minimal 2 huruf.'}
        onSearch={setText}
        onEnter={lookUp}
        onValueChange={(id) => {
          const person = found.find((one) => one.id === id)
          if (person) select(person)
        }}
      />
      <IconButton variant="outline" label="Pindai kode dengan kamera" icon={QrCode} onClick={() => scan(true)} />
      <OnDemand>
        {isScanning && (
          <CodeScanner
            source="SmartStudentPicker"
            onClose={() => scan(false)}
            onCode={(code) => {
              scan(false)
              void lookUp(code)
            }}
          />
        )}
      </OnDemand>
    </div>
  )
}
