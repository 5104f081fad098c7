/*
 * Keeps the book of visits in one store, where coming and leaving are rows of their own, told
 * apart by `arah`; a null `arah` marks someone who registered online and is still awaited.
 * Creating and editing both end in `keep`, which stores the row and then announces it, while the
 * list and the security post's figures read the same rows back. The figures join them with the
 * day's taps and permits. The school's date comes from `gateDayOf`, so the day turns by the
 * school's own time zone. The seed fills the same store with sixty past days and today.
 */
import { guestRowsOf } from '../../src/attendance/security-desk/visits.ts'
import { computePermitStats } from '../../src/student-affairs/duty-desk/permits.ts'
import { holdersOf, may } from '../engine/access.ts'
import { action, found, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, clockIn, momentOf, today, toTime, weekdayOf } from '../engine/clock.ts'
import { paged } from '../engine/resource.ts'
import type { Row, Seed } from '../engine/store.ts'
import { chance } from '../seed/history.ts'
import { genderOf, nameOf, phoneOf, pick } from '../seed/names.ts'
import { gateDayOf } from './gateDay.ts'
import { schoolDays } from './schoolDays.ts'
import { arriveWithoutCard, gatekeepers, latestFirst, studentsAtGate } from './taps.ts'

const path = 'attendance/gerbang/log'
type Entry = Row<typeof path>

const office = holdersOf('TU_KEPALA', 'TU_PERSURATAN', 'TU_KEUANGAN', 'TU_KEPEGAWAIAN', 'TU_SARPRAS')
const writers = [...gatekeepers, office]
/** The book holds visitors' telephone numbers and why parents came. */
const readers = [...writers, 'attendance.guests.view']

/**
 * Shared by creating and editing. The edit loosens `arah` to allow null, since an awaited
 * visitor's details may be corrected before he has come.
 */
const visit = {
  nama_tamu: required(is.text, 'Nama tamu wajib diisi'),
  keperluan_tamu: required(is.text, 'Keperluan kunjungan wajib diisi'),
  ...texts(
    'instansi_tamu',
    'kontak_tamu',
    'catatan',
    'jabatan_tamu',
    'pejabat_dituju',
    'nomor_surat_tugas',
    'pesan_kesan',
  ),
  arah: required(is.oneOf('MASUK', 'KELUAR')),
  kategori_buku: is.oneOf('UMUM', 'KHUSUS'),
}

/**
 * Replaces the whole row under its id, so a caller that edits must pass the old fields along. The
 * announcement follows the write, so a screen that reloads on it finds the new row.
 */
function keep({ records, announce }: Call, entry: Entry) {
  records.put(path, entry)
  announce('buku_tamu_update', { id: entry.id })
  return { data: entry }
}

function list(call: Call) {
  const { startDate = gateDayOf(call).tanggal, tipe_orang = 'SEMUA', limit = '100' } = call.query
  // Many register online days before they come.
  const awaitedSince = addDays(startDate, -14)
  // An awaited row is judged by an earlier bound than the others: with a start of 2027-03-15 it
  // still shows when dated 2027-03-01, while a visit that took place must be of 15 March or later.
  // Dates compare correctly as plain strings here because they are written year first.
  const rows = call.records
    .find(path)
    .filter((row) => row.tanggal >= (row.arah === null ? awaitedSince : startDate))
    .filter((row) => ['SEMUA', row.tipe_orang].includes(tipe_orang))
    .sort((a, b) => Date.parse(text(b.waktu_akses)) - Date.parse(text(a.waktu_akses)))
  // The limit is put back after the spread, so that the default of 100 holds when the query names
  // none.
  return paged({ ...call.query, limit }, rows)
}

