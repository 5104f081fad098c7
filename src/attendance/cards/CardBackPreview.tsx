import { CardBack } from '@/print/preview/CardBack'

import { computeCardGeometry } from './geometry'
import { CARD_RENDER_SCALE, type CardConfig } from './rules'

/** The back of an ID card, as large as the designer shows cards. */
export default function CardBackPreview({ config }: { config: Partial<CardConfig> }) {
  const { widthMm, heightMm } = computeCardGeometry(config)
  return (
    <div style={{ zoom: CARD_RENDER_SCALE }}>
      <CardBack showsSamples config={config} size={{ width: widthMm, height: heightMm }} />
    </div>
  )
}
