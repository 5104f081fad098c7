import { useSiswaOptions } from '@/students/queries'
import type { OwnerKind } from '@/teachers/personal-documents/rules'
import { useGuruOptions } from '@/teachers/queries'

/** Whose papers there may be: whoever has left keeps a file, too. */
export function useOwners(kind: OwnerKind, enabled = true) {
  const isSiswa = kind === 'SISWA'
  const siswa = useSiswaOptions({ enabled: enabled && isSiswa, onlyActive: false })
  const guru = useGuruOptions({ enabled: enabled && !isSiswa, jenisPtk: 'ALL', onlyActive: false })
  return isSiswa ? siswa : guru
}