/** The figures of the security post. */
function figures(call: Call) {
  const { records } = call
  const { tanggal, zone } = gateDayOf(call)
  const { students, pending, arrivals, departures } = studentsAtGate(call)
  // Lateness is read from the status stored with the tap and not reckoned again. Every other
  // arrival counts as on time, so the two figures add up to `hadir_hari_ini`.
  const terlambat = arrivals.filter(({ status }) => status === 'TERLAMBAT').length
  const permits = records.find('kesiswaan/piket', { tanggal })
  // Arrivals and departures are merged and sorted before the cut, so the ten are the latest of
  // both together.
  const recent = latestFirst([...arrivals, ...departures]).slice(0, 10)
  // A school without students gets a percentage of 0, because the `&&` stops before the division.
  // Otherwise it is rounded: 371 arrivals of 400 students are 92.75, shown as 93.
  return {
    data: {
      hadir_hari_ini: arrivals.length,
      tepat_waktu: arrivals.length - terlambat,
      terlambat,
      belum_hadir: pending().length,
      persentase: students.length && Math.round((arrivals.length / students.length) * 100),
      tamu_di_sekolah: guestRowsOf(records.find(path, { tanggal })).filter(({ status }) => status === 'BERKUNJUNG')
        .length,
      izin_keluar_aktif: computePermitStats(permits).countSedangDiLuar,
      recent_activities: recent.map(({ id, orang_id, kelas_id, arah, status, waktu }) => {
        // The tap holds only ids, so name and photo are looked up now. A student or class that is
        // gone leaves these fields empty, or a dash for the class, and does not break the list.
        // The hour is shown with a dot, so 07:05 becomes 07.05.
        const siswa = records.get('academic/siswa', orang_id)
        return {
          id,
          nama: siswa?.nama_siswa,
          nisn: siswa?.nis,
          foto: siswa?.foto,
          kelas: records.get('academic/kelas', kelas_id)?.nama_kelas ?? '-',
          status: arah === 'GERBANG_PULANG' ? 'PULANG' : status,
          jam: clockIn(zone, text(waktu)).slice(11).replace(':', '.'),
          gate: 'Gerbang Utama',
        }
      }),
    },
  }
}

/** The gate's log: visitors, and whoever comes on a day without school. */
export const guests: Family = {
  actions: [
    { method: 'get', path, who: readers, run: list },
    action({
      method: 'post',
      path,
      who: writers,
      body: {
        ...visit,
        ...texts('kelas_snapshot', 'token_input', 'titik_pencatat'),
        tipe_orang: is.oneOf('SISWA', 'GURU', 'TAMU', 'ORANG_TUA', 'ALUMNI', 'KHUSUS'),
        siswa_id: is.id,
        guru_id: is.id,
      },
      // An entry by a gatekeeper also counts as the person's arrival at the gate, and this happens
      // before the book is written. The office may write in the book too, but its entries record
      // no arrival.
      run: (call) => {
        const { siswa_id, guru_id, arah } = call.body
        if (arah === 'MASUK' && may(gatekeepers, call)) arriveWithoutCard(call, siswa_id ?? guru_id)
        // Id, date and time stand after the body, so the server's values win over whatever was
        // sent. Without a kind of person the entry is a guest's.
        return keep(call, {
          ...call.body,
          id: crypto.randomUUID(),
          tipe_orang: call.body.tipe_orang ?? 'TAMU',
          nama_snapshot: call.body.nama_tamu,
          tanggal: gateDayOf(call).tanggal,
          waktu_akses: new Date().toISOString(),
        })
      },
    }),
    action({
      method: 'put',
      path: `${path}/:id`,
      who: writers,
      body: { ...visit, arah: is.oneOf('MASUK', 'KELUAR').nullable() },
      run: (call) => {
        // Read before the write, because only the old row tells whether the visitor was still
        // awaited.
        const before = found(call.records.get(path, call.id))
        // Whoever had registered online comes now.
        const arrival = before.arah === null &&
          call.body.arah && {
            tanggal: gateDayOf(call).tanggal,
            waktu_akses: new Date().toISOString(),
          }
        // The date and time move to now only when a null `arah` receives a direction; otherwise
        // `arrival` is false or null, and spreading that adds nothing. Correcting a visit that has
        // already begun therefore keeps its time. The snapshot of the name is renewed along with
        // the name.
        return keep(call, { ...before, ...call.body, ...arrival, nama_snapshot: call.body.nama_tamu })
      },
    }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who: writers,
      // The row is looked up through `found` before anything is removed or announced.
      run: ({ records, id, announce }) => {
        records.remove(path, found(records.get(path, id)).id)
        announce('buku_tamu_update', { id })
        return { data: null }
      },
    },
    { method: 'get', path: 'dashboard/gerbang/stats', who: [...gatekeepers, 'attendance.reports.view'], run: figures },
  ],
  seeds: { cakrawala: { [path]: seedLog } },
}

/**
 * The order matters: today's visits are taken by index, and those from the fourth on have already
 * left. Fields given here override the seed's defaults, which is how the third becomes `KHUSUS`.
 */
