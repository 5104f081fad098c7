import { levelBefore } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { useRoleFlags } from '@/core/rights'
import { MemberDocsPanel } from '@/teachers/personal-documents/embeds'

const STUDENT_DOCS = ['KK', 'AKTA', 'NISN', 'KTP', 'IJAZAH_SMP', 'IJAZAH_SD', 'SKHUN', 'KIP', 'BPJS', 'FOTO'] as const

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
  // A junior school's pupils have yet to earn that diploma.
  const isSenior = levelBefore(useJenjang().jenjang) === 'SMP'
  const slots = STUDENT_DOCS.filter((kind) => isSenior || kind !== 'IJAZAH_SMP').map((kind) => ({ kind }))
  const isKeeper =
    isAdmin || isWaliKelas || canAny(['academic.students.manage', 'academic.students.update', 'documents.upload'])
  return (
    <MemberDocsPanel
      owner={{ kind: 'SISWA', id: siswaId }}
      ownerName={siswaName}
      ownerNumber={nis || nisn}
      title="Berkas Kependidikan Siswa"
      slots={slots}
      isCompact={mode !== 'full'}
      isBrowsable
      canManage={canManage ?? isKeeper}
      placeholder="cth. Sertifikat Lomba Menggambar"
    />
  )
}
