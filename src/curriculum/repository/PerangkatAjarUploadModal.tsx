/*
 * Uploads a new teaching document, or edits the one given as editingItem. The fields live in one
 * form object and the picked file apart from it. Submitting validates both, lets the shared record
 * merge the form with what is stored by now, and hands the result to send, which picks a plain
 * object or a multipart body. The progress bar and the busy flag follow that save until the dialog
 * closes itself.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useJenjang } from '@/academic/state'
import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'
import { phaseOfGrade, type PerangkatAjar } from '@/curriculum/rules'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Progress } from '@/ui/feedback/Progress'
import { useSharedRecord } from '@/ui/form/useSharedRecord'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { jenisOptions } from './rules'
import { useAuthor } from './useAuthor'
import { documentKinds } from './writes'

/**
 * An edit is checked without a file, because the stored one stays unless another is picked. The
 * title is trimmed before it is measured: ' ab ' counts as 2 characters and fails.
 */
const editSchema = z.object({
  judul: z.string().trim().min(3, 'Judul minimal 3 karakter'),
  jenis: z.string().min(1, 'Jenis dokumen wajib dipilih'),
  mapel_id: z.string().min(1, 'Mata pelajaran wajib dipilih'),
  guru_id: z.string().min(1, 'Guru pengajar wajib dipilih'),
})
const uploadSchema = editSchema.extend({ file: z.custom<File>((file) => !!file, 'Berkas wajib dipilih') })

const phases = ['', 'A', 'B', 'C', 'D', 'E', 'F'].map((value) => ({ value, label: value ? `Fase ${value}` : '-' }))

type Props = { onClose: () => void; isGuruContext: boolean; editingItem?: PerangkatAjar }

