import { render, screen } from '@testing-library/react'
import { user } from '@tests/screen'
import { expect, test } from 'vitest'

import type { Desk } from '@/exams/desk/rules'

import { buildDefaultExamDays } from './cells'
import { TimetableCell } from './TimetableCell'

test('the papers of the majors find a place, also after all that a grade sits together', async () => {
  const [day] = buildDefaultExamDays('2026-11-30', 1)
  const column = {
    grade: 11,
    subjects: [{ id: 'MTK', namaMapel: 'Matematika', soalCount: 1, bankCount: 1, label: 'Matematika' }],
    banks: [],
    departments: [{ id: 'AKL', kode: 'AKL', nama: 'Akuntansi', rombelNames: ['XI AKL 1'] }],
    placed: ['MTK'],
  }
  const desk = { sessions: [] as Desk['sessions'] } as Desk
  render(<TimetableCell {...{ desk, day: day!, slot: day!.sessions[1]!, column }} value="" onChange={() => {}} />)
  await user.selectOptions(screen.getByRole('combobox'), screen.getByRole('option', { name: /Paket MPP/ }))
  expect(screen.getByText('Atur Mapel Kejuruan per Jurusan')).toBeTruthy()
})
