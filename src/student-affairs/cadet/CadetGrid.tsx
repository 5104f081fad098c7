/*
 * Lays the cadet sheet out as a table and names the active cell above it. The columns hand the
 * sheet down to the cells, which read and write it themselves. The table gets the rows that match
 * the search, and the row index passed to the cells counts within those rows. The active cell is
 * found from the id of the focused field, so the table takes no part in tracking it.
 */
import { ArrowDownToLine } from 'lucide-react'
import { useEffect, useState, type ReactNode } from 'react'

import { IconButton } from '@/ui/controls/AppButton'
import { SpreadsheetGridTable, type SpreadsheetColumn } from '@/ui/data/SpreadsheetGridTable'

import { CadetName, CertificateButton, DescriptionCell, FinalCell, PredicateCell, ScoreCell } from './CadetCells'
import { GRID_COLUMNS, PILLARS, type KetarunaanNilaiRow } from './scores'
import { GRID_ID, type CadetSheet } from './useCadetSheet'

type Props = { sheet: CadetSheet; onCertificate: (siswaId: string) => void; footer?: ReactNode }

/** The four pillars of every cadet, worked like a spreadsheet. */
export function CadetGrid({ sheet, onCertificate, footer }: Props) {
  // The number and name columns are frozen at the left. The offset of the second, 36, is the width
  // of the first, so the two have to change together. Each pillar shows its weight under its name,
  // with a button to fill the column unless the sheet is read-only.
  const columns: SpreadsheetColumn<KetarunaanNilaiRow>[] = [
    {
      key: 'no',
      header: 'No',
      freeze: 'left',
      freezeOffset: 0,
      width: 36,
      align: 'center',
      // Counts the rows in view, so a cadet's number changes when the search narrows the list.
      renderCell: (_, index) => index + 1,
    },
    {
      key: 'cadet',
      header: 'Taruna',
      freeze: 'left',
      freezeOffset: 36,
      minWidth: 140,
      maxWidth: 240,
      renderCell: (row) => <CadetName row={row} />,
    },
    ...PILLARS.map((pillar): SpreadsheetColumn<KetarunaanNilaiRow> => ({
      key: pillar,
      header: pillar.toUpperCase(),
      subHeader: (
        <span className="inline-flex items-center gap-1">
          {sheet.skema[`bobot_${pillar}`]}%
          {!sheet.isReadOnly && (
            <IconButton
              small
              label={`Isi serentak ${pillar.toUpperCase()}`}
              icon={ArrowDownToLine}
              onClick={() => sheet.fill(pillar)}
            />
          )}
        </span>
      ),
      width: 72,
      align: 'center',
      // The index places the cell for keys and pasting. It must come from the same list as `data`,
      // or the cursor would land on another cadet.
      renderCell: (row, index) => <ScoreCell sheet={sheet} row={row} index={index} pillar={pillar} />,
    })),
    {
      key: 'letter',
      header: 'Predikat',
      width: 64,
      align: 'center',
      renderCell: (row) => <PredicateCell sheet={sheet} row={row} />,
    },
    {
      key: 'final',
      header: 'Akhir',
      width: 64,
      align: 'right',
      renderCell: (row) => <FinalCell sheet={sheet} row={row} />,
    },
    {
      key: 'description',
      header: 'Capaian Kompetensi',
      minWidth: 200,
      renderCell: (row, index) => <DescriptionCell sheet={sheet} row={row} index={index} />,
    },
    {
      key: 'certificate',
      header: 'Cetak',
      width: 96,
      align: 'center',
      // Passes the id and not the row, so the certificate can look up the cadet's grades after
      // they have been saved.
      renderCell: (row) => <CertificateButton row={row} onClick={() => onCertificate(row.siswa_id)} />,
    },
  ]
  // The message for an empty table tells a search without a match from a class without cadets by
  // looking at `sheet.rows`, which the search does not shorten.
  return (
    <SpreadsheetGridTable
      className="[&_tbody_tr:focus-within>td]:bg-work-soft"
      headerTitle="Nilai Ketarunaan"
      headerActions={<ActiveCell rows={sheet.shown} />}
      hasHeavyRows
      data={sheet.shown}
      columns={columns}
      rowKey={({ siswa_id }) => siswa_id}
      emptyMessage={sheet.rows.length ? 'Tidak ada taruna yang cocok.' : 'Belum ada taruna di rombel ini.'}
      footerActions={footer}
    />
  )
}

/**
 * Stand in the order of GRID_COLUMNS. With the cadet's name as column A, the pillars are B to E,
 * the letter and final grade take F and G unlisted because they cannot be typed in, and the
 * description is H.
 */
const letters = ['B', 'C', 'D', 'E', 'H']

/** Listens by itself, so that moving on draws no row again. */
function ActiveCell({ rows }: { rows: KetarunaanNilaiRow[] }) {
  // Row -1 matches no cadet, so nothing is shown until a cell gets the focus.
  const [[row, column], setPlace] = useState<[number, number]>([-1, 0])
  useEffect(() => {
    function follow({ target }: FocusEvent) {
      // An id ending in -3-0 gives row 3 and column 0. Focus on anything else does not match and
      // leaves the last place showing. The pattern takes a single digit for the column, enough for
      // ten columns.
      const place = new RegExp(`^${GRID_ID}-(\\d+)-(\\d)$`).exec((target as Element).id)
      if (place) setPlace([Number(place[1]), Number(place[2])])
    }
    // `focusin` bubbles where `focus` does not, so one listener on the document serves every cell.
    // It is taken off again when the header goes.
    document.addEventListener('focusin', follow)
    return () => document.removeEventListener('focusin', follow)
  }, [])
  // A search can shorten the list below the remembered row, and then there is no cadet to name.
  const cadet = rows[row]
  if (!cadet) return null
  // Row 3 and column 0 read as B4, and `deskripsi_cp` is written DESKRIPSI CP.
  return (
    <span className="text-xs text-muted max-lg:hidden">
      <strong>
        {letters[column]}
        {row + 1}
      </strong>{' '}
      {GRID_COLUMNS[column]!.replace('_', ' ').toUpperCase()} • {cadet.nama_siswa}
    </span>
  )
}
