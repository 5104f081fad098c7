/*
 * Builds the routes of one archive from the shared resource helper, takes out the one for PUT, and
 * seeds the archive with two decrees. Reading and writing are both kept to the appointers. The
 * seed takes teacher and class names from the school's own records, so the decrees agree with the
 * roster.
 */
import { homeroomTeacherOf } from '../attendance/roster.ts'
import type { Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { momentOf, openingPeriod } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import type { Row, Seed } from '../engine/store.ts'
import { appointers } from './appointments.ts'

const path = 'kurikulum/wali-kelas/sk-arsip'

/** The archive of homeroom decrees. An entry is never changed. */
export const decrees: Family = {
  actions: resource(path, {
    search: ['nama_guru', 'nama_kelas', 'nomor_sk'],
    latest: 'created_at',
    all: true,
    fields: {
      ...texts('guru_id', 'nama_guru', 'nama_kelas', 'tahun_pelajaran', 'nomor_sk', 'tanggal_sk'),
      halaman_html: is.list(is.object(texts('label', 'html'))),
    },
    required: { nama_guru: 'Nama guru wajib diisi.', nama_kelas: 'Nama kelas wajib diisi.' },
    // Set by the server in UTC; `latest` names this same field.
    stamp: () => ({ created_at: new Date().toISOString() }),
    read: appointers,
    write: appointers,
  }).filter(({ method }) => method !== 'put'),
  seeds: { cakrawala: { [path]: seedArchive } },
}

function seedArchive(school: Parameters<Seed>[0]): Row<typeof path>[] {
  const { start, name } = openingPeriod()
  // The index n runs through the id, the decree number and the minute of creation, which keeps the
  // rows apart.
  return ['xi-pplg-1', 'x-akl-1'].map((kelas_id, n) => {
    // Both classes must already be in the school with a homeroom teacher, or the seed throws here.
    const nama_guru = homeroomTeacherOf(school, kelas_id)!.nama_guru
    const { nama_kelas } = school.get('academic/kelas', kelas_id)!
    // With start 2026 this gives 421.5/041/SK/2026 and then 421.5/042/SK/2026.
    const nomor_sk = `421.5/0${41 + n}/SK/${start}`
    const html = `<p style="text-align: center;"><strong>KEPUTUSAN KEPALA SEKOLAH</strong><br>Nomor : ${nomor_sk}</p><p>Mengangkat ${nama_guru} sebagai wali kelas ${nama_kelas} pada tahun pelajaran ${name}.</p>`
    return {
      id: `sk-arsip-${n + 1}`,
      nama_guru,
      nama_kelas,
      tahun_pelajaran: name,
      nomor_sk,
      tanggal_sk: `1 Juli ${start}`,
      halaman_html: [{ label: 'SK Wali Kelas', html }],
      created_at: momentOf(`${start}-07-01`, `09:1${n}`),
    }
  })
}
