/*
 * Draws the back of an ID card from one config, in millimetres and points so that it prints at its
 * true size. CardBack cuts the rules text into lines, works out how much height the style and the
 * signature leave, and lets fitLines choose a type size for that room before anything is rendered.
 * Header and Signature read the same config and fill their own gaps with defaults; both show
 * images through Picture, which hides one that fails. The heights used in the calculation and
 * those in the markup have to agree, because the card cuts off whatever overflows.
 */
import { memo, type CSSProperties, type SyntheticEvent } from 'react'

import { DEFAULT_STUDENT_CARD_CONFIG, type CardConfig } from '@/attendance/cards/rules'
import { resolveMediaUrl } from '@/core/request'

import { CARD_FONT } from './cardFont'
import { fitLines } from './typesetting'

/**
 * Several lengths make a CSS shorthand: mm(3, 4, 2) gives `3mm 4mm 2mm`, which is top, sides and
 * bottom.
 */
const mm = (...lengths: number[]) => lengths.map((length) => `${length}mm`).join(' ')
const pt = (size: number) => `${size}pt`

type Props = {
  config: Partial<CardConfig>
  /** In millimetres, unless it is the usual card. */
  size?: { width: number; height: number }
  /** In the designer, where a school without a principal sees how a signer would look. */
  showsSamples?: boolean
}

/** The back of an ID card at its true size: the card's rules and who has signed them. */
export const CardBack = memo(function CardBack({ config, size, showsSamples }: Props) {
  // Any template but 'vertical', a missing one included, gives the card lying on its long side.
  const isVertical = config.template === 'vertical'
  const { width, height } = size ?? (isVertical ? { width: 54, height: 85.6 } : { width: 85.6, height: 54 })
  const style = config.back_style || 'default'
  // Has to be a six-digit hex colour: the styles below append two digits for opacity, as in
  // `#2563eb1a`. A colour name or a three-digit hex would turn into an invalid value there.
  const primary = config.primary_color || '#2563eb'
  const ground = config.back_bg_color || '#ffffff'
  const ink = config.back_text_color || '#1e293b'
  const isHeaded = style === 'full-header'
  // Blank lines are dropped, so they take no room and get no bullet; the trim also lets isNumbered
  // look at the very first character.
  const rules = (config.back_rules ?? '')
    .split('\n')
    .map((rule) => rule.trim())
    .filter(Boolean)
  // The header takes 11 mm and the default style's strip 2 mm; the accent frame is positioned
  // absolutely and takes none. A lying card in the default style keeps 54 - 2 = 52 mm, of which
  // the rules may fill 52 - 23 = 29 mm above a signature, or 41 mm without one.
  const bodyHeight = height - (isHeaded ? 11 : style === 'default' ? 2 : 0)
  // A long list shrinks until the signature has its place below it.
  const room = { width: width - 10, height: bodyHeight - (config.back_show_signature ? 23 : 11) }
  const usualSize = isVertical ? 5.5 : 6.5
  // The room is in millimetres, so the point size is converted first: 6.5 pt * 0.353 is about 2.29
  // mm.
  const lines = rules.map((text) => ({ text, size: usualSize * 0.353 }))
  // One size serves the whole list, so the first result is enough; the 0 stands in when there are
  // no rules. The 1.3 is the lineHeight of the list below, and the two must change together.
  const [ruleSize = 0] = fitLines(lines, room, 1.3)
  return (
    <div
      className="relative overflow-hidden"
      style={{
        width: mm(width),
        height: mm(height),
        borderRadius: 16,
        background: style === 'split-gradient' ? `linear-gradient(135deg, ${primary}1a, ${ground})` : ground,
        color: ink,
        border: config.show_border
          ? `${config.border_width || 1}px solid ${config.border_color || '#e2e8f0'}`
          : undefined,
        fontFamily: CARD_FONT,
        printColorAdjust: 'exact',
      }}
    >
      {style === 'default' && <div style={{ height: mm(2), background: primary }} />}
      {isHeaded && <Header config={config} colour={primary} />}
      {style === 'accent-border' && (
        <div className="absolute" style={{ inset: mm(1.5), border: `0.5mm solid ${primary}44`, borderRadius: 8 }} />
      )}
      <div className="relative flex flex-col justify-between" style={{ height: mm(bodyHeight), padding: mm(3, 4, 2) }}>
        <div>
          <div
            className="uppercase"
            style={{
              marginBottom: mm(2),
              fontSize: pt(isVertical ? 6.5 : 7.5),
              fontWeight: 800,
              lineHeight: 1.2,
              letterSpacing: '0.05em',
              color: isHeaded ? ink : primary,
              textAlign: style === 'minimal' ? 'center' : 'left',
            }}
          >
            {config.back_header_text || 'TATA TERTIB KARTU'}
          </div>
          <ul style={{ fontSize: mm(ruleSize), lineHeight: 1.3 }}>
            {rules.map((rule, line) => (
              <li key={line} className="flex" style={{ gap: mm(1) }}>
                {!isNumbered(rule) && <b style={{ color: primary }}>•</b>}
                {rule}
              </li>
            ))}
          </ul>
        </div>
        {config.back_show_signature && <Signature config={config} showsSamples={showsSamples} />}
      </div>
    </div>
  )
})

