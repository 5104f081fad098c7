/*
 * Mounts the five service dialogs of the portal side by side and opens the one named by open.
 * Because the closed ones stay mounted, their state survives switching between services; 'closed'
 * matches none and shuts them all.
 */
import { GraduationCheck } from './GraduationCheck'
import type { Service } from './parts'
import { AspirationDialog, GuestBook } from './Submissions'
import { TicketTracker } from './TicketTracker'
import { VerifyDocument } from './VerifyDocument'

type Props = { open: Service | 'closed'; slug: string; schoolName: string; jenjang: string; onClose: () => void }

/**
 * A default export, as the page's lazy import requires. jenjang is taken out of shared because
 * VerifyDocument alone receives it.
 */
export default function PortalServices({ open, jenjang, ...shared }: Props) {
  return (
    <>
      <VerifyDocument isOpen={open === 'verify'} jenjang={jenjang} {...shared} />
      <GraduationCheck isOpen={open === 'graduation'} {...shared} />
      <GuestBook isOpen={open === 'guestbook'} {...shared} />
      <AspirationDialog isOpen={open === 'aspiration'} {...shared} />
      <TicketTracker isOpen={open === 'ticket'} {...shared} />
    </>
  )
}
