/*
 * Picks a teacher and a class and saves them as a homeroom assignment for the given year. With a
 * preset it edits that assignment, without one it adds a new one; both go through the same
 * mutation hook. The two ids are the form's only state, and the change check, the warning about
 * another class and the submit are all worked out from them.
 */
import { useState, type FormEvent } from 'react'

import { toastWarning } from '@/core/toasts'
import { useOtherHomeroom } from '@/dashboards/homeroom/queries'
import { GuruSelect, KelasSelect } from '@/pickers/selects'
import { FormSectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { useAssignHomeroom } from './writes'

type Props = {
  preset?: { id: string; is_active: boolean; guru_id: string; kelas_id: string }
  tahunPelajaranId?: string
  onSuccess: () => void
  onCancel: () => void
}

/** Gives a class its homeroom teacher. The server decides what becomes of the one before. */
export default function WaliKelasForm({ preset, tahunPelajaranId, onSuccess, onCancel }: Props) {
  // An empty string stands for "nothing chosen". The preset is read at mount only, so a different
  // preset needs a freshly mounted form.
  const [guru_id, chooseGuru] = useState(preset?.guru_id ?? '')
  const [kelas_id, chooseKelas] = useState(preset?.kelas_id ?? '')
  const { mutate, isPending } = useAssignHomeroom(preset)
  // Only informs: the result is shown as a warning, and saving stays possible. The edited
  // assignment's id goes along with the current choices.
  const other = useOtherHomeroom({ guruId: guru_id, kelasId: kelas_id, tahunPelajaranId, edited: preset?.id })

  // Compares with the starting values and not with whether a picker was touched. From teacher 7,
  // choosing 8 counts as a change and going back to 7 does not. A new form compares with empty
  // strings.
  const isChanged = guru_id !== (preset?.guru_id ?? '') || kelas_id !== (preset?.kelas_id ?? '')
  const guard = useDiscardGuard(isChanged, isPending)

  // Keeps the browser from reloading the page, then requires both ids. An empty year id is passed
  // on as undefined. onSuccess runs only once the mutation has succeeded, so after a failure the
  // form stays open with its choices.
  function submit(event: FormEvent) {
    event.preventDefault()
    if (guru_id && kelas_id)
      mutate({ guru_id, kelas_id, tahun_pelajaran_id: tahunPelajaranId || undefined }, { onSuccess })
    else toastWarning('Guru dan kelas wajib dipilih')
  }
  return (
    <Modal
      title={preset ? 'Ubah Penugasan Wali Kelas' : 'Tambah Penugasan Wali Kelas'}
      size="xl"
      disableClose={isPending}
      onClose={() => guard(onCancel)}
    >
      <form onSubmit={submit}>
        <FormSectionCard title="Data Penugasan" fullWidth>
          <FieldFrame label="Pilih Guru" required>
            <GuruSelect
              jenisPtk="PENDIDIK"
              onlyActive
              placeholder="-- Cari & Pilih Guru Pendidik --"
              searchPlaceholder="Cari Nama Guru / NIP..."
              disabled={isPending}
              value={guru_id}
              onValueChange={chooseGuru}
            />
          </FieldFrame>
          <FieldFrame label="Pilih Kelas" required>
            <KelasSelect
              onlyActive
              filterByJenjang
              placeholder="-- Cari & Pilih Kelas / Rombel --"
              searchPlaceholder="Cari Nama Kelas..."
              disabled={isPending}
              value={kelas_id}
              onValueChange={chooseKelas}
            />
          </FieldFrame>
        </FormSectionCard>
        {other && (
          <AppAlert variant="warning">
            Guru ini sudah menjadi wali kelas {other}. Meja wali kelas hanya membuka satu kelas, sehingga kelas kedua
            tidak memilikinya.
          </AppAlert>
        )}
        <ModalFooter>
          <AppButton variant="outline" disabled={isPending} onClick={onCancel}>
            Batalkan
          </AppButton>
          <AppButton type="submit" isLoading={isPending} disabled={!guru_id || !kelas_id}>
            Simpan Penugasan
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
