/*
 * Shows the field controls side by side on one card, in their plain, faulty, disabled, loading and
 * half-checked states. Some are left to themselves through `defaultValue`, while the rest are fed
 * from the state of `FieldsDemo` and report back through a setter. Two states are shared: `isOn`
 * drives a checkbox and a switch together, and `file` is filled by both the drop area and the logo
 * button. Nothing is stored or sent, so a reload brings back the first values.
 */
import { Mail, MapPin, Users } from 'lucide-react'
import { useState } from 'react'

import { AppInput, Textarea } from './AppInput'
import { BasicInput } from './Basic'
import { Checkbox } from './Checkbox'
import { DatePicker } from './DatePicker'
import { DebouncedSearchInput } from './DebouncedSearchInput'
import { SimpleFormField } from './FieldFrame'
import { FileButton } from './FileButton'
import { FileDrop } from './FileDrop'
import { Select } from './Select'
import { Switch } from './Switch'
import { Tabs, TabsContent, TabsList, TabsTrigger, TabSwitcher } from './Tabs'

/**
 * The values stay numbers, 10 with `Kelas 10` and so on. `Select` hands back the option's own
 * value, not the text in the page, so `setGrade` gets a number.
 */
const grades = [10, 11, 12].map((value) => ({ value, label: `Kelas ${value}` }))

/**
 * Each `id` is what `setPlace` receives. An entry without an icon, as the last one, shows its
 * caption alone, since `Icon` draws nothing for `undefined`.
 */
const places = [
  { id: 'mitra', label: 'Mitra', icon: MapPin },
  { id: 'penempatan', label: 'Penempatan', icon: Users },
  { id: 'nilai', label: 'Nilai' },
]

export default function FieldsDemo() {
  const [day, setDay] = useState('2026-08-27')
  // One state for two controls: pressing either the first checkbox or the first switch moves both.
  const [isOn, turn] = useState(true)
  // Starts without a value, which matches no option, so the placeholder shows until a grade is
  // chosen.
  const [grade, setGrade] = useState<number>()
  // Any text at all counts as loading here, so the busy look goes away only when the field is
  // emptied.
  const [search, setSearch] = useState('')
  // While it is `undefined` the drop area shows its title and hint, and `onRemove` brings that
  // back.
  const [file, setFile] = useState<File>()
  const [place, setPlace] = useState('mitra')
  return (
    <div className="grid card gap-4 p-4 sm:grid-cols-2">
      <AppInput label="Nama Mitra" required defaultValue="PT Astra Daya Karangsari" />
      <AppInput label="Kuota" type="number" defaultValue={-2} error="Kuota paling sedikit 1." />
      <AppInput label="Email" type="email" size="auth" leftIcon={Mail} placeholder="nama@sekolah.sch.id" />
      <SimpleFormField label="Mulai" required description="Hari pertama siswa masuk.">
        <DatePicker value={day} onChange={setDay} />
      </SimpleFormField>
      <SimpleFormField label="Selesai" error="Selesai sebelum mulai.">
        <DatePicker value="" onChange={() => {}} />
      </SimpleFormField>
      <SimpleFormField label="Tingkat">
        <Select options={grades} value={grade} onChange={setGrade} placeholder="Pilih tingkat" />
      </SimpleFormField>
      <Textarea label="Alamat" placeholder="Jalan, nomor, desa, kecamatan" />
      <AppInput label="Terkunci" disabled defaultValue="SMK Bina Nusa 2" />
      <BasicInput label="Barcode" error="Barang tidak ditemukan." />
      <DebouncedSearchInput value={search} onChange={setSearch} isLoading={search !== ''} />
      <SimpleFormField label="Surat Perjanjian">
        <FileDrop
          file={file}
          title="Pilih berkas PDF"
          hint="atau seret berkasnya ke sini"
          fileLabel="Surat perjanjian"
          accept=".pdf"
          onPick={setFile}
          onRemove={() => setFile(undefined)}
        />
      </SimpleFormField>
      <SimpleFormField label="Logo">
        <FileButton fileLabel="Berkas logo" accept="image/*" onPick={setFile}>
          Unggah Logo
        </FileButton>
      </SimpleFormField>
      <div className="col-span-full flex flex-wrap items-center gap-x-5 gap-y-2">
        <Checkbox checked={isOn} label="Aktif" onCheckedChange={turn} />
        <Checkbox checked="indeterminate" label="Sebagian" />
        <Checkbox label="Kosong" />
        <Checkbox checked disabled label="Tetap" />
        <Switch checked={isOn} aria-label="Terima PKL" onCheckedChange={turn} />
        <Switch aria-label="Arsip" disabled />
      </div>
      <div className="col-span-full grid gap-4">
        <TabSwitcher options={places} activeTab={place} onChange={setPlace} />
        <Tabs defaultValue="pribadi">
          <TabsList>
            <TabsTrigger value="pribadi">Data Pribadi</TabsTrigger>
            <TabsTrigger value="kepegawaian">Kepegawaian</TabsTrigger>
            <TabsTrigger value="berkas" disabled>
              Berkas
            </TabsTrigger>
          </TabsList>
          <TabsContent value="pribadi">Raden Ajeng Kartika Sari Dewi Pramesti</TabsContent>
          <TabsContent value="kepegawaian">Guru tetap sejak 2011</TabsContent>
        </Tabs>
      </div>
    </div>
  )
}
