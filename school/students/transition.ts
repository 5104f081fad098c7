import { levelOf, romanGrade } from '../../src/academic/rules.ts'
import { graduatingGrade, isTahunAfter, nameCore } from '../../src/students/promotion/years.ts'
import { activeSemester } from '../academic/periods.ts'
import { keepPosts, postsOfClass } from '../academic/posts.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { isSameName } from '../engine/resource.ts'
import { isGenap } from '../grades/book.ts'
import { enrol } from './placement.ts'
import { changeStatus } from './standing.ts'

const path = 'academic/transition'
const who = 'academic.transitions.manage'

const request = {
  tahunPelajaranLamaId: required(is.id, 'Pilih tahun pelajaran asal'),
  tahunPelajaranBaruId: required(is.id, 'Pilih tahun pelajaran tujuan'),
  mappingKelas: required(is.list(is.object({ kelasLamaId: required(is.id), kelasBaruId: is.id, isLulus: is.flag }))),
}

/** Whoever is registered in the new year has moved already: so a run can be repeated, or made grade by grade. */
function transit(call: CallWith<typeof request>, isForReal: boolean) {
  const { records, body } = call
  const [source, target] = [body.tahunPelajaranLamaId, body.tahunPelajaranBaruId].map((id) => found(records.get('academic/tahun-pelajaran', id)))
  const closing = activeSemester(records)
  const opening = records.find('academic/semester', { tahun_pelajaran_id: target!.id }).find((one) => !isGenap(one))
  if (!closing || closing.tahun_pelajaran_id !== source!.id) throw new Refusal(409, 'Tahun pelajaran asal tidak sedang berjalan.')
  if (!isTahunAfter(source!.tahun, target!.tahun) || !opening) throw new Refusal(422, 'Tahun tujuan belum valid.')

  // Read before anybody moves, or a class would go on with those who have just come up into it.
  const plan = body.mappingKelas.map(({ kelasLamaId, kelasBaruId, isLulus }) => {
    const all = records.find('academic/siswa', { kelas_id: kelasLamaId, status: 'AKTIF' })
    const moving = all.filter(({ id }) => !records.find('academic/siswa-akademik', { siswa_id: id, tahun_pelajaran_id: target!.id }).length)
    return { from: found(records.get('academic/kelas', kelasLamaId)), to: isLulus ? undefined : found(records.get('academic/kelas', kelasBaruId)), moving, dilewati: all.length - moving.length }
  })
  for (const { from, to, moving } of isForReal ? plan : []) {
    for (const siswa of moving) {
      enrol(records, siswa.id, from.id, closing, to ? 'NAIK' : 'LULUS')
      if (to) {
        enrol(records, siswa.id, to.id, opening)
        records.put('academic/siswa', { ...siswa, kelas_id: to.id })
      } else changeStatus(call, { ...siswa, kelas_id: null }, { status: 'LULUS', alasan: 'Lulus' })
    }
  }
  if (isForReal) call.announce('siswa_update')
  const classes = plan.map(({ from, to, moving, dilewati }) => ({ id: from.id, asal: from.nama_kelas, tujuan: to?.nama_kelas ?? 'LULUS / ALUMNI', naik: to ? moving.length : 0, lulus: to ? 0 : moving.length, dilewati }))
  const sum = (count: 'naik' | 'lulus' | 'dilewati') => classes.reduce((total, one) => total + one[count], 0)
  return { data: { classes, naik: sum('naik'), lulus: sum('lulus'), dilewati: sum('dilewati') } }
}

function missingClasses({ records, shared }: Call) {
  const tenant = shared.get('tenant', records.school)
  const lastGrade = levelOf({ jenjang: text(tenant?.jenjang) || 'SMK', durasi_smk: text(tenant?.durasi_smk) }).tingkatMax
  const classes = records.find('academic/kelas', { is_active: true })
  const coreOf = (name: string) => nameCore(name.replace(/^([IVX]+|\d+)\s+/i, 'X '))
  return classes.flatMap(({ id, nama_kelas, tingkat, jurusan_id }) => {
    if (!tingkat || tingkat >= graduatingGrade(records.get('academic/jurusan', jurusan_id)?.durasi_jurusan, lastGrade)) return []
    const exists = classes.some((one) => one.tingkat === tingkat + 1 && coreOf(one.nama_kelas) === coreOf(nama_kelas))
    return exists ? [] : { sourceKelasId: id, sourceTingkat: tingkat, suggestedNama: `${romanGrade(tingkat + 1)} ${coreOf(nama_kelas)}` }
  })
}

export const transition: Family = {
  actions: [
    action({ method: 'post', path: `${path}/preview`, who, body: request, run: (call) => transit(call, false) }),
    action({ method: 'post', path: `${path}/execute`, who, body: request, run: (call) => transit(call, true) }),
    { method: 'get', path: `${path}/detect-missing-classes`, who, run: (call) => ({ data: { missing: missingClasses(call) } }) },
    action({
      method: 'post', path: `${path}/create-next-grade-classes`, who,
      body: { classes: required(is.list(is.object({ sourceKelasId: required(is.id), namaKelas: required(is.text) }))) },
      run: ({ records, body, announce }) => {
        for (const { sourceKelasId, namaKelas } of body.classes) {
          const { tingkat, jurusan_id } = found(records.get('academic/kelas', sourceKelasId))
          if (records.find('academic/kelas').some(({ nama_kelas }) => isSameName(nama_kelas, namaKelas))) throw new Refusal(409, `Nama kelas ${namaKelas} sudah digunakan.`)
          const kelas = { id: crypto.randomUUID(), nama_kelas: namaKelas.trim(), tingkat: Number(tingkat) + 1, jurusan_id, is_active: true }
          records.put('academic/kelas', kelas)
          keepPosts(records, postsOfClass(kelas))
        }
        announce('kelas_update')
        return { data: { created: body.classes.length } }
      },
    }),
  ],
}
