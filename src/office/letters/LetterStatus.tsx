/*
 * Shows and filters letter statuses from one table of looks, so a badge and its filter option
 * share their label.
 */
import { statusLook, type StatusLooks } from '@/office/rules'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'

export function StatusBadge({ looks, status }: { looks: StatusLooks; status: string }) {
  const { label, tone } = statusLook(looks, status)
  return <Badge variant={tone}>{label}</Badge>
}

type FilterProps = { looks: StatusLooks; value: string; onChange: (status: string) => void }

/**
 * 'ALL' is added before the statuses of the table; the parent has to read it as no filter.
 */
export const StatusFilter = ({ looks, ...choice }: FilterProps) => (
  <Select
    aria-label="Status surat"
    className="lg:w-44"
    options={[
      { value: 'ALL', label: 'Semua status' },
      ...Object.entries(looks).map(([value, { label }]) => ({ value, label })),
    ]}
    {...choice}
  />
)
