/*
 * Lists the recipients that a document is about to go to, each with its badge, its label and a
 * button that takes it off. Nothing is kept here: the dialog owns the recipients and the record of
 * opened chats, and hears of changes through the callbacks. With `links` set, a row also offers a
 * chat link that carries the prepared text, and shows whether that chat has been opened already.
 */
import { Check, ExternalLink, X } from 'lucide-react'

import { buildWaChatLink, toWaLinkDigits } from '@/core/links'
import { IconButton } from '@/ui/controls/AppButton'

import { RecipientChip } from './RecipientPicker'
import type { Recipient } from './rules'

type Props = {
  recipients: Recipient[]
  onRemove: (recipient: Recipient) => void
  /** Where the user opens each chat and attaches the file by hand. */
  links: false | { text: string; opened: string[]; onOpen: (recipient: Recipient) => void }
}

/**
 * `links` decides the mode: `false` leaves out both the address line and the chat button, as when
 * a server does the sending.
 */
export function ChosenRecipients({ recipients, onRemove, links }: Props) {
  return (
    <section aria-label="Penerima terpilih">
      <h3 className="mb-1 text-sm font-medium">Penerima ({recipients.length})</h3>
      {!recipients.length && (
        <p className="rounded-md border border-dashed p-3 text-sm text-muted">Belum ada penerima yang dipilih.</p>
      )}
      <ul className="max-h-48 divide-y overflow-y-auto rounded-md border empty:hidden">
        {recipients.map((recipient) => {
          const { key, label, target, badge } = recipient
          // A target that yields no digits gets a hint in place of the address and no chat button,
          // since a chat link needs a number. The row itself stays, so the recipient is kept for a
          // change to another sender.
          const digits = toWaLinkDigits(target)
          return (
            <li key={key} className="flex items-center gap-2 py-1 pr-1 pl-2 text-sm">
              <RecipientChip badge={badge} />
              <div className="min-w-0 grow wrap-anywhere">
                <p className="font-medium">{label}</p>
                {links && (
                  <p className="text-xs text-muted">
                    {digits ? buildWaChatLink(digits) : 'Target Grup @g.us hanya tersedia via WA Sekolah / Gateway'}
                  </p>
                )}
              </div>
              {links && digits && (
                <a
                  href={buildWaChatLink(digits, links.text)}
                  target="_blank"
                  rel="noreferrer"
                  className="target inline-flex h-control-sm shrink-0 items-center gap-1 rounded-md border px-2 font-semibold hover:bg-hover [&_svg]:size-4"
                  onClick={() => links.onOpen(recipient)}
                >
                  {links.opened.includes(key) ? (
                    <>
                      <Check className="text-success-ink" aria-hidden /> Terbuka
                    </>
                  ) : (
                    <>
                      <ExternalLink aria-hidden /> Buka WA
                    </>
                  )}
                </a>
              )}
              <IconButton small label={`Hapus ${label}`} icon={X} isOnce onClick={() => onRemove(recipient)} />
            </li>
          )
        })}
      </ul>
    </section>
  )
}
