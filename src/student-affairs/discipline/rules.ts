/** How much a student was at risk at one time. */
export type RiskPoint = {
  date: string
  risk_level: string
  risk_score: number
  violations_score: number
  achievement_score: number
  alpa_count: number
  active_cases: number
  events?: unknown[]
}
