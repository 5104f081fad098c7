// One record for each report feeds both its PDF and its preview.
export * from './ledgerLabels'
export * from './p5Card'
export * from './paper'
export * from './semesterValues'
export * from './sumatifCard'
export * from './transcriptCard'
