/*
 * Draws a grade sheet of 50 students and 40 score columns, with the grades kept in local state.
 * The sheet reads stored grades through `saved`, its cells edit by row and column, and the save
 * bar hands the changes back to be merged into that state. No server is involved; a short wait
 * takes its place.
 */
import { useMemo, useState } from 'react'

import { SheetCell, SheetSaveBar, useSheet, type CellChange } from './sheet'
import { SpreadsheetGridTable, type SpreadsheetColumn } from './SpreadsheetGridTable'

const names = ['Raden Ajeng Kartika Sari Dewi Pramesti', 'Ahmad Fauzan Alghifari', 'Eka Yulianti', 'Bagas Dwi Prasetyo']
const students = Array.from({ length: 50 }, (_, i) => ({ id: `s${i}`, nama: `${names[i % 4]}` }))
const rows = students.map(({ id }) => id)
const scores = Array.from({ length: 40 }, (_, i) => `tp${i + 1}`)

const kindOf = (column: string) => (column === 'tp2' ? 'decimal' : column === 'tp4' ? 'text' : 'digits')

export default function SpreadsheetDemo() {
  // Keys are the row id, a space and the column key, as `saved` and `save` build them too.
  const [grades, setGrades] = useState<Record<string, string>>({ 's0 tp1': '88', 's1 tp1': '62', 's2 tp1': '120' })
  const sheet = useSheet({ rows, columns: scores, kindOf, saved: (row, column) => grades[`${row} ${column}`] })
  const save = async (changes: CellChange[]) => {
    // Leaves half a second in which the sheet can be seen, and typed in, while a save is under
    // way.
    await new Promise((done) => setTimeout(done, 500))
    setGrades({
      ...grades,
      ...Object.fromEntries(changes.map(({ row, column, value }) => [`${row} ${column}`, value])),
    })
  }
  // The table works out its column frames again whenever this array is a new one, so it is rebuilt
  // only when `sheet` changes.
  const columns = useMemo<SpreadsheetColumn<(typeof students)[number]>[]>(
    () => [
      {
        key: 'no',
        header: 'No',
        freeze: 'left',
        freezeOffset: 0,
        width: 40,
        align: 'center',
        renderCell: (_, i) => i + 1,
      },
      {
        key: 'nama',
        header: 'Nama Siswa',
        freeze: 'left',
        freezeOffset: 40,
        minWidth: 140,
        maxWidth: 220,
        className: 'truncate font-medium',
        renderCell: ({ nama }) => nama,
      },
      ...scores.map((key) => ({
        key,
        header: key.toUpperCase(),
        align: 'center' as const,
        renderCell: ({ id, nama }: (typeof students)[number]) => (
          <SheetCell sheet={sheet} row={id} column={key} kkmThreshold={75} aria-label={`${key} ${nama}`} />
        ),
      })),
    ],
    [sheet],
  )
  // The spans 2 + 20 + 20 cover the 42 columns. The first group stays in view because its span
  // equals the number of frozen columns. With 50 rows that makes 2100 cells, enough for the table
  // to draw only the rows near the view.
  return (
    <SpreadsheetGridTable
      headerTitle="Nilai Formatif"
      data={students}
      columns={columns}
      columnGroups={[
        { key: 'siswa', title: 'Siswa', colSpan: 2 },
        { key: 'a', title: 'Lingkup materi 1', colSpan: 20, badge: '20 TP' },
        { key: 'b', title: 'Lingkup materi 2', colSpan: 20 },
      ]}
      rowKey={({ id }) => id}
      footerActions={<SheetSaveBar sheet={sheet} onSave={save} />}
    />
  )
}
