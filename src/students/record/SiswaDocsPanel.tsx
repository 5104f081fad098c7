import { useRoleFlags } from '@/core/rights'
import { MemberDocsPanel } from '@/teachers/personal-documents/embeds'

const STUDENT_DOC_SLOTS = (
  ['KK', 'AKTA', 'NISN', 'KTP', 'IJAZAH_SMP', 'IJAZAH_SD', 'SKHUN', 'KIP', 'BPJS', 'FOTO'] as const
).map((kind) => ({ kind }))

type Props = {
  siswaId: string
  siswaName?: string
  nis?: string
  nisn?: string
  /** Anything but "full" shows the slots only. */
  mode?: string
  /** By default those may who look after students' records. */
  canManage?: boolean
}

/** A student's scanned papers. */
export default function SiswaDocsPanel({ siswaId, siswaName, nis, nisn, mode = 'full', canManage }: Props) {
  const { isAdmin, isWaliKelas, canAny } = useRoleFlags()
  const isKeeper =
    isAdmin || isWaliKelas || canAny(['academic.students.manage', 'academic.students.update', 'documents.upload'])
  return (
    <MemberDocsPanel
      owner={{ kind: 'SISWA', id: siswaId }}
      ownerName={siswaName}
      ownerNumber={nis || nisn}
      title="Berkas Kependidikan Siswa"
      slots={STUDENT_DOC_SLOTS}
      isCompact={mode !== 'full'}
      isBrowsable
      canManage={canManage ?? isKeeper}
      placeholder="cth. Sertifikat Lomba Menggambar"
    />
  )
}
