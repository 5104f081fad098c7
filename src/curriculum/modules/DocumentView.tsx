/*
 * Shows one document: a stored file if there is one, otherwise its written text, otherwise a note
 * that there is neither. A stored file is previewed in the online Office viewer or as a PDF, with
 * links to download or open it. The choice depends on the file type, the installation's viewer
 * address, the host name and the browser.
 */
import { useMemo, useState } from 'react'

import { cleanHtml } from '@/core/html'
import { officeViewerAddress } from '@/core/installation'
import { resolveMediaUrl } from '@/core/request'
import { useFileUrl } from '@/core/storedFiles'
import { documentStyle } from '@/curriculum/editor/rules'
import { fileTypeOf } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { isPublicHost, type ReaderFile } from './rules'

const frame = 'h-[58dvh] w-full rounded-lg border'
const link = 'text-sm font-medium text-work-ink underline'

export default function DocumentView({ file }: { file: Partial<ReaderFile> }) {
  // This hook stands before the early returns because hooks must run in the same order on every
  // render. The text is cleaned again only when it changes.
  const page = useMemo(
    () => `<style>${documentStyle} body { padding: 16px; }</style>${cleanHtml(file.html_content)}`,
    [file.html_content],
  )
  if (file.file_url) return <StoredFile {...file} file_url={file.file_url} />
  if (!file.html_content)
    return <p className="py-8 text-center text-muted">Dokumen ini tidak memiliki berkas atau naskah.</p>
  // In a frame of its own, a colleague's styles cannot cover the application.
  return <iframe title={file.judul ?? 'Naskah'} sandbox="" srcDoc={page} className={frame} />
}

/**
 * A component of its own, so that its hooks run only when there is a file address.
 */
function StoredFile({ judul, file_url, preview_pdf_url }: Partial<ReaderFile> & { file_url: string }) {
  const type = fileTypeOf(file_url)
  const original = useFileUrl(file_url)
  // A separate PDF preview comes first. Without one, the file itself serves if its address
  // contains ".pdf" in any case, so "tugas.PDF?v=2" counts.
  const pdf = useFileUrl(preview_pdf_url || (/\.pdf/i.test(file_url) ? file_url : undefined))
  // The viewer needs a configured address, a Word, Excel or PowerPoint type (DOC and DOCX both
  // match) and a public host.
  const hasViewer = !!officeViewerAddress && /^(PPT|DOC|XLS)X?$/.test(type) && isPublicHost(location.hostname)
  const [isViewerOn, setViewerOn] = useState(true)
  const download = {
    href: original.url,
    download: `${judul}.${type.toLowerCase()}`,
    target: '_blank',
    rel: 'noreferrer',
    className: link,
  }

  function preview() {
    if (hasViewer && isViewerOn) {
      // The viewer is a separate page that is told where the file is, so a relative address is
      // first made absolute. `searchParams` takes care of the encoding.
      const address = new URL(officeViewerAddress, location.origin)
      address.searchParams.set('src', new URL(resolveMediaUrl(file_url), location.origin).href)
      return <iframe key={address.href} title={`${judul} (Office Viewer)`} src={address.href} className={frame} />
    }
    // Reached when the viewer is absent or switched off. A PDF address that already has a fragment
    // keeps it; otherwise one is added to hide the side pane and fit the width.
    if (pdf.isLoading || pdf.isError) return <Reading query={pdf} name="Berkas" />
    // Phones have no PDF viewer inside a page.
    if (pdf.url && navigator.pdfViewerEnabled)
      return (
        <iframe
          title={judul ?? 'Berkas'}
          src={pdf.url.includes('#') ? pdf.url : `${pdf.url}#navpanes=0&view=FitH`}
          className={frame}
        />
      )
    // The last resort, when there is no PDF address or the browser cannot show one inline.
    return (
      <p className="py-8 text-center text-muted">
        Pratinjau langsung belum tersedia untuk berkas ini (silakan unduh atau buka file aslinya).{' '}
        <a {...download}>Unduh / Buka Dokumen</a>
      </p>
    )
  }

  return (
    <div className="min-w-0 space-y-2">
      <div className="flex flex-wrap items-center gap-3">
        <Badge>{type}</Badge>
        {hasViewer && (
          <AppButton
            variant="outline"
            size="sm"
            title="Gunakan Microsoft Office Online Viewer agar SmartArt & animasi PowerPoint tampil presisi (membutuhkan akses internet publik)"
            onClick={() => setViewerOn(!isViewerOn)}
          >
            {isViewerOn ? 'Kembali ke PDF' : 'Office Viewer'}
          </AppButton>
        )}
        {type !== 'PDF' && <a {...download}>Unduh Asli (.{type.toLowerCase()})</a>}
        {pdf.url && (
          <a href={pdf.url} target="_blank" rel="noreferrer" className={link}>
            Buka PDF di Tab Baru
          </a>
        )}
      </div>
      {preview()}
    </div>
  )
}
