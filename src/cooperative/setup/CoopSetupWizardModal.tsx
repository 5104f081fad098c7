/*
 * Leads through five steps: mode, chart of accounts, opening balance, subledger and activation.
 * The status query supplies what is recorded, while entries typed so far live here and not in the
 * steps, so they survive moving between them. A step reports through `onDone`, which moves on by
 * one or, at the last, closes the wizard. `StepBar` learns from `stepObstacle` what stands in the
 * way, judged by the mode chosen here even before it is saved.
 */
import { useQuery } from '@tanstack/react-query'
import { Eraser } from 'lucide-react'
import { useState } from 'react'

import { accountQueries } from '@/cooperative/accounting/queries'
import { useRoleFlags } from '@/core/rights'
import { getTenantToday } from '@/core/time'
import { IconButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { Reading } from '@/ui/feedback/Feedback'

import { ActivationStep } from './ActivationStep'
import { ChartStep } from './ChartStep'
import { ModeStep, type Start } from './ModeStep'
import { OpeningBalanceStep, type Opening } from './OpeningBalanceStep'
import { setupStatusQuery } from './queries'
import { ResetDialog } from './ResetDialog'
import { blankSubledgerRow, hasAmounts, stepObstacle } from './rules'
import { StepBar } from './StepBar'
import { SubledgerStep } from './SubledgerStep'

export default function CoopSetupWizardModal({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const [step, setStep] = useState(1)
  // What the user has chosen lies over what is recorded, however often that is read.
  const [chosen, choose] = useState<Start>()
  const [opening, setOpening] = useState<Opening>({ amounts: {}, isLocked: true })
  const [members, setMembers] = useState([blankSubledgerRow])
  // Both stay in the tables after they have been sent.
  const [posted, keepPosted] = useState(opening.amounts)
  // Starts as the same array as `members`, so the untouched blank row doesn't count as a change.
  const [imported, keepImported] = useState(members)
  // Unsaved means another object than the one last sent, and with figures in it: a table typed in
  // and cleared to zeros again doesn't count.
  useUnsaved(
    (opening.amounts !== posted && Object.values(opening.amounts).some(({ debit, credit }) => debit || credit)) ||
      (members !== imported && members.some(hasAmounts)),
  )
  const [isResetting, setResetting] = useState(false)
  const { isKoperasiHead, isAdmin } = useRoleFlags()

  const read = useQuery({ ...setupStatusQuery(), enabled: isOpen })
  const status = read.data
  // From step 2 on the chart itself is needed. Before that an initialized chart is read too, since
  // `obstacleOf` asks whether there are accounts.
  const accounts = useQuery({ ...accountQueries.flat(), enabled: isOpen && (step >= 2 || !!status?.coaInitialized) })
  const start = chosen ?? { mode: status?.setupMode ?? 'NEW_COOP', cutoffDate: status?.cutoffDate ?? getTenantToday() }

  // Each opening begins at the first step, unless only the activation is left.
  const [isBegun, setBegun] = useState(false)
  // State set during render: React renders again at once, and the flag then matches, which ends
  // the repetition. It flips when an opening first has its status and again on closing, so a later
  // refetch doesn't move the user to another step.
  if (isBegun !== (isOpen && !!status)) {
    setBegun(!isBegun)
    // A new cooperative may do without an opening journal; for it the chart alone counts as books.
    const hasBooks = status?.coaInitialized && (status.hasOpeningJournal || status.setupMode === 'NEW_COOP')
    if (!isBegun && !(hasBooks && status.memberCount)) setStep(1)
  }

  // Must stay below the hooks, which have to run in the same order on each render.
  if (!isOpen) return null
  const next = () => setStep(step + 1)
  return (
    <Modal
      title="Setup Koperasi"
      size="6xl"
      onClose={onClose}
      actions={
        status &&
        (isKoperasiHead || isAdmin) && (
          <IconButton icon={Eraser} label="Bersihkan Data Simulasi" onClick={() => setResetting(true)} />
        )
      }
    >
      {status ? (
        <>
          <StepBar
            step={step}
            onStep={setStep}
            obstacleOf={(other) => stepObstacle(other, status, start.mode, !!accounts.data?.length)}
          />
          {step === 1 && <ModeStep start={start} onChange={choose} onDone={next} />}
          {step === 2 && <ChartStep accounts={accounts} onDone={next} />}
          {step === 3 && (
            <OpeningBalanceStep
              {...{ accounts, start, opening }}
              isPosted={status.hasOpeningJournal}
              onChange={setOpening}
              onDone={() => {
                // `opening` is the one from the render in which posting was pressed, so amounts
                // edited in the meantime still count as unsaved.
                keepPosted(opening.amounts)
                next()
              }}
            />
          )}
          {step === 4 && (
            <SubledgerStep
              mode={start.mode}
              rows={members}
              onChange={setMembers}
              onImported={() => keepImported(members)}
              onDone={next}
            />
          )}
          {step === 5 && <ActivationStep status={status} onDone={onClose} />}
          {isResetting && (
            <ResetDialog
              stats={status.simulationStats}
              onClose={() => setResetting(false)}
              onDone={() => {
                setResetting(false)
                setStep(1)
              }}
            />
          )}
        </>
      ) : (
        <Reading query={read} name="Status setup" />
      )}
    </Modal>
  )
}
