/*
 * Zod schema of a school's lesson-hour settings, built up from clock time to slot, break, day
 * pattern, shift and whole config. problemsOf in rules.ts parses a config with it and shows the
 * messages given here to the user, with the shift and day put in front.
 */
import { z } from 'zod'

/**
 * Tests the shape and not the range. problemsOf adds what impossibleTimes reports on the same
 * slots.
 */
const clock = /^\d{2}:\d{2}$/
const slotTime = z.string().regex(clock, 'Format waktu harus HH:MM')

const slot = z.object({ slot: z.int().min(1).max(20), start: slotTime, end: slotTime })

const lessonBreak = z.object({
  id: z.string().min(1),
  afterSlot: z.int().min(1),
  duration: z.int().min(5, 'Durasi istirahat minimal 5 menit').max(120, 'Durasi istirahat maksimal 120 menit'),
})

/**
 * Unlike a shift, a day may have no slots: getShiftSlotsForDay then falls back to the shift's own.
 */
const dayPattern = z.object({
  start_time: z.string().regex(clock),
  slot_duration: z.int().min(20).max(120).optional(),
  breaks: z.array(lessonBreak).optional(),
  slots: z.array(slot),
})

const shift = z.object({
  id: z.string().min(1, 'ID shift wajib ada'),
  name: z.string().min(1, 'Nama shift wajib diisi').max(50, 'Nama shift terlalu panjang'),
  start_time: z.string().regex(clock).optional(),
  slot_duration: z.int().min(20, 'Durasi minimal 20 menit').max(120, 'Durasi maksimal 120 menit').optional(),
  breaks: z.array(lessonBreak).max(5, 'Maksimum 5 istirahat per shift').optional(),
  slots: z.array(slot).min(1, 'Shift harus memiliki setidaknya 1 slot waktu'),
  day_patterns: z.record(z.string(), dayPattern).optional(),
})

export const jamKbmConfigSchema = z.object({
  operational_mode: z.enum(['SINGLE', 'MULTI']).optional(),
  shifts: z.array(shift).min(1, 'Harus ada setidaknya 1 shift'),
  class_assignments: z.record(z.string(), z.string()),
  daily_max_jp: z.record(z.string(), z.int()).optional(),
})
