/*
 * Builds twelve printed pages, each a table of 36 rows, and hands them to the shared comparison of
 * PDF capture with bare image drawing, under that comparison's default options.
 */
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'

import { againstBareCapture } from './samples/capture.ts'

const upTo = (length: number) => Array.from({ length }, (_, place) => place + 1)

/**
 * Scores stay between 60 and 99: page 2, row 5, column 3 gives 60 + 30 % 40 = 90.
 */
const sheets = upTo(12).map((page) => (
  <PrintDocumentSheet key={page} pageNumber={page}>
    <table className="w-full">
      <tbody>
        {upTo(36).map((row) => (
          <tr key={row} className="*:border *:px-1">
            <td>{row}</td>
            <td>Muhammad Rizky Ramadhan</td>
            {upTo(6).map((column) => (
              <td key={column}>{60 + ((page * row * column) % 40)}</td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  </PrintDocumentSheet>
))

export default againstBareCapture('Capturing 12 class lists', sheets)
