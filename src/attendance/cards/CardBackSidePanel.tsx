/*
 * Edits the settings for the back of an ID card: style, colours, heading, rules and signature. The
 * values live in the parent's `config`, and each control hands `setConfig` just the field it
 * changes. Two switches decide what shows: `show_back_side` reveals the design fields, and the
 * signature fields need `back_show_signature` as well. Pictures are uploaded first, and only the
 * resulting address enters the config.
 */
import { useMutation } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { errorText, Failure } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'
import { SettingsGroup } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FileButton } from '@/ui/controls/FileButton'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'

import { ColourBox, type Designing } from './controls'

/**
 * The keys are the values stored in `back_style`, so renaming one would leave saved cards without
 * a chosen button. The names are only for display, though they also serve as React keys and must
 * differ. A config without a style counts as `default`.
 */
const styles = {
  default: 'Header Strip',
  minimal: 'Minimalis',
  'full-header': 'Full Header Bar',
  'accent-border': 'Bingkai Aksen',
  'split-gradient': 'Gradasi Halus',
}

/**
 * Expands to the five full field names, such as `back_rules`, so `text` accepts no switch, colour
 * or picture field.
 */
type TextField = `back_${'header_text' | 'rules' | 'signature_title' | 'principal_name' | 'principal_nip'}`

/**
 * `setPreviewSide` is typed to take only `back`, as this panel has no reason to show the other
 * side.
 */
export function CardBackSidePanel({
  config,
  setConfig,
  setPreviewSide,
}: Designing & { setPreviewSide: (side: 'back') => void }) {
  // Binds a text field to the config in both directions. The result is spread into `AppInput` and
  // `Textarea` alike, for example `text('back_rules')` reads and writes `back_rules`.
  const text = (field: TextField) => ({
    value: config[field],
    // Asks only for a target with a string value, which is why the same handler fits inputs and
    // text areas. Passing one field relies on `setConfig` to keep the others.
    onChange: ({ target }: { target: { value: string } }) => setConfig({ [field]: target.value }),
  })
  // Focus events bubble in React, so focusing any control inside the inner div turns the preview
  // to the back. The handler sits on the container and need not be repeated on new controls.
  return (
    <SettingsGroup title="Sisi Belakang">
      <div className="grid gap-4" onFocus={() => setPreviewSide('back')}>
        <LabelledSwitch
          label="Aktifkan Cetak Dua Sisi"
          checked={config.show_back_side}
          onChange={(show_back_side) => setConfig({ show_back_side })}
        />
        {config.show_back_side && (
          <>
            <fieldset className="grid grid-cols-2 gap-2">
              <legend className="mb-1.5 text-sm font-medium">Varian Desain Sisi Belakang</legend>
              {Object.entries(styles).map(([back_style, name]) => (
                <PickButton
                  key={name}
                  isChosen={back_style === (config.back_style || 'default')}
                  onClick={() => setConfig({ back_style })}
                >
                  {name}
                </PickButton>
              ))}
            </fieldset>
            <div className="grid grid-cols-2 gap-3">
              <ColourBox
                label="Warna Latar"
                value={config.back_bg_color}
                onChange={(back_bg_color) => setConfig({ back_bg_color })}
              />
              <ColourBox
                label="Warna Teks"
                value={config.back_text_color}
                onChange={(back_text_color) => setConfig({ back_text_color })}
              />
            </div>
            <AppInput label="Judul Sisi Belakang" placeholder="TATA TERTIB KARTU..." {...text('back_header_text')} />
            <Textarea
              label="Tata Tertib (Baris Baru = Poin Baru)"
              rows={5}
              placeholder="Tulis aturan di sini..."
              {...text('back_rules')}
            />
            <LabelledSwitch
              label="Tampilkan Tanda Tangan & Stempel"
              checked={config.back_show_signature}
              onChange={(back_show_signature) => setConfig({ back_show_signature })}
            />
          </>
        )}
        {config.show_back_side && config.back_show_signature && (
          <>
            <AppInput
              label="Jabatan Penandatangan"
              placeholder="Kepala Sekolah / Kepala Perpustakaan"
              {...text('back_signature_title')}
            />
            <AppInput label="Nama Lengkap" placeholder="Nama Lengkap Penandatangan" {...text('back_principal_name')} />
            <AppInput label="NIP / Identifikasi" placeholder="NIP. 1980..." {...text('back_principal_nip')} />
            <div className="grid grid-cols-2 gap-3">
              <PictureUpload
                label="File TTD"
                onUploaded={(back_signature_image_url) => setConfig({ back_signature_image_url })}
              >
                {config.back_signature_image_url ? 'TTD Terunggah' : 'Pilih TTD'}
              </PictureUpload>
              <PictureUpload
                label="File Stempel"
                onUploaded={(back_stamp_image_url) => setConfig({ back_stamp_image_url })}
              >
                {config.back_stamp_image_url ? 'Stempel Terunggah' : 'Pilih Stempel'}
              </PictureUpload>
            </div>
          </>
        )}
      </div>
    </SettingsGroup>
  )
}

type PickProps = { isChosen: boolean; onClick: () => void; children: ReactNode }

/**
 * `aria-pressed` does double work: it tells assistive technology which option is chosen, and the
 * `aria-pressed:` classes draw the highlight from it. Dropping it would lose both.
 */
export const PickButton = ({ isChosen, ...button }: PickProps) => (
  <AppButton
    {...button}
    variant="outline"
    aria-pressed={isChosen}
    className="h-auto min-h-control justify-start py-1.5 text-left whitespace-normal aria-pressed:border-pick aria-pressed:bg-pick-soft"
  />
)

/**
 * `children` is the button's text, which the panel switches once an address is set. `label` is the
 * caption, the file button's label and the start of the error message.
 */
type UploadProps = { label: string; onUploaded: (url: string) => void; children: string }

/**
 * Each instance has a mutation of its own, so the signature and the stamp show their loading
 * states independently.
 */
function PictureUpload({ label, onUploaded, children }: UploadProps) {
  // For the label `File TTD` this reads `File TTD gagal diunggah.`
  const failed = `${label} gagal diunggah.`
  const upload = useMutation({
    async mutationFn(file: File) {
      const url = await uploadLooseFile(file)
      // An upload that yields no address counts as failed. Throwing leads to `onError`, so
      // `onUploaded` never receives an empty value and the earlier picture stays in the config.
      if (!url) throw new Failure(failed)
      return url
    },
    onSuccess: (url) => onUploaded(url),
    onError(error) {
      logger.error('Upload error:', error)
      // `failed` is handed over as the fallback text; the error itself goes to the log.
      toast.error(errorText(error, failed))
    },
  })
  return (
    <div className="grid gap-1.5 text-sm font-medium">
      {label}
      <FileButton
        fileLabel={label}
        accept="image/*"
        isLoading={upload.isPending}
        onPick={(file) => upload.mutate(file)}
      >
        {children}
      </FileButton>
    </div>
  )
}
