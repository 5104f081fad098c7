/*
 * Draws a legend of placeholders and a text area for each listed template. It keeps no state:
 * texts and errors come from the settings screen's draft, and each keystroke goes back as a change
 * of one field, by which the screen also clears that field's error.
 */
import { MessageSquareText } from 'lucide-react'

import { SectionCard } from '@/ui/cards/SectionCard'
import { Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import type { FieldErrors } from './configRules'
import type { WhatsappConfig } from './rules'

type Props = { config: WhatsappConfig; errors: FieldErrors; onConfigChange: (change: Partial<WhatsappConfig>) => void }

/**
 * A guide for the reader only: the form neither fills these in nor checks that a text uses them.
 */
const placeholders = { '{{nama_siswa}}': 'nama siswa', '{{waktu}}': 'jam kejadian', '{{tipe}}': 'jenis izin' }

/**
 * Each name serves as key into the configuration and the errors and as the input's id. `as const`
 * keeps the names literal, which is what lets `config[field]` be typed.
 */
const templates = [
  ['template_absen_masuk', 'Template Absen Masuk'],
  ['template_absen_pulang', 'Template Absen Pulang'],
] as const

/** What parents are told when their child arrives and leaves. */
export default function WhatsappTemplateForm({ config, errors, onConfigChange }: Props) {
  // Length is not limited while typing; the schema's limit of 1000 characters is applied when the
  // screen submits.
  return (
    <SectionCard title="Template Notifikasi Otomatis" icon={MessageSquareText}>
      <AppAlert variant="info" className="col-span-full">
        <AppAlertTitle>Panduan Variabel:</AppAlertTitle>
        <ul className="flex flex-wrap gap-x-5">
          {Object.entries(placeholders).map(([placeholder, meaning]) => (
            <li key={placeholder}>
              <code className="font-semibold">{placeholder}</code> {meaning}
            </li>
          ))}
        </ul>
      </AppAlert>
      {templates.map(([field, label]) => (
        <FieldFrame
          key={field}
          htmlFor={field}
          error={errors[field]}
          label={
            <>
              {label} <Badge>AUTO-SEND</Badge>
            </>
          }
        >
          <Textarea
            id={field}
            rows={5}
            value={config[field]}
            onChange={({ target }) => onConfigChange({ [field]: target.value })}
          />
        </FieldFrame>
      ))}
    </SectionCard>
  )
}
