/*
 * Shows how ready the cooperative is and offers to activate it. The percentage and the checklist
 * come ready-made in `status`; nothing is worked out here. A successful activation calls `onDone`,
 * which the wizard uses to close itself.
 */
import { Circle, CircleCheck } from 'lucide-react'
import { Link } from 'react-router'

import { AppButton } from '@/ui/controls/AppButton'
import { ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

import type { CoopSetupStatus } from './rules'
import { useCompleteSetup } from './writes'

/**
 * An open item gets the "Wajib" badge if it is required, and the one with the key `profile` also
 * links to the settings, where it is filled in. A passed item shows neither, even if it is
 * required.
 */
export function ActivationStep({ status, onDone }: { status: CoopSetupStatus; onDone: () => void }) {
  // `onDone` is tied to success, so a failed activation leaves the checklist on screen.
  const complete = useCompleteSetup()
  return (
    <>
      <p className="mb-1 font-semibold">Kesiapan {status.readinessPercentage}%</p>
      <Progress aria-label="Kesiapan" value={status.readinessPercentage} />
      <ul className="mt-3 divide-y">
        {status.checklist.map(({ key, label, passed, required }) => (
          <li key={key} className="flex items-center gap-2 py-2">
            {passed ? (
              <CircleCheck className="shrink-0 text-success-ink" aria-label="Selesai" />
            ) : (
              <Circle className="shrink-0 text-faint" aria-label="Belum" />
            )}
            <span className="grow">{label}</span>
            {!passed && key === 'profile' && (
              <Link to="/cooperative/settings" className="text-sm font-medium text-work-ink underline">
                Isi profil
              </Link>
            )}
            {!passed && required && <Badge variant="warning">Wajib</Badge>}
          </li>
        ))}
      </ul>
      <ModalFooter>
        <AppButton isLoading={complete.isPending} onClick={() => complete.mutate(undefined, { onSuccess: onDone })}>
          Aktifkan Koperasi
        </AppButton>
      </ModalFooter>
    </>
  )
}
