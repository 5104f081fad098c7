/*
 * Prints the same 120 letters through two separate mounts of the register hook and checks that the
 * second print adds nothing.
 */
import { renderHook } from '@testing-library/react'
import { requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { getTenantToday } from '@/core/time'

import { nextNumber, type LetterEntry } from './rules'
import { useLetterRegister } from './useLetterRegister'

test('the letters to more companies than a page of the register holds keep their numbers when printed again', async () => {
  await signIn('hubin@sekolah.test')
  const letters = Array.from({ length: 120 }, (_, place): LetterEntry => ({
    id: String(place),
    letter: {
      nomor_surat: nextNumber('hubin'),
      judul: `Surat Pengantar Praktik Kerja Lapangan (PKL) - PT ${place}`,
      tujuan_surat: 'Pimpinan / HRD DUDI Mitra',
      tanggal_surat: getTenantToday(),
      isi_ringkas: 'Digenerasikan dari modul Cetak Berkas (hubin). Agenda: -',
      kategori_surat: 'Dinas',
    },
  }))
  // A fresh mount starts with an empty map of entries, so the second print has to find its letters
  // in the register, across pages.
  const print = () => renderHook(useLetterRegister).result.current(letters)
  const numbers = await print()
  expect(await print()).toEqual(numbers)
  // Still 120 after two prints.
  expect(requests('post', '/correspondence/surat-keluar')).toHaveLength(letters.length)
})
