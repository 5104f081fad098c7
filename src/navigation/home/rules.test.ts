/*
 * Fixes how the words for a position become codes and which home page follows from them. The first
 * table tests single words, the middle test a whole record, and the last table runs complete users
 * through `resolveHomeDashboard`. `user` builds the smallest record that these functions accept.
 */
import { expect, test } from 'vitest'

import { collectPositionCodes, normalizePositionCode } from '@/core/positions'
import type { SessionUser } from '@/core/session'

import { resolveHomeDashboard } from './rules'

// `TU` becomes a post, yet `Kepala TU` is merely upper-cased with its space kept.
test.each([
  [undefined, ''],
  [' wali kelas ', 'WALIKELAS'],
  ['Wakil Kepala Sekolah Bidang Kurikulum', 'KURIKULUM'],
  ['Kepala Sekolah', 'KEPALA_SEKOLAH'],
  ['Piket Gerbang', 'PIKET'],
  ['Satpam', 'GERBANG'],
  ['TU', 'TU_KEPALA'],
  ['Kepala TU', 'KEPALA TU'],
  ['Guru BK', 'GURU BK'],
  ['Pembina Taruna', 'PEMBINA_ESKUL'],
  ['Kasir Koperasi', 'KOPERASI'],
  ['KASIR_KOPERASI', 'MANAJER_TOKO_KOPERASI'],
  ['Pembimbing PKL', 'PEMBIMBING_PKL'],
])('%s is the position %s', (word, code) => {
  expect(normalizePositionCode(word)).toBe(code)
})

const user = (role: string, more: Partial<SessionUser> = {}): SessionUser => ({
  id: '1',
  role: { name: role },
  ...more,
})

test('a person collects every position once, wherever their record names it', () => {
  const guru = { id: 'g', tugas_tambahan: 'Wali Kelas', wali_kelas_di: { id: 'k' }, jabatan_list: ['Satpam'] }
  const more = { guru_profile: guru, positions: [{ name: 'Waka Kurikulum' }, 'Toolman'], is_pembimbing_pkl: true }
  // `toEqual` compares order as well, so the role has to come first and the internship flag last.
  expect(collectPositionCodes(user('GURU', more))).toEqual([
    'GURU',
    'WALIKELAS',
    'KURIKULUM',
    'TOOLMAN',
    'GERBANG',
    'PEMBIMBING_PKL',
  ])
})

// The two `GURU` rows with a position show the precedence: being principal overrides teaching,
// while a gate post does not.
test.each([
  [user('SUPERADMIN'), 'Dashboard Platform'],
  [user('ADMIN'), 'Dashboard Admin'],
  [user('SISWA'), 'Dashboard Siswa'],
  [user('ANGGOTA_KOPERASI_EXTERNAL'), 'Dashboard Koperasi'],
  [user('GURU', { position_codes: ['Kepala Sekolah'] }), 'Overview Eksekutif'],
  [user('GURU', { position_codes: ['Satpam'] }), 'Beranda Guru'],
  [user('STAF', { capabilities: ['attendance.gate.scan.all'] }), 'Pos Keamanan'],
  [user('STAF', { position_codes: ['TU_KEUANGAN'] }), 'TU Keuangan & SPP'],
  [user('STAF', { guru_profile: { id: 'g', jenis_ptk: 'TENAGA_KEPENDIDIKAN' } }), 'Tata Usaha'],
  [user('STAF', { position_codes: ['BENDAHARA_KOPERASI'] }), 'Dashboard Koperasi'],
])('%j lands on %s', (who, label) => {
  expect(resolveHomeDashboard(who).label).toBe(label)
})
