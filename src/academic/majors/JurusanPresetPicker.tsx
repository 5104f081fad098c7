/*
 * Offers the catalogue's majors in a searchable select, grouped under their programmes, and
 * reports the one chosen. It keeps no choice of its own: the parent receives the major together
 * with its programme and fills the form from them.
 */
import { useQuery } from '@tanstack/react-query'

import { presetQueries } from '@/academic/presets/queries'
import type { PresetJurusan, ProgramPreset } from '@/academic/presets/rules'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

export type PickPreset = (major: PresetJurusan, program: ProgramPreset) => void

/** A major of the platform's catalogue, to fill the form with. */
export function JurusanPresetPicker({ disabled, onPick }: { disabled: boolean; onPick: PickPreset }) {
  const { data: programs = [], isLoading, isError, refetch } = useQuery(presetQueries.jurusan())
  // A programme without majors is dropped, as its heading would have nothing beneath it.
  const options = programs
    .filter(({ jurusan_presets }) => jurusan_presets.length)
    .flatMap(({ id, nama, jurusan_presets }) => [
      { value: id, label: nama, isGroupHeader: true },
      ...jurusan_presets.map((major) => {
        // The badge falls back to the code when the short name is empty or missing.
        return { value: major.id, label: major.nama, rightBadge: major.singkatan || major.kode }
      }),
    ])
  // The select returns just an id, so the programme is found through its majors first and the
  // major within it. An id that matches no major ends without a call.
  const pick = (id: string) => {
    const program = programs.find(({ jurusan_presets }) => jurusan_presets.some((major) => major.id === id))
    const major = program?.jurusan_presets.find((one) => one.id === id)
    if (program && major) onPick(major, program)
  }
  return (
    <SimpleFormField
      label="Isi dari Preset Nasional"
      description="Mengisi nama, kode, singkatan, dan program keahlian. Jurusan lain dapat diketik sendiri."
      className="col-span-full"
    >
      <SearchableSelect
        options={options}
        isLoading={isLoading}
        isError={isError}
        refetch={refetch}
        disabled={disabled}
        placeholder="Cari jurusan di katalog..."
        emptyMessage="Tidak ada di katalog. Ketik namanya di bawah."
        onValueChange={pick}
      />
    </SimpleFormField>
  )
}
