/*
 * Warns which values a set of decrees still lacks and says where to fill them in. The names found
 * by `missingIn` are turned into labels and advice through one table, and repeats are dropped. If
 * nothing is missing, nothing is shown.
 */
import { AppAlert } from '@/ui/feedback/AppAlert'

import { MISSING, missingIn, type MergeValues, type SkPage } from './rules'

/**
 * Shared constants, because the advice is compared by its text: equal sentences merge, and
 * `ofTemplate` also decides whether the template button appears.
 */
const ofTemplate = 'Nomor dan tanggal SK diketik sekali pada template, dan berlaku untuk semua wali kelas.'
const ofTeacher = 'Data guru dilengkapi di menu Guru, dengan tanda "-" untuk yang tidak dimiliki.'
const ofSchool = 'Data sekolah dan kepala sekolah dilengkapi di profil sekolah.'

/**
 * `satisfies` makes a merge value without an entry a type error, so a new one cannot go without
 * advice.
 */
const fields = {
  nomorSk: ['Nomor SK', ofTemplate],
  tanggalSk: ['Tanggal SK', ofTemplate],
  tahunPelajaran: ['Tahun Pelajaran', ofTemplate],
  tmt: ['TMT', 'TMT mengikuti tanggal mulai penugasan.'],
  namaGuru: ['Nama Guru', ofTeacher],
  nipGuru: ['NIP Guru', ofTeacher],
  pangkatGol: ['Pangkat/Gol', ofTeacher],
  pendidikanTerakhir: ['Pendidikan', ofTeacher],
  namaKelas: ['Nama Kelas', ofTeacher],
  jabatan: ['Jabatan', ofTeacher],
  namaSekolah: ['Nama Sekolah', ofSchool],
  kabKota: ['Kab/Kota', ofSchool],
  kotaSk: ['Kab/Kota', ofSchool],
  namaKepala: ['Nama Kepsek', ofSchool],
  nipKepala: ['NIP Kepsek', ofSchool],
  pangkatKepala: ['Pangkat Kepsek', ofSchool],
} satisfies Record<keyof MergeValues, [label: string, advice: string]>

type Props = { template: SkPage[]; decrees: MergeValues[]; onTemplate: () => void }

/** What these decrees still lack, and where each is filled in. */
export function MissingValues({ template, decrees, onTemplate }: Props) {
  const missing = missingIn(template, decrees).map((name) => fields[name])
  if (!missing.length) return null
  // Sets drop repeats but keep the order. If `nipGuru` and `pangkatGol` are missing, two labels
  // are listed with one sentence of advice; `kabKota` and `kotaSk` share even their label.
  const labels = new Set(missing.map(([label]) => label))
  const advice = new Set(missing.map(([, where]) => where))
  return (
    <AppAlert variant="warning">
      {`SK masih memuat ${MISSING} untuk ${[...labels].join(', ')}. ${[...advice].join(' ')}`}{' '}
      {advice.has(ofTemplate) && (
        <button type="button" className="font-semibold underline" onClick={onTemplate}>
          Buka Template SK
        </button>
      )}
    </AppAlert>
  )
}
