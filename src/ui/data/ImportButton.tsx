import { FileUp } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'

/** Above a register whose records may also come from a spreadsheet. */
export const ImportButton = ({ onClick }: { onClick: () => void }) => (
  <AppButton variant="outline" aria-label="Impor dari Excel" onClick={onClick}>
    <FileUp aria-hidden /> <span className="max-sm:hidden">Impor</span>
  </AppButton>
)
