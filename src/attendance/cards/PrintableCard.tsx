/*
 * Draws the front of one card as boxes placed on a div of fixed pixel size. The design is turned
 * into sizes first, then into boxes and colours, while the person's record is reduced to a name,
 * detail lines, a picture and a code. The parts then receive only the box and colours they need. A
 * box the layout leaves out takes its part off the card.
 */
import { UserRound } from 'lucide-react'
import { memo } from 'react'

import type { SchoolProfile } from '@/academic/rules'
import { CARD_FONT } from '@/print/preview/cardFont'
import { StoredPhoto } from '@/ui/people/StoredPhoto'
import { QrCode } from '@/ui/scan/QrCode'

import { FooterBand, HeaderBand, SchoolNames } from './CardHeader'
import { CardPatternLayer } from './CardPatternLayer'
import { cardColours } from './colours'
import { computeCardGeometry } from './geometry'
import { cardHolder } from './holder'
import { layOutFace, type Box } from './layout'
import { Lines } from './Lines'
import type { CardConfig } from './rules'

type Props = {
  /** Whose card it is: a student's record or that of somebody of the staff, as the server sent it. */
  student: object
  /**
   * May be incomplete: a missing border width becomes 1 pixel here, and the geometry and colour
   * helpers bring their own fallbacks.
   */
  config: Partial<CardConfig>
  sekolah?: SchoolProfile | null
}

/** The front of an ID card at its size on paper. */
export default memo(function PrintableCard({ student, config, sekolah }: Props) {
  // Has to come before the layout, which places its boxes from these sizes.
  const geometry = computeCardGeometry(config)
  const layout = layOutFace(config, geometry)
  const colours = cardColours(config)
  // An empty `code` leaves the QR code out even where the layout has kept a box for it.
  const { name, details, foto, code } = cardHolder(student)
  return (
    <div
      className="relative overflow-hidden"
      style={{
        width: geometry.cardWidthPx,
        height: geometry.cardHeightPx,
        borderRadius: 16,
        background: colours.ground,
        fontFamily: CARD_FONT,
        printColorAdjust: 'exact',
      }}
    >
      <CardPatternLayer config={config} />
      <HeaderBand config={config} height={layout.header} colours={colours} />
      <FooterBand config={config} height={layout.footer} colours={colours} />
      <SchoolNames config={config} sekolah={sekolah} geometry={geometry} box={layout.texts} colour={colours.onHeader} />
      <Lines
        box={layout.title}
        lines={[
          { text: config.card_title?.toUpperCase(), size: geometry.cardTitleFontSizePx, isBold: true, least: 0.6 },
        ]}
        className="justify-center text-center"
        style={{ color: layout.isTitleInHeader ? colours.onHeader : colours.title }}
      />
      {layout.photo && <Photo foto={foto} name={name} box={layout.photo} isRound={config.photo_shape === 'circle'} />}
      {layout.code && code && <QrCode text={code} className="absolute" style={{ ...layout.code, borderRadius: 2 }} />}
      <Lines
        box={layout.person}
        lines={[
          { text: name, size: geometry.studentNameFontSizePx, isBold: true, colour: '#0f172a' },
          ...details.map((text) => ({ text, size: geometry.studentDetailsFontSizePx, least: 0.85 })),
        ]}
        style={{ color: '#334155' }}
      />
      {config.show_border && (
        <div
          className="absolute inset-0"
          style={{
            border: `${config.border_width || 1}px solid ${config.border_color || '#e2e8f0'}`,
            borderRadius: 'inherit',
          }}
        />
      )}
    </div>
  )
})

type PhotoProps = { foto: string | null; name: string; box: Box; isRound: boolean }

/**
 * Fills its box with the picture, cropped from the bottom up so that the head stays in view. The
 * silhouette stands in when there is no picture or a broken one; with a picture given, the
 * fallback is an empty busy span instead.
 */
function Photo({ foto, name, box, isRound }: PhotoProps) {
  const nobody = <UserRound aria-hidden strokeWidth={1} className="size-3/5" />
  const side = Math.min(box.width, box.height)
  // The circle takes the shorter side and is centred across the box, while its top stays where the
  // box begins. A box at left 10, 100 wide and 80 high gives a circle of 80 at left 20.
  const round = { ...box, left: box.left + (box.width - side) / 2, width: side, height: side, borderRadius: '50%' }
  return (
    <div
      className="absolute grid place-items-center overflow-hidden"
      style={{
        ...(isRound ? round : { ...box, borderRadius: 3 }),
        border: '1.5px solid #ffffff',
        outline: '0.5px solid #94a3b8',
        background: '#f1f5f9',
        color: '#94a3b8',
      }}
    >
      <StoredPhoto
        foto={foto}
        alt={name}
        className="size-full object-cover object-top"
        fallback={foto ? <span aria-busy="true" /> : nobody}
        broken={nobody}
      />
    </div>
  )
}
