/*
 * Shows one page of the product catalogue as picture cards, with a pager below them. The caller
 * has already filtered and cut the rows, so nothing is sorted or counted here; the pager merely
 * asks for a neighbouring page through onPageChange. The rights travel down as props:
 * canViewCostPrice decides on the cost line, and the presence of actions decides whether a card
 * can be tapped and has buttons.
 */
import { Trash2 } from 'lucide-react'

import { formatRupiah } from '@/core/format'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { openOnTap } from '@/ui/data/tap'
import { Badge } from '@/ui/feedback/Badge'

import { StockBadge, type CatalogueProps } from './catalogueParts'
import { ProductPicture } from './ProductPicture'
import { markupOf, markupText, type CoopProduct } from './rules'

/**
 * What is not needed for paging is gathered in card and spread onto each Showcase, so a right
 * added to CatalogueProps reaches the cards without a change here.
 */
export function ProductCatalogGrid({
  page,
  emptyState,
  onPageChange,
  ...card
}: CatalogueProps & { onPageChange: (page: number) => void }) {
  // Without rows the pager goes too, and emptyState stands alone. Past this line the page has at
  // least one card. The buttons stop at the ends: on page 1 of 3 only the next one works, on page
  // 3 of 3 only the previous one.
  if (!page.rows.length) return emptyState
  return (
    <>
      <ul className="grid gap-2 p-3 min-[22rem]:grid-cols-2 md:grid-cols-3 lg:grid-cols-4 xl:grid-cols-5">
        {page.rows.map((product) => (
          <Showcase key={product.id} product={product} {...card} />
        ))}
      </ul>
      <nav
        aria-label="Halaman"
        className="flex flex-wrap items-center justify-between gap-2 border-t px-3 py-2 text-sm"
      >
        <span className="grow text-muted max-sm:w-full">
          Menampilkan {page.rows.length} dari {page.total} produk
        </span>
        <AppButton variant="ghost" size="sm" disabled={page.page <= 1} onClick={() => onPageChange(page.page - 1)}>
          Sebelumnya
        </AppButton>
        <span>
          Halaman {page.page} dari {page.pages}
        </span>
        <AppButton
          variant="ghost"
          size="sm"
          disabled={page.page >= page.pages}
          onClick={() => onPageChange(page.page + 1)}
        >
          Selanjutnya
        </AppButton>
      </nav>
    </>
  )
}

/**
 * Without actions openOnTap gets undefined and the row of buttons is left out, so the card is for
 * reading only. With them a tap on the card and the Ubah button lead to the same onEdit call.
 */
function Showcase({
  product,
  canViewCostPrice,
  actions,
}: Pick<CatalogueProps, 'canViewCostPrice' | 'actions'> & { product: CoopProduct }) {
  // Worked out for each card but shown only next to the cost price, since the markup would give
  // that price away. Below zero, when the product sells under cost, it is in the danger colour;
  // exactly zero still counts as success.
  const markup = markupOf(product)
  return (
    <li
      {...openOnTap(actions && (() => actions.onEdit(product)))}
      className="flex min-w-0 flex-col overflow-hidden rounded-md border"
    >
      <div className="relative">
        <ProductPicture product={product} className="h-28 w-full rounded-none bg-sunken text-2xl text-muted" />
        <div className="absolute inset-x-1.5 top-1.5 flex justify-between gap-1">
          <span className="flex min-w-0">
            {product.category && (
              <Badge className="min-w-0 shrink max-sm:min-w-0 max-sm:whitespace-nowrap">
                <span className="truncate">{product.category}</span>
              </Badge>
            )}
          </span>
          <StockBadge product={product} />
        </div>
      </div>
      <div className="flex grow flex-col p-2">
        <p className="truncate font-mono text-xs text-muted">{product.code || 'NO-CODE'}</p>
        <p className="grow font-medium wrap-break-word">{product.name}</p>
        <p className="mt-1 text-xs text-muted">Harga Jual</p>
        <p className="font-semibold">{formatRupiah(product.price)}</p>
        {canViewCostPrice && (
          <p className="flex flex-wrap justify-between text-sm text-muted">
            <span>Modal: {formatRupiah(product.costPrice)}</span>
            <span className={markup < 0 ? 'text-danger-ink' : 'text-success-ink'}>{markupText(markup)}</span>
          </p>
        )}
        {actions && (
          <div className="mt-2 flex gap-1">
            <AppButton
              variant="outline"
              size="sm"
              className="grow"
              aria-label={`Ubah ${product.name}`}
              onClick={() => actions.onEdit(product)}
            >
              Ubah
            </AppButton>
            <IconButton
              small
              icon={Trash2}
              label={`Hapus ${product.name}`}
              title="Hapus Produk"
              onClick={() => actions.onDelete(product)}
            />
          </div>
        )}
      </div>
    </li>
  )
}
