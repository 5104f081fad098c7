/*
 * Lets somebody be picked from the student and teacher records through a search, a class or the
 * staff list. Whichever way is used, the record found goes through `pickedFrom` and reaches
 * `onSelect` in one shape. The picked person is kept by the parent, which hands the id back as
 * `selectedId` for the two select fields. The three ways are mounted one at a time, so changing
 * the tab forgets the class chosen before.
 */
import { useState } from 'react'

import type { Person } from '@/pickers/personSearch'
import { KelasSelect } from '@/pickers/selects'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { useSiswaOptions } from '@/students/queries'
import { useGuruOptions } from '@/teachers/queries'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { PersonType } from './rules'

/**
 * Each field is a string, and '' stands for a detail that the record lacks, so a form can take the
 * values over without checking for null.
 */
export type PickedPerson = Record<'id' | 'name' | 'email' | 'phone' | 'address', string> & { type: PersonType }

type Props = { selectedId?: string; onSelect: (person: PickedPerson) => void }

/**
 * The fields that the search, the students and the teachers have in common. The email may sit on
 * the record itself or on its `User`.
 */
type Known = Pick<Person, 'id' | 'nama_siswa' | 'nama_guru' | 'email' | 'no_hp' | 'alamat'> & {
  User?: { email?: string | null } | null
}

/**
 * `||` lets empty strings fall through as well as null: a record with email '' takes the one from
 * `User`, and failing that ''. A phone of '-' is a filled-in blank and becomes '', so that the
 * dash does not end up as somebody's number.
 */
const pickedFrom = (type: PersonType, person: Known): PickedPerson => ({
  type,
  id: person.id,
  name: person.nama_siswa || person.nama_guru || '',
  email: person.email || person.User?.email || '',
  phone: person.no_hp && person.no_hp !== '-' ? person.no_hp : '',
  address: person.alamat || '',
})

const sources = [
  { id: 'search', label: 'Scan / Cari' },
  { id: 'class', label: 'Siswa (Kelas)' },
  { id: 'staff', label: 'Guru & Staf' },
] as const

/** Three ways to somebody in the school's own records. */
export function PersonSource(props: Props) {
  const [source, setSource] = useState<(typeof sources)[number]['id']>('search')
  return (
    <div className="grid grid-cols-1 gap-2 rounded-md border p-3">
      <p className="text-sm font-medium">Pencarian / Sumber Data</p>
      <TabSwitcher
        aria-label="Sumber data"
        className="*:max-sm:px-2 *:max-sm:text-sm"
        options={sources}
        activeTab={source}
        onChange={setSource}
      />
      {source === 'search' && (
        <FieldFrame hint="Mendukung pencarian dinamis, scan QR kamera, serta pembaca barcode/RFID kartu otomatis (HID).">
          <SmartStudentPicker
            id="smart-student-picker-universal"
            aria-label="Cari siswa atau guru"
            scope="global"
            mode="universal"
            placeholder="Cari nama, NIS, NIP, scan kartu/QR..."
            onSelect={(person) => props.onSelect(pickedFrom(person._type, person))}
          />
        </FieldFrame>
      )}
      {source === 'class' && <FromClass {...props} />}
      {source === 'staff' && <FromStaff {...props} />}
    </div>
  )
}

/**
 * The id chosen has to be in `rawList`, because `pickedFrom` reads the record found without a
 * check. Options and `rawList` come from the same hook result, which keeps the two together. Until
 * a class is chosen `kelasId` is '' and the student field stays disabled.
 */
function FromClass({ selectedId, onSelect }: Props) {
  const [kelasId, setKelasId] = useState('')
  const students = useSiswaOptions({ kelasId })
  return (
    <div className="grid gap-2 sm:grid-cols-2">
      <FieldFrame label="Pilih Kelas">
        <KelasSelect
          onlyActive
          placeholder="Pilih kelas..."
          searchPlaceholder="Cari kelas..."
          value={kelasId}
          onValueChange={setKelasId}
        />
      </FieldFrame>
      <FieldFrame label="Pilih Siswa">
        <SearchableSelect
          {...students}
          disabled={!kelasId}
          placeholder={kelasId ? 'Pilih siswa...' : 'Pilih kelas terlebih dahulu...'}
          searchPlaceholder="Cari nama / NIS siswa..."
          emptyMessage="Tidak ditemukan."
          value={selectedId}
          onValueChange={(id) =>
            onSelect(
              pickedFrom(
                'siswa',
                students.rawList.find((one) => one.id === id)!,
              ),
            )
          }
        />
      </FieldFrame>
    </div>
  )
}

function FromStaff({ selectedId, onSelect }: Props) {
  // Asks for all kinds of staff. Whoever is picked here is passed on as 'guru', teaching or not,
  // since the type tells the source of the record and not the person's post.
  const staff = useGuruOptions({ jenisPtk: 'ALL' })
  return (
    <FieldFrame label="Pilih Guru / Tenaga Kependidikan">
      <SearchableSelect
        {...staff}
        placeholder="Pilih nama guru / staf..."
        searchPlaceholder="Cari nama / NIP guru..."
        emptyMessage="Tidak ditemukan."
        value={selectedId}
        onValueChange={(id) =>
          onSelect(
            pickedFrom(
              'guru',
              staff.rawList.find((one) => one.id === id)!,
            ),
          )
        }
      />
    </FieldFrame>
  )
}
