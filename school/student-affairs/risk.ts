import { found, type Family } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
import { scatter } from '../seed/names.ts'

/** How a pupil's risk has developed over half a year. */
export const risk: Family = {
  actions: [
    {
      method: 'get',
      path: 'bpbk/reports/student-risk-trend/:id',
      who: ['bpbk.view', 'kesiswaan.view', 'affairs.violations.view.list'],
      run: ({ records, id }) => {
        const pupil = found(records.get('academic/siswa', id))
        const mark = scatter(Number(pupil.id.replace(/\D/g, '')))
        const snapshots = Array.from({ length: 7 }, (_, place) => {
          const violations = (mark >> place) % 4
          const alpa_count = (mark >> (place + 3)) % 5
          const violations_score = violations * 15
          const achievement_score = (mark >> (place + 5)) % 3 ? 0 : 5
          const risk_score = Math.max(0, violations_score + alpa_count * 5 - achievement_score)
          return {
            date: addDays(today(), -30 * (6 - place)),
            risk_score,
            violations_score,
            achievement_score,
            alpa_count,
            active_cases: Number(risk_score > 50),
            risk_level: risk_score > 50 ? 'HIGH' : risk_score > 25 ? 'MEDIUM' : 'LOW',
            events: violations
              ? [{ type: 'VIOLATION', title: 'Terlambat masuk kelas', description: `${violations} kali bulan itu` }]
              : [],
          }
        })
        const events = snapshots.flatMap(({ date, events }) => events.map((event) => ({ ...event, date })))
        return { data: { snapshots, events } }
      },
    },
  ],
}
