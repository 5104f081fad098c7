import { Failure } from './request'

/** What has reached people, though noting it has failed since. */
const unnoted = new Set<string>()

type Delivery<Answer> = {
  /** What goes to whom. With other words it is another one. */
  of: unknown
  send: () => Promise<Answer>
  note: () => Promise<unknown>
  /** Told where it was sent, but not noted. */
  failed: string
}

/** Sends a message and notes that it was sent. Pressed again after only the note has failed, nobody gets it twice. */
export async function deliver<Answer>({ of, send, note, failed }: Delivery<Answer>) {
  const key = JSON.stringify(of)
  const answer = unnoted.has(key) ? undefined : await send()
  unnoted.add(key)
  await note().catch(() => {
    throw new Failure(failed)
  })
  unnoted.delete(key)
  return answer
}
