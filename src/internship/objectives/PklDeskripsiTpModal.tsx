/*
 * Edits the learning objective of one partner, typed by hand, copied from last year or filled from
 * a template. Nothing is written from here: the text is checked, merged with what others may have
 * saved meanwhile, and handed to `onSave`. Deleting goes through a confirmation to `onDelete`. The
 * parent does the writing, reports its progress through `isSaving` and `isDeleting`, and closes
 * the dialog.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { readAnew } from '@/core/cache'
import { hubinQueries } from '@/internship/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Label } from '@/ui/controls/FieldFrame'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { standardObjective, type DeskripsiTpBody, type TpSlot } from './rules'

type Props = {
  slot: TpSlot
  /**
   * Its id goes into the saved body, its name into the template.
   */
  kaprogJurusan?: { id: string; nama?: string }
  tahunPelajaranId?: string
  isSaving: boolean
  isDeleting: boolean
  onSave: (description: DeskripsiTpBody) => void
  onDelete: (savedId: string) => void
  onClose: () => void
}

export default function PklDeskripsiTpModal({
  slot,
  kaprogJurusan,
  tahunPelajaranId,
  isSaving,
  isDeleting,
  ...on
}: Props) {
  const { mitra_id, mitra_nama, saved_id, previous_tp, previous_tahun } = slot
  // Takes the slot's text only when the dialog is mounted. The parent sets a key by partner, so
  // another slot starts with its own text.
  const [text, setText] = useState(slot.deskripsi_tp)
  const confirm = useConfirm()
  // Used for reading again and for saving, so that both concern the same major and year.
  const period = { jurusan_id: kaprogJurusan?.id, tahun_pelajaran_id: tahunPelajaranId }
  // The page may have been open for hours, and the office writes them, too.
  const shared = useSharedRecord(slot, ({ deskripsi_tp }) => ({ deskripsi_tp }), {
    // Reads the period's texts anew and puts this partner's into the slot. An empty string means
    // that there is none now, as after a colleague has deleted it.
    readAgain: async () => {
      const written = await readAnew(hubinQueries.descriptions(period))
      return { ...slot, deskripsi_tp: written?.find((one) => one.mitra_id === mitra_id)?.deskripsi_tp ?? '' }
    },
  })
  // Also locks the buttons during the check for newer text, so that a second click cannot start
  // another save.
  const isBusy = isSaving || isDeleting || shared.isChecking
  // Compares the text as typed, so even an added space counts as a change.
  const guard = useDiscardGuard(text !== slot.deskripsi_tp, isSaving || isDeleting)

  // Replaces the whole text instead of adding to it. It is not stored until the user saves.
  function insert(given: string, done: string) {
    setText(given)
    toast.success(done)
  }

  async function save() {
    const deskripsi_tp = text.trim()
    // Measured after trimming: ten spaces count as 0 and are refused, as is "K3LH" with 4
    // characters.
    if (deskripsi_tp.length < 5) return void toast.error('Deskripsi TP minimal 5 karakter')
    const merged = await shared.merge({ deskripsi_tp })
    // Without a merged result nothing is sent and the dialog stays open with the text. `merged` is
    // spread last, so its text is what gets saved.
    if (merged) on.onSave({ ...period, mitra_id, ...merged })
  }

  async function remove(id: string) {
    const description = `Apakah Anda yakin ingin menghapus deskripsi TP untuk ${mitra_nama}? Status slot akan kembali menjadi belum diisi.`
    if (await confirm({ title: 'Hapus deskripsi TP', description, confirmText: 'Hapus', style: 'danger' }))
      on.onDelete(id)
  }

  // The dialog's own close and the "Batal" button both pass through `guard`; a plain `onClose`
  // would drop typed text without asking.
  return (
    <Modal title={mitra_nama} size="xl" closeLabel="Tutup dialog" onClose={() => guard(on.onClose)}>
      <div className="mb-1 flex flex-wrap items-center">
        <Label htmlFor="deskripsi-tp" className="grow">
          Deskripsi TP
        </Label>
        {previous_tp && (
          <AppButton
            variant="ghost"
            size="sm"
            onClick={() => insert(previous_tp, `Berhasil menyalin rumusan TP dari ${previous_tahun || 'tahun lalu'}!`)}
          >
            Salin dari {previous_tahun || 'Tahun Lalu'}
          </AppButton>
        )}
        <AppButton
          variant="ghost"
          size="sm"
          onClick={() =>
            insert(
              standardObjective(kaprogJurusan?.nama, mitra_nama),
              'Template capaian Kurikulum Merdeka berhasil disisipkan!',
            )
          }
        >
          Gunakan Template
        </AppButton>
      </div>
      <Textarea
        id="deskripsi-tp"
        rows={4}
        placeholder="Peserta didik mampu memahami alur proses bisnis industri, menerapkan K3LH, serta mempraktikkan..."
        value={text}
        onChange={({ target }) => setText(target.value)}
      />
      <ModalFooter>
        {saved_id && (
          <AppButton variant="remove" className="mr-auto" disabled={isBusy} onClick={() => void remove(saved_id)}>
            {isDeleting ? 'Menghapus...' : 'Hapus TP'}
          </AppButton>
        )}
        <AppButton variant="outline" onClick={() => guard(on.onClose)}>
          Batal
        </AppButton>
        <AppButton disabled={isBusy} onClick={() => void save()}>
          {isSaving ? 'Menyimpan...' : 'Simpan'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
