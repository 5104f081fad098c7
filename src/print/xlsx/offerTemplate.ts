import toast from 'react-hot-toast'

import { errorText } from '@/core/request'

/** Saves the empty form of an import. One toast tells how it goes. */
export const offerTemplate = (save: () => Promise<void>, name = 'Template cerdas') =>
  toast
    .promise(save(), {
      loading: `Menyiapkan ${name.toLowerCase()}...`,
      success: `${name} berhasil diunduh.`,
      error: (error) => errorText(error, 'Gagal mengunduh template.'),
    })
    .catch(() => {}) // the toast has told why
