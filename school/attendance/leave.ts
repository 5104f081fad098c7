/*
 * Takes a leave request from filing to decision. `fileLeave` checks the period and the attachment,
 * refuses what an earlier letter already covers and stores the rest as `PENDING`; it is exported,
 * so other ways of filing keep the same rules. `decide` settles a pending letter once, stores the
 * result, and only then tells parents and student. Approval goes further: it excuses an intern's
 * days, writes to the parents by WhatsApp and announces a change of attendance.
 */
import { notify } from '../communication/notify.ts'
import { tellParents } from '../communication/whatsapp/outbox.ts'
import { own, students } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { addDays, clockHere, momentOf, today } from '../engine/clock.ts'
import { resource, show } from '../engine/resource.ts'
import type { Row, Seed } from '../engine/store.ts'
import { excuseIntern } from '../internship/days.ts'
import { leaveNotice, notifyParents } from '../portal/parentNotices.ts'
import { schoolDaysBefore } from './schoolDays.ts'

const path = 'kurikulum/wali-kelas/permohonan-izin'
type Leave = Row<typeof path>

/** A letter follows its student: after a transfer the new homeroom teacher decides. */
const deciders = [own.homeroomStudents(), 'kesiswaan.manage']
/**
 * A student may read his own letters but has no part in deciding them.
 */
const readers = [...deciders, own.student()]

type Filed = Pick<Leave, 'siswa_id' | 'tipe_izin' | 'tanggal_mulai' | 'tanggal_selesai' | 'alasan' | 'attachment_url'>

/** Lays a student's or a parent's request before the homeroom teacher. */
export function fileLeave({ records, announce }: Pick<Call, 'records' | 'announce'>, filed: Filed) {
  // Cut to the bare date, so that the comparisons below work on strings of equal form and a time
  // of day cannot make one day look later than itself. A leave of a single day has both dates
  // equal and passes.
  const [tanggal_mulai, tanggal_selesai] = [filed.tanggal_mulai.slice(0, 10), filed.tanggal_selesai.slice(0, 10)]
  if (tanggal_selesai < tanggal_mulai) throw new Refusal(422, 'Tanggal selesai tidak boleh sebelum tanggal mulai.')
  // The teacher opens the letter unseen, so it must be one that the school keeps.
  if (filed.attachment_url && !/^\/kelvora-storage\/uploads\/[\w-]+\.\w+$/.test(filed.attachment_url)) {
    throw new Refusal(422, 'Berkas surat tidak ditemukan. Silakan unggah ulang.')
  }
  // Only a letter that covers the whole new period blocks it. With 2 to 4 March filed, 3 to 4
  // March is refused but 2 to 5 March goes through. A rejected letter blocks nothing, so the
  // student may ask again for the same days.
  const isFiled = records
    .find(path, { siswa_id: filed.siswa_id })
    .some(
      (one) => one.status !== 'DITOLAK' && one.tanggal_mulai <= tanggal_mulai && tanggal_selesai <= one.tanggal_selesai,
    )
  if (isFiled) throw new Refusal(409, 'Izin untuk tanggal tersebut sudah diajukan.')
  // The class is the one at the time of filing and is not renewed by a transfer. The own fields
  // follow the spread, so the trimmed dates replace those that came in.
  const leave: Leave = {
    ...filed,
    tanggal_mulai,
    tanggal_selesai,
    id: crypto.randomUUID(),
    kelas_id: found(records.get('academic/siswa', filed.siswa_id)).kelas_id,
    status: 'PENDING',
    created_at: new Date().toISOString(),
  }
  records.put(path, leave)
  announce('permohonan_izin_update', { id: leave.id })
  return leave
}

const request = {
  jenis: required(is.oneOf('SAKIT', 'IZIN', 'DISPEN'), 'Jenis pengajuan wajib dipilih.'),
  tanggalMulai: required(is.date, 'Tanggal mulai wajib diisi'),
  tanggalSelesai: required(is.date, 'Tanggal selesai wajib diisi'),
  alasan: required(is.text, 'Alasan wajib diisi.'),
  fileSuratUrl: is.text,
}

/**
 * The student is taken from the signed-in user, not from the body. The form's short kinds are
 * turned into the stored ones here, and an empty attachment becomes null.
 */
function file(call: CallWith<typeof request>) {
  const { body, user } = call
  const leave = fileLeave(call, {
    siswa_id: text(user.siswa_id),
    tipe_izin: { SAKIT: 'SAKIT', IZIN: 'IZIN_KELUARGA', DISPEN: 'DISPENSASI' }[body.jenis],
    tanggal_mulai: body.tanggalMulai,
    tanggal_selesai: body.tanggalSelesai,
    alasan: body.alasan.trim(),
    attachment_url: body.fileSuratUrl || null,
  })
  return { data: show(call, path, leave) }
}

