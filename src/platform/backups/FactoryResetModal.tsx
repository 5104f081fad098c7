/*
 * Asks for a typed phrase before it resets the whole platform to its factory state. The text in
 * the field decides whether the dialog's action can start, and the same text goes with the
 * request. While the reset runs, the field is locked and the dialog shows that it is working.
 */
import { useState } from 'react'

import { told, useLongWrite } from '@/platform/writes'
import { AppInput } from '@/ui/controls/AppInput'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { superadminBackupsApi } from './api'
import { FACTORY_RESET_PHRASE as phrase } from './rules'

/**
 * Wording only: nothing in this dialog carries out these promises, so they have to be kept in step
 * with what the server does. The keys serve as headings and as React keys.
 */
const assurances = {
  'Auto-Safety Backup': 'Sistem otomatis membuat arsip cadangan sekolah ke MinIO/R2 sebelum data dibersihkan.',
  'Master Presets Siap':
    'Kurikulum Merdeka, Sarpras, Jurusan, Mapel, dan Kebijakan RBAC tetap utuh dan tersemai bersih.',
  'Akun Superadmin Aktif': 'Akun superadmin tetap aktif dan kembali ke kredensial bawaan yang diatur di server.',
  'Golden Snapshot Otomatis': 'Tercipta arsip baseline di tabel backup yang siap dipulihkan kapan pun.',
}

export default function FactoryResetModal({ onClose }: { onClose: () => void }) {
  const [typed, setTyped] = useState('')
  // Spaces at either end are forgiven, which helps with a pasted phrase, but letter case and inner
  // spacing must match exactly.
  const matches = typed.trim() === phrase
  // Sends what was typed, trimmed as in the comparison, and not the constant itself.
  const { mutate, isPending } = useLongWrite(
    () => superadminBackupsApi.factoryResetToFreshBaseline(typed.trim()),
    ['backups', 'tenants', 'system-config', 'support-tickets', 'tamsu-tunnels'],
    {
      working: 'Sedang melakukan auto-backup, membersihkan sekolah, dan menyiapkan baseline...',
      done: told('Sistem berhasil direset ke kondisi pabrik!'),
      declined: 'Gagal mereset sistem ke kondisi pabrik',
      failed: 'Gagal mereset sistem',
      duration: 6000,
    },
  )
  // The dialog closes itself only after a success. A failure leaves it open with the phrase still
  // in place for another try. An empty field shows no error, so the warning appears only once
  // typing has begun.
  return (
    <WorkDialog
      title="Reset ke Fresh Deploy (Kondisi Pabrik)"
      action={isPending ? 'Mereset Sistem ke Kondisi Pabrik...' : 'Eksekusi Reset Pabrik'}
      variant="destructive"
      canStart={matches}
      isWorking={isPending}
      onStart={() => mutate(undefined, { onSuccess: onClose })}
      onClose={onClose}
    >
      <AppAlert variant="destructive">
        <AppAlertTitle>PERHATIAN: Tindakan Destruktif & Permanen</AppAlertTitle>
        Proses ini akan <b>menghapus seluruh data sekolah</b> (guru, siswa, absensi, spp, transaksi, dan dokumen) yang
        ada di luar tenant <code>system</code>.
      </AppAlert>
      <section>
        <h3 className="font-semibold">Jaminan Proteksi & Kondisi Pasca-Reset:</h3>
        <ul className="list-disc pl-5 text-sm">
          {Object.entries(assurances).map(([head, sentence]) => (
            <li key={head}>
              <b>{head}</b>: {sentence}
            </li>
          ))}
        </ul>
      </section>
      <div className="grid gap-2">
        <label htmlFor="reset-phrase">Ketik teks konfirmasi berikut untuk membuka proteksi:</label>
        <code className="rounded-md bg-sunken p-2 text-center font-semibold select-all">{phrase}</code>
        <AppInput
          id="reset-phrase"
          placeholder={`Ketik "${phrase}"`}
          autoComplete="off"
          className={matches ? 'border-success' : ''}
          error={!!typed && !matches && `Ketik tepat "${phrase}" untuk mengonfirmasi tindakan.`}
          value={typed}
          disabled={isPending}
          onChange={({ target }) => setTyped(target.value)}
        />
      </div>
    </WorkDialog>
  )
}
