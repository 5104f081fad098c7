/*
 * Lets a school choose what goes into its backup package and starts the export job. The chosen
 * mode drives the rest: the flags sent along, the button's caption and whether the attendance
 * option is offered. While the job is pending, the controls are locked and the caption tells of
 * the work.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useAuthStore } from '@/core/session'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { ChoiceCards } from '@/ui/controls/ChoiceCards'
import { Badge } from '@/ui/feedback/Badge'

import { Inclusion } from './parts'
import type { ExportMode } from './rules'
import { useExportJob } from './writes'

/**
 * `as const` keeps each `value` a literal, so the choices fit `ExportMode` and not just any
 * string.
 */
const modes = [
  {
    value: 'FULL',
    title: (
      <>
        Cadangan Lengkap (Full) <Badge variant="success">Rekomendasi</Badge>
      </>
    ),
    text: 'Mencakup seluruh basis data relasional (siswa, guru, nilai) dan seluruh berkas fisik MinIO (foto & dokumen).',
  },
  {
    value: 'DATABASE_ONLY',
    title: 'Hanya Basis Data',
    text: 'Hanya seluruh data teks & angka relasional sekolah tanpa fisik media. Sangat ringan (beberapa MB) dan instan.',
  },
  {
    value: 'MEDIA_ONLY',
    title: 'Hanya Berkas Media (MinIO)',
    text: 'Hanya seluruh foto profil siswa/guru, dokumen lampiran, dan berkas surat di Object Storage MinIO.',
  },
] as const

/**
 * Typed by `ExportMode`, so a new mode won't compile until it has a caption.
 */
const captions: Record<ExportMode, string> = {
  FULL: 'Unduh Cadangan Lengkap (.kelvora)',
  DATABASE_ONLY: 'Unduh Cadangan Basis Data (.kelvora)',
  MEDIA_ONLY: 'Unduh Cadangan Berkas Media (.kelvora)',
}

export function ExportSection() {
  const tenantId = useAuthStore(({ user }) => user?.tenant_id)
  const [mode, setMode] = useState<ExportMode>('FULL')
  // Kept here and not in the checkbox, which disappears for `MEDIA_ONLY`. The choice is therefore
  // still there when the user switches back.
  const [includeAttendance, setAttendance] = useState(true)
  const { mutate, isPending } = useExportJob()

  // Without a school id nothing is sent. The two flags follow from the mode by exclusion: `FULL`
  // turns both on, `DATABASE_ONLY` turns media off and `MEDIA_ONLY` turns the database off.
  function start() {
    if (!tenantId) return void toast.error('ID Sekolah tidak ditemukan')
    mutate({
      tenantId,
      mode,
      includeAttendance,
      includeMedia: mode !== 'DATABASE_ONLY',
      includeDatabase: mode !== 'MEDIA_ONLY',
    })
  }

  return (
    <SectionCard title="Ekspor Paket Cadangan (.kelvora)" icon={Download} fullWidth>
      <p className="text-muted">
        Pilih komponen yang ingin dicadangkan ke dalam berkas .kelvora. Seluruh opsi dirancang modular dan saling
        terhubung saat dipulihkan.
      </p>
      <ChoiceCards
        legend="Pilihan Mode Cadangan"
        name="backup_mode"
        choices={modes}
        value={mode}
        onChange={setMode}
        disabled={isPending}
      />
      {mode !== 'MEDIA_ONLY' && (
        <Inclusion
          label="Sertakan Riwayat Presensi & Log"
          text="Jurnal harian, absensi mapel, log presensi siswa & guru"
          checked={includeAttendance}
          onChange={setAttendance}
          disabled={isPending}
        />
      )}
      <AppButton isLoading={isPending} onClick={start}>
        {isPending ? 'Mengemas Paket Cadangan...' : captions[mode]}
      </AppButton>
      <p className="text-center text-sm text-muted">Integritas data terjamin dengan checksum SHA-256</p>
    </SectionCard>
  )
}
