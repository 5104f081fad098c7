/*
 * Sends the year transition's requests to the server. Preview and execute take the same body and
 * yield the same kind of outcome; the other two calls list the classes that lack a successor and
 * create them under given names.
 */
import { getList } from '@/core/lists'
import { apiRequest, type Envelope } from '@/core/request'

import type { MissingClass, TransitionOutcome, TransitionRequest } from './rules'

const path = '/academic/transition'

/**
 * An envelope without data becomes an empty outcome, so callers can destructure it and find each
 * count undefined.
 */
const outcomeOf = ({ data }: Envelope<TransitionOutcome | null>): TransitionOutcome => data ?? {}

export const previewTransition = async (data: TransitionRequest) =>
  outcomeOf(await apiRequest('post', `${path}/preview`, { repeatable: true, data, timeout: 300_000 }))
/**
 * Not marked repeatable, unlike the preview, and given twice its timeout.
 */
export const executeTransition = async (data: TransitionRequest) =>
  outcomeOf(await apiRequest('post', `${path}/execute`, { data, timeout: 600_000 }))
export const detectMissingClasses = () => getList<MissingClass>(`${path}/detect-missing-classes`, { place: 'missing' })
export const createNextGradeClasses = (classes: { sourceKelasId: string; namaKelas: string }[]) =>
  apiRequest<{ created: number }>('post', `${path}/create-next-grade-classes`, { data: { classes } })
