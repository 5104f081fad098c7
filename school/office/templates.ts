/*
 * Keeps the templates of letters and fills them in for a clerk. The shared resource helper
 * supplies the ordinary actions, and two more are added: a list of marks to offer in an editor,
 * and a render that joins template, school, date and student into one text. Rendering returns the
 * text and stores nothing.
 */
import { action, found, text, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import { clerk, outboxReaders } from './access.ts'
import { longDate, signerOf } from './signer.ts'

const path = 'correspondence/template-surat'

/**
 * Only feeds the list of marks with their labels. Render builds its own values, so a new mark has
 * to be added in both places.
 */
const variables = {
  nama_sekolah: 'Nama sekolah',
  nama_kepala_sekolah: 'Nama kepala sekolah',
  tanggal: 'Tanggal hari ini',
  nama_siswa: 'Nama siswa',
  nis: 'NIS siswa',
}

/** Texts of letters, in which `{{nama_siswa}}` and its like are filled in. */
export const templates: Family = {
  actions: resource(path, {
    search: ['nama'],
    fields: texts('nama', 'kategori', 'konten'),
    required: { nama: 'Nama template wajib diisi.', konten: 'Isi template wajib diisi.' },
    read: outboxReaders,
    write: clerk,
    actions: [
      {
        method: 'get',
        path: `${path}/system-variables`,
        who: outboxReaders,
        run: () => ({ data: Object.entries(variables).map(([key, label]) => ({ key, label })) }),
      },
      action({
        method: 'post',
        path: `${path}/render`,
        who: clerk,
        body: { template_id: required(is.id), siswa_id: is.id },
        run: (call) => {
          // A template must exist, but a student may be left out or unknown. Then nama_siswa and
          // nis are undefined and their marks stay in the text.
          const { konten } = found(call.records.get(path, call.body.template_id))
          const { nama_siswa, nis } = call.records.get('academic/siswa', call.body.siswa_id) ?? {}
          const values = new Map(Object.entries({ ...signerOf(call), tanggal: longDate(today()), nama_siswa, nis }))
          // With nis '123', both '{{nis}}' and '{{ nis }}' become '123', while an unknown
          // '{{abc}}' stays as written. The replacement is a function, so a '$' in a name is not
          // read as a pattern.
          const filled = konten.replace(/\{\{\s*(\w+)\s*\}\}/g, (mark, key: string) => text(values.get(key) ?? mark))
          return { data: { konten: filled } }
        },
      }),
    ],
  }),
}
