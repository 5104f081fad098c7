import { noPaper } from '@/core/phone'

import { printDocument, type EditorPage, type EditorPageConfig } from './rules'

/** To be called within the click: browsers block a window that is opened later. */
export function printPagesInWindow(title: string, pages: EditorPage[], config: EditorPageConfig) {
  const paper = window.open('', '_blank')
  if (!paper) return window.alert(noPaper('Pop-up diblokir. Izinkan pop-up untuk mencetak.'))
  paper.document.write(printDocument(title, pages, config))
  paper.document.close()
}
