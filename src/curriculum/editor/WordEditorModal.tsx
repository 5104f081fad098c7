/*
 * Opens a list of pages in one editor, with page setup, printing and, if the caller passes
 * `onSave`, saving. The editor's serialized content is the working copy; `saved` and `savedConfig`
 * hold what it is compared with to tell whether leaving would lose something. That baseline is
 * first taken when the editor reports ready and moves forward after each successful save.
 * `initialPages` is also used whenever content is cut back into pages, because the labels are
 * looked up there.
 */
import type { Editor } from 'hugerte'
import { useState, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { EditingSurface } from './EditingSurface'
import { PageSetup } from './PageSetup'
import { printPagesInWindow } from './printPages'
import { DEFAULT_PAGE_CONFIG, pagesOf, type EditorPage, type EditorPageConfig } from './rules'
import { useLeaving } from './useLeaving'

type Props = {
  onClose: () => void
  title: string
  printTitle?: string
  printButtonLabel?: string
  saveButtonLabel?: string
  initialPages: EditorPage[]
  initialPageIndex?: number
  initialConfig?: EditorPageConfig | null
  allowExtraPages?: boolean
  orientation?: EditorPageConfig['orientation']
  readOnly?: boolean
  /**
   * The caller tells of a failure, and rejects: the pages then still count as unsaved. `before` has the pages as they
   * were opened or last saved.
   */
  onSave?: (pages: EditorPage[], config: EditorPageConfig, before: EditorPage[]) => unknown
  /** Is not waited for. */
  onBeforePrint?: (pages: EditorPage[]) => unknown
  /** As a function, it can insert HTML at the cursor. */
  extraToolbarItems?: ReactNode | ((editing: { insert: (html: string) => void }) => ReactNode)
}

/** A document of several pages, to edit and to print. */
export default function WordEditorModal(props: Props) {
  const { title, printTitle = title, initialPages, orientation = 'portrait', readOnly, onSave } = props
  // Later spreads win: a stored setup in portrait overrides an `orientation` of landscape, which
  // in turn overrides the default. A null setup adds nothing.
  const [config, setConfig] = useState({ ...DEFAULT_PAGE_CONFIG, orientation, ...props.initialConfig })
  const [editor, setEditor] = useState<Editor>()
  const [saved, setSaved] = useState<string>()
  const [isSaving, setSaving] = useState(false)
  const [savedConfig, setSavedConfig] = useState(config)
  // Text is compared by value but the setup by identity, so choosing another paper and then the
  // first one again still counts as a change. In a read-only document the setup is ignored.
  const isChanged = () => !!editor && (editor.getContent() !== saved || (!readOnly && config !== savedConfig))
  // Without `onSave` nothing could be kept, so closing never asks.
  const leave = useLeaving(() => !!onSave && isChanged(), props.onClose)

  function print() {
    const pages = pagesOf(editor!.getContent(), initialPages)
    // Called without waiting, since the print window has to open within the same click.
    props.onBeforePrint?.(pages)
    printPagesInWindow(printTitle, pages, config)
  }

  async function save() {
    // Read once before waiting. What is typed while the save runs differs from this string and
    // therefore remains unsaved afterwards.
    const content = editor!.getContent()
    setSaving(true)
    const pagesIn = (text = '') => pagesOf(text, initialPages)
    // A rejected promise becomes an outcome here instead of an exception, so the lines after it
    // still run and the button is released.
    const [outcome] = await Promise.allSettled([onSave?.(pagesIn(content), config, pagesIn(saved))])
    if (outcome.status === 'fulfilled') {
      setSaved(content)
      setSavedConfig(config)
    }
    setSaving(false)
  }

  const { extraToolbarItems: extra } = props
  // The insert function can be called early: until the editor is ready it does nothing.
  const extraItems = typeof extra === 'function' ? extra({ insert: (html) => editor?.insertContent(html) }) : extra
  const canSave = !!onSave && !readOnly
  return (
    <Modal title={title} size="7xl" onClose={() => void leave()}>
      {extraItems && <div className="mb-2 flex flex-wrap items-center gap-2">{extraItems}</div>}
      <PageSetup config={config} onChange={setConfig} />
      <EditingSurface
        pages={initialPages}
        config={config}
        firstPage={props.initialPageIndex}
        readOnly={readOnly}
        allowExtraPages={props.allowExtraPages}
        onReady={(started) => {
          setEditor(started)
          setSaved(started.getContent())
        }}
      />
      <ModalFooter>
        <AppButton variant={canSave ? 'outline' : undefined} disabled={!editor} onClick={print}>
          {props.printButtonLabel ?? 'Cetak'}
        </AppButton>
        {canSave && (
          <AppButton disabled={!editor || isSaving} onClick={() => void save()}>
            {props.saveButtonLabel ?? 'Simpan'}
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}
