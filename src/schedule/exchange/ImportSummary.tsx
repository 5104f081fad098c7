/*
 * Shows what an import is about to do and, afterwards, what it did. The confirmation counts the
 * choices in the mappings; the report lists the numbers found in the server's answer.
 */
import { Facts } from '@/ui/cards/Facts'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { AscReport } from './api'
import { ASC_KINDS, countsOf, type AscMappings } from './mappings'
import { mappingTexts } from './mappingTexts'

export function ImportConfirmation(props: { filename: string; period: string; mappings: AscMappings }) {
  // Builds label and text pairs that become an object, so the nouns must differ between kinds or
  // one line would overwrite another. Ten teachers with one ignored and two new read "9 dari 10
  // diimpor (2 dibuat baru, 1 diabaikan)".
  const counts = ASC_KINDS.map((kind) => {
    const { total, imported, created, ignored } = countsOf(props.mappings[kind])
    return [mappingTexts[kind].noun, `${imported} dari ${total} diimpor (${created} dibuat baru, ${ignored} diabaikan)`]
  })
  return (
    <div className="grid gap-3">
      <Facts facts={{ Berkas: props.filename, ...Object.fromEntries(counts) }} />
      <AppAlert variant="warning">
        Seluruh jadwal hasil impor sebelumnya pada {props.period} akan ditimpa. Periksa kembali jadwal yang diisi manual
        sesudahnya.
      </AppAlert>
    </div>
  )
}

const reportNames: Record<string, string> = {
  jadwal_created: 'JP dijadwalkan',
  jadwal_replaced: 'JP lama ditimpa',
  jadwal_skipped: 'JP sudah manual',
  kontrak_created: 'Kontrak KBM',
  teachers_created: 'Guru baru',
  classes_created: 'Rombel baru',
  subjects_created: 'Mapel baru',
}

/**
 * Keeps numeric entries and drops the rest. A key without a name is still shown, with its
 * underscores as spaces: rooms_created becomes "rooms created".
 */
const figuresOf = (report: AscReport) =>
  Object.entries(report).flatMap(([key, value]) =>
    typeof value === 'number' ? [[reportNames[key] ?? key.replaceAll('_', ' '), value] as const] : [],
  )

export const ImportReport = ({ report }: { report: AscReport }) => (
  <div className="grid gap-3">
    <AppAlert variant="success">Jadwal tersimpan. Periksa bentrok guru pada tampilan Master Guru.</AppAlert>
    <Facts facts={Object.fromEntries(figuresOf(report))} />
  </div>
)
