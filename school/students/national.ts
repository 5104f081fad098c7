/*
 * Seeds a copy of the active students as the national system would hold them, and serves each copy
 * beside the school's own row. The seed makes the two differ in two numbers, so that a comparison
 * has something to find. The action merely pairs the rows; it does not judge the differences.
 */
import { text, type Family } from '../engine/action.ts'
import type { Row, Seed } from '../engine/store.ts'

/** Dapodik has the right numbers of those whose numbers were mistyped at school. */
const truths: Record<string, { nisn?: string; nipd?: string }> = {
  'siswa-0416': { nipd: '262700416' },
  'siswa-0745': { nisn: '0009100745' },
}

/**
 * `truths` is spread last so that it overrides the copied number: `siswa-0416` gets the nipd
 * `262700416`, whatever NIS the school has. The other students keep their own numbers.
 */
const seedStaging: Seed<'dapodik/staging'> = (school) =>
  school
    .find('academic/siswa', { status: 'AKTIF' })
    .map(({ id, nama_siswa, nis, nisn, kelas_id }): Row<'dapodik/staging'> => ({
      id: `dapodik-${id}`,
      siswa_id: id,
      nama: nama_siswa,
      nisn: text(nisn),
      nipd: text(nis),
      nama_rombel: text(school.get('academic/kelas', kelas_id)?.nama_kelas),
      ...truths[id],
    }))

/** The national data system is seeded here; nothing is fetched. */
export const national: Family = {
  actions: [
    {
      method: 'get',
      path: 'dapodik/compare-students',
      who: 'academic.dapodik.view',
      run: ({ records }) => {
        const rows = records.find('dapodik/staging').map((dapodikRaw) => {
          const siswa = records.get('academic/siswa', dapodikRaw.siswa_id)
          // Stays undefined when the school no longer has the student, and the national row is
          // still listed.
          const kelvoraRaw = siswa && { id: siswa.id, nama_siswa: siswa.nama_siswa, kelas_id: siswa.kelas_id }
          return { id: dapodikRaw.id, dapodikRaw, kelvoraRaw }
        })
        return { data: { rows } }
      },
    },
  ],
  seeds: { cakrawala: { 'dapodik/staging': seedStaging } },
}
