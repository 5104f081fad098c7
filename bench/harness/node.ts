import { measure, type BenchmarkFile } from './measure.ts'

const files = import.meta.glob<BenchmarkFile>(['../*.ts', '!../*.browser.ts'])

export async function measureFile(name: string) {
  const results = []
  for (const benchmark of [(await files[`../${name}`]!()).default].flat()) results.push(await measure(benchmark))
  return results
}
