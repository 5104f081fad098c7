/*
 * Draws one teacher or staff member, as a block on screen or as a table of five rows in print. The
 * record from useTeacherIdentity is merged with the caller's overrides before the mode is looked
 * at, and both forms read the merged result. Print places nipClean and nuptk itself, while the
 * screen form goes through factsOf, which words the lines differently for people without a NIP.
 */
import { memo } from 'react'

import { useTeacherIdentity } from '@/pickers/useIdentity'
import { useDocumentRead } from '@/print/preview/readiness'
import type { TeacherIdentity } from '@/teachers/identity/rules'

import { IdentityBlock, IdentityTable, type IdentityProps, type PersonFacts } from './IdentityBlock'

/** A teacher or staff member, on screen or in a printed document. */
export const UniversalTeacherIdentity = memo(function UniversalTeacherIdentity(props: IdentityProps<TeacherIdentity>) {
  const { id, data, identityOverride, mode, ...looks } = props
  const read = useTeacherIdentity({ id, initialData: data })
  const { identity, isLoading } = read
  // Reported above the early return, since a hook may not be skipped when the mode changes; on
  // screen it is merely disabled.
  useDocumentRead('Data guru', read, { enabled: mode === 'print' })
  const guru = { ...identity, ...identityOverride }
  if (mode !== 'print') return <IdentityBlock {...looks} person={factsOf(guru)} isLoading={isLoading} />
  return (
    <IdentityTable
      className={looks.className}
      rows={[
        ['Nama Pendidik', guru.namaLengkapGelar],
        ['NIP / NUPTK', `${guru.nipClean || '-'} / ${guru.nuptk || '-'}`],
        ['Pangkat / Golongan', guru.pangkatGolongan],
        ['Jabatan / Jenis PTK', `${guru.jabatan} • ${guru.jenisPtk}`],
        ['Status Kepegawaian', guru.statusKepegawaian],
      ]}
    />
  )
})

/**
 * Without a NIP the lines fall back differently: the chip shows the employment status, the card
 * shows jenisPtk, and the detail line prints a fixed text in italics. The badge carries the status
 * in either case.
 */
function factsOf(guru: TeacherIdentity): PersonFacts {
  const { nipFormatted, pangkatGolongan, jenisPtk, jabatan, statusKepegawaian } = guru
  return {
    name: guru.namaLengkapGelar,
    photo: { foto: guru.fotoUrl, initials: guru.initials, tone: 'emerald' },
    badge: statusKepegawaian,
    chipLine: `${nipFormatted || statusKepegawaian} • ${jenisPtk}`,
    cardLine: `${nipFormatted || jenisPtk} • ${pangkatGolongan}`,
    detailLine: nipFormatted ? (
      <span className="font-mono">{nipFormatted}</span>
    ) : (
      <span className="italic">Non-PNS / Pegawai Kontrak</span>
    ),
    place: jabatan,
    detailPlace: `${jabatan} • ${pangkatGolongan}`,
    panels: [
      {
        title: 'Kepegawaian & NUPTK',
        rows: [
          ['NUPTK:', guru.nuptk || '-'],
          ['Pendidikan:', guru.pendidikanTerakhir],
          ['Jenis PTK:', jenisPtk],
        ],
      },
      {
        title: 'Kontak & Domisili',
        rows: [
          ['Nomor Telepon:', guru.noHp],
          ['Tempat, Tgl Lahir:', guru.ttlFormatted],
        ],
      },
    ],
  }
}
