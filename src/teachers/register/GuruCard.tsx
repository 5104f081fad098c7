import type { Guru } from '@/teachers/rules'
import { ActiveState } from '@/ui/controls/ActiveState'
import { RowCard } from '@/ui/data/RowCard'

import { describeGuru, isAccountActive } from './rules'

/** A person in the register on a phone. */
export const GuruCard = ({ guru, onOpen }: { guru: Guru; onOpen: () => void }) => (
  <RowCard title={guru.nama_guru} badge={!isAccountActive(guru) && <ActiveState isActive={false} />} onOpen={onOpen}>
    {describeGuru(guru)}
  </RowCard>
)
