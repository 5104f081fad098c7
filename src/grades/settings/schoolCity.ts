import { useQuery } from '@tanstack/react-query'

import { academicQueries } from '@/academic/queries'
import { townOf } from '@/print/letterhead/town'

/** Where report cards are issued until a year's settings name a place; empty while nobody knows. */
export const useSchoolCity = () => townOf(useQuery(academicQueries.sekolah()).data)
