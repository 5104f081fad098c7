/*
 * Renders a single timetable cell and checks what a planner sees in it. The first test goes from
 * the subject select through the package dialog to a matched bank; the second reads the warning
 * about classes that have no session yet.
 */
import { render, screen } from '@testing-library/react'
import { user } from '@tests/screen'
import { expect, test } from 'vitest'

import { cleanBank, cleanJadwal } from '@/exams/answers'
import type { Desk } from '@/exams/desk/rules'

import { buildDefaultExamDays, encodeMultiJurusanSlot } from './cells'
import { bankOptionsOf, subjectOptionsOf } from './options'
import { TimetableCell } from './TimetableCell'

// The only common subject is already placed, so the select has no subject left to offer, yet it
// must stay enabled because the grade has a major.
test('the papers of the majors find a place, also after all that a grade sits together, and are matched without these', async () => {
  const [day] = buildDefaultExamDays('2026-11-30', 1)
  const row = (mapel_id: string, kelompok: string) => ({
    mapel_id,
    Mapel: { nama_mapel: mapel_id, kelompok },
    Kelas: { tingkat: 11, Jurusan: { kode: 'AKL' } },
  })
  // No banks are passed in below, so the expected value is the placeholder `draft_Perpajakan_AKL`.
  // Bahasa Sunda is sat by the whole grade and must not be matched.
  const rows = [row('Bahasa Sunda', 'UMUM'), row('Perpajakan', 'KEJURUAN')]
  const column = {
    grade: 11,
    subjects: subjectOptionsOf(11, rows, []),
    banks: bankOptionsOf(11, rows, []),
    departments: [{ id: 'AKL', kode: 'AKL', nama: 'Akuntansi', rombelNames: ['XI AKL 1'] }],
    placed: ['Bahasa Sunda'],
  }
  const desk = { sessions: [] as Desk['sessions'] } as Desk
  render(<TimetableCell {...{ desk, day: day!, slot: day!.sessions[1]!, column }} value="" onChange={() => {}} />)
  // The select is the only combobox until the dialog opens; after that the one for the major has
  // to be found by its name.
  await user.selectOptions(screen.getByRole('combobox'), screen.getByRole('option', { name: /Paket MPP/ }))
  await user.click(screen.getByRole('button', { name: 'Konsentrasi Keahlian' }))
  expect(screen.getByRole('combobox', { name: 'Bank soal AKL' })).toHaveProperty('value', 'draft_Perpajakan_AKL')
})

test('a class whose paper is written after its package was published is named until it has a session', () => {
  const [day] = buildDefaultExamDays('2026-11-30', 1)
  const majors = ['AKL', 'KUL']
  // Both papers exist by now, though the plan below still holds a placeholder for KUL.
  const papers = majors.map((kode) =>
    cleanBank({ id: `b-${kode}`, mapel_id: `KK ${kode}`, tingkat: 'XI', jurusan: kode }),
  )
  const setting_keamanan = { nama_sesi_waktu: 'Sesi 1' }
  // Covers the class of AKL alone, with the very bank that the plan names.
  const session = cleanJadwal({
    id: 'j',
    bank_soal_id: 'b-AKL',
    target_kelas_ids: ['XI AKL'],
    BankSoal: papers[0],
    setting_keamanan,
  })
  const rooms = majors.map((id) => ({ kelas_id: `XI ${id}`, nama_kelas: `XI ${id}`, tingkat: 11, jurusan_id: id }))
  // A session of the same slot for another subject, MTK, to show that sitting something else does
  // not count as having the package's paper.
  const common = (...target_kelas_ids: string[]) => {
    return { ...session, bank_soal_id: 'mtk', target_kelas_ids, BankSoal: { ...papers[0]!, mapel_id: 'MTK' } }
  }
  const banks = bankOptionsOf(11, [], papers)
  const column = { grade: 11, subjects: [], banks, departments: [], placed: [] }
  // Planned before anybody had written it.
  const value = encodeMultiJurusanSlot({ title: 'KK', assignments: { AKL: 'b-AKL', KUL: 'draft_KK KUL_KUL' } })
  // Returns the warning up to its first full stop, or undefined where there is none. Unmounting
  // keeps the cells of successive calls apart.
  const notice = (...sessions: Desk['sessions']) => {
    const desk = { sessions, rooms: rooms as Desk['rooms'], banks: papers } as Desk
    const cell = <TimetableCell {...{ desk, day: day!, slot: day!.sessions[1]!, column, value }} onChange={() => {}} />
    const { container, unmount } = render(cell)
    const text = /Belum terbit untuk [^.]+/.exec(container.textContent)?.[0]
    unmount()
    return text
  }
  // AKL has its session, so only the class of KUL is named.
  expect(notice(session)).toBe('Belum terbit untuk XI KUL')
  // Nobody had written any of them.
  expect(notice(common('XI AKL', 'XI KUL'))).toBe('Belum terbit untuk XI AKL, XI KUL')
  // With no sessions at all nothing has been published yet, and the cell gives no warning.
  expect(notice()).toBeUndefined()
})
