import { useRef, type MouseEvent } from 'react'

/**
 * A refused code stays selected, so that the next card replaces it. The first click into its field must not change that, or
 * the two would become one.
 */
export function useRefusedCode() {
  const refused = useRef('')
  return {
    keep: (code: string) => void (refused.current = code),
    onClick: ({ currentTarget }: MouseEvent<HTMLInputElement>) => {
      if (currentTarget.value.trim() === refused.current) currentTarget.select()
      refused.current = ''
    },
  }
}
