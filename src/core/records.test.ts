/*
 * Pins down how list choices are cleaned, how raw records are completed from a blank one, and how
 * single records are taken out of an answer. The requests run after a sign-in, with `answerOnce`
 * preparing an answer beforehand.
 */
import { answerOnce, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { chosen, fill, getRecord } from './records'
import { tenantApi } from './tenant'

test('only what was chosen narrows a list, and "no" is a choice', () => {
  expect(chosen({ a: 'ALL', b: '', c: undefined, d: null, e: false, f: 'x' })).toEqual({ e: false, f: 'x' })
})

test('a record gets the fields and counts it lacks', () => {
  type Row = { id: string; nama: string; kode: string | null; _count: { Kelas: number; Siswa: number } }
  const blank = { nama: '', kode: null, _count: { Kelas: 0, Siswa: 0 } }
  // `nama` is null and `kode` missing: both take the blank's value. Counts are filled one by one,
  // so `Kelas` stays 2 and only `Siswa` becomes 0.
  expect(fill<Row>({ id: '1', nama: null, _count: { Kelas: 2 } }, blank)).toEqual({
    id: '1',
    nama: '',
    kode: null,
    _count: { Kelas: 2, Siswa: 0 },
  })
})

test('numbers that arrive as texts are numbers, and codes stay texts', () => {
  type Row = { id: string; nis: string; jumlah: number; _count: { Siswa: number } }
  // `jumlah` and `Siswa` have numbers in the blank, and `nis` a text. So `12.5` is converted,
  // while `0012` keeps its zeros.
  const raw = { id: '1', nis: '0012', jumlah: '12.5', _count: { Siswa: '30' } } as never
  expect(fill<Row>(raw, { nis: '', jumlah: 0, _count: { Siswa: 0 } })).toEqual({
    id: '1',
    nis: '0012',
    jumlah: 12.5,
    _count: { Siswa: 30 },
  })
})

test('a record comes with or without an envelope, and an answer that lacks it is a failure', async () => {
  await signIn()
  // The second body sets `success` back to undefined, which leaves the record bare, without
  // envelope or flag.
  for (const body of [{ data: { id: 'a' } }, { success: undefined, id: 'a' }]) {
    answerOnce('get', '/laporan', { body: { success: true, ...body } })
    expect(await getRecord('/laporan')).toEqual({ id: 'a' })
  }
  answerOnce('get', '/laporan', { body: { success: true, data: null } })
  await expect(getRecord('/laporan')).rejects.toThrow('tidak berisi data')
})

test('an answer without the own school is a failure, or pages would wait for it for ever', async () => {
  await signIn()
  await tenantApi.getMyTenant() // the sign-in's own read is over by now
  answerOnce('get', '/me/tenant', { body: { success: true, data: null } })
  await expect(tenantApi.getMyTenant()).rejects.toThrow('tidak berisi data')
})
