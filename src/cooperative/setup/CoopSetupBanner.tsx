/*
 * Reminds the user of an unfinished cooperative setup and names what comes next.
 */
import { useQuery } from '@tanstack/react-query'

import { useKeepsBooks } from '@/cooperative/accounting/state'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { setupStatusQuery } from './queries'

export default function CoopSetupBanner({ onOpen }: { onOpen: () => void }) {
  // The status isn't requested for a user to whom `useKeepsBooks` says no.
  const { data } = useQuery({ ...setupStatusQuery(), enabled: useKeepsBooks() })
  // Either sign of completion hides the banner, and so does a status that hasn't been read.
  if (!data || data.completedAt || data.status === 'COMPLETED') return null
  // The first required item still open, in the order of the checklist. When there is none, the
  // text names the activation.
  const next = data.checklist.find(({ required, passed }) => required && !passed)
  return (
    <AppAlert variant="warning">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div>
          <AppAlertTitle>Setup koperasi belum selesai ({data.readinessPercentage}%)</AppAlertTitle>
          Berikutnya: {next?.label ?? 'aktivasi koperasi'}
        </div>
        <AppButton variant="outline" onClick={onOpen}>
          Lanjutkan Setup
        </AppButton>
      </div>
    </AppAlert>
  )
}
