/*
 * Takes a student and a picture, reads a face descriptor from the picture, and stores that
 * descriptor for the student. Picking the student comes first, since the camera and the save
 * buttons exist only inside `Recording`. The camera and the photo file share one write, which
 * differs in where the picture comes from and in the `source` it notes.
 */
import { Camera, SwitchCamera } from 'lucide-react'
import { useState } from 'react'

import { useWrite } from '@/core/cache'
import { errorText, Failure } from '@/core/request'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import type { Siswa } from '@/students/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { FileButton } from '@/ui/controls/FileButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { usePhotoCamera } from '@/ui/people/usePhotoCamera'
import { Viewfinder } from '@/ui/people/Viewfinder'

import { createFaceTemplate } from './api'
import { readFace } from './faceReader'
import { PickedPerson } from './PickedPerson'

/** Records one student's face, from the camera or a photo. The picture stays on the device. */
export default function FaceRecordingModal({ onClose }: { onClose: () => void }) {
  const [siswa, setSiswa] = useState<Siswa>()
  // Clearing the student unmounts `Recording`, and with it the camera hook's state and any error,
  // so nothing of one student's attempt shows under the next.
  return (
    <Modal title="Rekam Wajah Siswa" size="lg" onClose={onClose}>
      <FieldFrame label="Siswa" required>
        {siswa ? (
          <PickedPerson name={siswa.nama_siswa} detail={siswa.Kelas?.nama_kelas} onClear={() => setSiswa(undefined)} />
        ) : (
          <SmartStudentPicker onSelect={setSiswa} />
        )}
      </FieldFrame>
      {siswa && <Recording siswa={siswa} onDone={onClose} />}
    </Modal>
  )
}

function Recording({ siswa, onDone }: { siswa: Siswa; onDone: () => void }) {
  const camera = usePhotoCamera()
  const save = useWrite(
    async (file?: Blob) => {
      // A picked file wins; the camera is asked only when `record` was called without one.
      const photo = file ?? (await camera.capture())
      // A capture can come back empty. Throwing here stops before the face is read and puts the
      // message into `save.error`, which the alert below shows.
      if (!photo) throw new Failure('Gagal mengambil gambar dari kamera.')
      const descriptor = await readFace(photo)
      return createFaceTemplate({ siswa_id: siswa.id, descriptor, source: file ? 'Foto' : 'Kamera' })
    },
    ['face-template'],
    { done: `Wajah ${siswa.nama_siswa} berhasil direkam` },
  )
  // The camera button must call this as `record()` inside its own arrow function: passed straight
  // to `onClick`, it would take the click event for the file.
  const record = (file?: Blob) => save.mutate(file, { onSuccess: onDone })
  // Only the camera button waits for `camera.isReady`, so a photo can still be used where no
  // camera starts. The view is mirrored for the `user` camera alone.
  return (
    <>
      <div className="mt-3 grid gap-3">
        {save.error && <AppAlert variant="destructive">{errorText(save.error, 'Gagal merekam wajah')}</AppAlert>}
        {save.isPending && (
          <AppAlert variant="info">Membaca wajah... Perekaman pertama mengunduh model (7 MB).</AppAlert>
        )}
        <div className="relative">
          <Viewfinder camera={camera} isMirrored={camera.facing === 'user'} />
          <IconButton
            variant="secondary"
            label="Ganti kamera"
            icon={SwitchCamera}
            className="absolute top-2 right-2"
            onClick={camera.turn}
          />
        </div>
      </div>
      <ModalFooter>
        <FileButton fileLabel="Foto wajah" accept="image/*" disabled={save.isPending} onPick={(file) => record(file)}>
          Pilih Foto
        </FileButton>
        <AppButton disabled={!camera.isReady} isLoading={save.isPending} onClick={() => record()}>
          {!save.isPending && <Camera aria-hidden />} Ambil & Simpan
        </AppButton>
      </ModalFooter>
    </>
  )
}
