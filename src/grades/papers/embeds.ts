// The papers that are drawn as PDF. Each is loaded when it is first printed.

/** The cover and the student's biodata. */
export const loadBiodata = () => import('./biodata')
export const loadSemesterReport = () => import('./semesterPdf')
export const loadSumatifReport = () => import('./sumatifReport')
export const loadP5Report = () => import('./p5Report')
export const loadLedger = () => import('./ledger')
export const loadTranscript = () => import('./transcript')

/** What all papers know of the school. */
export const loadSchool = () => import('./school')
