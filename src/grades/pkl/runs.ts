import { loadSchool } from '@/grades/papers/embeds'
import { NothingToPrint, type JobPeriod } from '@/grades/papers/rules'
import { classProgress, type RenderJob } from '@/grades/printing/state'
import { loadPklPages } from '@/internship/papers/embeds'
import { warnOfRunning } from '@/internship/placements/state'
import { readCertificate } from '@/internship/queries'

import { findPklPlacement, getClassPlacements, withObjective } from './queries'
import {
  buildRaporPklData,
  buildSertifikatPklData,
  studentIdOf,
  type PklClass,
  type PklStudent,
  type SertifikatPklData,
} from './rules'
import { getSertifikatPklPrintOptions } from './state'

/** A student's absences are those of the semester that is printed: they say nothing of an earlier internship. */
const known = (row: PklStudent | undefined, isEarlier: boolean) =>
  row && isEarlier ? { ...row, sakit: undefined, izin: undefined, alpa: undefined } : row

const readSchool = async (period?: JobPeriod) => (await loadSchool()).readSchool(period)

export async function readRaporPkl(row: PklStudent, of: PklClass, onFound?: () => void) {
  const found = await findPklPlacement(row, of)
  onFound?.()
  const [placement, school] = await Promise.all([withObjective(found.placement), readSchool(found.of)])
  return buildRaporPklData(placement, known(row, found.of !== of), found.of, school)
}

export async function printRaporPkl(job: RenderJob, row: PklStudent, of: PklClass) {
  const record = await readRaporPkl(row, of, () =>
    job.step('processing', 60, 'Menyusun nilai pembimbing, instruktur DUDI & kompetensi...'),
  )
  job.step('rendering', 90, 'Merender tata letak 2 halaman Rapor PKL & tanda tangan...')
  return (await loadPklPages()).buildRaporPklPdf(record)
}

/** `rows` are the class's students, whose absences stand in where a placement has counted none. */
export async function printClassRaporPkl(job: RenderJob, rows: PklStudent[], of: PklClass) {
  const placements = await getClassPlacements(of, rows)
  const total = placements.length
  job.step('processing', 35, `Mengumpulkan profil mitra & penempatan ${total} siswa...`, total)
  const schools = new Map(placements.map((one) => [one.of.semesterId, one.of]))
  const read = await Promise.all([...schools].map(async ([id, period]) => [id, await readSchool(period)] as const))
  const schoolIn = new Map(read)
  const records = await Promise.all(
    placements.map(async ({ placement, of: then }) => {
      const row = rows.find(({ id }) => id === studentIdOf(placement))
      const told = await withObjective(placement)
      return buildRaporPklData(told, known(row, then !== of), then, schoolIn.get(then.semesterId)!)
    }),
  )
  job.step('rendering', 40, `Merender dokumen Rapor PKL Sekelas (${total} siswa)...`, total)
  const onProgress = classProgress(job, 'Merender Rapor PKL Siswa', 40)
  return {
    ...(await (await loadPklPages()).buildRaporPklClassPdf(records, of.kelasNama || 'Kelas', onProgress)),
    total,
  }
}

async function drawingOptions({ sekolah }: SertifikatPklData, isRightLogoOn: boolean) {
  const { embed } = await loadSchool()
  const { showLogoKiri, showLogoKanan = isRightLogoOn, showDudiName, showPicName } = getSertifikatPklPrintOptions()
  const [logoDaerahBase64, logoSekolahBase64] = await Promise.all([
    showLogoKiri === false ? null : embed(sekolah.logo_daerah),
    showLogoKanan ? embed(sekolah.logo_url) : null,
  ])
  return { logoDaerahBase64, logoSekolahBase64, showDudiName, showPicName }
}

export async function printSertifikatPkl(job: RenderJob, row: PklStudent, of: PklClass, isRightLogoOn: boolean) {
  const { placement, id, of: then } = await findPklPlacement(row, of)
  warnOfRunning([placement])
  job.step('processing', 50, 'Mengambil data nilai sertifikat & pangkalan DUDI...')
  const [answer, school] = await Promise.all([readCertificate({ ...placement, id }), readSchool()])
  const record = buildSertifikatPklData(placement, answer, school, then.kelasNama, getSertifikatPklPrintOptions())
  const options = await drawingOptions(record, isRightLogoOn)
  job.step('rendering', 85, 'Merender piagam depan & daftar nilai PKL resmi...')
  const picJabatan = record.mitra.penanggung_jawab_jabatan
  return (await loadPklPages()).buildPklCertificatePdf(record, { ...options, picJabatan })
}

export async function printClassSertifikatPkl(
  job: RenderJob,
  rows: PklStudent[],
  of: PklClass,
  isRightLogoOn: boolean,
) {
  const all = await getClassPlacements(of, rows)
  warnOfRunning(all.map(({ placement }) => placement))
  job.step('processing', 30, `Mengumpulkan profil mitra & data sertifikat ${all.length} siswa...`, all.length)
  const placements = all.filter(({ placement }) => placement.id)
  const [school, answers] = await Promise.all([
    readSchool(),
    Promise.all(
      placements.map(({ placement }) => readCertificate({ ...placement, id: placement.id! }).catch(() => null)),
    ),
  ])
  const chosen = getSertifikatPklPrintOptions()
  const records = placements.flatMap(({ placement, of: then }, place) =>
    answers[place] ? buildSertifikatPklData(placement, answers[place], school, then.kelasNama, chosen) : [],
  )
  const skipped = placements
    .filter((_, place) => !answers[place])
    .map(({ placement }) => placement.Siswa?.nama_siswa || 'Siswa')
  if (!records[0]) throw new NothingToPrint('Gagal memuat data sertifikat siswa.')

  const options = { ...(await drawingOptions(records[0], isRightLogoOn)), picJabatan: chosen.picJabatanOverride }
  const total = records.length
  job.step('rendering', 50, `Merender dokumen Sertifikat PKL Sekelas (${total} siswa)...`, total)
  const onProgress = classProgress(job, 'Merender Sertifikat PKL Siswa', 50)
  const pages = await loadPklPages()
  return {
    ...(await pages.buildPklCertificateClassPdf(records, of.kelasNama || 'Kelas', onProgress, options)),
    total,
    skipped,
  }
}
