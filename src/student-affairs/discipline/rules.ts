/** What happened to a student: `VIOLATION`, `ACHIEVEMENT`, `COUNSELING`, `SUMMONS`, `HOMEVISIT`, `CASE_OPEN`, `CASE_CLOSE`. */
export type RiskEvent = { type: string; date?: string; title: string; description?: string | null }

/** How much a student was at risk at one time. */
export type RiskPoint = {
  date: string
  /** `LOW`, `MEDIUM`, `HIGH` or `CRITICAL` */
  risk_level?: string | null
  risk_score: number
  violations_score: number
  achievement_score: number
  /** Absences without a reason in the last 30 days. */
  alpa_count: number
  active_cases: number
  events?: RiskEvent[] | null
}

/** The oldest first. */
export type RiskTrend = { snapshots: RiskPoint[]; events: RiskEvent[] }
