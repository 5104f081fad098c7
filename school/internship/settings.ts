/*
 * Serves and stores the internship settings of each school year, and keeps final scores in step
 * with them. Reading joins the settings of a year with the year's own data through answerOf.
 * Saving merges the sent changes into the stored settings, checks the resulting weights, stores
 * them and then rescores the placements of that year if the grading scheme has changed.
 */
import { isWebAddress } from '../../src/core/links.ts'
import { effectiveScheme, weightsComplaint } from '../../src/internship/grading/scores.ts'
import { staff, students } from '../engine/access.ts'
import { action, found, Refusal, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { openingPeriod } from '../engine/clock.ts'
import type { Row } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'
import { logActivity } from './activity.ts'
import { SETTINGS, settingsOf, withFinalScore } from './assessed.ts'
import { textThat, within } from './checks.ts'
import { placementsOf, savePlacement } from './interns.ts'

const YEARS = 'academic/tahun-pelajaran'
/**
 * Used both to guard the routes and to decide who sees folderUrl, so a change here affects both.
 */
const office = ['hubin.partners.manage', 'hubin.pkl.manage']

const answerOf = (records: Records, { id, tahun, is_active }: Row<typeof YEARS>) => ({
  ...settingsOf(records, id),
  tahun_pelajaran_id: id,
  tahun_ajaran: tahun,
  is_active,
})

export const settings: Family = {
  actions: [
    {
      method: 'get',
      path: SETTINGS,
      who: [staff, students],
      run: ({ records, query, can }) => {
        // An unknown or missing year falls back to the active one. If there is none either, the
        // answer holds no settings rather than failing.
        const year = records.get(YEARS, query.tahun_pelajaran_id) ?? records.find(YEARS, { is_active: true })[0]
        const answer = year && answerOf(records, year)
        // Students and staff may read the settings too, so the folder address is overwritten with
        // null for those without the office rights.
        return { data: { ...answer, ...(!can(...office) && { folderUrl: null }) } }
      },
    },
    {
      method: 'get',
      path: `${SETTINGS}/summary`,
      who: office,
      // Newest year first; the years are compared as text, so 2025/2026 comes before 2024/2025.
      run: ({ records }) => ({
        data: records
          .find(YEARS)
          .sort((a, b) => b.tahun.localeCompare(a.tahun))
          .map((year) => answerOf(records, year)),
      }),
    },
    action({
      method: 'put',
      path: SETTINGS,
      who: office,
      body: {
        tahun_pelajaran_id: required(is.id, 'Tahun pelajaran wajib dipilih.'),
        assessmentMode: is.oneOf('DUDI_ONLY', 'DUDI_SIDANG', 'COMPOSITE'),
        weightDudi: is.number,
        weightLaporan: is.number,
        weightSidang: is.number,
        visitCycleMode: is.oneOf('THREE_CYCLE', 'FOUR_CYCLE', 'CUSTOM'),
        visitCycleTarget: within(1, 24, 'Target kunjungan'),
        visitRequirePhoto: is.flag,
        visitRequireSignature: is.flag,
        visitRequireJournal: is.flag,
        ...texts('nomorSurat', 'tempatTerbit', 'durasiJp'),
        driveMode: is.oneOf('simulated', 'google_drive'),
        folderUrl: textThat(isWebAddress, 'URL Google Drive tidak valid'),
      },
      run: (call) => {
        const { records } = call
        const { tahun_pelajaran_id, ...changes } = call.body
        const year = found(records.get(YEARS, tahun_pelajaran_id))
        const before = settingsOf(records, year.id)
        const after = { ...before, ...changes, id: year.id }
        // The merged settings are judged, not the sent ones alone: a single changed weight has to
        // fit the stored others. This happens before the put, so a refused scheme is not stored.
        const complaint = weightsComplaint(effectiveScheme(after))
        if (complaint) throw new Refusal(422, complaint)
        records.put(SETTINGS, after)
        // Compared by content, since the two schemes are separate objects. Changes to visits or
        // documents that leave the scheme equal skip the rescoring.
        if (JSON.stringify(effectiveScheme(before)) !== JSON.stringify(effectiveScheme(after))) {
          for (const placement of placementsOf(records, { tahun_pelajaran_id })) {
            // Runs after the settings are stored, because withFinalScore is given only the records
            // and the placement, not the new scheme.
            const scored = withFinalScore(records, placement)
            // A placement that has no score yet counts as null, so only those whose score really
            // changes are saved.
            if (scored.nilai_akhir_pkl !== (placement.nilai_akhir_pkl ?? null)) savePlacement(call, scored)
          }
        }
        logActivity(call, 'SETTINGS_UPDATE')
        return { data: answerOf(records, year) }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      [SETTINGS]: () => {
        const { start } = openingPeriod()
        const documents = (year: number) => ({
          id: `tp-${year}`,
          nomorSurat: `421.5/118/SMK-CKR/${year}`,
          tempatTerbit: 'Bandung',
          durasiJp: '792',
        })
        // The opening year uses weights of 70, 15 and 15, which add up to 100; the year before
        // shows another mode and visit cycle.
        return [
          { ...documents(start), assessmentMode: 'COMPOSITE', weightDudi: 70, weightLaporan: 15, weightSidang: 15 },
          { ...documents(start - 1), assessmentMode: 'DUDI_ONLY', visitCycleMode: 'FOUR_CYCLE' },
        ]
      },
    },
  },
}
