/*
 * Shows the dialog that the single `dialog` value names, so two of them cannot be open together.
 * The method picker leads on by calling `open` with the next value, which replaces the picker with
 * the form or the bulk dialog. Calling `open` with nothing closes whatever is showing.
 */
import { ListPlus, SquarePen } from 'lucide-react'
import { lazy } from 'react'

import { MethodPickerModal } from '@/ui/dialog/MethodPickerModal'
import type { OpenForm } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'

/**
 * Declared at module level so that each has one identity; made inside the component, they would be
 * new types on each render and lose their state.
 */
const KelasBulkForm = lazy(() => import('./KelasBulkForm'))
const KelasForm = lazy(() => import('./KelasForm'))
const KelasImport = lazy(() => import('./KelasImport'))

/**
 * A plain word names a dialog without settings. The object form means the single-class form, with
 * its mode, record and a grade to start from.
 */
export type KelasDialog = 'method' | 'bulk' | 'import' | (OpenForm & { tingkat?: number })

type Props = { dialog?: KelasDialog; open: (dialog?: KelasDialog) => void }

/** Whichever dialog the register has open. */
export function KelasDialogs({ dialog, open }: Props) {
  const close = () => open()
  return (
    <>
      <MethodPickerModal
        isOpen={dialog === 'method'}
        title="Pilih Metode Tambah Kelas"
        options={[
          {
            id: 'one',
            title: 'Tambah Manual',
            description: 'Isi data kelas satu per satu. Cocok untuk menambah satu rombel.',
            icon: SquarePen,
            onClick: () => open({ mode: 'create' }),
          },
          {
            id: 'many',
            title: 'Buat Massal',
            description: 'Tentukan jumlah rombel tiap tingkat, lalu buat semuanya sekaligus.',
            icon: ListPlus,
            actionLabel: 'Susun Rencana',
            colorScheme: 'violet',
            onClick: () => open('bulk'),
          },
        ]}
        onClose={close}
      />
      <OnDemand text={dialog === 'import' ? 'Memuat modul import...' : undefined}>
        {dialog === 'import' && <KelasImport onClose={close} />}
        {dialog === 'bulk' && <KelasBulkForm onClose={close} />}
        {typeof dialog === 'object' && (
          <KelasForm
            mode={dialog.mode}
            kelasId={dialog.id}
            initialTingkat={dialog.tingkat}
            onSuccess={close}
            onCancel={close}
          />
        )}
      </OnDemand>
    </>
  )
}
