// Work under way ends with its session: whoever is next at this screen sees, hears and sends nothing of it.

let session = new AbortController()

/** Is aborted when the present user leaves. */
export const sessionSignal = () => session.signal

export function endWork() {
  const ended = session
  session = new AbortController()
  ended.abort()
}

/** What work waits for. If its session ends meanwhile this never settles, as on a page that was closed. */
export function inSession<Result>(waiting: Promise<Result>): Promise<Result> {
  const signal = sessionSignal()
  return new Promise((resolve, reject) => {
    waiting.then(
      (result) => signal.aborted || resolve(result),
      (error: unknown) => signal.aborted || reject(error),
    )
  })
}
