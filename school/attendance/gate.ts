import { postsOf } from '../access/people.ts'
import { insiders, signedIn, staff } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { clockIn, momentOf, today } from '../engine/clock.ts'
import { embedded, paged, resource } from '../engine/resource.ts'
import type { Doc, Records, Seed } from '../engine/store.ts'
import { keepPhoto } from '../platform/uploads.ts'
import { presenceOf, schoolDaysOf } from '../seed/history.ts'

const taps = 'attendance/gerbang'
const LATE = '07:00'

/** Finds whoever a card, a number or a printed code belongs to. */
function whose(records: Records, code: string) {
  const known = ({ id, nis, nisn, nip, no_rfid }: Doc) => [id, nis, nisn, nip, no_rfid].some((value) => value === code)
  const siswa = records.get('academic/siswa', code) ?? records.find('academic/siswa').find(known)
  return { siswa, guru: siswa ? undefined : records.find('academic/guru').find(known) }
}

const card = texts('rfid', 'siswa_id', 'arah', 'device_id')

/** Who came when concerns those who keep the gate or the attendance. */
const watchers = ['attendance.gate.scan', 'attendance.reports.view']

function tap(call: CallWith<typeof card>) {
  const { records, body, user } = call
  const { siswa, guru } = whose(records, text(body.rfid || body.siswa_id).trim())
  const person = siswa ?? guru
  if (!person) throw new Refusal(404, 'Kartu tidak dikenal.')
  const arah = text(body.arah) || 'GERBANG_DATANG'
  const tanggal = today()
  const [before] = records.find(taps, { orang_id: person.id, tanggal, arah })
  const name = text(siswa?.nama_siswa ?? guru?.nama_guru)
  if (before) throw new Refusal(409, `${name} sudah tercatat pada ${clockIn('', text(before.waktu)).slice(11)}.`)
  const is_terlambat = arah === 'GERBANG_DATANG' && clockIn('').slice(11) > LATE
  const status = is_terlambat ? 'TERLAMBAT' : 'HADIR'
  const waktu = new Date().toISOString()
  const row = {
    id: crypto.randomUUID(),
    orang_id: person.id,
    tanggal,
    arah,
    waktu,
    status,
    device_id: body.device_id ?? '',
  }
  records.put(taps, { ...row, petugas_id: user.id })
  call.announce('gerbang_tap_update', row, watchers)
  call.announce('attendance_update', row, watchers)
  const kelas = records.get('academic/kelas', siswa?.kelas_id)
  const face = { id: person.id, nama: name, foto: person.foto ?? null, status }
  return {
    data: {
      ...row,
      is_terlambat,
      ...(siswa
        ? { siswa_id: siswa.id, siswa_info: { ...face, nis: siswa.nis, nama_kelas: kelas?.nama_kelas ?? null } }
        : { guru_info: { ...face, nip: guru!.nip, jenis_ptk: guru!.jenis_ptk } }),
    },
    is_security_audit: false,
    message: is_terlambat ? `${name} terlambat.` : `${name} berhasil tercatat.`,
  }
}

/** Who keeps a class's attendance, and for which classes. */
function officer({ records, user }: Call) {
  const managed = postsOf(records, user.id)
    .filter(({ unit }) => unit.kode === 'PETUGAS_KELAS')
    .map(({ unit }) => found(records.get('academic/kelas', unit.kelas_id)))
  return {
    data: {
      active: managed.length > 0,
      managed_kelas_ids: managed.map(({ id }) => id),
      managed_kelas_names: managed.map(({ nama_kelas }) => nama_kelas),
    },
  }
}

