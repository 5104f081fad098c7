/*
 * Runs the one benchmark file named on the command line and sends its results to the parent
 * process, then exits.
 */
import { measure, type Benchmark, type BenchmarkFile, type Count } from './measure.ts'

const files = import.meta.glob<BenchmarkFile<Benchmark | Count>>(['../*.ts', '!../*.browser.ts'])

const results = []
for (const one of [(await files[`../${process.argv[2]}`]!()).default].flat()) {
  results.push('count' in one ? { ...one, counted: await one.count() } : await measure(one))
}
process.send!(results, () => process.exit()) // whatever it has left running
