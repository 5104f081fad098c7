import { levelOf, romanGrade } from '../../src/academic/rules.ts'
import { graduatingGrade, isTahunAfter, nameCore } from '../../src/students/promotion/years.ts'
import { activeSemester } from '../academic/periods.ts'
import { keepPosts, postsOfClass } from '../academic/posts.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { isSameName } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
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

/** The semester that ends, and the one that the students move into. */
export function periodsOf(records: Records, sourceId: string, targetId: string) {
  const [source, target] = [sourceId, targetId].map((id) => found(records.get('academic/tahun-pelajaran', id)).tahun)
  const closing = activeSemester(records)
  const opening = records.find('academic/semester', { tahun_pelajaran_id: targetId }).find((one) => !isGenap(one))
  if (closing?.tahun_pelajaran_id !== sourceId) throw new Refusal(409, 'Tahun pelajaran asal tidak sedang berjalan.')
  if (!isTahunAfter(source, target) || !opening) throw new Refusal(422, 'Tahun tujuan belum valid.')
  return { closing, opening }
}
type Periods = ReturnType<typeof periodsOf>

/** Whoever is registered in the new year has moved already: so a run can be repeated, or made grade by grade. */
export const hasMoved = (records: Records, siswa_id: string, { opening }: Periods) =>
  records.find('academic/siswa-akademik', { siswa_id, tahun_pelajaran_id: opening.tahun_pelajaran_id }).length > 0

/** Without a class to go to, the student graduates. */
export function moveOn(
  call: Call,
  siswa: Row<'academic/siswa'>,
  to: string | undefined,
  periods: Periods,
  status = 'NAIK',
) {
  enrol(call.records, siswa.id, text(siswa.kelas_id), periods.closing, to ? status : 'LULUS')
  if (!to) return changeStatus(call, { ...siswa, kelas_id: null }, { status: 'LULUS', alasan: 'Lulus' })
  enrol(call.records, siswa.id, to, periods.opening)
  call.records.put('academic/siswa', { ...siswa, kelas_id: to })
}

export function graduates({ records, shared }: Call, { tingkat, jurusan_id }: Row<'academic/kelas'>) {
  const tenant = shared.get('tenant', records.school)
  const lastGrade = levelOf({
    jenjang: text(tenant?.jenjang) || 'SMK',
    durasi_smk: text(tenant?.durasi_smk),
  }).tingkatMax
  return Number(tingkat) >= graduatingGrade(records.get('academic/jurusan', jurusan_id)?.durasi_jurusan, lastGrade)
}

function transit(call: CallWith<typeof request>, isForReal: boolean) {
  const { records, body } = call
  const periods = periodsOf(records, body.tahunPelajaranLamaId, body.tahunPelajaranBaruId)
  // The council's word holds: whom it did not simply promote is moved by the meeting's own synchronisation.
  const reserved = new Set(
    records
      .find('academic/pleno/sessions', { tahun_pelajaran_id: body.tahunPelajaranLamaId, status: 'FINALIZED' })
      .flatMap(({ id }) => records.find('pleno/candidates', { session_id: id }))
      .filter(({ decision }) => decision && (decision.target_kelas_id || !decision.keputusan_akhir.startsWith('NAIK')))
      .map(({ siswa_id }) => siswa_id),
  )
  let menungguPleno = 0
  // Read before anybody moves, or a class would go on with those who have just come up into it.
  const plan = body.mappingKelas.map(({ kelasLamaId, kelasBaruId, isLulus }) => {
    const all = records.find('academic/siswa', { kelas_id: kelasLamaId, status: 'AKTIF' })
    const waiting = all.filter(({ id }) => !hasMoved(records, id, periods))
    const moving = waiting.filter(({ id }) => !reserved.has(id))
    menungguPleno += waiting.length - moving.length
    return {
      from: found(records.get('academic/kelas', kelasLamaId)),
      to: isLulus ? undefined : found(records.get('academic/kelas', kelasBaruId)),
      moving,
      dilewati: all.length - waiting.length,
    }
  })
  for (const { to, moving } of isForReal ? plan : []) for (const siswa of moving) moveOn(call, siswa, to?.id, periods)
  if (isForReal) call.announce('siswa_update')
  const classes = plan.map(({ from, to, moving, dilewati }) => ({
    id: from.id,
    asal: from.nama_kelas,
    tujuan: to?.nama_kelas ?? 'LULUS / ALUMNI',
    naik: to ? moving.length : 0,
    lulus: to ? 0 : moving.length,
    dilewati,
  }))
  const sum = (count: 'naik' | 'lulus' | 'dilewati') => classes.reduce((total, one) => total + one[count], 0)
  return { data: { classes, menungguPleno, naik: sum('naik'), lulus: sum('lulus'), dilewati: sum('dilewati') } }
}

function missingClasses(call: Call) {
  const { records } = call
  const classes = records.find('academic/kelas', { is_active: true })
  const coreOf = (name: string) => nameCore(name.replace(/^([IVX]+|\d+)\s+/i, 'X '))
  return classes.flatMap((kelas) => {
    const { id, nama_kelas, tingkat } = kelas
    if (!tingkat || graduates(call, kelas)) return []
    const exists = classes.some((one) => one.tingkat === tingkat + 1 && coreOf(one.nama_kelas) === coreOf(nama_kelas))
    return exists
      ? []
      : { sourceKelasId: id, sourceTingkat: tingkat, suggestedNama: `${romanGrade(tingkat + 1)} ${coreOf(nama_kelas)}` }
  })
}

export const transition: Family = {
  actions: [
    action({ method: 'post', path: `${path}/preview`, who, body: request, run: (call) => transit(call, false) }),
    action({ method: 'post', path: `${path}/execute`, who, body: request, run: (call) => transit(call, true) }),
    {
      method: 'get',
      path: `${path}/detect-missing-classes`,
      who,
      run: (call) => ({ data: { missing: missingClasses(call) } }),
    },
    action({
      method: 'post',
      path: `${path}/create-next-grade-classes`,
      who,
      body: { classes: required(is.list(is.object({ sourceKelasId: required(is.id), namaKelas: required(is.text) }))) },
      run: ({ records, body, announce }) => {
        for (const { sourceKelasId, namaKelas } of body.classes) {
          const { tingkat, jurusan_id } = found(records.get('academic/kelas', sourceKelasId))
          if (records.find('academic/kelas').some(({ nama_kelas }) => isSameName(nama_kelas, namaKelas)))
            throw new Refusal(409, `Nama kelas ${namaKelas} sudah digunakan.`)
          const kelas = {
            id: crypto.randomUUID(),
            nama_kelas: namaKelas.trim(),
            tingkat: Number(tingkat) + 1,
            jurusan_id,
            is_active: true,
          }
          records.put('academic/kelas', kelas)
          keepPosts(records, postsOfClass(kelas))
        }
        announce('kelas_update')
        return { data: { created: body.classes.length } }
      },
    }),
  ],
}
