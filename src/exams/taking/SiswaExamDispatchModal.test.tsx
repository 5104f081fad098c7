import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'

import type { MyExam } from '@/exams/rules'

import SiswaExamDispatchModal from './SiswaExamDispatchModal'

afterEach(cleanup)

test.each([
  [[], undefined, false],
  [['DRAFT'], 'Bersiap, Eka! 🕐', false],
  [['DRAFT', 'ACTIVE'], 'Semangat Ujian, Eka! ✨', true],
])('sessions %j greet with %s', (states, title, hasMenu) => {
  const exams = states.map((status_jadwal) => ({ id: status_jadwal, mapel: 'Sejarah', status_jadwal }) as MyExam)
  render(
    <SiswaExamDispatchModal
      activeExams={exams}
      studentName="EKA YULIANTI"
      onClose={() => {}}
      onGoToCbtTab={() => {}}
    />,
  )
  expect(screen.queryByRole('heading')?.textContent).toBe(title)
  expect(!!screen.queryByText('Buka Menu CBT')).toBe(hasMenu)
})
