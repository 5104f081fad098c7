/*
 * Previews the curriculum sheet of a chosen major in a dialog and saves it as a PDF. All records
 * arrive as props, and the state here is just the chosen major and whether a PDF is being made.
 * Changing the major changes the sheet, its grades and the name of the PDF.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { gradesOf } from '@/academic/rules'
import { errorText } from '@/core/request'
import { PrintHeaderPure } from '@/print/letterhead/PrintHeaderPure'
import { resolveLetterhead, type LetterheadRecord } from '@/print/letterhead/rules'
import { NO_TOWN, townOf } from '@/print/letterhead/town'
import { PrintDeskCanvas } from '@/print/preview/PrintDeskCanvas'
import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal } from '@/ui/dialog/Modal'

import type { StrukturKurikulum } from './rules'
import { StructurePage } from './StructurePage'
import type { Major } from './subjects'

/**
 * Either part may be missing; StructurePage fills the gaps when it prints the signatures.
 */
type Official = { nama?: string | null; nip?: string | null }
type Props = {
  rows: StrukturKurikulum[]
  majors: Major[]
  tahun: string
  jenjang: string
  letterhead: LetterheadRecord
  kota?: string | null
  principal: Official
  deputy: Official
  onClose: () => void
}

/** One major's sheet with the school's letterhead, to look at and to keep. It reads nothing: visitors have no session. */
export default function PublicStructure(props: Props) {
  const { rows, majors, tahun, jenjang, letterhead, kota, principal, deputy, onClose } = props
  // Without majors this is an empty string, no major is found below, and the sheet is printed
  // without a major's name.
  const [chosen, choose] = useState(majors[0]?.id ?? '')
  const [isSaving, setSaving] = useState(false)
  const major = majors.find(({ id }) => id === chosen)
  async function savePdf() {
    // A major's code ends the name when there is one, otherwise the year does. Its slash is
    // replaced because it would not do in a file name: "2024/2025" becomes "2024-2025".
    const name = `STRUKTUR_KURIKULUM_${major?.kode ?? tahun.replace('/', '-')}`
    setSaving(true)
    try {
      // Imported on demand so that visitors who just look don't load the PDF code. It sits inside
      // the try, so a failed import shows the same message as a failed PDF.
      const { downloadStrukturKurikulumPdf } = await import('./structurePdf')
      await downloadStrukturKurikulumPdf('.print-sheet', name)
    } catch (error) {
      toast.error(errorText(error, 'PDF gagal dibuat. Coba lagi.'))
    } finally {
      // Runs after failure too, so the button becomes usable again for another attempt.
      setSaving(false)
    }
  }
  // The grades depend on the major's own duration, so switching majors can change the columns. The
  // town comes from kota and the letterhead's address, with NO_TOWN when townOf finds none.
  return (
    <Modal title="Struktur Kurikulum" maxWidth="6xl" onClose={onClose}>
      <div className="flex flex-wrap items-end gap-2 pb-3">
        {majors.length > 0 && (
          <LabelledSelect
            label="Jurusan"
            options={majors.map(({ id, nama }) => ({ value: id, label: nama ?? id }))}
            value={chosen}
            onChange={choose}
          />
        )}
        <AppButton variant="primary" isLoading={isSaving} onClick={() => void savePdf()}>
          <Download aria-hidden /> Unduh PDF
        </AppButton>
      </div>
      <PrintDeskCanvas>
        <StructurePage
          letterhead={<PrintHeaderPure tenantInfo={resolveLetterhead({ tenant: letterhead })} />}
          rows={rows}
          grades={gradesOf({ jenjang, durasi_smk: major?.durasi_jurusan })}
          major={major}
          majors={majors}
          jenjang={jenjang}
          tahun={tahun}
          town={townOf({ kota, address: letterhead.address }) || NO_TOWN}
          principal={{ personName: principal.nama, nip: principal.nip }}
          deputy={{ personName: deputy.nama, nip: deputy.nip }}
        />
      </PrintDeskCanvas>
    </Modal>
  )
}
