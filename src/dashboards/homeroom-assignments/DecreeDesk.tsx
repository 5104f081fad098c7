/*
 * Lays decree pages out as paper sheets and offers printing and a PDF. Screen, print and PDF share
 * one page setup, built from the defaults and the template's own settings. The print goes through
 * a new window with its own document, while the PDF is taken from the sheets on screen. The pages
 * are passed to `onIssue` through the modal's `beforeLeaving` hook.
 */
import { useMemo, useRef, type ReactNode } from 'react'

import { cleanHtml } from '@/core/html'
import {
  DEFAULT_PAGE_CONFIG,
  marginsOf,
  paperOf,
  printDocument,
  type EditorPageConfig,
} from '@/curriculum/editor/rules'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import type { SkPage } from './rules'

import './decree.css'

type Props = {
  title: string
  /** Names the file and the print. */
  documentTitle: string
  printButtonText: string
  pages: SkPage[]
  /**
   * Partial, because whatever a template leaves out is taken from `DEFAULT_PAGE_CONFIG`.
   */
  config?: Partial<EditorPageConfig>
  /** Every copy that is printed, saved or sent is an issue of the decree. */
  onIssue?: (pages: SkPage[]) => void
  notice?: ReactNode
  onClose: () => void
}

/** A decree on the print desk, on the paper and with the margins of its template. */
export function DecreeDesk({
  title,
  documentTitle,
  printButtonText,
  pages,
  onIssue,
  notice,
  onClose,
  ...props
}: Props) {
  // The template's settings are spread last, so they win over the defaults.
  const config = { ...DEFAULT_PAGE_CONFIG, ...props.config }
  const paper = paperOf(config)
  const sheets = useRef<HTMLDivElement>(null)

  function print() {
    // Opened within the click: browsers block a window that comes later.
    const view = window.open('', '_blank')
    // `window.open` gives null when the browser blocks it, and there is then no document to write
    // to.
    if (!view) return window.alert('Pop-up diblokir. Izinkan pop-up untuk mencetak.')
    view.document.write(printDocument(documentTitle, pages, config))
    // Closing ends the writing, which lets the new window finish loading.
    view.document.close()
  }

  async function download() {
    // The PDF code is imported at the first download, so merely opening a decree does not load it.
    const { offerPdf } = await import('@/print/capture/offerPdf')
    // The ref is set by then, since the download starts from a button of the modal that holds the
    // sheets.
    await offerPdf(sheets.current!, {
      fileName: `${documentTitle}.pdf`,
      paper,
      loading: 'Menyiapkan PDF...',
      done: 'SK berhasil diunduh',
      failed: () => 'Gagal membuat PDF',
    })
  }

  return (
    <UniversalDocumentModal
      title={title}
      documentTitle={documentTitle}
      orientation={config.orientation}
      printButtonText={printButtonText}
      downloadPdfText="Unduh PDF"
      subHeader={notice}
      beforeLeaving={async () => onIssue?.(pages)}
      onPrint={print}
      onDownloadPdf={download}
      onClose={onClose}
    >
      <div ref={sheets} className="contents">
        {pages.map(({ html }, n) => (
          <PrintDocumentSheet
            key={n}
            style={{
              width: `${paper.width}mm`,
              minWidth: `${paper.width}mm`,
              maxWidth: `${paper.width}mm`,
              minHeight: `${paper.height}mm`,
              padding: marginsOf(config),
            }}
          >
            <PageText html={html} />
          </PrintDocumentSheet>
        ))}
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * A component of its own because the number of pages can vary and hooks may not be called in a
 * loop. The memo cleans a page's HTML again only when that HTML changes, not on each render of the
 * desk.
 */
const PageText = ({ html }: { html: string }) => (
  <div className="decree-text" dangerouslySetInnerHTML={useMemo(() => ({ __html: cleanHtml(html) }), [html])} />
)
