/** The official record's sheet, for whoever opens it again. */
export const loadPlenoRecordSheet = async () => (await import('./PlenoRecordSheet')).PlenoRecordSheet
