/*
 * Loads the saving code when it is first needed; a failed load or save ends in a toast.
 */
import toast from 'react-hot-toast'

export const saveText = ({ name, text }: { name: string; text: string }, type: string) =>
  import('@/core/files')
    .then(({ saveFile }) => saveFile(new Blob([text], { type: `${type};charset=utf-8` }), name))
    .catch(() => void toast.error('Berkas gagal disimpan.'))
