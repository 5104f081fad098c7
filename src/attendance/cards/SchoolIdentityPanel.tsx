/*
 * Form group for the texts at the head of the card, each with its font size, plus the size of the
 * logo. It holds no state: values come from `config`, and each input hands `setConfig` just the
 * field it changed, to be merged by the owner. The four school texts are built from one table,
 * whose field names also yield the names of their `show_` switches.
 */
import type { ReactNode } from 'react'

import { SettingsGroup } from '@/ui/cards/SectionCard'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'

import { FontSizeInput, type Designing } from './controls'

export function SchoolIdentityPanel({ config, setConfig }: Designing) {
  return (
    <SettingsGroup title="Identitas Sekolah" defaultOpen>
      <Line name="Ukuran Logo Sekolah" size={config.logo_size || 24} onSize={(logo_size) => setConfig({ logo_size })} />
      {lines.map(({ name, field, size, placeholder }) => {
        // Only an explicit false hides a text, so a design without this field shows it. Hiding
        // disables the input but keeps what was typed.
        const isShown = config[`show_${field}`] !== false
        return (
          <Line
            key={field}
            name={name}
            head={
              <Checkbox label={name} checked={isShown} onCheckedChange={(is) => setConfig({ [`show_${field}`]: is })} />
            }
            size={config[size]}
            onSize={(points) => setConfig({ [size]: points })}
          >
            <AppInput
              aria-label={`Teks ${name}`}
              placeholder={placeholder}
              disabled={!isShown}
              value={config[field] ?? ''}
              onChange={({ target }) => setConfig({ [field]: target.value })}
            />
          </Line>
        )
      })}
      <p className="text-sm text-muted">Saat halaman dibuka lagi, nama dan alamat kembali mengikuti profil sekolah.</p>
      <Line
        name="Judul Utama Kartu"
        size={config.card_title_font_size || 14}
        onSize={(card_title_font_size) => setConfig({ card_title_font_size })}
      >
        <AppInput
          aria-label="Teks Judul Utama Kartu"
          className="uppercase"
          placeholder="KARTU PELAJAR / KARTU PEGAWAI..."
          value={config.card_title}
          onChange={({ target }) => setConfig({ card_title: target.value })}
        />
      </Line>
    </SettingsGroup>
  )
}

/**
 * `as const` keeps the names literal, so that `show_${field}` and `config[size]` are checked
 * against the design's fields. A new row needs all three fields in the design: text, size and
 * switch.
 */
const lines = [
  {
    name: 'Nama Instansi (Header 1)',
    field: 'header_text',
    size: 'header_font_size',
    placeholder: 'PEMERINTAH KABUPATEN...',
  },
  {
    name: 'Sub Instansi (Header 2)',
    field: 'subheader_text',
    size: 'subheader_font_size',
    placeholder: 'DINAS PENDIDIKAN...',
  },
  { name: 'Nama Sekolah', field: 'school_name', size: 'school_name_font_size', placeholder: 'SMK NEGERI 1...' },
  {
    name: 'Alamat Sekolah',
    field: 'school_address',
    size: 'school_address_font_size',
    placeholder: 'Jl. Pendidikan No. 1...',
  },
] as const

type LineProps = {
  name: string
  /**
   * Stands in place of the visible name; the group keeps `name` as its accessible label.
   */
  head?: ReactNode
  size: number
  /**
   * Called with finite numbers only, as the number box holds back text that is no number.
   */
  onSize: (points: number) => void
  children?: ReactNode
}

/** One text of the card with its size. */
export const Line = ({ name, head, size, onSize, children }: LineProps) => (
  <div role="group" aria-label={name} className="grid gap-1.5">
    <div className="flex items-center justify-between gap-2 text-sm font-medium">
      {head ?? name}
      <FontSizeInput value={size} onChange={onSize} />
    </div>
    {children}
  </div>
)
