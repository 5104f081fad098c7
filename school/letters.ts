/*
 * Registers outgoing letters. Reading, searching and filtering are built by resource, while the
 * entry of a new letter is written out here, since holders of several different rights may make
 * one.
 */
import type { Family } from './action.ts'
import { today } from './clock.ts'
import { fieldsOf, resource } from './resource.ts'

const path = 'correspondence/surat-keluar'

/** The register of outgoing letters. */
export const letters: Family = {
  actions: [
    {
      method: 'post',
      path,
      // Each of these offices prints letters of its own, which enter themselves here.
      needs: [
        'correspondence.outbox.manage',
        'kesiswaan.manage',
        'bpbk.manage',
        'hubin.manage',
        'attendance.reports.view',
      ],
      // The date comes before the body, so a date that is sent replaces today's. The id and the
      // creator come after it and cannot be sent.
      run: ({ records, body, user, announce }) => {
        const letter = { tanggal_surat: today(), ...fieldsOf(body), id: crypto.randomUUID(), created_by: user.id }
        records.put(path, letter)
        announce('surat_keluar_update', { id: letter.id })
        return { data: letter, message: 'Surat keluar berhasil dicatat.' }
      },
    },
    ...resource(path, {
      search: ['judul', 'nomor_surat', 'tujuan_surat'],
      filters: { kategori_surat: 'text', siswa_id: 'id' },
      one: { Siswa: 'academic/siswa' },
      latest: 'tanggal_surat',
      write: 'correspondence.outbox',
    }),
  ],
}
