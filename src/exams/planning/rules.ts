// From classes to rooms, from the timetable to sessions and back, and how far the committee has come.
export type { ExamDay, ExamSessionSlot, RoomMapObject, RoomMapping, ScheduleMatrix } from '@/exams/rules'
export * from './cells'
export * from './eventSessions'
export * from './generation'
export * from './phases'
export * from './rebuilding'
export * from './roomRows'
export * from './roomSync'