export default function PerangkatAjarUploadModal({ onClose, isGuruContext, editingItem: item }: Props) {
  const { guru, filing, mapel } = useAuthor()
  const teachers = useGuruOptions({ enabled: !isGuruContext })
  // Grades are turned into strings to match form.tingkat; a numeric 11 would not equal the '11'
  // that the form holds.
  const grades = useJenjang().tingkatOptions.map(({ value, label }) => ({ value: String(value), label }))
  const [progress, setProgress] = useState(0)
  const [file, setFile] = useState<File>()
  // Turns a record into form values, with null and undefined as '' so that inputs stay controlled.
  // The shared record gets the same mapping, which keeps a record that is read again in the shape
  // of the form. Without a record the teacher comes from filing.
  const fieldsOf = (one?: PerangkatAjar) => ({
    judul: one?.judul ?? '',
    jenis: one?.jenis ?? '',
    mapel_id: one?.mapel_id ?? '',
    guru_id: one?.guru_id ?? filing.guru_id,
    fase: one?.fase ?? '',
    tingkat: String(one?.tingkat ?? ''),
    is_shared: !!one?.is_shared,
  })
  const [form, setForm] = useState(() => fieldsOf(item))
  // Keeps the first form object itself. Each change makes a new object, so `form !== opened` below
  // means that something was touched, even if it was typed back to its old value.
  const [opened] = useState(form)
  // The assertion on item rests on readAgain being called for an existing document only.
  const shared = useSharedRecord(item, fieldsOf, { readAgain: () => kurikulumApi.getPerangkatById(item!.id) })
  // Builds on the form of the current render, so fields that change together must go in one call.
  // Choosing a grade passes tingkat and fase at once; with two calls the second would start from
  // the old form and undo the first.
  const set = (change: Partial<typeof form>) => setForm({ ...form, ...change })

  // Without a new file an edit goes as a plain object, which can carry null to clear a field:
  // tingkat '11' is sent as 11, and '' as null.
  function send(sent: typeof form) {
    if (item && !file)
      return kurikulumApi.updatePerangkatAjar(item.id, {
        ...sent,
        fase: sent.fase || null,
        tingkat: sent.tingkat ? Number(sent.tingkat) : null,
      })
    // Form data holds text, so is_shared goes as 'true' or 'false', and empty fields are left out.
    // For a new document the form is spread after filing, so the teacher chosen in the form wins
    // over the one in filing.
    const body = new FormData()
    // A document stays in the period that it was first filed under.
    for (const [name, value] of Object.entries(item ? sent : { ...filing, ...sent }))
      if (value !== '') body.append(name, String(value))
    if (file) body.append('file', file)
    return item
      ? kurikulumApi.updatePerangkatAjar(item.id, body, setProgress)
      : kurikulumApi.uploadPerangkatAjar(body, setProgress)
  }
  const save = useWrite(send, documentKinds, {
    done: item ? 'Perangkat ajar berhasil diperbarui' : 'Perangkat ajar berhasil diunggah',
    failed: item ? 'Gagal memperbarui perangkat ajar' : 'Gagal mengunggah berkas',
  })

  async function submit() {
    // Only the first problem is shown, in the order in which the schema finds them.
    const { error } = (item ? editSchema : uploadSchema).safeParse({ ...form, file })
    if (error) return void toast.error(error.issues[0]!.message)
    // A falsy answer ends the attempt before any request, with the form left as it was typed.
    const whole = await shared.merge(form)
    if (!whole) return
    // The bar is rendered only above 0, so this shows it before the first real progress comes in.
    setProgress(5)
    save.mutate(whole, {
      onSuccess: () => {
        setProgress(100)
        // The dialog stays for 400 ms after an edit and 500 ms after an upload, with the bar at
        // 100.
        setTimeout(onClose, item ? 400 : 500)
      },
      // Hides the bar again; the form and the file are kept for another try.
      onError: () => setProgress(0),
    })
  }

  // Success counts as busy too, because the dialog is still open during the delay before onClose
  // and a second press would save again.
  const isBusy = shared.isChecking || save.isPending || save.isSuccess
  const guard = useDiscardGuard(form !== opened || !!file, isBusy)
  return (
    <Modal
      title={item ? 'Edit Perangkat Ajar' : 'Unggah Perangkat Ajar'}
      size="2xl"
      onClose={() => guard(onClose)}
      disableClose={isBusy}
    >
      <ModalBody>
        <FieldFrame label="Judul" required className="sm:col-span-2">
          <AppInput value={form.judul} onChange={({ target }) => set({ judul: target.value })} />
        </FieldFrame>
        <FieldFrame label="Jenis Dokumen" required>
          <Select
            placeholder="Pilih jenis"
            options={jenisOptions}
            value={form.jenis}
            onChange={(jenis) => set({ jenis })}
          />
        </FieldFrame>
        <FieldFrame label="Mata Pelajaran" required>
          <SearchableSelect
            placeholder="Pilih mata pelajaran"
            emptyMessage="Tidak ditemukan."
            {...mapel}
            value={form.mapel_id}
            onValueChange={(mapel_id) => set({ mapel_id })}
          />
        </FieldFrame>
        <FieldFrame label="Tingkat">
          <Select
            options={[{ value: '', label: '-' }, ...grades]}
            value={form.tingkat}
            onChange={(tingkat) => set({ tingkat, fase: phaseOfGrade(tingkat) ?? form.fase })}
          />
        </FieldFrame>
        <FieldFrame label="Fase">
          <Select options={phases} value={form.fase} onChange={(fase) => set({ fase })} />
        </FieldFrame>
        <FieldFrame label="Guru Pengajar" required className="sm:col-span-2">
          {isGuruContext ? (
            <AppInput readOnly value={item?.Guru?.nama_guru ?? guru?.nama_guru ?? ''} />
          ) : (
            <SearchableSelect
              placeholder="Pilih guru"
              emptyMessage="Tidak ditemukan."
              {...teachers}
              value={form.guru_id}
              onValueChange={(guru_id) => set({ guru_id })}
            />
          )}
        </FieldFrame>
        <div className="space-y-3 sm:col-span-2">
          <FileDrop
            fileLabel="Berkas perangkat ajar"
            title={item ? 'Ganti berkas (opsional)' : 'Pilih berkas'}
            accept=".pdf,.doc,.docx,.ppt,.pptx,.xls,.xlsx"
            file={file}
            onPick={(picked) => setFile(picked)}
            disabled={isBusy}
          />
          <Checkbox
            label="Bagikan kepada guru lain setelah disetujui"
            checked={form.is_shared}
            onCheckedChange={(is_shared) => set({ is_shared })}
          />
          {progress > 0 && <Progress aria-label="Kemajuan unggahan" value={progress} />}
        </div>
      </ModalBody>
      <ModalFooter>
        <AppButton variant="outline" disabled={isBusy} onClick={() => guard(onClose)}>
          Batal
        </AppButton>
        <AppButton isLoading={isBusy} onClick={() => void submit()}>
          {item ? 'Simpan Perubahan' : 'Unggah'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
