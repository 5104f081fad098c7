// What the interns of a major learn at a partner, year by year.
import { holdersOf, own, staff, where, type Rule } from '../engine/access.ts'
import { action, found, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { openingPeriod } from '../engine/clock.ts'
import type { Row } from '../engine/rows.ts'
import { logActivity } from './activity.ts'
import { OBJECTIVES } from './assessed.ts'
import { placementManagers } from './interns.ts'

type Objective = Row<typeof OBJECTIVES>

/**
 * Either rule is enough. The second asks for two things at once: the row belongs to the viewer's
 * own major, and the viewer holds KAPROG.
 */
const writers: Rule[] = [placementManagers, where(own.major(), (_, viewer) => holdersOf('KAPROG').admits(viewer))]

/** There is one for each partner, major and year. */
const slotOf = (slot: Omit<Objective, 'id'>): Objective => ({
  ...slot,
  id: [slot.mitra_id, slot.jurusan_id ?? 'umum', slot.tahun_pelajaran_id].join('_'),
})

/**
 * A year that is named has to exist; without one the first active year is taken. Both ways end in
 * the id of a stored row, so no objective is filed under an unknown year.
 */
const yearOf = ({ records }: Call, id?: string | null) =>
  found(
    id ? records.get('academic/tahun-pelajaran', id) : records.find('academic/tahun-pelajaran', { is_active: true })[0],
  ).id

export const objectives: Family = {
  actions: [
    {
      method: 'get',
      path: OBJECTIVES,
      who: staff,
      // Adds the partner's name to each row for display; it is not stored with the objective.
      run: ({ records }) => ({
        data: records
          .find(OBJECTIVES)
          .map((row) => ({ ...row, Mitra: { nama: records.get('hubin/mitra', row.mitra_id)?.nama } })),
      }),
    },
    action({
      method: 'post',
      path: OBJECTIVES,
      who: writers,
      body: {
        mitra_id: required(is.id),
        jurusan_id: is.id,
        tahun_pelajaran_id: is.id,
        deskripsi_tp: required(is.text),
      },
      run: (call) => {
        const { records, body } = call
        // The id is built from partner, major and year, so a second text for the same three
        // replaces the first. The right is asked of the finished row, because it depends on the
        // major in it.
        const objective = call.allowed(slotOf({ ...body, tahun_pelajaran_id: yearOf(call, body.tahun_pelajaran_id) }))
        // Blanks at the ends don't count: `  abc ` has three characters and is refused.
        if (body.deskripsi_tp.trim().length < 5) throw new Refusal(422, 'Deskripsi TP minimal 5 karakter')
        const mitra = found(records.get('hubin/mitra', body.mitra_id))
        records.put(OBJECTIVES, objective)
        logActivity(call, 'NILAI_TP_UPDATE', { mitra_nama: mitra.nama })
        return { data: objective }
      },
    }),
    action({
      method: 'post',
      path: `${OBJECTIVES}/rollover`,
      who: writers,
      body: { jurusan_id: required(is.id), tahun_pelajaran_id: is.id, dari_tahun_pelajaran_id: required(is.id) },
      run: (call) => {
        const { records, body } = call
        // There is no single stored row to ask about, so the right is checked on one that carries
        // just the major.
        const { jurusan_id } = call.allowed({ id: '', jurusan_id: body.jurusan_id })
        const tahun_pelajaran_id = yearOf(call, body.tahun_pelajaran_id)
        // `slotOf` gives each copy the id of its new year in place of the old one. Slots already
        // filled in that year are dropped, so a text written by hand is not overwritten, and a
        // second run copies nothing and reports 0. Objectives without a major are not matched.
        const copies = records
          .find(OBJECTIVES, { tahun_pelajaran_id: body.dari_tahun_pelajaran_id, jurusan_id })
          .map((row) => slotOf({ ...row, tahun_pelajaran_id }))
          .filter(({ id }) => !records.get(OBJECTIVES, id))
        for (const copy of copies) records.put(OBJECTIVES, copy)
        logActivity(call, 'NILAI_TP_ROLLOVER')
        return { data: { count: copies.length }, message: `${copies.length} deskripsi TP disalin dari tahun lalu.` }
      },
    }),
    {
      method: 'delete',
      path: `${OBJECTIVES}/:id`,
      who: writers,
      run: (call) => {
        // The row is fetched and checked first; afterwards its partner is still needed for the
        // log.
        const { id, mitra_id } = call.allowed(call.records.get(OBJECTIVES, call.id))
        call.records.remove(OBJECTIVES, id)
        logActivity(call, 'NILAI_TP_DELETE', { mitra_nama: call.records.get('hubin/mitra', mitra_id)?.nama })
        return { data: null }
      },
    },
  ],
  seeds: {
    cakrawala: {
      [OBJECTIVES]: (school) => {
        const { start } = openingPeriod()
        // For the trial of a rollover: last year has two texts for the major of `xii-pplg-1`, with
        // partners 2 and 8, and this year has only the one with partner 4. Copying therefore fills
        // two new slots.
        const written = [
          [start, 'xii-pplg-1', 4, 'membangun dan menguji aplikasi web bersama tim pengembang'],
          [start, 'xii-akl-1', 3, 'mencatat transaksi harian dan menyusun laporan kas'],
          [start, 'xii-tkro-1', 1, 'merawat mesin dan sistem rem kendaraan ringan'],
          [start - 1, 'xii-pplg-1', 2, 'memasang dan merawat jaringan pelanggan'],
          [start - 1, 'xii-pplg-1', 8, 'menyiapkan berkas desain untuk dicetak'],
        ] as const
        return written.map(([year, kelas, partner, skill]) =>
          slotOf({
            mitra_id: `mitra-${partner}`,
            jurusan_id: school.get('academic/kelas', kelas)?.jurusan_id,
            tahun_pelajaran_id: `tp-${year}`,
            deskripsi_tp: `Peserta didik mampu ${skill} sesuai prosedur kerja perusahaan.`,
          }),
        )
      },
    },
  },
}