/**
 * Words for the message to parents. Family leave is not listed and falls back to `izin` where this
 * is read.
 */
const kinds: Record<string, string> = { SAKIT: 'sakit', DISPENSASI: 'dispensasi' }
const decision = { status: required(is.oneOf('DISETUJUI', 'DITOLAK')), catatan_penolakan: is.text }

function decide(call: CallWith<typeof decision>) {
  const { records, id, body, allowed, announce } = call
  const leave = allowed(records.get(path, id))
  // A second decision is refused, so parents are not told twice and an approval's effects are not
  // followed by a rejection.
  if (leave.status !== 'PENDING') throw new Refusal(409, 'Permohonan ini sudah diputuskan.')
  // Approval gives null and drops any reason that was sent. Rejection gives the trimmed text, so a
  // reason of nothing but spaces becomes empty and is refused on the next line, before anything is
  // stored.
  const catatan_penolakan = body.status === 'DITOLAK' ? text(body.catatan_penolakan).trim() : null
  if (catatan_penolakan === '') throw new Refusal(422, 'Catatan alasan penolakan wajib diisi')
  const decided = { ...leave, decided_at: new Date().toISOString(), status: body.status, catatan_penolakan }
  records.put(path, decided)
  announce('permohonan_izin_update', { id })
  // Built from the decided letter, not the pending one, and used for both parents and student.
  // Both hear of a rejection as well.
  const notice = leaveNotice(decided)
  notifyParents(call, leave.siswa_id, notice)
  const { type, title: subject, message } = notice
  const siswa = records.get('academic/siswa', leave.siswa_id)
  notify(call, siswa?.user_id, { type, subject, message })
  // Only approval touches attendance. The letter's own announcement has gone out above; this
  // branch adds one for screens that show attendance.
  if (body.status === 'DISETUJUI') {
    excuseIntern(call, decided)
    if (siswa)
      tellParents(records, siswa, 'template_izin', {
        tipe: kinds[leave.tipe_izin] ?? 'izin',
        waktu: clockHere().slice(11),
      })
    announce('attendance_update', {})
  }
  return { data: show(call, path, decided) }
}

export const leaveRequests: Family = {
  actions: resource(path, {
    search: ['alasan'],
    filters: {
      // Looks at the student's present class, not the `kelas_id` kept in the letter, so a
      // transferred student's letters are listed under the new class.
      kelas_id: ({ siswa_id }, wanted, records) => records.get('academic/siswa', siswa_id)?.kelas_id === wanted,
      siswa_id: 'id',
      status: 'text',
    },
    latest: 'created_at',
    one: { Siswa: 'academic/siswa' },
    fields: {},
    read: readers,
    write: 'kesiswaan.manage',
    actions: [
      action({ method: 'post', path, who: students, body: request, run: file }),
      action({ method: 'patch', path: `${path}/:id/status`, who: deciders, body: decision, run: decide }),
    ],
  }),
  seeds: { cakrawala: { [path]: seedLeaves } },
}

/** In the demo homeroom: two that wait, two that were approved and one that was not. */
function seedLeaves(school: Parameters<Seed>[0]): Leave[] {
  // Passes over the first ten pupils; the class must have at least five more, one for each row
  // below.
  const pupils = school.find('academic/siswa', { kelas_id: 'xi-pplg-1' }).slice(10)
  const past = schoolDaysBefore(school, 6)
  const rows: [Leave['status'], string, string, string][] = [
    ['PENDING', 'SAKIT', today(), 'Demam sejak tadi malam, disarankan dokter beristirahat.'],
    ['PENDING', 'IZIN_KELUARGA', addDays(today(), 2), 'Menghadiri pernikahan kakak di Garut.'],
    ['DISETUJUI', 'DISPENSASI', past[1]!, 'Mewakili sekolah dalam Lomba Kompetensi Siswa tingkat provinsi.'],
    ['DISETUJUI', 'SAKIT', past[3]!, 'Kontrol setelah operasi gigi.'],
    ['DITOLAK', 'IZIN_KELUARGA', past[5]!, 'Ada keperluan.'],
  ]
  // Each letter was written at 19:30 on the evening before its leave began, or yesterday if the
  // leave begins today or later. The one for the day after tomorrow is thus dated yesterday and
  // not tomorrow.
  return rows.map(([status, tipe_izin, date, alasan], n) => ({
    id: `permohonan-izin-${n + 1}`,
    siswa_id: pupils[n]!.id,
    kelas_id: 'xi-pplg-1',
    status,
    tipe_izin,
    tanggal_mulai: date,
    tanggal_selesai: date,
    alasan,
    attachment_url: null,
    catatan_penolakan: status === 'DITOLAK' ? 'Mohon jelaskan keperluannya dan lampirkan surat orang tua.' : null,
    created_at: momentOf(addDays(date < today() ? date : today(), -1), '19:30'),
  }))
}
