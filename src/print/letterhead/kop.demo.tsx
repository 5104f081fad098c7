/*
 * Shows the preview twice: with padded texts to be trimmed, and with blank ones that bring out the
 * placeholders and the fallback logo.
 */
import KopSuratPreview from './KopSuratPreview'

export default function KopDemo() {
  return (
    <div className="grid gap-4 lg:grid-cols-2">
      <KopSuratPreview
        cooperativeName=" Koperasi Siswa dan Karyawan SMK Bina Nusa 2 Karangsari "
        cooperativeLegalNo=" 518/BH/XIII.9/2016 "
        effectiveLogoUrl="/tidak-ada.png"
      />
      <KopSuratPreview cooperativeName="  " cooperativeLegalNo="" effectiveLogoUrl="" />
    </div>
  )
}
