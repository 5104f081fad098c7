import { own, staff } from '../engine/access.ts'
import { Refusal, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'

export const violations: Family = {
  actions: resource('kesiswaan/pelanggaran', {
    search: ['jenis_pelanggaran'],
    filters: { siswa_id: 'id', status: 'text' },
    one: { Siswa: 'academic/siswa' },
    latest: 'tanggal',
    fields: {
      ...texts('jenis_pelanggaran', 'keterangan', 'status'),
      siswa_id: is.id,
      poin: is.number,
      tanggal: is.date,
    },
    stamp: ({ user }) => ({ petugas_id: user.id }),
    saved: ({ records }, { siswa_id }) => {
      if (!records.get('academic/siswa', siswa_id)) throw new Refusal(422, 'Siswa tidak ditemukan.')
    },
    read: ['affairs.violations.view.list', 'bpbk.view', own.user('petugas_id'), own.homeroomStudents(), own.student()],
    // Every teacher notes who comes late to his lesson.
    create: staff,
    write: 'kesiswaan.manage',
  }),
}
