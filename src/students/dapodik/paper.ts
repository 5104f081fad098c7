// What the minutes and the verification sheet share.
import { useState } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { letterheadLine } from '@/print/letterhead/rules'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import type { Orientation } from '@/print/preview/zoom'
import type { SignerBlock } from '@/print/signers/rules'

type Line =
  | 'nama'
  | 'alamat'
  | 'kota'
  | 'telepon'
  | 'email'
  | 'website'
  | 'nama_dinas_atas'
  | 'nama_dinas_bawah'
  | 'nama_cabang_dinas'

/**
 * Each line and logo may be missing. `usePaperSchool` sets a logo to null when its switch is off.
 */
export type PaperSchool = {
  sekolah: Partial<Record<Line, string>> & { print_header_lines?: { text: string }[] }
  options?: { logoDaerahBase64?: string | null; logoSekolahBase64?: string | null }
}

export const DOTS = '.'.repeat(40)

/**
 * A name that is missing or only spaces becomes the dotted line, with `isAssigned` false; " Eka "
 * becomes "Eka", with true. The flag is worked out from the name as given, because the dots would
 * count as a name.
 */
export const named = (signer: SignerBlock): SignerBlock => ({
  ...signer,
  personName: signer.personName?.trim() || DOTS,
  isAssigned: !!signer.personName?.trim(),
})

/** The letterhead for a drawn document, with the logos that the desk's switches leave on. */
export function usePaperSchool() {
  const { tenantInfo: info, rawSekolah, ...logos } = usePrintHeaderData()
  // Both logos start switched on, and the choice lasts as long as the component that uses the
  // hook.
  const [showLogoDaerah, onToggleLogoDaerah] = useState(true)
  const [showLogoSekolah, onToggleLogoSekolah] = useState(true)
  // An empty school name gives way to the tenant's name, because of `||`. An empty city is kept,
  // because `??` replaces only null and undefined.
  const school: PaperSchool = {
    sekolah: {
      nama: rawSekolah?.nama || info.name,
      kota: rawSekolah?.kota ?? '',
      alamat: info.address,
      telepon: info.phone,
      email: info.email,
      website: info.website,
      nama_dinas_atas: info.nama_dinas_atas,
      nama_dinas_bawah: info.nama_dinas_bawah,
      nama_cabang_dinas: info.nama_cabang_dinas,
      print_header_lines: info.print_header_lines?.map((line) => letterheadLine(line)),
    },
    options: {
      logoDaerahBase64: showLogoDaerah ? logos.logoDaerahBase64 : null,
      logoSekolahBase64: showLogoSekolah ? logos.logoSekolahBase64 : null,
    },
  }
  // `school` has the switches applied already, so a drawing needs nothing else; `logoSwitches` is
  // for the controls.
  return {
    school,
    logoSwitches: { allowLogoToggles: true, showLogoDaerah, showLogoSekolah, onToggleLogoDaerah, onToggleLogoSekolah },
  }
}

/**
 * `loading`, `done` and `failed` are messages, and `id` ties them to one toast, in which each
 * replaces the one before. The orientation and the scale go on to the capture.
 */
type Download = Record<'id' | 'fileName' | 'loading' | 'done' | 'failed', string> & {
  orientation: Orientation
  scale: number
  /** The same document, drawn directly. */
  draw: () => Promise<Blob>
}

/** Saves the sheets as they are shown. A device that cannot take their pictures gets the drawn document. */
export async function downloadPaper(
  root: HTMLElement | null,
  { id, fileName, loading, done, failed, draw, ...capture }: Download,
) {
  toast.loading(loading, { id })
  try {
    // Imported inside the `try`, so that a module that fails to load leads to the drawn document
    // as well.
    const { captureSheets, findSheets } = await import('@/print/capture/captureSheets')
    // Throwing leads to the `catch`, so without any sheet on screen the document is drawn.
    if (!root || !findSheets(root).length) throw new Error('Lembar dokumen tidak ditemukan')
    // A single sheet keeps the plain message; the second of three adds "(2/3)" to it.
    const onProgress = (sheet: number, total: number) =>
      total > 1 && toast.loading(`${loading} (${sheet}/${total})`, { id })
    const { blob } = await captureSheets(root, { ...capture, quality: 0.92, tall: 'shrink', onProgress })
    await saveFile(blob, fileName)
    toast.success(done, { id })
  } catch (error) {
    // Closing the dialog is how a long download is given up.
    if (root && !root.isConnected) return toast.dismiss(id)
    logger.warn('The sheets could not be captured:', error)
    // The two handlers of the last `then` cover a rejection from `draw` and from `saveFile` alike,
    // so an error is shown only when the second way has failed too, and the caller does not see a
    // rejection from either.
    await draw()
      .then((pdf) => saveFile(pdf, fileName))
      .then(
        () => toast.success('Dokumen PDF (Vector Fallback) berhasil diunduh.', { id }),
        () => toast.error(failed, { id }),
      )
  }
}
