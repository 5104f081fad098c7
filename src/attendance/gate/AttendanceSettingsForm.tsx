import { Clock } from 'lucide-react'
import { useId } from 'react'

import { SectionCard } from '@/ui/cards/SectionCard'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'

type Key = 'default_late_threshold' | 'default_notap_threshold'

type Props = {
  config: { [Name in Key]?: number | string | null }
  /** Hears the field's text: whoever saves makes a number of it. */
  onChange: (key: Key, text: string) => void
  canEdit: boolean
}

const fields = [
  {
    key: 'default_late_threshold',
    label: 'Batas Toleransi Keterlambatan (Menit)',
    hint: 'Default untuk semua jadwal jika tidak diset spesifik',
    usual: 15,
  },
  {
    key: 'default_notap_threshold',
    label: 'Batas Toleransi Pulang Cepat (Menit)',
    hint: 'Disimpan untuk server. Aplikasi ini belum menandai siswa yang pulang cepat.',
    usual: 0,
  },
] as const

/** The tolerances of every schedule that sets none of its own, as a block of the system's settings. */
export default function AttendanceSettingsForm({ config, onChange, canEdit }: Props) {
  const id = useId()
  return (
    <SectionCard title="Pengaturan Absensi" icon={Clock}>
      {fields.map(({ key, label, hint, usual }) => (
        <FieldFrame key={key} label={label} hint={hint} htmlFor={id + key}>
          <AppInput
            id={id + key}
            type="number"
            min={0}
            disabled={!canEdit}
            // A stored 0 stands for none: the gate then takes the usual one, too.
            value={config[key] === 0 ? usual : (config[key] ?? usual)}
            onChange={({ target }) => onChange(key, target.value)}
          />
        </FieldFrame>
      ))}
    </SectionCard>
  )
}
