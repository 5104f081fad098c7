/*
 * Asks for a teacher and a club and saves the pair as a coaching assignment. The teachers are read
 * when the dialog opens, and the clubs come from the caller, who has already narrowed them. The
 * two choices live in local state and are gone once the dialog is closed. The write alone decides
 * the rest: it locks the fields while it runs, shows its error if it fails, and closes the dialog
 * if it succeeds.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { errorText } from '@/core/request'
import type { JenisKegiatan } from '@/student-affairs/activity-types/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { coachChoicesQuery } from './queries'
import { useAddCoach } from './writes'

export default function PembinaEskulModal({ eskulList, onClose }: { eskulList: JenisKegiatan[]; onClose: () => void }) {
  // Passed on in parts, so that the select itself can show loading or failure and offer refetch.
  // Until the data is there its options are undefined.
  const teachers = useQuery(coachChoicesQuery())
  // The empty string means nothing chosen yet, here and for the club. The save button stays
  // disabled until both are filled, so the write never gets an empty id.
  const [guruId, setGuruId] = useState('')
  const [eskulId, setEskulId] = useState('')
  // onClose is tied to onSuccess, so after a failure the dialog stays open with both choices kept
  // and can be sent again.
  const save = useAddCoach()
  // While saving, both selects and the cancel button are disabled, so the pair on view remains the
  // pair being sent. Each htmlFor must equal the id of its select, or the label would lose its
  // field.
  return (
    <Modal
      title="Tambah Pembina Eskul"
      description="Petakan guru pembina untuk kegiatan ekstrakurikuler"
      closeLabel="Tutup modal pembina"
      size="md"
      onClose={onClose}
    >
      <div className="grid grid-cols-1 gap-4">
        {save.error && <AppAlert variant="destructive">{errorText(save.error, 'Gagal menugaskan pembina')}</AppAlert>}
        <FieldFrame label="Pilih Guru" required htmlFor="coach-teacher">
          <SearchableSelect
            id="coach-teacher"
            placeholder={teachers.isLoading ? 'Memuat guru...' : 'Cari nama guru...'}
            searchPlaceholder="Cari nama guru..."
            emptyMessage="Tidak ditemukan."
            disabled={save.isPending}
            isLoading={teachers.isLoading}
            isError={teachers.isError}
            refetch={teachers.refetch}
            options={teachers.data?.map(({ id, nama_guru }) => ({ value: id, label: nama_guru }))}
            value={guruId}
            onValueChange={setGuruId}
          />
        </FieldFrame>
        <FieldFrame label="Pilih Ekstrakurikuler" required htmlFor="coach-club">
          <SearchableSelect
            id="coach-club"
            placeholder="Pilih kegiatan eskul..."
            searchPlaceholder="Cari eskul..."
            emptyMessage="Tidak ditemukan."
            disabled={save.isPending}
            options={eskulList.map(({ id, nama }) => ({ value: id, label: nama }))}
            value={eskulId}
            onValueChange={setEskulId}
          />
        </FieldFrame>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={save.isPending} onClick={onClose}>
          Batalkan
        </AppButton>
        <AppButton
          disabled={!guruId || !eskulId}
          isLoading={save.isPending}
          onClick={() => save.mutate({ eskulId, guruId }, { onSuccess: onClose })}
        >
          {save.isPending ? 'Menyimpan...' : 'Simpan Penugasan'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
