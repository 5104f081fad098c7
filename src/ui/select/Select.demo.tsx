/*
 * Shows the select in its main states side by side: a long list that can be cleared, a short one
 * with headings and an error, and then loading, failed, empty and locked. The first two keep their
 * values in one state object and can be changed; the others have fixed props.
 */
import { useState } from 'react'

import { SimpleFormField } from '@/ui/controls/FieldFrame'

import type { SelectOption } from './options'
import { SearchableSelect } from './SearchableSelect'

const names = ['Raden Ajeng Kartika Sari Dewi Pramesti', 'Ahmad Fauzan Alghifari', 'Eka Yulianti', 'Bagas Dwi Prasetyo']
/**
 * The four names repeat, and the number keeps the labels apart: entry 702 takes 702 % 4 = 2 and
 * reads "Eka Yulianti (232410702)".
 */
const students = Array.from({ length: 1300 }, (_, i) => ({
  value: `${i}`,
  label: `${names[i % 4]} (${232410000 + i})`,
}))

/**
 * Between them the entries show headings, a text colour, a status dot, badges and a disabled
 * choice.
 */
const majors: SelectOption<string>[] = [
  { value: 'ti', label: 'Teknologi Informasi', isGroupHeader: true },
  { value: 'rpl', label: 'Rekayasa Perangkat Lunak', warna: '#2563eb', rightBadge: '6 kelas' },
  { value: 'tkj', label: 'Teknik Komputer dan Jaringan', statusDotClass: 'bg-success', rightBadge: '9 kelas' },
  { value: 'bm', label: 'Bisnis dan Manajemen', isGroupHeader: true },
  { value: 'akl', label: 'Akuntansi dan Keuangan Lembaga', disabled: true },
]

export default function SelectDemo() {
  // Both fields share this object, so each handler spreads the old values first; without that,
  // choosing a major would lose the student.
  const [values, setValues] = useState({ siswa: '702', jurusan: 'rpl' })
  return (
    <div className="grid gap-4 sm:grid-cols-3">
      <SimpleFormField label="Siswa">
        <SearchableSelect
          clearable
          options={students}
          value={values.siswa}
          onValueChange={(siswa) => setValues({ ...values, siswa })}
          placeholder="Cari siswa..."
        />
      </SimpleFormField>
      <SimpleFormField label="Jurusan" error="Pilih jurusan siswa.">
        <SearchableSelect
          options={majors}
          value={values.jurusan}
          onValueChange={(jurusan) => setValues({ ...values, jurusan })}
        />
      </SimpleFormField>
      <SimpleFormField label="Dimuat">
        <SearchableSelect isLoading />
      </SimpleFormField>
      <SimpleFormField label="Gagal dimuat">
        <SearchableSelect isError refetch={() => {}} />
      </SimpleFormField>
      <SimpleFormField label="Kosong">
        <SearchableSelect emptyMessage="Belum ada ruangan." />
      </SimpleFormField>
      <SimpleFormField label="Terkunci">
        <SearchableSelect disabled options={majors} value="tkj" />
      </SimpleFormField>
    </div>
  )
}
