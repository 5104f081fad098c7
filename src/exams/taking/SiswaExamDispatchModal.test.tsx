/*
 * Checks which greeting the dispatch dialog gives for a set of sessions, and then the rule that
 * decides whether a session is open at a given time. The second part calls the rule directly,
 * since the dialog shows whatever list it is given.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'

import { isCbtExamOpen, type MyExam } from '@/exams/rules'

import SiswaExamDispatchModal from './SiswaExamDispatchModal'

afterEach(cleanup)

// An empty list expects no heading at all, hence undefined. One ACTIVE session among drafts is
// enough for the active greeting.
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
  // The handler is passed in each row, so it is the waiting state that hides the button.
  expect(!!screen.queryByText('Buka Menu CBT')).toBe(hasMenu)
})

// The end at nine shuts out a student who has not begun, but not one in progress; FINISHED closes
// a session even within its time. The draft rows pin the start to the minute: closed at 07:29,
// open at 07:30.
test.each([
  ['ACTIVE', undefined, '08:59', true],
  ['ACTIVE', undefined, '09:01', false],
  ['ACTIVE', 'IN_PROGRESS', '09:01', true],
  ['ACTIVE', 'FINISHED', '08:00', false],
  ['DRAFT', undefined, '07:29', false],
  ['DRAFT', undefined, '07:30', true],
] as const)(
  'a session %s that ends at 9, with a student %s, calls at %s: %s',
  (status_jadwal, status_peserta, at, is) => {
    // The fixed offset makes the outcome independent of the time zone of the machine.
    const on = (time: string) => `2026-11-30T${time}:00+07:00`
    const times = { tanggal_mulai: on('07:30'), tanggal_selesai: on('09:00') }
    expect(isCbtExamOpen({ status_jadwal, status_peserta, ...times }, Date.parse(on(at)))).toBe(is)
  },
)
