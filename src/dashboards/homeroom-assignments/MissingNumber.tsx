import { AppAlert } from '@/ui/feedback/AppAlert'

import { MISSING, type SkPage } from './rules'

/** A decree's number and date are the same for all of a year's, and stand in the template. */
export const MissingNumber = ({ pages, onTemplate }: { pages: SkPage[]; onTemplate: () => void }) =>
  pages.some(({ html }) => html.includes(MISSING)) && (
    <AppAlert variant="warning">
      SK masih memuat {MISSING}. Nomor dan tanggal SK diketik sekali pada template, dan berlaku untuk semua wali kelas.{' '}
      <button type="button" className="font-semibold underline" onClick={onTemplate}>
        Buka Template SK
      </button>
    </AppAlert>
  )
