/** `Rekap: Kelas/X` becomes `Rekap_Kelas_X.pdf`. */
export function sanitizePdfFileName(name?: string | null) {
  const safe = (name ?? '')
    .replace(/\.pdf$/i, '')
    .replace(/[\\/:*?"<>|]/g, ' ')
    .replace(/\s+/g, '_')
    .replace(/^_+|_+$/g, '')
    .slice(0, 90)
  // `???` turns to spaces, then `_`, then nothing, and so becomes `Dokumen_Resmi.pdf`.
  return `${safe || 'Dokumen_Resmi'}.pdf`
}
