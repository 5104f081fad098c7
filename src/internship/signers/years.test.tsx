/*
 * Checks that papers of a past school year bear the principal and the date of that year, and that
 * work done after the summer is dated today. The papers are drawn as dialogs or read back from a
 * PDF, against the answers of the test server. The cases that need a former principal first write
 * one into last year's chart, before the paper reads it.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { beforeEach, expect, test } from 'vitest'

import { strukturApi } from '@/academic/organisation/api'
import { cache } from '@/core/cache'
import { formatTenantDateTime } from '@/core/dates'
import { scheduleOf } from '@/internship/competency-exam/schedulePdf'
import { toGradeRow } from '@/internship/grading/rules'
import DudiRecapPrint from '@/internship/monitoring/DudiRecapPrint'
import PklMatriksTpPrintModal from '@/internship/objectives/PklMatriksTpPrintModal'
import PklSidangCetakModal from '@/internship/papers/PklSidangCetakModal'
import { placement } from '@/internship/placements/fixtures'
import { hubinQueries } from '@/internship/queries'
import RekapPresensiPklPrintModal from '@/internship/recap/RekapPresensiPklPrintModal'
import SupervisorPaper from '@/internship/supervisor/SupervisorPaper'
import KunjunganPrintModal from '@/internship/visits/KunjunganPrintModal'
import { guruApi } from '@/teachers/api'

// Vitest calls a function that beforeEach returns as a cleanup, so void drops whatever the helper
// gives back.
beforeEach(() => void withoutPictures())

const close = () => {}
const grades = { rows: [], grades: hubinQueries.rekap({}) }
const major = { id: 'PPLG', nama: 'PPLG' }
const month = { rows: [], month: '2026-03', period: 'Maret 2026' }
const desk = { placements: [], visits: [], tpTahun: '2025/2026' }
/**
 * This placement tells its year by id, while most papers below get the name 2025/2026. Both ways
 * must lead to the same year.
 */
const intern = placement('dulu', { tahun_pelajaran_id: 'tp-2025' })

/**
 * The lists are left empty where they can be: the signature and its date are what is looked at.
 */
const papers = {
  objectives: <PklMatriksTpPrintModal major={major} tahunPelajaran="2025/2026" slots={[]} onClose={close} />,
  companies: <DudiRecapPrint {...grades} year="2025/2026" onClose={close} />,
  examinations: <PklSidangCetakModal {...grades} tahunPelajaran="2025/2026" onClose={close} />,
  attendance: <RekapPresensiPklPrintModal {...month} dayNumbers={[]} scope={{}} onClose={close} />,
  visits: <KunjunganPrintModal selectedPkl={intern} onClose={close} />,
  supervisor: <SupervisorPaper {...desk} id="doc-nilai" title="Nilai" onClose={close} />,
}

/** Names another principal of last year. */
async function formerPrincipal() {
  await signIn('admin@sekolah.test')
  const [post] = (await strukturApi.getStrukturOrganisasiTree()).KEPALA_SEKOLAH!
  const year = { start_date: '2025-07-14', tahun_pelajaran_id: 'tp-2025' }
  // The year's id puts the assignment into last year, so the principal of the active year stays as
  // he was.
  await strukturApi.assignGuruToUnit(post!.id, { ...year, guru_id: 'guru-001' })
  return (await guruApi.detail('guru-001')).nama_guru
}

test.each(Object.entries(papers))(
  "last year's %s are signed by the principal of that year, and then",
  async (_, paper) => {
    // The post must be given before the dialog opens, or the paper could read the chart without
    // it.
    const name = await formerPrincipal()
    showDialog(paper)
    expect(await screen.findByText(name)).toBeDefined()
    // A past year's paper must not carry today's date.
    expect(document.body.textContent).not.toContain(formatTenantDateTime(new Date()))
  },
)

/**
 * Signed in August 2026, after the school year 2025/2026 was over.
 */
const examined = { waktu_ttd_siswa: '2026-08-05T03:00:00Z' }
const examinee = toGradeRow({ id: intern.id, Siswa: intern.Siswa, nilai_json: examined })

/**
 * Both still belong to last year by their year, but one internship ends in October and the other
 * was examined in August. These dates move the papers on.
 */
const afterSummer = {
  visits: <KunjunganPrintModal selectedPkl={{ ...intern, tanggal_selesai: '2026-10-30' }} onClose={close} />,
  examinations: <PklSidangCetakModal {...grades} rows={[examinee]} tahunPelajaran="2025/2026" onClose={close} />,
}

test.each(Object.entries(afterSummer))('%s after the summer have papers of the new year', async (_, paper) => {
  await signIn('hubin@sekolah.test')
  showDialog(paper)
  await screen.findByText(intern.id)
  // The intern's id may show while other reads still run. The date is checked once none is left,
  // when the paper no longer changes.
  await waitFor(() => expect(cache.isFetching()).toBe(0))
  expect(document.body.textContent).toContain(formatTenantDateTime(new Date()))
})

test("and so is last year's exam schedule", async () => {
  const name = await formerPrincipal()
  const { all } = await readPdf(await scheduleOf({ jurusanId: 'PPLG', jurusanNama: 'PPLG', year: '2025/2026' }, []))
  expect(all).toContain(name)
  // The schedule gets no rows, so its date follows from the year alone: the end of June, not
  // today.
  expect(all).toContain('30 Juni 2026')
})

test('nor does who holds a post today sign for a year in which nobody is known to have held it', async () => {
  await signIn('hubin@sekolah.test')
  const { nama_guru } = await guruApi.detail('guru-037')
  const signed = async (year: string) => {
    // An empty chart, for one request only, so each call of signed has to set it again. A name on
    // the paper then cannot come from the chart.
    answerOnce('get', '/academic/struktur-organisasi/tree', { body: { success: true, data: {} } })
    return (await readPdf(await scheduleOf({ jurusanId: 'AKL', jurusanNama: 'AKL', year }, []))).all
  }
  // The same teacher is expected for the year 2026/2027 and must be missing for 2025/2026, though
  // both papers are made from an empty chart.
  expect([(await signed('2026/2027')).includes(nama_guru), (await signed('2025/2026')).includes(nama_guru)]).toEqual([
    true,
    false,
  ])
})
