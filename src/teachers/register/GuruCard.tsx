import type { Guru } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { RowCard } from '@/ui/data/RowCard'
import { Badge } from '@/ui/feedback/Badge'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { AccountStatus, Positions } from './GuruCells'
import { describeGuru, isAccountActive } from './rules'

type Props = { guru: Guru; isEntering: boolean; onOpen: () => void; onTakeOver?: () => void }

/** A person in the register on a phone. */
export function GuruCard({ guru, isEntering, onOpen, onTakeOver }: Props) {
  const { nama_guru, active_positions } = guru
  return (
    <RowCard
      title={nama_guru}
      avatar={<PersonPhoto name={nama_guru} foto={guru.foto || guru.User?.foto} size="sm" />}
      badge={!isAccountActive(guru) && <AccountStatus isActive={false} />}
      foot={
        <>
          <div className="flex min-w-0 grow flex-wrap items-center gap-x-1 self-center">
            <Badge>{guru.is_app_installed ? '📱 Terpasang' : '🌐 Web Only'}</Badge>
            {active_positions.length > 0 && <Positions names={active_positions} />}
          </div>
          {onTakeOver && (
            <AppButton
              variant="ghost"
              size="sm"
              aria-label={`Login sebagai ${nama_guru}`}
              isLoading={isEntering}
              onClick={onTakeOver}
            >
              Masuk
            </AppButton>
          )}
        </>
      }
      onOpen={onOpen}
    >
      {describeGuru(guru)}
    </RowCard>
  )
}
