import { inSentence } from '@/core/format'

export type Read = { isError: boolean; refetch: () => unknown }

/** A quiet word for what only stands beside the work, such as counters: their absence must not pass for "none". */
export function Unread({ name, reads, className = '' }: { name: string; reads: Read[]; className?: string }) {
  const failed = reads.filter(({ isError }) => isError)
  if (!failed.length) return null
  return (
    <p className={`text-xs text-muted ${className}`}>
      {name} tidak terbaca.{' '}
      <button
        type="button"
        aria-label={`Ulangi membaca ${inSentence(name)}`}
        className="font-medium text-work-ink hover:underline"
        onClick={() => failed.forEach(({ refetch }) => void refetch())}
      >
        Ulangi
      </button>
    </p>
  )
}
