import { Failure } from '@/core/request'
import { letPageDraw, openPdf, type PdfDocument } from '@/print/pdf/writer'

import { finish } from './drawing'
import type { ClassJob, ListedStudent, RaporPdf } from './rules'

type Run = {
  filename: string
  /** Reads what all students share, and returns what draws one of them from the current page on. */
  prepare: (doc: PdfDocument) => Promise<(student: ListedStudent) => Promise<void>>
  /** Stands before a student's name in the console. */
  complaint: string
  failed: string
}

/** One document for a class. A student who fails is left out whole and named; the run fails only if all do. */
export async function printClass(
  { students, onProgress }: Pick<ClassJob, 'students' | 'onProgress'>,
  { filename, prepare, complaint, failed }: Run,
): Promise<RaporPdf> {
  if (!students.length) throw new Failure('Tidak ada data siswa untuk dicetak.')
  const doc = await openPdf()
  const draw = await prepare(doc)
  const skipped: string[] = []
  let reason = ''

  for (const [place, student] of students.entries()) {
    const name = student.nama_siswa || 'Siswa'
    onProgress?.(place + 1, students.length, name)
    await letPageDraw()
    const before = doc.getNumberOfPages()
    try {
      doc.addPage()
      await draw(student)
    } catch (error) {
      console.error(complaint, name, error)
      while (doc.getNumberOfPages() > before) doc.deletePage(doc.getNumberOfPages())
      skipped.push(name)
      reason = error instanceof Error ? error.message : ''
    }
  }

  if (skipped.length === students.length) throw new Failure(reason || failed)
  // Every student has begun a page, so the one that the document came with is empty.
  doc.deletePage(1)
  return { ...finish(doc, filename), skipped }
}
