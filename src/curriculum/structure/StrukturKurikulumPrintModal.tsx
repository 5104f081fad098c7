/*
 * Prints the year's curriculum structure, one page per major, with the letterhead and the
 * officials who sign. The rows come from the caller, while the signers come either from the caller
 * or from the school's records. The chosen major filters which pages are drawn, and each page gets
 * the grades that belong to its own major.
 */
import { useState } from 'react'

import { useJenjang } from '@/academic/state'
import { formatTenantDateTime } from '@/core/dates'
import { useRoleFlags } from '@/core/rights'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { Select } from '@/ui/controls/Select'

import { strukturKurikulumQuery } from './queries'
import type { StrukturKurikulum } from './rules'
import { StructurePage } from './StructurePage'
import type { Major } from './subjects'
import { useMajorGrades } from './useMajorGrades'

type Props = {
  rows: StrukturKurikulum[]
  majors: Major[]
  /** Without one, every major gets a sheet. */
  jurusanId?: string
  /** Who held the posts in this year signs. */
  tahunPelajaranId?: string
  tahun: string
  /** In place of those of the school's records. */
  signers?: Partial<
    Record<'kepsek_nama' | 'kepsek_nip' | 'waka_kurikulum_nama' | 'waka_kurikulum_nip' | 'kota', string>
  >
  onClose: () => void
}

export default function StrukturKurikulumPrintModal({
  rows,
  majors,
  jurusanId = '',
  tahunPelajaranId,
  tahun,
  signers = {},
  onClose,
}: Props) {
  useLatestRead('Struktur kurikulum', strukturKurikulumQuery({ tahun_pelajaran_id: tahunPelajaranId }))
  const { jenjang } = useJenjang()
  const gradesOf = useMajorGrades()
  const { isKurikulum, user } = useRoleFlags()
  // Starts from the caller's major; later choices stay in this dialog and don't change the page
  // behind it.
  const [chosen, choose] = useState(jurusanId)
  // One given name is enough to take both signers from the caller and to switch off the lookup. A
  // nip or town alone doesn't count.
  const isGiven = !!(signers.kepsek_nama || signers.waka_kurikulum_nama)
  const { kepsek, wakasekKurikulum, city, signingDay, isOtherYear } = useDocumentSigners({
    tahunPelajaranId,
    enabled: !isGiven,
  })
  // The user signs as deputy when holding that role, and when the records name nobody for it. For
  // another year this is ruled out, as today's holder need not have held the post then.
  const self =
    isKurikulum && !isOtherYear && !wakasekKurikulum.personName
      ? { personName: user?.full_name, nip: user?.guru_profile?.nip }
      : undefined
  // Given and recorded signers are not mixed: if the caller names just the deputy, the head's name
  // stays empty and StructurePage prints the office.
  const head = isGiven ? { personName: signers.kepsek_nama, nip: signers.kepsek_nip } : kepsek
  const deputy = isGiven
    ? { personName: signers.waka_kurikulum_nama, nip: signers.waka_kurikulum_nip }
    : (self ?? wakasekKurikulum)
  // An empty choice prints all majors and an id prints that one: with three majors, three pages or
  // one. Without majors, the list holds a single undefined, because an empty list would print no
  // page at all.
  const printed = majors.length ? majors.filter(({ id }) => !chosen || id === chosen) : [undefined]
  const options = [
    { value: '', label: 'Semua jurusan' },
    ...majors.map(({ id, nama }) => ({ value: id, label: nama ?? id })),
  ]

  // A town given by the caller is used even when the signers come from the records. The PDF code
  // is imported when a download is asked for.
  return (
    <UniversalDocumentModal
      title="Struktur Kurikulum"
      documentTitle="STRUKTUR_KURIKULUM_KOSP"
      onClose={onClose}
      onDownloadPdf={async () => (await import('./structurePdf')).downloadStrukturKurikulumPdf()}
      subHeader={
        majors.length > 0 && (
          <Select
            aria-label="Jurusan yang dicetak"
            className="w-72"
            options={options}
            value={chosen}
            onChange={choose}
          />
        )
      }
    >
      {printed.map((major) => (
        <StructurePage
          key={major?.id ?? 'all'}
          letterhead={<PrintHeader />}
          rows={rows}
          grades={gradesOf(major)}
          major={major}
          majors={majors}
          jenjang={jenjang}
          tahun={tahun}
          town={signers.kota || city}
          date={formatTenantDateTime(signingDay)}
          principal={head}
          deputy={deputy}
        />
      ))}
    </UniversalDocumentModal>
  )
}
