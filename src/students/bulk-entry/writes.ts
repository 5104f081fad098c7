import { useWrite } from '@/core/cache'
import { updateSiswa } from '@/students/identity/api'
import { guruApi } from '@/teachers/api'
import { uploadGuruDocument, uploadSiswaDocument } from '@/teachers/personal-documents/api'

import type { Target } from './rules'

// These name no kind: with a queue at the desk, the next person must not wait until the register is read again.

export const usePairCard = () =>
  useWrite(
    ({ target, code }: { target: Target; code: string }): Promise<unknown> => {
      // The server is sent the card under both its names; records come back with the first alone.
      const card = { no_rfid: code, rfid_tag: code } as { no_rfid: string }
      return target.register === 'siswa' ? updateSiswa(target.id, card) : guruApi.update(target.id, card)
    },
    [],
    { failed: false },
  )

export const useSaveStudioPhoto = () =>
  useWrite(
    ({ target: { register, id, name }, photo }: { target: Target; photo: Blob }): Promise<unknown> => {
      const file = new File([photo], `${register}-photo-${id}.jpg`, { type: 'image/jpeg' })
      const upload = { file, judul: `Foto Formal - Studio Massal - ${name}`, kategori: 'FOTO' }
      return register === 'siswa'
        ? uploadSiswaDocument({ siswaId: id, ...upload })
        : uploadGuruDocument({ guruId: id, ...upload })
    },
    [],
    { failed: false },
  )
