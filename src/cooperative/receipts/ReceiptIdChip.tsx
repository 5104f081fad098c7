/*
 * Shows the start of a sale's id and swaps its icon for a check mark for 1.5 seconds after a
 * successful copy.
 */
import { Check, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { AppButton } from '@/ui/controls/AppButton'

/** A sale's short number. A press copies the whole id. */
export default function ReceiptIdChip({ id }: { id: string }) {
  const [isCopied, setCopied] = useState(false)
  useEffect(() => {
    // Runs when the mark changes, so a second press while it shows does not extend the time. The
    // cleanup stops the timer on unmount.
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), 1500)
    return () => clearTimeout(timer)
  }, [isCopied])

  const copy = () =>
    copyText(id).then(
      () => {
        setCopied(true)
        toast.success('ID Struk disalin!')
      },
      () => {}, // the mark stays as it was
    )

  return (
    <AppButton
      variant="secondary"
      size="xs"
      title="Salin ID Struk"
      className="min-h-6 font-mono"
      onClick={(event) => {
        // Keeps the press from also triggering a click handler around the chip.
        event.stopPropagation()
        void copy()
      }}
    >
      #{id.slice(0, 8)}
      {isCopied ? <Check className="text-success-ink" aria-hidden /> : <Copy aria-hidden />}
    </AppButton>
  )
}
