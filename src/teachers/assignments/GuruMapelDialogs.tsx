/*
 * Draws the one dialog that the page's state names, and leads from the two menus to what follows
 * them. The page owns the state: open with a value switches to another dialog, open without one
 * closes. Picking a way to add either opens the next dialog or, for 'sync', closes the menu and
 * starts the period action, as clearing does.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { lazy } from 'react'

import { GuruTimeOffModal } from '@/schedule/activities/embeds'
import { OnDemand } from '@/ui/form/OnDemand'

import { AddingPicker, PeriodTools, type Method } from './GuruMapelTools'
import type { AssignmentDialog } from './pengampuActions'
import { usePeriodActions, type Period } from './periodActions'
import type { GuruMapel } from './rules'

/**
 * These five are loaded when first drawn and suspend until then, which is why they are drawn
 * inside OnDemand.
 */
const GuruMapelForm = lazy(() => import('./GuruMapelForm'))
const GuruMapelImport = lazy(() => import('./GuruMapelImport'))
const GuruMapelSkPrintModal = lazy(() => import('./GuruMapelSkPrintModal'))
const GuruMapelWizardForm = lazy(() => import('./GuruMapelWizardForm'))
const UnitPengajaranConfigModal = lazy(() => import('./UnitPengajaranConfigModal'))

/**
 * Plain names stand for dialogs that need no more than the period; an AssignmentDialog is an
 * object that carries its subject under units or timeOff. Opening 'sync' would draw nothing, as it
 * is handled when picked.
 */
export type GuruMapelDialog = 'method' | 'tools' | 'print' | Method | AssignmentDialog

type Props = {
  dialog?: GuruMapelDialog
  open: (dialog?: GuruMapelDialog) => void
  period: Period
  assignments: UseQueryResult<GuruMapel[]>
}

/** Whichever dialog the page has open. */
export function GuruMapelDialogs({ dialog, open, period, assignments }: Props) {
  const all = usePeriodActions(period)
  // Drops whatever a callback passes along, so that no argument is taken for the next dialog.
  const close = () => open()
  /** The question that follows takes the dialog's place. */
  const instead = (ask: () => void) => {
    close()
    ask()
  }
  // The typeof check must come before the in operator, which throws on a string.
  return (
    <>
      {dialog === 'method' && (
        <AddingPicker onPick={(method) => (method === 'sync' ? instead(all.sync) : open(method))} onClose={close} />
      )}
      {dialog === 'tools' && <PeriodTools onClear={(what) => instead(() => all.clear(what))} onClose={close} />}
      <OnDemand>
        {dialog === 'import' && <GuruMapelImport onClose={close} />}
        {dialog === 'form' && <GuruMapelForm onSuccess={close} onCancel={close} />}
        {dialog === 'wizard' && <GuruMapelWizardForm assignments={assignments} onClose={close} />}
        {dialog === 'print' && (
          <GuruMapelSkPrintModal
            tahunPelajaranId={period.tahun_pelajaran_id}
            tahunPelajaranNama={period.tahun}
            semesterId={period.semester_id}
            semesterNama={period.semester}
            onClose={close}
          />
        )}
        {typeof dialog === 'object' && 'units' in dialog && (
          <UnitPengajaranConfigModal guruMapel={dialog.units} onClose={close} />
        )}
        {typeof dialog === 'object' && 'timeOff' in dialog && (
          <GuruTimeOffModal guruId={dialog.timeOff.id} guruName={dialog.timeOff.name} onClose={close} />
        )}
      </OnDemand>
    </>
  )
}
