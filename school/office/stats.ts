/*
 * Serves the figures of the office dashboard, computed afresh from the records on every request.
 * One pass gathers letters, transfers, certificates, diplomas and staff, and the reply holds
 * mostly counts. The latest outgoing letters are the exception, since their titles need a right of
 * their own.
 */
import type { TuStats } from '../../src/office/desk/rules.ts'
import { awaitsSignature } from '../../src/office/rules.ts'
import { periodOf } from '../academic/periods.ts'
import { group, may } from '../engine/access.ts'
import { text, type Call, type Family } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import { transfersIn } from '../students/transfers.ts'
import { activeStaff } from '../teachers/active.ts'
import { letterReaders, outboxReaders } from './access.ts'
import { issuedCertificates } from './certificates.ts'
import { expeditionOf } from './clearance.ts'

/**
 * Wrapping the value in an array and flattening it lets position_codes be a list, one code or
 * missing. A code such as 'TU_X' matches by its prefix.
 */
const officeStaff = group(({ user }) => [user.position_codes].flat().some((code) => text(code).startsWith('TU')))

function figures(call: Call): TuStats {
  const { records } = call
  const incoming = records.find('correspondence/surat-masuk')
  const outgoing = records.find('correspondence/surat-keluar')
  const transfers = transfersIn(records, periodOf(call))
  // Several statuses may be wanted at once, and a letter counts once if it has one of them.
  const withStatus = (letters: { status: string }[], ...wanted: string[]) =>
    letters.filter(({ status }) => wanted.includes(status)).length
  // Compares the first seven characters, so in '2026-12' a letter of '2026-12-05' counts and one
  // of '2026-11-30' does not. A letter without a date is left out.
  const thisMonth = (letters: { tanggal_surat?: string | null }[]) =>
    letters.filter(({ tanggal_surat }) => tanggal_surat?.startsWith(today().slice(0, 7))).length
  // The incoming figure is the remainder: with 5 transfers of which 2 are MUTASI_KELUAR, masuk is
  // 3. A further tipe would therefore be counted as incoming.
  const keluar = transfers.filter(({ tipe }) => tipe === 'MUTASI_KELUAR').length
  // The safe holds diplomas of every year, and most of the time none of the one that runs.
  const { rekap } = expeditionOf(call)
  // The titles of letters name students.
  const latest = (may(outboxReaders, call) ? outgoing : [])
    .toSorted((a, b) => text(a.tanggal_surat).localeCompare(text(b.tanggal_surat)))
    .slice(-6)
  // latest runs from oldest to newest and keeps the last six, so it is turned round below to show
  // the newest first. A caller who may not read the outbox gets an empty list there but still sees
  // the counts.
  return {
    bukuInduk: { totalSiswaAktif: records.find('academic/siswa', { status: 'AKTIF' }).length },
    suratMasuk: {
      baru: withStatus(incoming, 'BARU'),
      total: incoming.length,
      disposisi: withStatus(incoming, 'DISPOSISI', 'PROSES'),
    },
    suratKeluar: { draft: outgoing.filter(awaitsSignature).length, menungguTtd: withStatus(outgoing, 'MENUNGGU_TTD') },
    persuratan: {
      totalSuratBulanIni: thisMonth([...incoming, ...outgoing]),
      suratKeteranganBulanIni: thisMonth(issuedCertificates(records)),
    },
    mutasi: { keluar, masuk: transfers.length - keluar },
    ijazah: {
      sisaBrankas: rekap.total_di_brankas,
      sudahDiserahkan: rekap.total_sudah_diambil,
      totalLulusan: rekap.total_lulusan,
    },
    kepegawaian: { totalPtk: activeStaff(records).length },
    recentActivities: latest.toReversed().map((letter) => ({
      id: letter.id,
      title: text(letter.judul),
      kategori: text(letter.kategori_surat),
      nomor_surat: letter.nomor_surat,
      tujuan: text(letter.tujuan_surat),
      tanggal: text(letter.tanggal_surat),
    })),
  }
}

export const officeStats: Family = {
  actions: [
    {
      method: 'get',
      path: 'dashboard/tu/stats',
      who: [...letterReaders, 'academic.teachers.manage', officeStaff],
      run: (call) => ({ data: figures(call) }),
    },
  ],
}
