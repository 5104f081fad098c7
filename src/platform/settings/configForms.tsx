/*
 * Lays out the general, security and parent portal sections of the system's settings. Each section
 * spreads its form props into small field components, which read config[name] and report edits
 * through onChange(name, value). No draft is held here, so a field shows an edit only after the
 * owner of config passes it back. Number fields report text, which withNumbers converts before
 * saving.
 */
import { Globe, ShieldCheck, Users } from 'lucide-react'
import { useId } from 'react'

import type { SystemConfig } from '@/core/systemConfig'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppInput } from '@/ui/controls/AppInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Switch } from '@/ui/controls/Switch'

import { parentAppSettings, parentAppSwitches, type ConfigFormProps } from './rules'

/**
 * The keys of labels are the stored values and only the captions are free to change. Order counts
 * too: with nothing stored, the selects show id, Asia/Jakarta and DD/MM/YYYY because these come
 * first.
 */
export const GeneralSettingsForm = (form: ConfigFormProps) => (
  <SectionCard title="Informasi Umum" icon={Globe}>
    <ConfigText {...form} name="app_name" label="Nama Aplikasi" placeholder="Contoh: Sistem Informasi Sekolah" />
    <Choice
      {...form}
      name="default_language"
      label="Bahasa Default"
      hint="Disimpan untuk server. Aplikasi ini hanya tersedia dalam bahasa Indonesia."
      labels={{ id: 'Indonesia', en: 'English' }}
    />
    <Choice
      {...form}
      name="timezone"
      label="Zona Waktu"
      labels={{
        'Asia/Jakarta': 'WIB (Jakarta)',
        'Asia/Makassar': 'WITA (Makassar)',
        'Asia/Jayapura': 'WIT (Jayapura)',
      }}
    />
    <Choice
      {...form}
      name="date_format"
      label="Format Tanggal"
      hint="Disimpan untuk server. Aplikasi menulis tanggal dengan nama bulan."
      labels={{
        'DD/MM/YYYY': 'DD/MM/YYYY (31/12/2023)',
        'MM/DD/YYYY': 'MM/DD/YYYY (12/31/2023)',
        'YYYY-MM-DD': 'YYYY-MM-DD (2023-12-31)',
      }}
    />
  </SectionCard>
)

/**
 * The usual 30 and 100 are only displayed. Neither enters the configuration unless somebody types
 * in the field.
 */
export const SecuritySettingsForm = (form: ConfigFormProps) => (
  <SectionCard title="Keamanan" icon={ShieldCheck}>
    <Amount {...form} name="session_timeout_minutes" label="Session Timeout (Menit)" usual={30} />
    <Amount {...form} name="api_rate_limit_per_minute" label="Rate Limit API (Request/Menit)" usual={100} />
    <Toggle
      {...form}
      name="two_factor_enabled"
      label="Two-Factor Authentication (2FA)"
      hint="Wajibkan 2FA untuk semua user Admin"
    />
    <Toggle
      {...form}
      name="login_attempt_monitoring"
      label="Monitoring Percobaan Login"
      hint="Catat dan blokir IP jika terlalu banyak gagal login"
    />
  </SectionCard>
)

/**
 * Rows follow the order of parentAppSwitches. An entry added there gets its switch here and its
 * default from withSwitches.
 */
export const ParentAppSettingsForm = (form: ConfigFormProps) => (
  <SectionCard title="Portal Orang Tua" icon={Users}>
    {parentAppSettings.map((name) => (
      <Toggle key={name} {...form} name={name} label={parentAppSwitches[name]} />
    ))}
  </SectionCard>
)

/**
 * One name serves for both reading and reporting, so a field cannot show one setting and change
 * another.
 */
type Props = ConfigFormProps & { name: keyof SystemConfig; label: string }

/**
 * The fallback to an empty text keeps the input controlled when the setting is null or absent.
 */
export const ConfigText = ({ config, onChange, canEdit, name, ...input }: Props & { placeholder?: string }) => (
  <AppInput
    {...input}
    value={(config[name] as string | null) ?? ''}
    disabled={!canEdit}
    onChange={({ target }) => onChange(name, target.value)}
  />
)

/**
 * Maps each stored value to its caption.
 */
type ChoiceProps = Props & { hint?: string; labels: Record<string, string> }

/** The first choice stands while none is stored. */
function Choice({ config, onChange, canEdit, name, label, hint, labels }: ChoiceProps) {
  // Entries keep the order in which labels was written, except that integer-like keys would move
  // to the front. At least one is needed, since the first serves as the fallback.
  const options = Object.entries(labels).map(([value, caption]) => ({ value, label: caption }))
  return (
    <LabelledSelect
      label={label}
      hint={hint}
      options={options}
      value={(config[name] as string) || options[0]!.value}
      disabled={!canEdit}
      onChange={(value) => onChange(name, value)}
    />
  )
}

/** An emptied field shows the usual number only faintly, or no other could be typed in its place. */
function Amount({ config, onChange, canEdit, name, label, usual }: Props & { usual: number }) {
  // A number as stored, but text once somebody has typed. Any text is shown as it is, even an
  // empty one, while null, undefined and 0 give way to the usual number: with usual at 30, a
  // stored 45 shows 45 and a stored 0 shows 30.
  const value = config[name] as number | string | null | undefined
  return (
    <AppInput
      type="number"
      inputMode="numeric"
      label={label}
      placeholder={String(usual)}
      value={typeof value === 'string' ? value : value || usual}
      disabled={!canEdit}
      onChange={({ target }) => onChange(name, target.value)}
    />
  )
}

/**
 * A setting that is absent or null shows as off.
 */
function Toggle({ config, onChange, canEdit, name, label, hint }: Props & { hint?: string }) {
  // Several toggles share a page, so each needs its own id to tie the label to its switch.
  const id = useId()
  return (
    <div className="flex min-h-control items-center gap-3 rounded-md bg-sunken px-3 py-2">
      <Switch id={id} checked={!!config[name]} disabled={!canEdit} onCheckedChange={(isOn) => onChange(name, isOn)} />
      <div>
        <label htmlFor={id} className="font-semibold">
          {label}
        </label>
        <p className="text-sm text-muted">{hint}</p>
      </div>
    </div>
  )
}
