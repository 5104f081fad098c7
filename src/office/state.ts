import { useRef } from 'react'

import { Failure } from '@/core/request'

/**
 * Each preview holds a number for the letter. One whose answer was lost keeps the number that it was sent with, however
 * often the preview is read again: otherwise the next try would be another letter.
 */
export function useLetterNumber() {
  const sent = useRef<{ asked: string; number: string }>(undefined)
  return {
    numberFor: (request: object, previewed: string) => {
      const asked = JSON.stringify(request)
      if (sent.current?.asked !== asked) sent.current = { asked, number: previewed }
      return sent.current.number
    },
    /** Only a refusal says that there is no such letter. */
    noteFailure: (error: unknown) => {
      if (error instanceof Failure && error.isRefusal) sent.current = undefined
    },
  }
}
