import { spawnSync } from 'node:child_process'

const run = (command) => spawnSync(command, { shell: true, encoding: 'utf8' })
const look = () => process.env.CHROMIUM || run('command -v chromium || command -v chromium-browser').stdout.trim()

/** Where there is no Chromium and Debian's package can be installed, installs it. */
export function installChromium() {
  if (!look() && process.getuid?.() === 0) run('apt-get update && apt-get install -y chromium')
}

/** The browser of the tests and benchmarks. */
export function findChromium() {
  const path = look()
  if (path) return path
  throw new Error('Chromium is missing. Install it (Debian: apt-get install chromium) or name its path in CHROMIUM.')
}
