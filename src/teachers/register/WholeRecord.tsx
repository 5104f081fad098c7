/*
 * Shows a button and, once it is pressed, the complete form of one person. The open state lives
 * here, and the form is mounted just while it is open, so each opening starts with a new one.
 * Saving and cancelling close it in the same way.
 */
import { Eye, Pencil } from 'lucide-react'
import { lazy, useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'

const GuruForm = lazy(() => import('./GuruForm'))

type Props = { guruId: string; mode: 'edit' | 'view'; tab?: 'data-pribadi' | 'penugasan' }

/** Opens the form, which also knows the name, the gate card and the teaching capacity. */
export function WholeRecord({ guruId, mode, tab = 'data-pribadi' }: Props) {
  const [isOpen, open] = useState(false)
  const close = () => open(false)
  const isView = mode === 'view'
  // Concerns the look of the button alone; the form gets `tab` itself as the tab to start on.
  const isPart = tab === 'penugasan'
  return (
    <>
      <AppButton variant="outline" size={isPart ? 'sm' : 'default'} onClick={() => open(true)}>
        {isView ? <Eye aria-hidden /> : <Pencil aria-hidden />}
        {isPart ? 'Ubah Mapel' : isView ? 'Lihat Data Lengkap' : 'Edit Data Lengkap'}
      </AppButton>
      <OnDemand>
        {isOpen && (
          <GuruForm
            title={isView ? 'Detail Data Guru' : 'Edit Data Guru'}
            guruId={guruId}
            mode={mode}
            defaultTab={tab}
            onSuccess={close}
            onCancel={close}
          />
        )}
      </OnDemand>
    </>
  )
}
