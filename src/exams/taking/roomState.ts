import type { cbtApi } from '@/exams/api'
import type { ExamQuestion, ExamResult, VerifiedExam } from '@/exams/rules'

import type { AnswerStore } from './answerSheet'
import type { Answers } from './rules'
import type { tabMemory } from './store'

/** All that the room needs of its surroundings. */
export type World = {
  studentKey: string
  api: Pick<
    typeof cbtApi,
    'getMyExams' | 'verifyToken' | 'startExamSession' | 'syncAnswers' | 'recordViolation' | 'submitFinal'
  >
  store: AnswerStore
  memory: typeof tabMemory
  /** `after` returns what cancels it. `moment` is what is recorded, by the school's clock: many phones have a wrong one. */
  clock: { now: () => number; moment: () => string; after: (milliseconds: number, work: () => void) => () => void }
  device: {
    isOnline: () => boolean
    describe: () => { userAgent: string; screenWidth: number; screenHeight: number }
    setFullscreen: (isWanted: boolean) => void
  }
  tell: (kind: 'success' | 'error', text: string, duration?: number) => void
}

export type SyncStatus = 'synced' | 'syncing' | 'offline' | 'error'

export type RoomState = {
  stage: 'TOKEN_GATE' | 'CONFIRMATION' | 'EXAM_ROOM' | 'COMPLETED'
  /** A running exam is being fetched again, or the server could not be reached for it. */
  restoring?: 'asking' | 'unreachable'
  isBusy: boolean
  token: string
  tokenError?: { code: string; message: string; hint?: string; details?: unknown }
  session?: VerifiedExam
  signature: string | null
  questions: ExamQuestion[]
  /** How often the questions have arrived. */
  loads: number
  index: number
  answers: Answers
  secondsLeft: number
  violations: number
  violationLimit: number
  warning?: string
  sync: SyncStatus
  /** Why the server takes no answers from this page. */
  syncRefusal?: string
  isOnline: boolean
  isSubmitting: boolean
  submitError?: string
  result?: ExamResult
  minutesSpent?: number
}

export const initialState: RoomState = {
  stage: 'TOKEN_GATE',
  isBusy: false,
  token: '',
  signature: null,
  questions: [],
  loads: 0,
  index: 0,
  answers: {},
  secondsLeft: 0,
  violations: 0,
  violationLimit: 3,
  sync: 'synced',
  isOnline: true,
  isSubmitting: false,
}
