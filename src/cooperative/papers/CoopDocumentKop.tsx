/*
 * Renders the letterhead from settings that the caller passes or, without them, from the settings
 * query, whose state it also reports to the print preview. The logo stands on the left, and an
 * empty block of the same width on the right keeps the text centred on the sheet.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { memo, useState } from 'react'

import { coopSettingsQuery } from '@/cooperative/settings/queries'
import { coopContactLine, type CoopSettings } from '@/cooperative/settings/rules'
import { resolveMediaUrl } from '@/core/request'
import { useDocumentRead } from '@/print/preview/readiness'

type Props = {
  /** When given, nothing is read. */
  coopSettings?: Partial<CoopSettings> | null
  /**
   * Also used when the stored name holds nothing but spaces, since it is trimmed first.
   */
  coopNameFallback?: string
  /** The empty text hides either line. */
  subtitle?: string
  subtext?: string
  showDoubleBorder?: boolean
  className?: string
}

/** The head of the cooperative's document sheets. */
export const CoopDocumentKop = memo(function CoopDocumentKop({
  coopSettings,
  coopNameFallback = 'KOPERASI KONSUMEN / SIMPAN PINJAM',
  subtitle = 'RAPAT ANGGOTA TAHUNAN (RAT)',
  subtext = 'Berdasarkan Undang-Undang Nomor 25 Tahun 1992 tentang Perkoperasian',
  showDoubleBorder = true,
  className,
}: Props) {
  // `null` counts as not given and starts the read, but an empty object is truthy and stops it.
  const read = useQuery({ ...coopSettingsQuery(), enabled: !coopSettings })
  // The paper waits for its head, and does without the details if they cannot be had.
  useDocumentRead('Kop koperasi', { isLoading: read.isLoading, isError: false, refetch: read.refetch })
  // Until the read succeeds this is empty, so the head still renders, with the fallback name and
  // the app's logo.
  const settings = coopSettings ?? read.data ?? {}
  const logo = resolveMediaUrl(settings.cooperative_logo_url) || APP_LOGO
  const contact = coopContactLine(settings)

  return (
    <header
      className={clsx(
        'mb-4 flex items-center gap-4 border-black pb-3',
        showDoubleBorder ? 'border-b-4 border-double' : 'border-b-2',
        className,
      )}
    >
      <Logo key={logo} address={logo} />
      <div className="min-w-0 grow text-center text-[11px] leading-snug wrap-break-word">
        <p className="text-[17px] font-bold tracking-wide uppercase">
          {settings.cooperative_name?.trim() || coopNameFallback}
        </p>
        {settings.cooperative_legal_no && <p>Badan Hukum No: {settings.cooperative_legal_no}</p>}
        {subtitle && <p className="text-[13px] font-bold uppercase">{subtitle}</p>}
        {settings.cooperative_address && <p>{settings.cooperative_address}</p>}
        {contact && <p>{contact}</p>}
        {subtext && <p className="italic">{subtext}</p>}
      </div>
      <div className="w-20 shrink-0" />
    </header>
  )
})

const APP_LOGO = '/logo.png'

function Logo({ address }: { address: string }) {
  // Lasts as long as the address, because the parent uses the address as `key` and a new logo
  // mounts afresh. Should the app's logo fail too, setting `true` again changes nothing, so there
  // is no loop.
  const [isBroken, setBroken] = useState(false)
  return (
    <img
      src={isBroken ? APP_LOGO : address}
      alt="Logo Koperasi"
      className="size-20 shrink-0 object-contain"
      onError={() => setBroken(true)}
    />
  )
}
