/*
 * Draws one signature column for a printed letter from a `SignerBlock`, with props that may
 * override its heading, date and office. The room for signing has a fixed height in millimetres
 * and holds an electronic mark, a signature image or nothing, in that order of preference. Sizes
 * are in points and millimetres, to suit paper rather than the screen.
 */
import clsx from 'clsx'

import { resolveMediaUrl } from '@/core/request'
import { QrCode } from '@/ui/scan/QrCode'

import { signerNumber, type SignerBlock } from './rules'

/**
 * Its keys are also the type of `align`, so a new alignment needs an entry here and in the image's
 * margins below.
 */
const aligned = { left: 'text-left', center: 'text-center', right: 'text-right' }

type Props = {
  signer: SignerBlock
  spacingHeightMm?: number
  headerPrefix?: string
  topDate?: string
  align?: keyof typeof aligned
  widthClass?: string
  overrideRoleTitle?: string
  /** Where the letter can be checked that was signed electronically; empty if nowhere. */
  signedAt?: string | null
  /** The name is a line of dots for a parent. */
  isParentDots?: boolean
}

/** One signature: office, room to sign, name and number. Whatever is missing keeps its line, so that neighbours stay level. */
export function SignerColumn({
  signer,
  spacingHeightMm = 18,
  align = 'left',
  widthClass = 'w-[75mm]',
  ...props
}: Props) {
  // Defaults step in for undefined only: passing an empty `topDate` hides the signer's own date.
  const { headerPrefix = signer.headerPrefix, topDate = signer.topDate, overrideRoleTitle = signer.roleTitle } = props
  // A name of spaces alone is trimmed to nothing and gets the 40 dots too, which the next line
  // then counts as blank: neither bold nor underlined.
  const name = signer.personName?.trim() || '.'.repeat(40)
  const isBlank = props.isParentDots || /^[\s.…_()[\]]+$/.test(name)
  const number = signerNumber(signer.nip)
  // An empty string counts as signed and keeps the image away; null or undefined does not.
  const isSigned = typeof props.signedAt === 'string'
  const image = resolveMediaUrl(signer.signatureImage)
  return (
    <div
      className={clsx('flex max-w-full break-inside-avoid flex-col text-black', aligned[align], widthClass)}
      style={{ fontSize: '10pt', lineHeight: 1.3 }}
    >
      <div className={clsx(!topDate && 'invisible')}>{topDate || '-'}</div>
      {headerPrefix && <div>{headerPrefix}</div>}
      <div className="grow whitespace-pre-line">{overrideRoleTitle}</div>
      <div className="flex shrink-0 flex-col justify-center" style={{ height: `${spacingHeightMm}mm` }}>
        {isSigned && <ElectronicSignature address={props.signedAt!} />}
        {image && !isSigned && (
          <img
            src={image}
            alt={`TTD ${signer.personName ?? ''}`}
            crossOrigin="anonymous"
            className={clsx('object-contain', { left: 'mr-auto', center: 'mx-auto', right: 'ml-auto' }[align])}
            style={{ maxHeight: `${spacingHeightMm * 0.95}mm`, maxWidth: '55mm' }}
          />
        )}
      </div>
      <div
        className={clsx(
          'break-words',
          isBlank ? 'font-normal' : 'font-bold underline',
          props.isParentDots && 'tracking-widest',
        )}
        style={{ fontSize: '10.5pt' }}
      >
        {name}
      </div>
      <div className={clsx(!number && 'invisible')} style={{ fontSize: '9.5pt' }}>
        {number || '-'}
      </div>
    </div>
  )
}

/**
 * With an empty address the text stands without a code, as there is nothing to encode.
 */
const ElectronicSignature = ({ address }: { address: string }) => (
  <div className="flex h-full items-center gap-2 py-0.5 text-left" style={{ fontSize: '6.5pt', lineHeight: 1.3 }}>
    {address && <QrCode text={address} margin={1} className="h-full shrink-0" />}
    <div>
      <b className="block">TANDA TANGAN ELEKTRONIK</b>
      DOKUMEN RESMI TERVERIFIKASI
    </div>
  </div>
)
