import { useQuery } from '@tanstack/react-query'

import { academicQueries } from '@/academic/queries'

/** Where report cards are issued until a year's settings name a place. */
export const useSchoolCity = () => useQuery(academicQueries.sekolah()).data?.kota?.trim()
