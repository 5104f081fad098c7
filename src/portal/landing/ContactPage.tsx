/*
 * Renders the public contact page, with an e-mail address and, if the build sets a sales number, a
 * WhatsApp link.
 */
import { supportEmail } from '@/core/platform'
import { salesPhone } from '@/portal/installation'

import { salesLink, TextPage } from './parts'
import { usePublicConfig } from './queries'

export default function ContactPage() {
  // The configured address wins; the platform's own serves while the configuration loads or when
  // it names none.
  const email = usePublicConfig().data?.support_email || supportEmail
  return (
    <TextPage title="Hubungi Kami" lead="Untuk demo, penawaran, atau bantuan.">
      <div className="grid card gap-2 p-6 text-lg [&_a]:font-semibold [&_a]:text-work-ink">
        <p>
          Surel: <a href={`mailto:${email}`}>{email}</a>
        </p>
        {salesPhone && (
          <p>
            WhatsApp sales:{' '}
            <a href={salesLink} target="_blank" rel="noreferrer">
              {salesPhone}
            </a>
          </p>
        )}
      </div>
    </TextPage>
  )
}
