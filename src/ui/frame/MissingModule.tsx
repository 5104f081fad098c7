import { Blocks } from 'lucide-react'

import { Notice } from '@/ui/feedback/Feedback'

/** Stands where another domain's component will be, until it exists. */
export const MissingModule = () => <Notice icon={Blocks} title="Modul ini belum tersedia." />
