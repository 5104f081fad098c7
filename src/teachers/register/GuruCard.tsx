import type { Guru } from '@/teachers/rules'
import { RowCard } from '@/ui/data/RowCard'

import { AccountStatus } from './GuruColumns'
import { describeGuru, isAccountActive } from './rules'

/** A person in the register on a phone. */
export const GuruCard = ({ guru, onOpen }: { guru: Guru; onOpen: () => void }) => (
  <RowCard title={guru.nama_guru} badge={!isAccountActive(guru) && <AccountStatus isActive={false} />} onOpen={onOpen}>
    {describeGuru(guru)}
  </RowCard>
)
