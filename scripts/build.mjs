// Builds dist/, unless it was built from the same files and settings.
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'

import { build } from 'vite'

const inside = (folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file}`)

/** Changes with everything that the build reads. */
function fingerprint() {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_'))
  const hash = createHash('sha1').update(JSON.stringify([process.env.NODE_ENV ?? 'production', settings]))
  const beside = readdirSync('.').filter((file) => /^\.env|\.(html|json|ts)$/.test(file))
  for (const file of [...beside, ...['src', 'public', 'scripts'].flatMap(inside)]) {
    if (statSync(file).isFile()) hash.update(file).update(readFileSync(file))
  }
  return hash.digest('hex')
}

// A build empties dist/, this note included, and one that fails leaves none.
const note = 'dist/.built-from'
const sources = fingerprint()
if (!existsSync(note) || readFileSync(note, 'utf8') !== sources) {
  console.log('Building the application...')
  await build({ logLevel: 'warn' })
  writeFileSync(note, sources)
}
