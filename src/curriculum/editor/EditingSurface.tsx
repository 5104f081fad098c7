/*
 * Runs a HugeRTE editor inside a React component and lays its text out as a sheet of paper. Each
 * attempt makes its own element, loads and starts the editor on it, fills in the pages, and only
 * then hands the editor to the caller through `onReady`. After that, a new `config` merely
 * restyles the page, and the text stays with the editor. Cleanup removes the editor, also when it
 * finishes starting after the component has gone.
 */
import type { Editor } from 'hugerte'
import { useEffect, useEffectEvent, useRef, useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { loadEditor } from './loadEditor'
import {
  documentStyle,
  joinPagesForEditor,
  marginsOf,
  PAGE_BREAK_MARKER,
  paperOf,
  type EditorPage,
  type EditorPageConfig,
} from './rules'

type Props = {
  /** Read once: from then on the editor holds the text. */
  pages: EditorPage[]
  config: EditorPageConfig
  firstPage?: number
  readOnly?: boolean
  allowExtraPages?: boolean
  placeholder?: string
  onReady: (editor: Editor) => void
}

/** Locked, because whatever was typed into a break would go with it. */
const shownBreak = '<div class="mce-pagebreak" contenteditable="false">&nbsp;</div>'

/**
 * The phone padding needs `!important`, because the sheet's own padding is set inline on the body
 * and would win otherwise.
 */
const surfaceStyle = `${documentStyle}
html { background: #e2e8f0; }
body { margin: 12px auto; max-width: 100%; outline: 0; }
.mce-pagebreak { margin: 24px 0; height: 14px; border-block: 1px dashed #94a3b8; background: #e2e8f0; }
@media (max-width: 600px) { body { padding: 12px !important; } }`

const tools =
  'undo redo | blocks fontfamily fontsize | bold italic underline forecolor | alignleft aligncenter alignright alignjustify | bullist numlist outdent indent | table removeformat'

/** The sheet of paper on which both word editors write. */
export function EditingSurface({
  pages,
  config,
  firstPage = 0,
  readOnly = false,
  allowExtraPages,
  onReady,
  ...props
}: Props) {
  const { placeholder = 'Mulai mengetik...' } = props
  const host = useRef<HTMLDivElement>(null)
  // Undefined while loading, `'failed'` after an error, and otherwise the filled editor; the
  // effects below tell the last apart by `typeof`.
  const [editor, setEditor] = useState<Editor | 'failed'>()
  // Raising it reruns the starting effect, which is how a retry works.
  const [attempt, setAttempt] = useState(0)

  // An effect event reads the current props without making them dependencies, so a changed prop
  // doesn't restart the editor and lose the text.
  const start = useEffectEvent(async (target: HTMLElement) => {
    const hugerte = await loadEditor()
    // The component may have gone while the code was loading; the editor must not start on a
    // detached element.
    if (!target.isConnected) return undefined
    const [started] = await hugerte.init({
      target,
      height: '100%',
      language: 'id',
      // The labels come with the editor's code; there is no file to fetch.
      language_load: false,
      menubar: false,
      statusbar: false,
      // Its menus must stand inside the dialog, which keeps the focus to itself.
      ui_mode: 'split',
      skin_url: 'default',
      content_css: false,
      content_style: surfaceStyle,
      convert_urls: false,
      plugins: 'lists table',
      readonly: readOnly,
      // Shown on an empty page only, and never saved.
      placeholder: readOnly ? undefined : placeholder,
      font_size_formats: '8pt 9pt 10pt 10.5pt 11pt 12pt 13pt 14pt 16pt 16.5pt 18pt 20pt 22pt 24pt 36pt',
      toolbar: !readOnly && `${tools} | newpage`,
      toolbar_mode: 'scrolling',
      setup: (one) => {
        if (!allowExtraPages) return
        // The empty paragraph gives the cursor somewhere to go after the break, which is itself
        // locked.
        const onAction = () => one.insertContent(`${shownBreak}<p></p>`)
        one.ui.registry.addButton('newpage', { icon: 'page-break', tooltip: 'Halaman baru', onAction })
      },
    })
    return started
  })
  const fill = useEffectEvent((started: Editor) => {
    // `resetContent` also clears the undo history, so the first undo can't take the loaded text
    // away. Stored break markers are swapped for the visible block; whoever saves the text must
    // turn them back.
    started.resetContent(joinPagesForEditor(pages).replaceAll(PAGE_BREAK_MARKER, shownBreak))
    setEditor(started)
    onReady(started)
  })

  useEffect(() => {
    const place = host.current!
    // Made by hand and not by React, since the editor adds and removes elements around it that
    // React would not know of.
    const target = place.appendChild(document.createElement('div'))
    let running: Editor | undefined
    start(target).then(
      (started) => {
        running = started
        // If cleanup ran during `init`, it found nothing in `running` to remove, so the late
        // editor is removed here.
        if (started && target.isConnected) fill(started)
        else started?.remove()
      },
      () => setEditor('failed'),
    )
    return () => {
      running?.remove()
      place.replaceChildren()
    }
  }, [attempt])

  const { width, height } = paperOf(config)
  const sheet = `width: ${width}mm; min-height: ${height}mm; padding: ${marginsOf(config)}`
  // Runs again whenever the paper or margins change, restyling the live page without touching its
  // text. It stands before the scrolling effect, so the sheet has its size when the page is
  // sought.
  useEffect(() => {
    if (typeof editor === 'object') editor.getBody()?.setAttribute('style', sheet)
  }, [editor, sheet])
  // Page 0 means no scrolling. Otherwise the text must contain an element with the matching id;
  // without one nothing happens.
  useEffect(() => {
    if (typeof editor === 'object' && firstPage) editor.dom.get(`kosp-section-page-${firstPage}`)?.scrollIntoView()
  }, [editor, firstPage])

  // The host is drawn in every state, failure included, because the starting effect needs it at
  // once and again on a retry.
  return (
    <>
      {!editor && <LoadingIndicator text="Memuat editor..." />}
      {editor === 'failed' && (
        <AppAlert variant="destructive">
          Editor gagal dimuat.{' '}
          <AppButton variant="outline" size="sm" onClick={() => setAttempt(attempt + 1)}>
            Coba Lagi
          </AppButton>
        </AppAlert>
      )}
      <div ref={host} className="h-[58dvh] min-h-72" />
    </>
  )
}
