/*
 * Hooks through which the calendar's forms and buttons change events and presets. Each pairs a
 * call of the curriculum API with the kinds of data it touches and the texts for its outcome.
 * Writes to events also touch the attendance recap, those to presets do not.
 */
import { useWrite, type Kind } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'

import type { CalendarEvent, CalendarPreset } from './rules'

/** Nobody is absent on a holiday, also on one that is entered later. */
const changes: Kind[] = ['kalender', 'attendance-recap']

/** Changes the event with this id, or creates one. */
export const useSaveEvent = (id?: string) =>
  useWrite(
    (event: Omit<CalendarEvent, 'id'>) =>
      id ? kurikulumApi.updateKalender(id, event) : kurikulumApi.createKalender(event),
    changes,
    { done: id ? 'Event berhasil diperbarui' : 'Event berhasil ditambahkan' },
  )

export const useDeleteEvent = () =>
  useWrite(({ id }: CalendarEvent) => kurikulumApi.deleteKalender(id), changes, {
    done: 'Event berhasil dihapus',
    failed: 'Gagal menghapus event',
  })

/**
 * Hands the API function over as it is, so the hook is called with that function's own argument.
 */
export const useDeleteEvents = () =>
  useWrite(kurikulumApi.bulkDeleteCalendar, changes, {
    // The server's message goes first, as it can tell how many were deleted; an empty one gives
    // way to the fixed text.
    done: ({ message }) => message || 'Event terpilih berhasil dihapus',
    failed: 'Gagal menghapus event terpilih',
  })

/** Fills a school year with the platform's agenda. */
export const useSeedCalendar = () =>
  useWrite(({ id }: { id: string }) => kurikulumApi.bulkSeedCalendar(id), changes, {
    done: ({ message }) => message || 'Kalender berhasil diisi dari preset',
    failed: 'Gagal mengisi kalender dari preset',
  })

/**
 * With an id it changes that preset, otherwise it creates one. Events are not among the changed
 * kinds here.
 */
export const useSavePreset = (id?: string) =>
  useWrite(
    (preset: Omit<CalendarPreset, 'id'>) =>
      id ? kurikulumApi.updateCalendarPreset(id, preset) : kurikulumApi.createCalendarPreset(preset),
    ['kalender-preset'],
    { done: id ? 'Preset berhasil diperbarui.' : 'Preset berhasil ditambahkan.' },
  )

export const useDeletePreset = () =>
  useWrite(({ id }: CalendarPreset) => kurikulumApi.deleteCalendarPreset(id), ['kalender-preset'], {
    done: 'Preset dihapus.',
    failed: 'Gagal menghapus preset',
  })
