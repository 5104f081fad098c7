// A preview reads the very record that its PDF is drawn from, anew each time that it is opened.
import { queryOptions } from '@tanstack/react-query'

import { saveFile } from '@/core/files'
import { loadPklRuns } from '@/grades/pkl/embeds'
import type { PklClass, PklStudent } from '@/grades/pkl/rules'

import { loadP5Report, loadSemesterReport } from './embeds'
import { fileOf, type RaporPdf, type StudentJob } from './rules'

/**
 * With `gcTime: 0` a result is dropped once nothing shows it, so a reopened preview cannot start
 * from an old card. The whole job is part of the key, which keeps students and periods apart.
 */
export const previewQueries = {
  semester: (job: StudentJob) =>
    queryOptions({
      queryKey: ['nilai', 'preview', job],
      queryFn: async () => (await loadSemesterReport()).readSemesterCard(job),
      gcTime: 0,
    }),
  p5: (job: StudentJob) =>
    queryOptions({
      queryKey: ['p5-nilai', 'preview', job],
      queryFn: async () => (await loadP5Report()).readP5Card(job),
      gcTime: 0,
    }),
  // Of the student only the id is in the key, but the class counts with all its fields.
  pkl: (student: PklStudent, of: PklClass) =>
    queryOptions({
      queryKey: ['penempatan-pkl', 'preview', student.id, of],
      queryFn: async () => (await loadPklRuns()).readRaporPkl(student, of),
      gcTime: 0,
    }),
}

export async function savePdf(pdf: RaporPdf) {
  try {
    await saveFile(await fileOf(pdf), pdf.filename)
  } finally {
    // Released even where saving fails, so a document can be saved only once.
    URL.revokeObjectURL(pdf.blobUrl)
  }
}
