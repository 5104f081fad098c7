// One master spreadsheet of a school year: who led which class, and who signed its report cards.
import type { RaporYearSettings } from '@/grades/rules'

import type { CandidateClass } from './records'

type Text = string | null | undefined

type WalasPloting = {
  kelasNama: string
  walasNama?: Text
  walasNip?: Text
  konsentrasiKeahlian?: Text
  matchedKelas?: { id: string } | null
  matchedGuru?: { user_id: string } | null
  ambiguityNote?: Text
}

/**
 * What the server read from the spreadsheet, next to the school's own years, classes, teachers and
 * assignments to choose from.
 */
export type MasterBackfillPreview = {
  tabName: string
  summary: { totalWalas: number }
  detectedTahunPelajaran?: Text
  matchedTahunPelajaran?: { id: string } | null
  availableTahunPelajaran: { id: string; tahun: string }[]
  schoolProfile?: Partial<
    Record<'namaKepsek' | 'nipKepsek' | 'tempatTerbit' | 'titimangsaGanjilIso' | 'titimangsaGenapIso', Text>
  > | null
  walasPloting: WalasPloting[]
  availableClasses: CandidateClass[]
  availableGurus: { id: string; user_id: string; nama_guru: string; nip?: Text }[]
  existingWalasAssignments: {
    kelasId: string
    tahunPelajaranId: string
    userId: string
    guruNama: string
    guruNip?: Text
  }[]
}

export type SignerFields = Record<
  'nama_kepsek' | 'nip_kepsek' | 'tempat_terbit' | 'tanggal_rapor_ganjil' | 'tanggal_rapor_genap',
  string
>

export type MasterBackfillRequest = {
  url: string
  tahun_pelajaran_id: string
  update_walas_assignments: boolean
  update_rapor_settings: boolean
  /** A name that is not sent stays as it is stored. */
  custom_settings: Partial<SignerFields>
  /**
   * Typed from assignmentsOf, so the request follows whatever that function builds.
   */
  manual_walas_assignments: ReturnType<typeof assignmentsOf>
}

/** In place of a teacher: the server makes an archived one of the sheet's name. */
export const AUTO_CREATE = '__AUTO_CREATE__'

/**
 * The sheet's entry with the user's choices. An empty string means not chosen yet, and
 * originalIndex is the entry's place in walasPloting.
 */
export type WalasPlotRow = WalasPloting & { originalIndex: number; selectedKelasId: string; selectedGuruUserId: string }

/**
 * The server's matches become the first choices, which the user may still change.
 */
export const plotRowsOf = ({ walasPloting }: MasterBackfillPreview): WalasPlotRow[] =>
  walasPloting.map((entry, originalIndex) => ({
    ...entry,
    originalIndex,
    selectedKelasId: entry.matchedKelas?.id ?? '',
    selectedGuruUserId: entry.matchedGuru?.user_id ?? '',
  }))

/**
 * AUTO_CREATE is not empty, so a teacher still to be created counts as chosen.
 */
export const isReadyRow = (row: WalasPlotRow) => !!row.selectedKelasId && !!row.selectedGuruUserId

/**
 * Rows that are not ready are left out without notice. The sheet's name and NIP go along, also
 * when guru_user_id holds AUTO_CREATE.
 */
export const assignmentsOf = (rows: WalasPlotRow[]) =>
  rows.filter(isReadyRow).map(({ kelasNama, selectedKelasId, selectedGuruUserId, walasNama, walasNip }) => ({
    kelasNama,
    kelas_id: selectedKelasId,
    guru_user_id: selectedGuruUserId,
    walasNama,
    walasNip,
  }))

/**
 * Makes "2024 / 2025" and "2024/2025" equal. Null and undefined become an empty string.
 */
const squeezed = (year: Text) => (year ?? '').replace(/\s/g, '').toLowerCase()
export const isSameYear = (one: Text, other: Text) => squeezed(one) === squeezed(other)

/**
 * The server's match wins, then the first year written like the detected one. An empty string
 * means that no year was found.
 */
export const targetYearOf = ({
  matchedTahunPelajaran,
  availableTahunPelajaran,
  detectedTahunPelajaran,
}: MasterBackfillPreview) =>
  (matchedTahunPelajaran ?? availableTahunPelajaran.find(({ tahun }) => isSameYear(tahun, detectedTahunPelajaran)))
    ?.id ?? ''

/**
 * Class and year must both agree, since a class can have a teacher in each of several years.
 */
export const existingWalasOf = (preview: MasterBackfillPreview, kelasId: string, yearId: string) =>
  preview.existingWalasAssignments.find((one) => one.kelasId === kelasId && one.tahunPelajaranId === yearId)

/** What the sheet lacks stays as it is stored. A stored NIP is not given to another name. */
export function signerFieldsOf(
  { schoolProfile: sheet }: MasterBackfillPreview,
  stored: RaporYearSettings | undefined,
  city: string,
): SignerFields {
  // A sheet that names no head counts as the same head, because the stored name is then kept.
  // Otherwise the names must be exactly equal.
  const isSameHead = !sheet?.namaKepsek || sheet.namaKepsek === stored?.kepsek_nama
  // Empty strings in the sheet fall back as well. If the sheet names another head without a NIP,
  // the NIP stays empty. Dates keep their first ten characters: "2024-12-20T00:00:00Z" gives
  // "2024-12-20".
  return {
    nama_kepsek: sheet?.namaKepsek || stored?.kepsek_nama || '',
    nip_kepsek: sheet?.nipKepsek || (isSameHead && stored?.kepsek_nip) || '',
    tempat_terbit: sheet?.tempatTerbit || stored?.tempat_terbit || city,
    tanggal_rapor_ganjil: sheet?.titimangsaGanjilIso?.slice(0, 10) || stored?.tanggal_rapor_ganjil || '',
    tanggal_rapor_genap: sheet?.titimangsaGenapIso?.slice(0, 10) || stored?.tanggal_rapor_genap || '',
  }
}
