import { measure, type Benchmark, type BenchmarkFile, type Count } from './measure.ts'

const files = import.meta.glob<BenchmarkFile<Benchmark | Count>>(['../*.ts', '!../*.browser.ts'])

export async function measureFile(name: string) {
  const results = []
  for (const one of [(await files[`../${name}`]!()).default].flat()) {
    results.push('count' in one ? { ...one, counted: await one.count() } : await measure(one))
  }
  return results
}
