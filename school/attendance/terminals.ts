/*
 * Manages a school's attendance terminals and the face recordings of its students. The terminals
 * are an ordinary resource with a few rules of their own, while faces have separate actions for
 * listing, recording and deleting. A recording is stored under an id derived from its student, and
 * changes to it are announced by id alone to those who may record. The seeds supply five terminals
 * and recordings for one class.
 */
import { z } from 'zod'

import { administrators } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, momentOf, today } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'
import { chance } from '../seed/history.ts'
import { gatekeepers } from './taps.ts'

const devices = 'attendance/devices'
const faces = 'attendance/wajah'

/**
 * The same rights cover reading, recording and deleting faces.
 */
const recorders = ['attendance.gate.scan', 'attendance.scan']

/** A face's measurements never leave the school. */
function templates({ records, query }: Call) {
  const wanted = text(query.search).trim().toLowerCase()
  // Only the named fields are taken from a recording, and that keeps the descriptor out of the
  // answer. Spreading the row here would let it through.
  const data = records.find(faces).flatMap(({ id, siswa_id, source, created_at }) => {
    const siswa = records.get('academic/siswa', siswa_id)
    // A recording whose student no longer exists is skipped rather than shown without a name.
    if (!siswa || (query.kelas_id && siswa.kelas_id !== query.kelas_id)) return []
    const { nama_siswa, nis } = siswa
    if (!`${nama_siswa} ${text(nis)}`.toLowerCase().includes(wanted)) return []
    const Kelas = { nama_kelas: records.get('academic/kelas', siswa.kelas_id)?.nama_kelas }
    return { id, source, created_at, Siswa: { nama_siswa, nis, Kelas } }
  })
  return { data: data.sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at)) }
}

/** The school's attendance terminals, and the faces that its cameras know. */
export const terminals: Family = {
  actions: [
    ...resource(devices, {
      search: ['name', 'device_id'],
      one: { Kelas: 'academic/kelas' },
      required: { device_id: 'Device ID / MAC Hardware wajib diisi', name: 'Nama Terminal wajib diisi' },
      unique: { device_id: 'Device ID ini sudah terdaftar.' },
      defaults: { status: 'OFFLINE' },
      fields: { ...texts('device_id', 'name'), kelas_id: is.id },
      // There is no earlier row when a terminal is created, so the check applies to changes alone.
      // Sending the same device_id again is fine.
      saved: (_, { device_id }, before) => {
        if (before && before.device_id !== device_id) throw new Refusal(422, 'Device ID tidak dapat diubah.')
      },
      // A terminal that is ONLINE gets the present moment as its last ping. Others show the stored
      // one, which is why the seeds give a time only to the terminal that is OFFLINE.
      derive: ({ status, lastPing }) => ({ lastPing: status === 'ONLINE' ? new Date().toISOString() : lastPing }),
      read: [...gatekeepers, 'attendance.reports.view'],
      write: administrators,
    }),
    { method: 'get', path: faces, who: recorders, run: templates },
    action({
      method: 'post',
      path: faces,
      who: recorders,
      body: { siswa_id: required(is.id), descriptor: z.array(z.number()).length(128), source: is.text },
      run: ({ records, body, announce }) => {
        // One to a student: a new recording takes the place of the old.
        const id = `wajah-${found(records.get('academic/siswa', body.siswa_id)).id}`
        // The derived id is written after the body, and put then replaces the student's earlier
        // recording. The descriptor has been checked before to hold exactly 128 numbers.
        records.put(faces, { ...body, id, created_at: new Date().toISOString() })
        announce('wajah_update', { id }, recorders)
        return { data: { id } }
      },
    }),
    {
      method: 'delete',
      path: `${faces}/:id`,
      who: recorders,
      run: ({ records, id, announce }) => {
        // The recording is looked up first, so that an unknown id is not announced as a change.
        records.remove(faces, found(records.get(faces, id)).id)
        announce('wajah_update', { id }, recorders)
        return { data: null }
      },
    },
  ],
  seeds: {
    cakrawala: {
      [devices]: () => {
        // Builds the part that the terminals share. The last two add the class in whose room they
        // stand.
        const terminal = (n: number, device_id: string, name: string, location: string): Row<typeof devices> => ({
          id: `perangkat-${n}`,
          device_id,
          name,
          location,
          status: 'ONLINE',
        })
        const lastPing = momentOf(addDays(today(), -3), '14:12')
        return [
          terminal(1, 'ESP32-GATE-01', 'Terminal Gerbang Utama', 'Gerbang utama'),
          terminal(2, 'ESP32-GATE-02', 'Terminal Gerbang Belakang', 'Parkir siswa'),
          terminal(3, 'CAM-LOBI-01', 'Kamera Lobi', 'Lobi'),
          { ...terminal(4, 'A4:CF:12:6B:90:1E', 'Terminal Lab PPLG', 'Lab komputer 1'), kelas_id: 'xii-pplg-1' },
          {
            ...terminal(5, 'A4:CF:12:6B:77:C3', 'Terminal Bengkel', 'Bengkel otomotif'),
            kelas_id: 'xi-tkro-1',
            status: 'OFFLINE',
            lastPing,
          },
        ]
      },
      // Each number depends on the student's id and its place in the list: a chance of 750 becomes
      // (750 - 500) / 2500 = 0.1. The first recording and each seventh after it have no source,
      // and the dates spread over 20 to 23 days ago.
      [faces]: (school) =>
        school.find('academic/siswa', { kelas_id: 'xii-pplg-1', status: 'AKTIF' }).map(({ id }, n) => ({
          id: `wajah-${id}`,
          siswa_id: id,
          descriptor: Array.from({ length: 128 }, (_, place) => (chance(id, String(place)) - 500) / 2500),
          source: n % 7 ? 'Kamera' : null,
          created_at: momentOf(addDays(today(), -20 - (n % 4)), '09:30'),
        })),
    },
  },
}
