/*
 * Lays out the import, method, photo and signature components with sample data, and buttons that
 * open the dialogs. One state holds the name of the open dialog, so at most one of them is open at
 * a time, and each takes its isOpen and onClose from the same helper. The import sends nothing:
 * timers play its progress and a fixed result follows.
 */
import { FileSpreadsheet, PenLine, Sparkles } from 'lucide-react'
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { DigitalSignatureField } from './DigitalSignatureField'
import { ExcelImportModal } from './ExcelImportModal'
import { ImportResultStats } from './ImportResultStats'
import { MethodChoiceModal, MethodPickerModal } from './MethodPickerModal'
import { PhotoPreviewModal } from './PhotoPreviewModal'

/**
 * The picture is held in the address itself. It has to be encoded, because the # of the colour
 * would otherwise start the address's fragment and cut the drawing short. As it does not begin
 * with http, the viewer has only the address that useFileUrl gives for it.
 */
const photo = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="800"><rect width="1200" height="800" fill="#9db4c0"/></svg>')}`

/**
 * Never rejects, so what awaits it here shows only the way to success.
 */
const pause = (ms: number) => new Promise((done) => setTimeout(done, ms))

export default function ToolsDemo() {
  // Undefined while none is open. 'photo' and 'missing' are two instances of the same component
  // with different addresses.
  const [open, setOpen] = useState<'import' | 'method' | 'choice' | 'photo' | 'missing'>()
  // Null until something is signed. Only the first field is tied to it; the disabled one gets no
  // value and ignores changes.
  const [signature, sign] = useState<string | null>(null)
  // Spread into each dialog: once open is 'photo', dialog('photo') gives isOpen true and the other
  // names give false. Closing clears the state, whichever dialog asks for it.
  const dialog = (name: typeof open) => ({ isOpen: open === name, onClose: () => setOpen(undefined) })
  return (
    <div className="grid gap-4 lg:grid-cols-2">
      <div className="flex flex-wrap gap-2 lg:col-span-2">
        <AppButton variant="outline" onClick={() => setOpen('import')}>
          Impor
        </AppButton>
        <AppButton variant="outline" onClick={() => setOpen('method')}>
          Cara menambah
        </AppButton>
        <AppButton variant="outline" onClick={() => setOpen('choice')}>
          Satu atau beberapa
        </AppButton>
        <AppButton variant="outline" onClick={() => setOpen('photo')}>
          Foto KBM
        </AppButton>
        <AppButton variant="outline" onClick={() => setOpen('missing')}>
          Foto hilang
        </AppButton>
      </div>
      <ImportResultStats result={{ created: 1234, updated: 12, errors: ['Baris 7: NISN harus 10 angka.'] }} />
      <DigitalSignatureField label="TTD Digital Kepala Sekolah" value={signature} onChange={sign} />
      <DigitalSignatureField disabled label="TTD Digital Waka Kurikulum" onChange={() => {}} />

      <ExcelImportModal
        {...dialog('import')}
        title="Import Data Guru"
        sampleDataHint="Gunakan NUPTK atau NIK sebagai pengenal unik untuk menghindari duplikasi."
        onDownloadTemplate={() => pause(500)}
        onImport={async (_, progress) => {
          // Reports 0, 20, 40, 60, 80 and 100 with 200 ms after each, about 1.2 seconds in all.
          for (let percent = 0; percent <= 100; percent += 20) {
            progress(percent)
            await pause(200)
          }
          // Progress stands at 100 but the promise is still open, so the dialog has to show that
          // work goes on after the last report.
          await pause(4000)
          // A success that still names a bad row: success and errors do not exclude each other.
          const data = { created: 98, updated: 12, skipped: 0, errors: ['Baris 7: NUPTK sudah dipakai.'] }
          return { success: true, data }
        }}
      />
      <MethodPickerModal
        {...dialog('method')}
        title="Tambah Konsentrasi Keahlian"
        subtitle="Pilih cara mengisi data."
        options={[
          {
            id: 'manual',
            title: 'Tambah Manual',
            description: 'Isi satu konsentrasi keahlian lewat formulir.',
            icon: PenLine,
            onClick: () => {},
          },
          {
            id: 'preset',
            title: 'Tambah Massal (SMK Presets)',
            description: 'Pilih dari daftar nasional.',
            icon: Sparkles,
            colorScheme: 'violet',
            badge: 'SMK Presets',
            actionLabel: 'Pilih Preset',
            onClick: () => {},
          },
          {
            id: 'sheet',
            title: 'Impor Excel',
            description: 'Belum tersedia untuk sekolah ini.',
            icon: FileSpreadsheet,
            disabled: true,
            onClick: () => {},
          },
        ]}
      />
      <MethodChoiceModal {...dialog('choice')} onSingle={() => {}} onBulk={() => {}} />
      <PhotoPreviewModal
        {...dialog('photo')}
        photoUrl={photo}
        guruNama="Dra. Hj. Euis Komariah, M.Pd."
        kelasNama="XI RPL 1"
        mapelNama="Matematika"
        timestamp="07:00 - 08:20 WIB"
      />
      <PhotoPreviewModal {...dialog('missing')} photoUrl="http://127.0.0.1:9/tidak-ada.jpg" />
    </div>
  )
}
