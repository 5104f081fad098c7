/*
 * Joins the dialog to its write and closes it only on success. The key starts the dialog afresh
 * for another product, since it takes the stock only once.
 */
import { OpnameFormModal } from './OpnameFormModal'
import type { CoopProduct } from './rules'
import { useAdjustStock } from './writes'

/** The adjustment dialog with its request. */
export default function AdjustStock({ product, onClose }: { product: CoopProduct; onClose: () => void }) {
  const adjust = useAdjustStock()
  return (
    <OpnameFormModal
      key={product.id}
      product={product}
      isLoading={adjust.isPending}
      onClose={onClose}
      onSubmit={(newStock, reason) => adjust.mutate({ id: product.id, newStock, reason }, { onSuccess: onClose })}
    />
  )
}
