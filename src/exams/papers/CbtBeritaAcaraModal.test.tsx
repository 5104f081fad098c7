import { screen } from '@testing-library/react'
import { requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { fillIn, gone, press } from '@tests/screen'
import { expect, test } from 'vitest'

import { dataChanged } from '@/core/cache'
import { cbtApi } from '@/exams/api'

import CbtBeritaAcaraModal from './CbtBeritaAcaraModal'

test("saving the minutes again does not undo a colleague's later note", async () => {
  await signIn('pembimbing@sekolah.test')
  const jadwal = await cbtApi.getJadwalById('sesi-2-xi-pplg-1')
  showDialog(<CbtBeritaAcaraModal jadwal={jadwal} onClose={() => {}} />)
  await press('Isi & Tanda Tangani')
  await fillIn('Catatan Kejadian Khusus', 'Tertib')
  await press('Simpan')
  await gone('Kembalikan Isian')

  await cbtApi.updateJadwal(jadwal.id, { setting_keamanan: { catatan_kejadian_khusus: 'Listrik padam' } })
  await dataChanged('jadwal-ujian')
  await screen.findByText('Listrik padam')
  await press('Isi & Tanda Tangani')
  await press('Simpan')
  await gone('Kembalikan Isian')
  expect(requests('put')).toHaveLength(2)
})