/**
 * A rule that brings its own number, such as `1.` or `12)`, gets no bullet; `2 jam` still gets
 * one.
 */
const isNumbered = (rule: string) => /^\d+[.)]/.test(rule)

type PartProps = { config: Partial<CardConfig> }

/**
 * Its 11 mm of height are the ones CardBack takes off the body, so a change here needs the same
 * change there.
 */
function Header({ config, colour }: PartProps & { colour: string }) {
  // The school emoji replaces a logo that is not set. One that is set but fails to load leaves an
  // empty square instead.
  const logo = resolveMediaUrl(config.logo_url)
  const square = { width: mm(7), height: mm(7) }
  return (
    <div
      className="flex items-center text-white"
      style={{
        height: mm(11),
        padding: mm(2, 3),
        gap: mm(2),
        background: colour,
        borderBottom: '0.5mm solid #ffffff33',
      }}
    >
      {logo ? (
        <Picture src={logo} alt="Logo" style={square} />
      ) : (
        <span
          className="grid shrink-0 place-items-center rounded-sm"
          style={{ ...square, background: '#ffffff33', fontSize: pt(9) }}
        >
          🏫
        </span>
      )}
      <div className="min-w-0" style={{ lineHeight: 1.25 }}>
        <div className="truncate uppercase" style={{ fontSize: pt(5.2), fontWeight: 800 }}>
          {config.school_name || 'NAMA SEKOLAH'}
        </div>
        <div className="truncate" style={{ fontSize: pt(3.5), opacity: 0.85 }}>
          {config.school_address || 'Alamat Sekolah'}
        </div>
      </div>
    </div>
  )
}

/**
 * Stamp and signature are placed from the bottom right corner and take no room in the flow. The
 * text block comes last and is positioned too, so name and title are painted over both images.
 */
function Signature({ config, showsSamples }: PartProps & Pick<Props, 'showsSamples'>) {
  const stamp = resolveMediaUrl(config.back_stamp_image_url)
  const signature = resolveMediaUrl(config.back_signature_image_url)
  // On a real card the samples would be a false name and a false number.
  const real = (field: 'back_principal_name' | 'back_principal_nip') =>
    showsSamples || config[field] !== DEFAULT_STUDENT_CARD_CONFIG[field] ? config[field] : undefined
  // Without a usable name the underlined no-break spaces form a line to sign on by hand; ordinary
  // spaces would collapse to nothing.
  const name = real('back_principal_name') || (showsSamples ? 'Nama Kepala Sekolah' : '\u00a0'.repeat(36))
  return (
    <div
      className="relative shrink-0 text-right"
      style={{ minHeight: mm(10), marginTop: mm(2), fontSize: pt(5), lineHeight: 1.2 }}
    >
      {stamp && (
        <Picture
          src={stamp}
          alt="Stempel"
          className="absolute"
          style={{ width: mm(11), height: mm(11), right: mm(7), bottom: mm(1), opacity: 0.75 }}
        />
      )}
      {signature && (
        <Picture
          src={signature}
          alt="Tanda Tangan"
          className="absolute"
          style={{ width: mm(9), height: mm(6), right: mm(2), bottom: mm(2) }}
        />
      )}
      <div className="relative">
        <div style={{ marginBottom: mm(4) }}>{config.back_signature_title || 'Kepala Sekolah'}</div>
        <div className="font-bold underline">{name}</div>
        <div style={{ fontSize: pt(4), color: '#94a3b8' }}>{real('back_principal_nip') || '-'}</div>
      </div>
    </div>
  )
}

/**
 * The address is also the key of the img: a new one mounts a new element, so the hidden state of a
 * failed picture does not stick to its successor.
 */
type PictureProps = { src: string; alt: string; className?: string; style: CSSProperties }

/** A card is printed without a picture that cannot be loaded. */
const Picture = ({ src, alt, className = '', style }: PictureProps) => (
  <img
    key={src}
    src={src}
    alt={alt}
    crossOrigin="anonymous"
    className={`shrink-0 object-contain ${className}`}
    style={style}
    onError={({ currentTarget }: SyntheticEvent<HTMLImageElement>) => (currentTarget.style.visibility = 'hidden')}
  />
)
