/*
 * Gives the page a global `measureFile`, which runs the benchmarks of a named file, each with the
 * processor slowed as it asks.
 */
import { driver } from './browser.ts'
import { measure, type BenchmarkFile } from './measure.ts'

import '@/ui/tokens.css'

const files = import.meta.glob<BenchmarkFile>('../*.browser.{ts,tsx}')

async function measureFile(name: string) {
  const results = []
  for (const benchmark of [(await files[`../${name}`]!()).default].flat()) {
    await driver.slowDown(benchmark.slowdown ?? 1)
    results.push(await measure(benchmark))
  }
  return results
}

Object.assign(globalThis, { measureFile })
