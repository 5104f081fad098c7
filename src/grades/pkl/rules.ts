// The records that the internship's papers are drawn from. What nobody has assessed stays open.
export * from './certificateData'
export * from './placements'
export * from './reportData'
