import { quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { PrepChecklist } from './rules'

export const getPrepChecklist = () => apiRequest<PrepChecklist | null>('get', '/academic/prep-checklist', quietly)
