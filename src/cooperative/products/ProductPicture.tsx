import { StoredPhoto } from '@/ui/people/StoredPhoto'
import { mergeClassNames } from '@/ui/theme/classNames'

import { initialsOf, type CoopProduct } from './rules'

type Props = {
  product: Pick<CoopProduct, 'name' | 'imageUrl'>
  /** In place of the product's initials. */
  letters?: string
  className?: string
}

/** A product's photo, or its initials. The tile stays blank where the photo cannot be loaded. */
export const ProductPicture = ({ product: { name, imageUrl }, letters = initialsOf(name), className }: Props) => (
  <span
    className={mergeClassNames(
      'grid size-10 shrink-0 place-items-center overflow-hidden rounded-md bg-work-soft font-semibold text-work-ink',
      className,
    )}
  >
    <StoredPhoto
      foto={imageUrl}
      alt={name}
      loading="lazy"
      className="size-full min-h-0 object-cover"
      fallback={<span aria-hidden>{letters}</span>}
      broken={null}
    />
  </span>
)
