import { z } from 'zod'

import { MOST_POINTS } from './rules'

/** The points of one entry, with the form's own words where there are too few. */
export const pointsFrom = (least: number, tooFew: string) =>
  z
    .number()
    .nullable()
    .pipe(z.number(tooFew).min(least, tooFew).max(MOST_POINTS, `Poin maksimal ${MOST_POINTS}`))
