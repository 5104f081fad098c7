/*
 * Sets the active students against a semester's registrations. Two reads of one row each give the
 * totals; the whole register is read only if the switch asks for the missing, or if the totals
 * show a gap that the user may close. The rows are then either a page from the server or a page
 * cut here from those found missing.
 */
import { useQuery } from '@tanstack/react-query'

import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import type { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { siswaListQuery } from '@/students/identity/queries'
import { siswaQueries } from '@/students/queries'
import type { Siswa } from '@/students/rules'

import { registrationsQuery } from './queries'

type Filter = { search: string; kelas_id: string; onlyMissing: boolean; page: number; limit: number }

/** The register beside a semester's registrations: how many are in both, and who is missing. */
export function useRegistrations(
  context: ReturnType<typeof useAcademicContext>,
  filter: Filter,
  options: { canRegister: boolean },
) {
  const period = { tahun_pelajaran_id: context.selectedTahunPelajaran, semester_id: context.selectedSemester }
  const registrations = useQuery(registrationsQuery(period))

  const { onlyMissing, search, page, limit } = filter
  const scope = { status: 'AKTIF', ...(filter.kelas_id && { kelas_id: filter.kelas_id }) }
  const listed = useQuery({ ...siswaListQuery({ ...scope, search, page, limit }), enabled: !onlyMissing })
  const total = useQuery(siswaListQuery({ ...scope, limit: 1 })).data?.total
  const registered = useQuery({
    ...siswaListQuery({ ...scope, semester_id: period.semester_id, limit: 1 }),
    enabled: !!period.semester_id,
  }).data?.total
  // Everybody is read only where somebody is missing.
  const lacksSome = options.canRegister && registered !== undefined && total !== undefined && registered < total
  const isRead = onlyMissing || lacksSome
  const everybody = useQuery({ ...siswaQueries.whole({ status: 'AKTIF' }), enabled: isRead })
  // False for everybody until the registrations are read, so nobody is called missing too early.
  const isMissing = ({ id }: Siswa) => !!registrations.data && !registrations.data.has(id)
  // Who has come since a semester that is over is not missing in it.
  const over = context.semesterRawList.find(({ id, is_active }) => id === period.semester_id && !is_active)
  // A student without tanggal_masuk compares as '', which is never later, and so stays among the
  // missing. In a semester that is still active nobody came later, as over is undefined.
  const cameLater = ({ tanggal_masuk }: Siswa) =>
    !!over?.tanggal_selesai && (tanggal_masuk ?? '') > over.tanggal_selesai
  // What was read earlier still names those who have graduated since.
  const absent = ((isRead && everybody.data) || []).filter(
    (siswa) => isMissing(siswa) && !cameLater(siswa) && (!filter.kelas_id || siswa.kelas_id === filter.kelas_id),
  )
  const found = absent.filter(({ nama_siswa, nis }) => mentions(search, `${nama_siswa} ${nis}`))
  // The count ignores the search and leaves out students without a class, though these do appear
  // in the rows. It can therefore differ from the number listed.
  return {
    period,
    registrations,
    total,
    registered,
    isMissing,
    missing: absent.filter(({ kelas_id }) => kelas_id).length,
    rows: onlyMissing ? { ...everybody, data: everybody.data && pageOf<Siswa>(filter)(found) } : listed,
  }
}
