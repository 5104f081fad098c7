/** Reads and prints the internship's reports and certificates. */
export const loadPklRuns = () => import('./runs')