const visits: Partial<Entry>[] = [
  { instansi_tamu: 'Orang tua siswa', keperluan_tamu: 'Memenuhi panggilan guru BK', kelas_snapshot: 'XI TKRO 1' },
  { instansi_tamu: 'PT Karya Mesin Nusantara', keperluan_tamu: 'Penjajakan kerja sama PKL' },
  {
    instansi_tamu: 'Cabang Dinas Pendidikan Wilayah VII',
    keperluan_tamu: 'Supervisi akademik',
    kategori_buku: 'KHUSUS',
    jabatan_tamu: 'Pengawas SMK',
    pejabat_dituju: 'Kepala Sekolah',
    nomor_surat_tugas: '094/1182/Cadisdik.VII',
    pesan_kesan: 'Administrasi pembelajaran tertib. Lengkapi jurnal praktik bengkel.',
    titik_pencatat: 'TATA_USAHA',
  },
  { instansi_tamu: 'Alumni 2023', keperluan_tamu: 'Legalisir ijazah', titik_pencatat: 'TATA_USAHA' },
  { instansi_tamu: 'CV Sumber Ilmu', keperluan_tamu: 'Mengantar buku pesanan perpustakaan' },
]

/** Two months of visitors who came and left, teachers on weekends, and today's five, of whom three are still here. */
function seedLog(school: Parameters<Seed>[0]): Entry[] {
  // Counts on across all days, so the ids of past and present visits never collide.
  let count = 0
  // Gives one row for a visitor who is still here and two for one who has left. The second copies
  // the first under its own id, with the time of leaving and a token such as V-0001. Name, gender
  // and telephone come from the same number, so they belong to one person.
  function visitOf(tanggal: string, kind: number, came: string, left?: string): Entry[] {
    const number = String(++count).padStart(4, '0')
    const nama_tamu = nameOf(count + 7000, genderOf(count + 7000))
    const entry: Entry = {
      id: `tamu-${number}`,
      tanggal,
      tipe_orang: 'TAMU',
      arah: 'MASUK',
      waktu_akses: came,
      nama_tamu,
      nama_snapshot: nama_tamu,
      kontak_tamu: phoneOf(count + 7000),
      kategori_buku: 'UMUM',
      ...pick(visits, kind),
    }
    if (!left) return [entry]
    return [entry, { ...entry, id: `keluar-${number}`, arah: 'KELUAR', waktu_akses: left, token_input: `V-${number}` }]
  }

  const isSchoolDay = schoolDays(school)
  const past = Array.from({ length: 60 }, (_, n) => addDays(today(), -1 - n)).flatMap((tanggal): Entry[] => {
    const at = (minutes: number) => momentOf(tanggal, toTime(minutes))
    const luck = chance(tanggal, 'tamu')
    if (isSchoolDay(tanggal)) {
      // A school day gets one to three visitors, ninety minutes apart. A luck of 124 gives two,
      // who come at 504 and 594 minutes, 08:24 and 09:54, and leave at 09:20 and 10:50. The shift
      // is at most 49 minutes and the first leaves 80 minutes after the base hour, so nobody
      // leaves before he came.
      return Array.from({ length: 1 + (luck % 3) }, (_, n) =>
        visitOf(tanggal, luck + n, at(480 + n * 90 + (luck % 50)), at(560 + n * 90)),
      ).flat()
    }
    // On a day without school a single teacher comes instead, somewhere from 08:20 to 09:49, and
    // has no row for leaving.
    const guru = pick(school.find('academic/guru'), luck)
    const who = { tipe_orang: 'GURU', guru_id: guru.id, nama_snapshot: guru.nama_guru } as const
    const why = {
      alasan_non_sekolah: /SABTU|MINGGU/.test(weekdayOf(tanggal)) ? 'Libur akhir pekan' : 'Libur sekolah',
      metode_verifikasi: 'RFID',
    }
    return [{ id: `akses-${tanggal}`, tanggal, arah: 'MASUK', waktu_akses: at(500 + (luck % 90)), ...who, ...why }]
  })
  const midnight = Date.parse(momentOf(today(), '00:00'))
  // Held at midnight, so that a seed laid shortly after it does not push today's visits into
  // yesterday.
  const ago = (minutes: number) => new Date(Math.max(midnight, Date.now() - minutes * 60_000)).toISOString()
  // The fourth came 120 minutes ago and left 60 minutes ago; the fifth came 155 and left 80
  // minutes ago. The first three get no time of leaving.
  const now = visits.flatMap((_, n) => visitOf(today(), n, ago(15 + n * 35), n > 2 ? ago(n * 20) : undefined))
  return [...past, ...now]
}
