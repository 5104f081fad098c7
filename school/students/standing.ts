import { studentStatusLabels } from '../../src/students/status.ts'
import { changeAccount } from '../access/account.ts'
import { action, found, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import type { Row } from '../engine/store.ts'
import { attach, EXIT_PROOF } from './attachments.ts'
import { office } from './keepers.ts'

const path = 'academic/siswa'
type Student = Row<typeof path>

/** What else changes with a student's status or class: the account, this semester's registration, the timeline. */
export function followStanding(call: Call, siswa: Student, before: Student, lampiran_id?: string) {
  const { records, user } = call
  const { id, status, kelas_id } = siswa
  if (status === before.status && kelas_id === before.kelas_id) return

  const [semester] = records.find('academic/semester', { is_active: true })
  const [registration] = records.find('academic/siswa-akademik', { siswa_id: id, semester_id: semester?.id })
  // A semester that has ended in a promotion stays as it was.
  if (registration?.status === before.status) {
    records.put('academic/siswa-akademik', { ...registration, status, kelas_id: kelas_id ?? registration.kelas_id })
  }
  if (status === before.status) return

  // Who leaves school can no longer sign in; who returns can. A graduate still may, for tracer study and job board.
  const isHere = status === 'AKTIF'
  const maySignIn = isHere || status === 'LULUS'
  changeAccount(call, siswa.user_id, { status: maySignIn ? 'ACTIVE' : 'INACTIVE' })
  records.put('siswa-status', {
    id: crypto.randomUUID(),
    siswa_id: id,
    status,
    tanggal: new Date().toISOString(),
    keterangan: isHere ? null : siswa.alasan_keluar,
    user_name: user.full_name,
    lampiran_id,
  })
}

type Change = { status: string; tanggal?: string | null; alasan?: string | null; lampiran_id?: string }

/** Gives a student another status. Leaving keeps its day and reason, returning clears them. */
export function changeStatus(call: Call, before: Student, { status, tanggal, alasan, lampiran_id }: Change) {
  const hasLeft = !['AKTIF', 'AKTIF_PPDB', 'CALON'].includes(status)
  const siswa = {
    ...before,
    status,
    tanggal_keluar: hasLeft ? (tanggal ?? today()).slice(0, 10) : null,
    alasan_keluar: hasLeft ? (alasan ?? null) : null,
  }
  call.records.put(path, siswa)
  followStanding(call, siswa, before, lampiran_id)
}

export const standing: Family = {
  actions: [
    action({
      method: 'post',
      path: `${path}/bulk-status`,
      who: office,
      body: {
        ids: required(is.list(is.id)),
        status: required(is.oneOf(...Object.keys(studentStatusLabels)), 'Status wajib dipilih.'),
        tanggal: required(is.date, 'Tanggal wajib diisi.'),
        keterangan: is.text,
      },
      run: (call) => {
        const { ids, status, tanggal, keterangan: alasan } = call.body
        if (!ids.length) throw new Refusal(422, 'Tidak ada siswa yang dipilih.')
        for (const id of ids) changeStatus(call, found(call.records.get(path, id)), { status, tanggal, alasan })
        call.announce('siswa_update')
        return { data: { updated: ids.length }, message: `Status ${ids.length} siswa diperbarui.` }
      },
    }),
    action({
      method: 'post',
      path: `${path}/:id/keluar`,
      who: office,
      body: { status: required(is.oneOf('KELUAR', 'MUTASI', 'DO'), 'Jenis keluar wajib dipilih.'), ...texts('alasan') },
      run: (call) => {
        const siswa = found(call.records.get(path, call.id))
        if (siswa.status !== 'AKTIF') throw new Refusal(409, 'Siswa ini sudah tidak aktif.')
        const proof = attach(call, siswa, { judul: 'Bukti Dapodik', kategori: EXIT_PROOF })
        changeStatus(call, { ...siswa, no_rfid: null }, { ...call.body, lampiran_id: proof.id })
        call.announce('siswa_update', { id: siswa.id })
        return { data: null, message: 'Siswa dinyatakan keluar.' }
      },
    }),
  ],
}
