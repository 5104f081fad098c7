/*
 * Draws a person's round picture at the size that className gives. The initials serve StoredPhoto
 * both as fallback and as broken picture, and a person icon replaces them when the name yields no
 * letters.
 */
import clsx from 'clsx'
import { UserRound } from 'lucide-react'

import { firstLetters } from '@/communication/media/rules'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import type { CallTarget } from './rules'

export function CallerPicture({
  name,
  avatar,
  className,
}: Pick<CallTarget, 'name' | 'avatar'> & { className: string }) {
  const letters = firstLetters(name) || <UserRound aria-hidden className="size-1/2" />
  return (
    <span
      className={clsx(
        'grid shrink-0 place-items-center overflow-hidden rounded-full bg-pick font-semibold text-white',
        className,
      )}
    >
      <StoredPhoto foto={avatar} alt="" className="size-full object-cover" fallback={letters} broken={letters} />
    </span>
  )
}
