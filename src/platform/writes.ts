import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { dataChanged, type Kind } from '@/core/cache'
import { declinedText } from '@/core/request'

type Worded<Of> = string | ((of: Of) => string)
type Texts<Input, Answer> = {
  working: Worded<Input>
  done: Worded<Answer>
  failed: string
  /** For a "no" under status 200 that gives no reason. */
  declined?: string
  /** How long the success is shown, in milliseconds. */
  duration?: number
}

const word = <Of>(text: Worded<Of>, of: Of) => (typeof text === 'string' ? text : text(of))

/** A write that takes a while: a notice stands meanwhile, which `tell` rewords and the outcome replaces. */
export const useLongWrite = <Answer, Input = void>(
  write: (input: Input, tell: (text: string) => void) => Promise<Answer>,
  changes: Kind[],
  { working, done, failed, declined = failed, duration }: Texts<Input, Answer>,
) =>
  useMutation({
    mutationFn: async (input: Input) => {
      const id = toast.loading(word(working, input))
      try {
        const answer = await write(input, (text) => toast.loading(text, { id }))
        toast.success(word(done, answer), { id, duration })
        return answer
      } catch (error) {
        toast.error(declinedText(error, declined, failed), { id })
        throw error
      }
    },
    onSuccess: () => dataChanged(...changes),
  })

/** The server's own word for a success, else this one. */
export const told = (otherwise: string) => (answer: { message?: string }) => answer.message || otherwise
