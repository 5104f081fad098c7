/*
 * Compares one keystroke in a large editable grid with the same keystroke in a single controlled
 * input. Both sides draw their component first and then share `typeInto`, which focuses a field by
 * its id and returns the function that types.
 */
import { useMemo, useState } from 'react'

import { SheetCell, SheetSaveBar, useSheet } from '@/ui/data/sheet'
import { SpreadsheetGridTable, type SpreadsheetColumn } from '@/ui/data/SpreadsheetGridTable'

import { keystroke, painted, show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

function Grades({ rows, scores }: { rows: string[]; scores: string[] }) {
  const sheet = useSheet({ rows, columns: scores, saved: () => 80 })
  // `sheet` and `scores` are compared by identity. `scores` is made once for each drawing, so
  // typing does not replace it.
  const columns = useMemo<SpreadsheetColumn<string>[]>(
    () => [
      { key: 'nama', header: 'Nama', freeze: 'left', freezeOffset: 0, maxWidth: 220, renderCell: (row) => row },
      ...scores.map((key) => ({
        key,
        header: key,
        renderCell: (row: string) => <SheetCell sheet={sheet} row={row} column={key} kkmThreshold={75} />,
      })),
    ],
    [sheet, scores],
  )
  const footer = <SheetSaveBar sheet={sheet} onSave={() => Promise.resolve()} />
  return <SpreadsheetGridTable data={rows} columns={columns} rowKey={(row) => row} footerActions={footer} />
}

function LoneInput() {
  const [text, setText] = useState('80')
  return <input id="lone" className="control" value={text} onChange={(event) => setText(event.target.value)} />
}

/** Types a digit and takes it back, in turns. */
async function typeInto(id: string) {
  document.getElementById(id)!.focus()
  await painted()
  let count = 0
  return async () => {
    const time = await keystroke(count++ % 2 ? 'Backspace' : '7')
    const { value } = document.activeElement as HTMLInputElement
    // `count` has already been raised here: after the first key it is 1 and the value must end in
    // 7, after the second it is 2 and the 7 must be gone. A starting value of 80 keeps the two
    // states apart.
    if (value.endsWith('7') !== (count % 2 === 1)) throw new Error('The key did not arrive.')
    return time
  }
}

const names = (count: number, name: string) => Array.from({ length: count }, (_, i) => `${name} ${i + 1}`)

const sheetOf = (rows: number, columns: number): Benchmark => ({
  title: `A key in a sheet of ${rows} by ${columns}`,
  goal: 3,
  against: 'a lone input',
  slowdown: 4,
  runs: 15,
  // The id has to name an input of the drawn grid, or `focus` fails on null.
  ours: () =>
    show(<Grades rows={names(rows, 'Siswa')} scores={names(columns, 'TP')} />).then(() => typeInto('ss-input-2-1')),
  reference: () => show(<LoneInput />).then(() => typeInto('lone')),
})

export default [sheetOf(36, 50), sheetOf(100, 15)]