/** The signed-in teacher's own month. */
function myMonth({ user, query }: Call) {
  const days = schoolDaysOf(query.bulan || today().slice(0, 7), today()).map((date) =>
    presenceOf(text(user.guru_id), date),
  )
  const count = (status: string) => days.filter((day) => day.status === status).length
  const arrivals = days.flatMap(({ at }) => at ?? []).sort()
  const JAM_MASUK = arrivals[Math.floor(arrivals.length / 2)] ?? null
  const statistik = { HADIR: count('HADIR'), TERLAMBAT: count('TERLAMBAT'), IZIN: count('IZIN'), SAKIT: count('SAKIT') }
  return { data: { statistik: { ...statistik, JAM_MASUK, ALPA: count('ALPA') } } }
}

export const gate: Family = {
  actions: [
    action({
      method: 'post',
      path: `${taps}/tap`,
      who: ['attendance.gate.scan', 'attendance.gate.tap.entry'],
      body: card,
      run: tap,
    }),
    {
      method: 'get',
      path: taps,
      who: watchers,
      run: (call) => {
        const { records, query } = call
        const rows = records
          .find(taps, { tanggal: query.tanggal || today() })
          .toSorted((a, b) => text(b.waktu).localeCompare(text(a.waktu)))
        return paged(query, rows, (row) => {
          const [kind, name] = text(row.orang_id).startsWith('siswa')
            ? (['academic/siswa', 'Siswa'] as const)
            : (['academic/guru', 'Guru'] as const)
          return { ...row, [name]: embedded(call, kind, row.orang_id) }
        })
      },
    },
    { method: 'get', path: 'attendance/petugas-kelas/me', who: signedIn, run: officer },
    { method: 'get', path: 'attendance/rekap/guru/me/bulanan', who: staff, run: myMonth },
    action({
      method: 'post',
      path: 'attendance/unified-kegiatan/selfie-guru',
      who: staff,
      body: {
        sesi_id: is.id,
        jadwal_kegiatan_id: is.id,
        jenis_kegiatan: is.text,
        foto_bukti: required(is.text, 'Foto wajib diambil.'),
      },
      run: (call) => {
        const { foto_bukti, ...fields } = call.body
        const kind = 'attendance/selfie-kegiatan'
        const photo = keepPhoto(call, foto_bukti)
        const row = { ...fields, id: crypto.randomUUID(), guru_id: call.user.guru_id, foto_bukti: photo }
        call.records.put(kind, { ...row, waktu: new Date().toISOString() })
        call.announce('absen_guru_update', { id: row.id })
        return { data: row, message: 'Kehadiran kegiatan berhasil dicatat.' }
      },
    }),
    ...resource('academic/jenis-kegiatan-master', {
      search: ['nama'],
      required: { nama: 'Nama kegiatan wajib diisi.' },
      fields: { ...texts('nama', 'kode', 'kategori', 'tipe'), urutan: is.number, aktif: is.flag },
      read: insiders,
      write: 'kesiswaan',
    }),
  ],
  seeds: {
    cakrawala: {
      [taps]: seedTaps,
      'academic/jenis-kegiatan-master': () =>
        [
          'Upacara',
          'Apel Pagi',
          'Tadarus',
          'Salat Dhuha',
          'Pramuka',
          'Paskibra',
          'Futsal',
          'Karate',
          'Paduan Suara',
        ].map((nama, n) => ({
          id: `kegiatan-${n + 1}`,
          nama,
          kode: nama.toUpperCase().replace(' ', '_'),
          kategori: n < 4 ? 'PEMBIASAAN' : 'ESKUL',
        })),
    },
  },
}

/** Everybody who came through the gate this morning, as far as it is morning yet. */
function seedTaps(school: Parameters<Seed>[0]): Doc[] {
  const tanggal = today()
  const people = [...school.find('academic/siswa', { status: 'AKTIF' }), ...school.find('academic/guru')]
  return people.flatMap(({ id }) => {
    const { status, at } = presenceOf(id, tanggal)
    const waktu = at && momentOf(tanggal, at)
    if (!waktu || Date.parse(waktu) > Date.now()) return []
    const device_id = 'POS_GERBANG_1'
    return { id: `tap-${id}-${tanggal}`, orang_id: id, tanggal, arah: 'GERBANG_DATANG', waktu, status, device_id }
  })
}
