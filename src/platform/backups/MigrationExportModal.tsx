/*
 * Downloads the bundle of one school as a file, with attendance and media left out on request. The
 * school to export is derived from the list and the user's choice instead of being stored, and the
 * same value feeds the select, the start button and the request. The download is fetched whole as
 * a blob and then saved under a name made from the school's name.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { tenantQueries } from '@/platform/tenants/queries'
import { useLongWrite } from '@/platform/writes'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { superadminBackupsApi } from './api'
import { Inclusion } from './parts'
import { migrationFileName } from './rules'

/**
 * The optional tenant id only preselects a school; the select still lets the user take another.
 */
export default function MigrationExportModal({ tenantId, onClose }: { tenantId?: string; onClose: () => void }) {
  const schools = useQuery(tenantQueries.choices())
  const [chosen, choose] = useState(tenantId)
  // Both parts start as included, which matches the request body, where an option that is not
  // given counts as included too.
  const [includeAttendance, setAttendance] = useState(true)
  const [includeMedia, setMedia] = useState(true)
  // Falls back to the first school when nothing is chosen or the chosen id is not in the list.
  // With the schools A and B and no tenant id, A is selected at once. It is undefined only while
  // the list is missing or empty.
  const school = schools.data?.find(({ id }) => id === chosen) ?? schools.data?.[0]
  // The file is saved only after the download has resolved. A web page in place of a bundle makes
  // exportBundle throw, so it ends as a failed write and no file is saved. The two switches are
  // read from state and are disabled while the write runs.
  const { mutate, isPending } = useLongWrite(
    async ({ id, name }: { id: string; name: string }) =>
      saveFile(
        await superadminBackupsApi.exportBundle(id, { includeAttendance, includeMedia }),
        migrationFileName(name),
      ),
    ['backups'],
    {
      working: 'Sedang mengemas database dan file media ke paket .kelvora...',
      done: 'Paket migrasi .kelvora berhasil diunduh!',
      failed: 'Gagal mengunduh paket cadangan',
    },
  )
  // The select shows the derived school, so a fallback to the first one is visible before the
  // export starts. Success closes the dialog, while a failure leaves it open with its choices.
  return (
    <WorkDialog
      title="Ekspor Paket Migrasi (.kelvora)"
      action={isPending ? 'Mengompresi...' : 'Unduh Paket .kelvora'}
      canStart={!!school}
      isWorking={isPending}
      onStart={() =>
        school
          ? mutate(school, { onSuccess: onClose })
          : toast.error('Pilih sekolah yang ingin diekspor terlebih dahulu')
      }
      onClose={onClose}
    >
      <AppAlert variant="info">
        <AppAlertTitle>Paket Mandiri (.kelvora)</AppAlertTitle>
        Membungkus database relasional, konfigurasi sekolah, dan seluruh berkas foto dari Object Storage MinIO ke dalam
        1 file portabel.
      </AppAlert>
      <FailedRead query={schools} name="Daftar sekolah" />
      <FieldFrame label="Pilih Sekolah / Tenant yang Diekspor" required>
        <Select
          options={(schools.data ?? []).map(({ id, name }) => ({ value: id, label: name }))}
          value={school?.id}
          onChange={choose}
          placeholder={
            school ? undefined : schools.isPending ? 'Memuat daftar sekolah...' : 'Tidak ada sekolah ditemukan'
          }
          disabled={schools.isPending || isPending}
        />
      </FieldFrame>
      <section className="grid gap-2">
        <h3 className="text-sm font-semibold">Kelengkapan Data</h3>
        <Inclusion
          label="Sertakan Riwayat Presensi & Log"
          text="Log harian absensi siswa, guru, rekap izin, dan jurnal KBM."
          checked={includeAttendance}
          onChange={setAttendance}
          disabled={isPending}
        />
        <Inclusion
          label="Sertakan Berkas Foto / Media MinIO"
          text="Foto profil, foto absensi wajah, dan lampiran berkas dari storage MinIO."
          checked={includeMedia}
          onChange={setMedia}
          disabled={isPending}
        />
      </section>
    </WorkDialog>
  )
}
