import { Trash2 } from 'lucide-react'
import toast from 'react-hot-toast'

import { useBulkExecutor, type Failed } from '@/core/bulk'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'

type Props = {
  ids: string[]
  /** What is deleted, in small letters. */
  name: string
  remove: (id: string) => Promise<unknown>
  /** Hears which rows are still there, once the list may be read again. */
  onDone: (left: string[]) => unknown
}

/** Deletes the selected rows of a table and tells why some of them had to stay. */
export function BulkDelete({ ids, name, remove, onDone }: Props) {
  const confirm = useConfirm()
  const { executeBulk } = useBulkExecutor()

  async function run() {
    const isAgreed = await confirm({
      title: `Hapus ${ids.length} ${name}`,
      description: `${ids.length} ${name} yang dipilih akan dihapus. Tindakan ini tidak dapat dibatalkan.`,
      confirmText: 'Hapus',
      withProgress: true,
      progressLabel: `Menghapus ${name}...`,
    })
    if (!isAgreed) return
    let left: Failed<string>[] = []
    await executeBulk(ids, remove, {
      successMessage: `${ids.length} ${name} berhasil dihapus`,
      onError: (failed) => (left = failed),
    })
    await onDone(left.map(({ item }) => item))
    confirm.setLoading(false)
    for (const reason of new Set(left.map((one) => one.reason))) {
      const count = left.filter((one) => one.reason === reason).length
      toast.error(`${count} ${name} tidak terhapus: ${reason}`, { duration: 8000 })
    }
  }
  return (
    <AppButton variant="remove" size="sm" onClick={() => void run()}>
      <Trash2 aria-hidden /> Hapus
    </AppButton>
  )
}
