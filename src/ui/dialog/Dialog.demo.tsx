/*
 * Shows the dialogs side by side, each behind a button that opens it. `Opens` holds the open state
 * and hands its content a `close` function, while `Form` and `Questions` ask through `useConfirm`
 * and therefore stand inside `ConfirmProvider`. Nothing is saved or deleted: submitting is
 * suppressed, and the deletion is a timed loop.
 */
import { useState, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { DatePicker } from '@/ui/controls/DatePicker'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { BasicModal } from './BasicModal'
import { ConfirmProvider, useConfirm } from './Confirm'
import { ConfirmModal } from './ConfirmModal'
import { Modal, ModalBody, ModalFooter } from './Modal'

export default function DialogDemo() {
  return (
    <ConfirmProvider>
      <div className="flex flex-wrap gap-2">
        <Opens text="Formulir">{(close) => <Form close={close} />}</Opens>
        <Opens text="Tanpa judul">
          {(close) => (
            <Modal size="lg" placement="bottom" onClose={close}>
              <p className="pr-10">Raden Ajeng Kartika Sari Dewi Pramesti belum mengisi presensi hari ini.</p>
            </Modal>
          )}
        </Opens>
        <Opens text="Keluar">
          {(close) => (
            <ConfirmModal
              isOpen
              title="Keluar dari aplikasi?"
              message="Anda perlu masuk lagi untuk melanjutkan."
              confirmText="Keluar"
              variant="danger"
              onConfirm={() => {}}
              onClose={close}
            />
          )}
        </Opens>
        <Opens text="Dialog toko">
          {(close) => (
            <BasicModal title="Stok masuk" onClose={close}>
              <AppInput label="Jumlah" />
            </BasicModal>
          )}
        </Opens>
        <Questions />
      </div>
    </ConfirmProvider>
  )
}

/**
 * Calls `children` only while open, so each opening mounts its dialog anew with fresh state.
 * Closing takes the dialog out of the tree instead of passing it `isOpen` as false.
 */
function Opens({ text, children }: { text: string; children: (close: () => void) => ReactNode }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <AppButton variant="outline" onClick={() => setOpen(true)}>
        {text}
      </AppButton>
      {isOpen && children(() => setOpen(false))}
    </>
  )
}

/**
 * `Form` preselects `rpl`, so an option with that value has to stay in the list.
 */
const majors = [
  { value: 'rpl', label: 'Rekayasa Perangkat Lunak' },
  { value: 'akl', label: 'Akuntansi dan Keuangan Lembaga' },
]

function Form({ close }: { close: () => void }) {
  const confirm = useConfirm()
  // Both the cancel button and the dialog's own `onClose` lead here, so the form is not left
  // without the question. If the answer is no, `close` is not called and the form stays as it was.
  const discard = async () => {
    if (await confirm({ title: 'Buang isian?', style: 'warning', confirmText: 'Buang' })) close()
  }
  return (
    <Modal title="Tambah Guru" description="Data dapat dilengkapi kemudian." size="2xl" onClose={() => void discard()}>
      <form onSubmit={(event) => event.preventDefault()}>
        <ModalBody>
          <SearchableSelect options={majors} value="rpl" placeholder="Pilih jurusan" />
          <DatePicker onChange={() => {}} />
          {Array.from({ length: 16 }, (_, i) => (
            <AppInput key={i} label={`Isian ${i + 1}`} />
          ))}
        </ModalBody>
        <ModalFooter>
          <AppButton variant="outline" onClick={() => void discard()}>
            Batal
          </AppButton>
          <AppButton type="submit">Simpan Guru</AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}

function Questions() {
  const confirm = useConfirm()
  const remove = async () => {
    // Waits for the answer before anything runs. `withProgress` belongs with the `setLoading`
    // calls below, which report how far the action is.
    const isAgreed = await confirm({
      title: 'Hapus 2 siswa?',
      description: 'Ahmad Fauzan Alghifari dan Bagas Dwi Prasetyo hilang dari daftar, beserta presensi dan nilainya.',
      confirmText: 'Hapus 2 Siswa',
      withProgress: true,
      progressLabel: 'Menghapus data siswa...',
    })
    if (!isAgreed) return
    // Six steps, 0, 20, 40, 60, 80 and 100, of 400 ms each: about 2.4 seconds in all. The pause
    // follows each report, so 100 can be seen, too, before loading ends.
    for (let percent = 0; percent <= 100; percent += 20) {
      confirm.setLoading(true, percent)
      await new Promise((done) => setTimeout(done, 400))
    }
    // Has to follow the loop, as it marks the end of the work. A real action that may fail would
    // need this call on its failing path as well.
    confirm.setLoading(false)
  }
  return (
    <>
      <AppButton variant="toolbarDanger" onClick={() => void remove()}>
        Hapus siswa
      </AppButton>
      {(['warning', 'success', 'info', 'primary'] as const).map((style) => (
        <AppButton key={style} variant="outline" onClick={() => void confirm({ title: `Gaya ${style}`, style })}>
          {style}
        </AppButton>
      ))}
    </>
  )
}
