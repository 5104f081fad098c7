import { render, screen } from '@testing-library/react'
import { user } from '@tests/screen'
import { expect, test } from 'vitest'

import type { Desk } from '@/exams/desk/rules'

import { buildDefaultExamDays } from './cells'
import { bankOptionsOf, subjectOptionsOf } from './options'
import { TimetableCell } from './TimetableCell'

test('the papers of the majors find a place, also after all that a grade sits together, and are matched without these', async () => {
  const [day] = buildDefaultExamDays('2026-11-30', 1)
  const row = (mapel_id: string, kelompok: string) => ({
    mapel_id,
    Mapel: { nama_mapel: mapel_id, kelompok },
    Kelas: { tingkat: 11, Jurusan: { kode: 'AKL' } },
  })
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
  await user.selectOptions(screen.getByRole('combobox'), screen.getByRole('option', { name: /Paket MPP/ }))
  await user.click(screen.getByRole('button', { name: 'Konsentrasi Keahlian' }))
  expect(screen.getByRole('combobox', { name: 'Bank soal AKL' })).toHaveProperty('value', 'draft_Perpajakan_AKL')
})
