/*
 * Builds the settings panels for the look of the card's front. Small helpers each tie one kind of
 * control to one config field, and the groups below are lists of calls to them. A change travels
 * as an object with that single field to setConfig, and the new config comes back through the
 * props.
 */
import { SettingsGroup } from '@/ui/cards/SectionCard'
import { Checkbox } from '@/ui/controls/Checkbox'

import { ChoiceBox, ColourBox, NumberBox, type Designing } from './controls'
import { footerStyles, headerStyles, patternNames } from './presets'
import type { CardConfig } from './rules'
import { Line } from './SchoolIdentityPanel'

/**
 * Names the config fields whose value fits the given type, so that a number box cannot be tied to
 * a text field by mistake. Fields that do not fit map to never and vanish from the union.
 */
type FieldOf<Value> = {
  /**
   * The -? takes away the optional mark, which would otherwise bring undefined into the union.
   * Fields limited to certain strings, such as the template, count as strings here.
   */
  [Field in keyof CardConfig]-?: NonNullable<CardConfig[Field]> extends Value ? Field : never
}[keyof CardConfig]

/** Colours, bands and patterns of the front, and where its parts stand. */
export function LookPanels({ config, setConfig }: Designing) {
  // The value is unknown, so the compiler does not check that it suits the field. That rests on
  // the helpers below, which pair each control with a matching FieldOf.
  const set = (field: keyof CardConfig) => (value: unknown) => setConfig({ [field]: value })
  // The usual value is shown while the field is unset and is not stored until the user changes it.
  // For the header pattern it is 20, which must stay equal to the default in CardPatternLayer.
  const number = (label: string, field: FieldOf<number>, usual?: number) => (
    <NumberBox label={label} value={config[field] ?? usual} onChange={set(field)} />
  )
  // An unset colour is passed as an empty string, so the box gets a string in either case.
  const colour = (label: string, field: FieldOf<string>) => (
    <ColourBox label={label} value={config[field] ?? ''} onChange={set(field)} />
  )
  // The keys of names are what is stored in the config, and the values are what the user reads.
  // Renaming a key would orphan designs already saved with it.
  const choice = (label: string, field: FieldOf<string>, names: Record<string, string>) => (
    <ChoiceBox label={label} names={names} value={config[field]} onChange={set(field)} />
  )
  // An unset flag shows as unticked. The wrapper spans both columns, so the fields that depend on
  // the flag start on a new row.
  const flag = (label: string, field: FieldOf<boolean>) => (
    <div className="col-span-2">
      <Checkbox label={label} checked={!!config[field]} onCheckedChange={set(field)} />
    </div>
  )
  const pairs = 'grid grid-cols-2 items-end gap-3'
  // Fields for the border, photo and code appear while their switch is on. Switching off hides
  // them without clearing them, so the earlier values are back when it is switched on again.
  return (
    <>
      <SettingsGroup title="Bentuk & Warna">
        <div className={pairs}>
          <div className="col-span-2">
            {choice('Orientasi Kartu', 'template', { horizontal: 'Horizontal', vertical: 'Vertikal' })}
          </div>
          {number('Sisi Panjang (mm)', 'card_width')}
          {number('Sisi Pendek (mm)', 'card_height')}
          {colour('Warna Utama', 'primary_color')}
          {colour('Warna Kedua', 'secondary_color')}
          {choice('Pola Kartu', 'card_pattern', patternNames)}
          {number('Kepekatan Pola (%)', 'card_pattern_opacity')}
          {flag('Garis tepi', 'show_border')}
          {config.show_border && colour('Warna Garis', 'border_color')}
          {config.show_border && number('Tebal Garis (px)', 'border_width')}
        </div>
      </SettingsGroup>
      <SettingsGroup title="Header & Footer">
        <div className={pairs}>
          {choice('Gaya Header', 'header_style', headerStyles)}
          {number('Tinggi Header (mm)', 'header_height')}
          {colour('Latar Header', 'header_bg_color')}
          {colour('Teks Header', 'header_text_color')}
          {choice('Pola Header', 'header_pattern', patternNames)}
          {number('Kepekatan Pola Header (%)', 'header_pattern_opacity', 20)}
          {number('Geser Header X', 'header_x')}
          {number('Geser Header Y', 'header_y')}
          {number('Geser Judul X', 'title_x')}
          {number('Geser Judul Y', 'title_y')}
          {choice('Gaya Footer', 'footer_style', footerStyles)}
          {number('Tinggi Footer (mm)', 'footer_height')}
          {colour('Latar Footer', 'footer_bg_color')}
        </div>
      </SettingsGroup>
      <SettingsGroup title="Foto, Kode QR & Nama">
        <div className={pairs}>
          {flag('Tampilkan foto', 'show_photo')}
          {config.show_photo && (
            <>
              {choice('Bentuk Foto', 'photo_shape', { square: 'Persegi', circle: 'Bulat' })}
              {number('Skala Foto', 'photo_scale')}
              {number('Lebar Foto (mm)', 'photo_width')}
              {number('Tinggi Foto (mm)', 'photo_height')}
              {number('Posisi Foto X', 'photo_x')}
              {number('Posisi Foto Y', 'photo_y')}
            </>
          )}
          {flag('Tampilkan kode QR', 'show_qrcode')}
          {config.show_qrcode && (
            <>
              {number('Lebar QR (mm)', 'qrcode_width')}
              {number('Tinggi QR (mm)', 'qrcode_height')}
              {number('Posisi QR X', 'qrcode_x')}
              {number('Posisi QR Y', 'qrcode_y')}
              <div className="col-span-2">{number('Skala QR', 'qrcode_scale')}</div>
            </>
          )}
          {number('Posisi Nama X', 'data_x')}
          {number('Posisi Nama Y', 'data_y')}
        </div>
        <Line name="Ukuran Nama" size={config.student_name_font_size} onSize={set('student_name_font_size')} />
        <Line name="Ukuran Rincian" size={config.student_details_font_size} onSize={set('student_details_font_size')} />
      </SettingsGroup>
    </>
  )
}
