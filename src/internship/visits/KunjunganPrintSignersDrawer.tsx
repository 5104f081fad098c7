/*
 * Renders a side panel for editing the city, date and names printed in a paper's signature area.
 * It keeps no state: values come in from the parent, each keystroke goes out as a change, and
 * resetting is left to the parent too.
 */
import { RotateCcw, X } from 'lucide-react'
import type { ChangeEvent } from 'react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'

/** The texts of a paper's signature area. They are never stored. */
export type VisitSignerOverrides = Record<
  `active${'Kota' | 'Tanggal' | 'MitraNama' | 'PembimbingNama' | 'HubinNama' | 'HubinNip'}`,
  string
>

type Props = {
  values: VisitSignerOverrides
  /**
   * Receives just the edited field, so the parent must merge it into the current values; replacing
   * them would lose the other five texts.
   */
  onChange: (change: Partial<VisitSignerOverrides>) => void
  onReset: () => void
  onClose: () => void
}

export function KunjunganPrintSignersDrawer({ values, onChange, onReset, onClose }: Props) {
  // Yields the value and handler that are spread into an input, making it controlled. Typing
  // "Malang" in the city field calls onChange with { activeKota: 'Malang' }. The name is checked
  // against the type's keys, so a misspelt field fails to compile.
  const bind = (name: keyof VisitSignerOverrides) => ({
    value: values[name],
    onChange: ({ target }: ChangeEvent<HTMLInputElement>) => onChange({ [name]: target.value }),
  })
  return (
    <div className="grid gap-3 p-3">
      <header className="flex items-center justify-between">
        <h3 className="font-semibold">Kustomisasi Penandatangan</h3>
        <IconButton small label="Tutup panel penandatangan" icon={X} onClick={onClose} />
      </header>
      <FieldFrame label="Titimangsa (Kota & Tgl)">
        <div className="grid grid-cols-[2fr_3fr] gap-2">
          <AppInput aria-label="Kota" placeholder="Kota" {...bind('activeKota')} />
          <AppInput aria-label="Tanggal" placeholder="Tanggal" {...bind('activeTanggal')} />
        </div>
      </FieldFrame>
      <AppInput label="Pembimbing Industri (DU/DI)" {...bind('activeMitraNama')} />
      <AppInput label="Guru Pembimbing PKL" {...bind('activePembimbingNama')} />
      <FieldFrame label="Waka Hubin / Pengesah">
        <AppInput {...bind('activeHubinNama')} />
        <AppInput aria-label="NIP" placeholder="NIP" {...bind('activeHubinNip')} />
      </FieldFrame>
      <AppButton variant="outline" onClick={onReset}>
        <RotateCcw aria-hidden /> Reset Struktur Otomatis
      </AppButton>
    </div>
  )
}
