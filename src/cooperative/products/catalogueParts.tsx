/*
 * Defines what the catalogue views are given, and the badge that shows a product's stock in words
 * and colour.
 */
import type { ReactNode } from 'react'

import type { List } from '@/core/request'
import { Badge } from '@/ui/feedback/Badge'

import { stockState, type CoopProduct } from './rules'

export type ProductActions = Record<'onEdit' | 'onAdjust' | 'onDelete', (product: CoopProduct) => void>

export type CatalogueProps = {
  page: List<CoopProduct>
  canViewCostPrice: boolean
  /** For those who may change products. */
  actions?: ProductActions
  emptyState: ReactNode
}

const tones = { out: 'danger', low: 'warning', enough: 'success' } as const

export function StockBadge({ product }: { product: CoopProduct }) {
  const state = stockState(product)
  // A product that keeps no stock reads 'Tersedia' even at 0; a kept one at 5 reads '5 pcs'.
  const text = !product.useStock ? 'Tersedia' : state === 'out' ? 'Habis' : `${product.stock} ${product.unit}`
  return <Badge variant={tones[state]}>{text}</Badge>
}
