/*
 * Checks computeDeskSummary from the outside, with small placements built by a fixture. The cases
 * cover the review status of a day's journal, leave requests, repeated feedback, and the grouping
 * and counting behind the desk's numbers.
 */
import { expect, test } from 'vitest'

import { placement } from '@/internship/placements/fixtures'

import { computeDeskSummary } from './rules'

const work = { time: '08:00', text: 'Rapat' }
const note = { time: '14.05', text: '[Feedback Pembimbing]: Lengkapi', type: 'FEEDBACK' }

// Unreadable JSON counts as plain text and waits for review. Feedback alone, or a mere reason for
// the place of attendance, leaves nothing to review, so no row is built and the status is
// undefined.
test.each([
  [[work], false, 'MENUNGGU_REVIEW'],
  [[work, note], false, 'REVISI'],
  [[work, note], true, 'DISETUJUI'],
  ['[{rusak', false, 'MENUNGGU_REVIEW'],
  [[note], false, undefined],
  [[{ time: '07:00', text: '[Alasan Presensi: Luar Radius]' }], false, undefined],
])('the journal %j, verified: %s, is %s', (journal, is_verified, status) => {
  // Strings go in untouched so that the broken journal really arrives broken.
  const kegiatan = typeof journal === 'string' ? journal : JSON.stringify(journal)
  const { logbookList } = computeDeskSummary([
    placement('ani', { AbsensiPkl: [{ id: 'hari', tanggal: '', kegiatan, is_verified }] }),
  ])
  expect(logbookList[0]?.status_verifikasi).toBe(status)
})

test('a leave waits for its review, since it counts only then', () => {
  // There is no kegiatan here: the text to review is made from status and keterangan alone.
  const day = { id: 'hari', tanggal: '', status: 'SAKIT', keterangan: 'Demam' }
  const { logbookList } = computeDeskSummary([placement('ani', { AbsensiPkl: [day] })])
  expect(logbookList).toMatchObject([{ kegiatan: 'Permohonan sakit: Demam', status_verifikasi: 'MENUNGGU_REVIEW' }])
})

test('a second request for a revision shows in place of the first', () => {
  // The prefix is part of the stored text but not of the expected note.
  const again = { ...note, text: '[Feedback Pembimbing]: Tambahkan foto' }
  const day = { id: 'hari', tanggal: '', kegiatan: JSON.stringify([work, note, again]) }
  const { logbookList } = computeDeskSummary([placement('ani', { AbsensiPkl: [day] })])
  expect(logbookList[0]?.catatan_pembimbing).toBe('Tambahkan foto')
})

test('the desk invents nothing, and groups those who were visited together', () => {
  const visit = (tanggal: string) => ({ kunjungan_json: [{ tanggal }] })
  // Ani and budi were visited within the same minute, cici ten seconds after budi but in the next
  // one, hence two groups. Dedi's visit has no date and sorts last.
  const { siswaList, kunjunganList, stats } = computeDeskSummary([
    placement('ani', {
      ...visit('2026-07-01T02:00:10Z'),
      AbsensiPkl: [
        { id: 'a', tanggal: '', jam_masuk: '07:00' },
        { id: 'b', tanggal: '' },
      ],
    }),
    placement('budi', { ...visit('2026-07-01T02:00:50Z'), tanggal_selesai: '2020-01-01' }),
    placement('cici', visit('2026-07-01T02:01:00Z')),
    placement('dedi', { kunjungan_json: [{ tahap: 'PENJEMPUTAN' }], tanggal_selesai: '2020-01-01' }),
  ])
  expect(siswaList[0]).toMatchObject({ kelas: '-', tanggal_mulai: '', tanggal_selesai: '', total_kehadiran: 1 })
  expect(kunjunganList.map(({ siswa_names }) => siswa_names)).toEqual([['cici'], ['ani', 'budi'], ['dedi']])
  // Budi and dedi are both past their end date, but dedi already has a PENJEMPUTAN visit, so one
  // is overdue.
  expect(stats).toMatchObject({ siswa_overdue: 1, absensi_pending_verification: 2, total_mitra_industri: 1 })
})
