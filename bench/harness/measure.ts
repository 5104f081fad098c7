/** Work that knows better how long it took answers `{ milliseconds }`. Long work may cut its warm-up short. */
type Work = (isWarmUp?: boolean) => unknown

/** Prepares, and returns the work to time. */
type Side = () => Work | Promise<Work>

export type Benchmark = {
  title: string
  /** How many times as long as the reference ours may take. */
  goal: number
  /** The reference in a few words. */
  against: string
  ours: Side
  reference: Side
  /** How often each side is timed in each of the three rounds. */
  runs?: number
  /** In Chromium: how many times slower the processor is made. */
  slowdown?: number
}

/** A goal that needs no clock: at most so many requests, say. */
export type Count = { title: string; goal: number; count: () => Promise<number> }

export type BenchmarkFile<One = Benchmark> = { default: One | One[] }

type Result = Pick<Benchmark, 'title' | 'goal' | 'against'> & { ours: number; reference: number }

const ROUNDS = 3

/** Code is only compiled for speed once it has run for a while, and the side that comes first would pay for that. */
const WARM_UP = 1000

/** The sides take turns, also in going first, so that a busy moment of the machine hits both. */
export async function measure({ title, goal, against, runs = 7, ...sides }: Benchmark): Promise<Result> {
  const times = { ours: [] as number[], reference: [] as number[] }
  for (let round = 0; round < ROUNDS; round++) {
    for (const side of round % 2 ? (['reference', 'ours'] as const) : (['ours', 'reference'] as const)) {
      const work = await sides[side]()
      const warm = performance.now() + (round ? 0 : WARM_UP)
      do await work(true)
      while (performance.now() < warm)
      for (let run = 0; run < runs; run++) times[side].push(await time(work))
    }
  }
  return { title, goal, against, ours: median(times.ours), reference: median(times.reference) }
}

/** Work too short for the clock is repeated. */
async function time(work: Work) {
  const start = performance.now()
  for (let count = 1; ; count++) {
    const answer = await work()
    if (answer instanceof Object && 'milliseconds' in answer) return Number(answer.milliseconds)
    const elapsed = performance.now() - start
    if (elapsed >= 10) return elapsed / count
  }
}

const median = (values: number[]) => values.toSorted((a, b) => a - b)[values.length >> 1]!
