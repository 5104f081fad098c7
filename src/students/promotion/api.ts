import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'

import type { MissingClass, TransitionOutcome, TransitionRequest } from './rules'

const path = '/academic/transition'

export const previewTransition = async (data: TransitionRequest) =>
  (await apiRequest<TransitionOutcome>('post', `${path}/preview`, { repeatable: true, data, timeout: 300_000 })).data
export const executeTransition = async (data: TransitionRequest) =>
  (await apiRequest<TransitionOutcome>('post', `${path}/execute`, { data, timeout: 600_000 })).data
export const detectMissingClasses = () => getList<MissingClass>(`${path}/detect-missing-classes`, { place: 'missing' })
export const createNextGradeClasses = (classes: { sourceKelasId: string; namaKelas: string }[]) =>
  apiRequest<{ created: number }>('post', `${path}/create-next-grade-classes`, { data: { classes } })
