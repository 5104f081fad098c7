/*
 * Checks who signs curriculum papers of an earlier school year. Each paper is shown in a dialog
 * after sign-in, and the name in it is compared with the post holders of that year.
 */
import { screen } from '@testing-library/react'
import { signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { withoutPictures } from '@tests/files'
import { expect, test } from 'vitest'

import { strukturApi } from '@/academic/organisation/api'
import StrukturKurikulumPrintModal from '@/curriculum/structure/StrukturKurikulumPrintModal'
import type { SupervisiRecord } from '@/curriculum/supervision/rules'
import SupervisiBeritaAcaraDocument from '@/curriculum/supervision/SupervisiBeritaAcaraDocument'
import { guruApi } from '@/teachers/api'

const close = () => {}
/**
 * The cast allows a visit with just an id and a date. The date lies in the school year 2025/2026.
 */
const visit = { id: 'dulu', tanggal: '2026-03-12' } as SupervisiRecord
const year = { tahunPelajaranId: 'tp-2025', tahun: '2025/2026' }

const papers = {
  structure: <StrukturKurikulumPrintModal rows={[]} majors={[]} {...year} onClose={close} />,
  supervision: <SupervisiBeritaAcaraDocument visit={visit} onClose={close} />,
}

test.each(Object.entries(papers))("last year's %s is signed by the principal of that year", async (_, paper) => {
  withoutPictures()
  await signIn('admin@sekolah.test')
  const [post] = (await strukturApi.getStrukturOrganisasiTree()).KEPALA_SEKOLAH!
  // The term starts in July 2025, before the visit of March 2026, so it covers both papers.
  const past = { start_date: '2025-07-14', tahun_pelajaran_id: 'tp-2025' }
  await strukturApi.assignGuruToUnit(post!.id, { ...past, guru_id: 'guru-001' })
  const { nama_guru } = await guruApi.detail('guru-001')
  showDialog(paper)
  expect(await screen.findByText(nama_guru)).toBeDefined()
})

test("last year's structure is not signed by today's deputy where that year names none", async () => {
  withoutPictures()
  await signIn('kurikulum@sekolah.test')
  showDialog(papers.structure)
  // Waiting for the date line comes first: `queryByText` doesn't wait, and would also find no name
  // in a paper not yet drawn.
  expect(await screen.findByText(/30 Juni 2026$/)).toBeDefined()
  expect(screen.queryByText(/^Dewi Anggraini/)).toBeNull()
})
