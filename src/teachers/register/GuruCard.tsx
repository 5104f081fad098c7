import type { Guru } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { pressable } from '@/ui/controls/pressable'
import { Badge } from '@/ui/feedback/Badge'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { AccountStatus, Positions } from './GuruCells'
import { describeGuru, isAccountActive } from './rules'

type Props = { guru: Guru; isEntering: boolean; onOpen: () => void; onTakeOver?: () => void }

/** A person in the register on a phone. */
export function GuruCard({ guru, isEntering, onOpen, onTakeOver }: Props) {
  const { nama_guru, active_positions } = guru
  return (
    <div {...pressable(onOpen)} aria-label={`Lihat detail ${nama_guru}`} className="flex cursor-pointer gap-3">
      <PersonPhoto name={nama_guru} foto={guru.foto || guru.User?.foto} />
      <div className="grid min-w-0 grow gap-1">
        <div>
          <p className="font-semibold wrap-anywhere">{nama_guru}</p>
          <p className="text-sm text-muted tabular-nums">{describeGuru(guru)}</p>
        </div>
        {active_positions.length > 0 && <Positions names={active_positions} />}
        {/* Its buttons are not the card. */}
        {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events */}
        <div className="flex flex-wrap items-center gap-2" onClick={(event) => event.stopPropagation()}>
          <Badge>{guru.is_app_installed ? '📱 Terpasang' : '🌐 Web Only'}</Badge>
          {!isAccountActive(guru) && <AccountStatus isActive={false} />}
          <span className="ml-auto flex gap-2">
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
            <AppButton variant="outline" size="sm" onClick={onOpen}>
              Detail
            </AppButton>
          </span>
        </div>
      </div>
    </div>
  )
}
