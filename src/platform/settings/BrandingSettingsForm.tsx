/*
 * Draws the branding part of the configuration and reports each edit as one field with its new
 * value, keeping no state of its own. Choosing a preset calls onChange once for each colour field
 * in a row, so the caller has to add every call to the one before; if each started from the same
 * old config, just the last colour would stay.
 */
import { Palette } from 'lucide-react'

import { SectionCard } from '@/ui/cards/SectionCard'

import { ConfigText } from './configForms'
import { PictureUpload } from './PictureUpload'
import { colourFields, type ConfigFormProps } from './rules'
import { ThemePresets } from './ThemePresets'

/**
 * The props are kept whole as form because ConfigText takes them all, while the uploads and
 * presets need single members.
 */
export default function BrandingSettingsForm(form: ConfigFormProps) {
  const { config, onChange, canEdit } = form
  return (
    <SectionCard title="Branding" icon={Palette}>
      <PictureUpload
        name="Logo aplikasi"
        url={config.logo_url}
        disabled={!canEdit}
        onChange={(url) => onChange('logo_url', url)}
      />
      <PictureUpload
        name="Favicon"
        url={config.favicon_url}
        disabled={!canEdit}
        onChange={(url) => onChange('favicon_url', url)}
      />
      <ConfigText {...form} name="tagline" label="Tagline" />
      <ConfigText {...form} name="footer_text" label="Teks Footer" />
      <div className="col-span-full grid gap-3">
        <ThemePresets
          colours={config}
          disabled={!canEdit}
          onChoose={(colours) => colourFields.forEach((field) => onChange(field, colours[field]))}
        />
      </div>
    </SectionCard>
  )
}
