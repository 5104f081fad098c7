/*
 * Signs in a teacher, makes the first read of the banks fail with 403, and checks that the card
 * reports the failure without calling any duty unmade, then recovers once the retry succeeds.
 */
import { screen } from '@testing-library/react'
import { answerOnce, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { gone, press } from '@tests/screen'
import { expect, test } from 'vitest'

import TeacherCbtDutyCard from './TeacherCbtDutyCard'

test('banks that could not be read are not shown as never made', async () => {
  await signIn('guru@sekolah.test')
  answerOnce('get', '/cbt/bank-soal', { status: 403 })
  showDialog(<TeacherCbtDutyCard />)
  await screen.findByText(/Tugas penyusunan soal gagal dimuat/)
  expect(screen.queryByText('Belum Dibuat')).toBeNull()
  await press('Coba lagi')
  await screen.findAllByText('Siap Diuji')
  await gone(/gagal dimuat/)
})
