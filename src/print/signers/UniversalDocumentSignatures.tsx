import clsx from 'clsx'
import { memo } from 'react'

import { formatTenantDateTime } from '@/core/dates'
import { getServerOrigin } from '@/core/server'

import { overlaySigner, type SignatureLayout, type SignerBlock } from './rules'
import { SignerColumn } from './SignerColumn'
import { signedToday, useDocumentSigners, type OfficeName, type SignerChoice } from './useDocumentSigners'

type Slot = 'Left' | 'Center' | 'Right' | 'Bottom'

type Arrangement = {
  /** The signers side by side, tier by tier. */
  tiers: Slot[][]
  /** Who signs where the document names nobody. */
  standard?: { [Place in Slot]?: OfficeName }
  isCentred?: boolean
}

const arrangements: Record<SignatureLayout, Arrangement> = {
  single_kepsek: { tiers: [['Right']], standard: { Right: 'kepsek' } },
  dual_unit_kepsek: { tiers: [['Left', 'Right']], standard: { Right: 'kepsek' } },
  dual_walas_kepsek: { tiers: [['Left', 'Right']], standard: { Left: 'waliKelas', Right: 'kepsek' } },
  dual_custom: { tiers: [['Left', 'Right']] },
  triangle_2tier: { tiers: [['Left', 'Right'], ['Bottom']], isCentred: true },
  tri_party_coop: { tiers: [['Left', 'Center', 'Right']], isCentred: true },
  tri_party_row: { tiers: [['Left', 'Center', 'Right']], isCentred: true },
}

type Props = SignerChoice & {
  layout: SignatureLayout
  titimangsaCity?: string
  /** As it is to be printed. */
  titimangsaDate?: string
  showTitimangsa?: boolean
  spacingHeightMm?: number
  fontFamilyClass?: string
  /** Of a letter that the principal has signed electronically: the code beside his name leads to it. Empty without a link. */
  publicToken?: string | null
  /** Above the two signers of a triangle's first tier, and above the one below them. */
  verifierLabel?: string
  makerLabel?: string
  notesOrApprovalLabel?: string
} & { [Place in Slot as `signer${Place}`]?: SignerBlock | null } & {
  [Place in Slot as `overrideSigner${Place}`]?: SignerBlock | null
} & { [Place in Slot as `showSigner${Place}`]?: boolean }

/** The signatures at the end of a document. They stay together on one page. */
export const UniversalDocumentSignatures = memo(function UniversalDocumentSignatures(props: Props) {
  const { layout, showTitimangsa = true, spacingHeightMm, fontFamilyClass } = props
  const { tiers, standard = {}, isCentred } = arrangements[layout]
  const needsCity = showTitimangsa && !props.titimangsaCity
  const school = useDocumentSigners({ ...signedToday, ...props, enabled: !!arrangements[layout].standard || needsCity })

  const signerAt = (place: Slot): SignerBlock | undefined => {
    if (props[`showSigner${place}`] === false) return undefined
    const office = standard[place]
    const own = props[`signer${place}`] ?? (place === 'Bottom' ? props.signerCenter : undefined)
    const over = props[`overrideSigner${place}`]
    if (!own && !over && !office) return undefined
    return overlaySigner(overlaySigner(office ? school[office] : {}, own), over)
  }
  const labels: { [Place in Slot]?: string } =
    layout === 'triangle_2tier'
      ? { Left: props.verifierLabel, Right: props.makerLabel, Bottom: props.notesOrApprovalLabel }
      : {}

  const first = tiers[0]!.filter((place) => signerAt(place))
  const isDated = tiers.flat().some((place) => signerAt(place)?.topDate)
  const date = props.titimangsaDate || formatTenantDateTime(school.signingDay)
  const placeAndDate = showTitimangsa && !isDated ? `${props.titimangsaCity || school.city}, ${date}` : undefined

  // Where the principal has no standard place, he signs below the others.
  const principalAt = (Object.keys(standard) as Slot[]).find((place) => standard[place] === 'kepsek') ?? 'Bottom'
  const { publicToken } = props
  const signedAt = publicToken ? `${getServerOrigin()}/surat/${publicToken}` : publicToken

  return (
    <div data-signatures className={clsx('grid break-before-avoid break-inside-avoid gap-4', fontFamilyClass)}>
      {tiers.map((tier) => (
        <div
          key={tier.join()}
          className={clsx(
            'flex gap-4',
            { 1: isCentred ? 'justify-center' : 'justify-end' }[tier.length] ?? 'justify-between',
          )}
        >
          {tier.map((place) => {
            const signer = signerAt(place)
            const widthClass = tier.length === 3 ? 'w-0 grow' : 'w-[75mm] shrink'
            // An absent signer's place stays empty: the others stand where they always do.
            if (!signer) return <div key={place} className={widthClass} />
            return (
              <SignerColumn
                key={place}
                signer={signer}
                headerPrefix={signer.headerPrefix || labels[place]}
                topDate={signer.topDate || (place === first.at(-1) ? placeAndDate : undefined)}
                spacingHeightMm={spacingHeightMm}
                signedAt={place === principalAt ? signedAt : undefined}
                align={isCentred ? 'center' : 'left'}
                widthClass={widthClass}
              />
            )
          })}
        </div>
      ))}
      {signedAt && <p style={{ fontSize: '8pt' }}>Keaslian surat ini dapat diperiksa di {signedAt}</p>}
    </div>
  )
})
