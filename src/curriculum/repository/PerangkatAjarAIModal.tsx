/*
 * Lets a teacher generate a document, read the draft and save it to the repository. The form and
 * draft come from the caller's drafting object, so this dialog holds only the state of the save.
 * Generating again is possible while a draft is shown.
 */
import { lazy } from 'react'

import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { DraftFields, type DraftProps } from './DraftFields'
import { jenisOptions } from './rules'
import { documentKinds } from './writes'

/**
 * Loaded only once there is a draft to show.
 */
const DocumentView = lazy(() => import('@/curriculum/modules/DocumentView'))

export default function PerangkatAjarAIModal({ onSaved, ...props }: DraftProps & { onSaved: () => void }) {
  const { form, draft, forget, generate, isGenerating } = props.drafting
  const save = useWrite(kurikulumApi.savePerangkatAjarEditor, documentKinds, {
    done: 'Perangkat ajar AI berhasil disimpan ke repositori!',
    failed: 'Gagal menyimpan berkas editor',
  })
  // Runs only after a successful save, so a failed one leaves the draft in place to try again. The
  // saved draft is forgotten before the dialog closes, as its state belongs to the caller.
  function saved() {
    forget()
    onSaved()
    props.onClose()
  }
  // Closing is blocked while the save is pending.
  return (
    <Modal title="Susun Perangkat Ajar dengan AI" size="4xl" onClose={props.onClose} disableClose={save.isPending}>
      <DraftFields {...props} kinds={jenisOptions} jenis={form.jenis} />
      {draft && (
        <div className="mt-4">
          <DocumentView file={draft} />
        </div>
      )}
      <ModalFooter>
        <AppButton variant={draft && 'outline'} isLoading={isGenerating} onClick={() => void generate()}>
          {draft ? 'Susun Ulang' : 'Susun Draf'}
        </AppButton>
        {draft && (
          <AppButton isLoading={save.isPending} onClick={() => save.mutate(draft, { onSuccess: saved })}>
            Simpan ke Repositori
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}
