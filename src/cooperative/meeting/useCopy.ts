import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'

/** For a button that copies, and says so for two seconds once it has. */
export function useCopy({ done, failed }: { done: string; failed: string }) {
  const [isCopied, setCopied] = useState(false)
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), 2000)
    return () => clearTimeout(timer)
  }, [isCopied])
  const copy = (text: string) =>
    void copyText(text).then(
      () => {
        setCopied(true)
        toast.success(done)
      },
      () => toast.error(failed),
    )
  return { isCopied, copy }
}
