// Types, lint and format, side by side. Only what fails says anything.
import { exec } from 'node:child_process'

for (const command of ['tsc --pretty', 'oxlint', 'oxfmt --check']) {
  exec(command, { maxBuffer: Infinity }, (error, output, complaints) => {
    if (!error) return
    console.error(`${command} failed:\n${output}${complaints}`)
    process.exitCode = 1
  })
}
