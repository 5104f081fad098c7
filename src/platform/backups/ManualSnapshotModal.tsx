/*
 * Lets a superadmin choose one school or the platform baseline and asks the server for a snapshot
 * of it. The chosen value drives everything else: the hint, the name in the progress text and the
 * id that is sent. The baseline is an option of its own beside the fetched schools, so it can be
 * chosen even while their list is loading or has failed.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { tenantQueries } from '@/platform/tenants/queries'
import { told, useLongWrite } from '@/platform/writes'
import { Facts } from '@/ui/cards/Facts'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { superadminBackupsApi } from './api'

/**
 * The value is sent to the server as the tenant id. It must stay equal to the initial target and
 * to the comparison behind isBaseline, or the baseline would be looked up as a school.
 */
const baseline = { value: 'system', label: '⭐ System Platform (Baseline Master Data Murni)' }

export default function ManualSnapshotModal({ onClose }: { onClose: () => void }) {
  const schools = useQuery(tenantQueries.choices())
  const [target, setTarget] = useState('system')
  const isBaseline = target === 'system'
  // Used for the progress text alone. A school that is not in the list, or has an empty name, is
  // called "Sistem".
  const name = isBaseline ? 'System Platform' : schools.data?.find(({ id }) => id === target)?.name || 'Sistem'
  // The write takes no variables and reads the target from state. The select is disabled while it
  // runs, so the name in the text and the school being packed stay the same.
  const { mutate, isPending } = useLongWrite(() => superadminBackupsApi.createManualSnapshot(target), ['backups'], {
    working: `Sedang mengemas dan membuat snapshot untuk ${name}...`,
    done: told('Snapshot cadangan berhasil dibuat!'),
    declined: 'Gagal membuat snapshot cadangan',
    failed: 'Gagal membuat snapshot',
  })
  // A school "SMA 1" with the subdomain "sma1" reads "SMA 1 (sma1)", and without a subdomain just
  // "SMA 1". This helps to tell schools of the same name apart.
  const options = (schools.data ?? []).map((school) => ({
    value: school.id,
    label: school.subdomain ? `${school.name} (${school.subdomain})` : school.name,
  }))
  // An empty target blocks the start. The dialog closes only on success, so after a failure the
  // choice is still there to try again.
  return (
    <WorkDialog
      title="Buat Snapshot Cadangan Baru"
      action={isPending ? 'Mengemas & Mengunggah...' : 'Buat Snapshot Sekarang'}
      canStart={!!target}
      isWorking={isPending}
      onStart={() => mutate(undefined, { onSuccess: onClose })}
      onClose={onClose}
    >
      <AppAlert variant="info">
        <AppAlertTitle>Pencadangan Instan Multi-Tier</AppAlertTitle>
        Arsip akan dikemas rapi ke format .kelvora, disimpan ke MinIO Primer, dan otomatis direplikasi ke Tier 2 (LAN)
        serta Tier 3 (Cloudflare R2) jika aktif.
      </AppAlert>
      <FailedRead query={schools} name="Daftar sekolah" />
      <FieldFrame
        label="Pilih Target Penyimpanan Snapshot"
        required
        hint={
          isBaseline
            ? 'Mencadangkan master data global: RBAC, kebijakan, akun superadmin, dan seluruh preset kurikulum/sarpras nasional.'
            : 'Mencadangkan seluruh data operasional sekolah terpilih beserta foto siswa dan dokumen penting.'
        }
      >
        <SearchableSelect
          options={[baseline, ...options]}
          value={target}
          onValueChange={setTarget}
          placeholder="-- Pilih Sekolah atau System --"
          searchPlaceholder="Cari sekolah atau pilih System..."
          emptyMessage="Tidak ditemukan."
          disabled={isPending}
        />
      </FieldFrame>
      <section>
        <h3 className="mb-1.5 text-sm font-semibold">Target Replikasi Penyimpanan</h3>
        <Facts facts={{ 'Tier 1': 'MinIO Primer', 'Tier 2': 'LAN Mirror', 'Tier 3': 'Cloudflare R2' }} />
      </section>
    </WorkDialog>
  )
}
