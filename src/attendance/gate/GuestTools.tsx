import { BookUser } from 'lucide-react'
import { Link } from 'react-router'

import { useGuestBookRights } from '@/attendance/security-desk/queries'
import { AppButton } from '@/ui/controls/AppButton'

/** Notes a visitor, and leads to the book in which he is signed out again. */
export function GuestTools({ onNew }: { onNew: () => void }) {
  const may = useGuestBookRights()
  return (
    <span className="flex shrink-0 items-center gap-3">
      {may.gate && (
        <Link
          to="/attendance/gate-scanner?subtab=buku_tamu"
          className="py-2 text-sm font-medium text-work-ink max-lg:hidden"
        >
          Buku Tamu
        </Link>
      )}
      <AppButton variant="outline" onClick={onNew}>
        <BookUser aria-hidden /> Catat Tamu
      </AppButton>
    </span>
  )
}
