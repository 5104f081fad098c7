import { dataChanged } from '@/academic/queries'
import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/management/api'

import type { CalendarEvent, CalendarPreset } from './rules'

const stale = dataChanged('kalender')

/** Changes the event with this id, or creates one. */
export const useSaveEvent = (id?: string) =>
  useWrite(
    (event: Omit<CalendarEvent, 'id'>) =>
      id ? kurikulumApi.updateKalender(id, event) : kurikulumApi.createKalender(event),
    stale,
    { done: id ? 'Event berhasil diperbarui' : 'Event berhasil ditambahkan' },
  )

export const useDeleteEvent = () =>
  useWrite(({ id }: CalendarEvent) => kurikulumApi.deleteKalender(id), stale, {
    done: 'Event berhasil dihapus',
    failed: 'Gagal menghapus event',
  })

export const useDeleteEvents = () =>
  useWrite(kurikulumApi.bulkDeleteCalendar, stale, {
    done: ({ message }) => message || 'Event terpilih berhasil dihapus',
    failed: 'Gagal menghapus event terpilih',
  })

/** Fills a school year with the platform's agenda. */
export const useSeedCalendar = () =>
  useWrite(({ id }: { id: string }) => kurikulumApi.bulkSeedCalendar(id), stale, {
    done: ({ message }) => message || 'Kalender berhasil diisi dari preset',
    failed: 'Gagal mengisi kalender dari preset',
  })

const stalePresets = [['kalender-preset']]

export const useSavePreset = (id?: string) =>
  useWrite(
    (preset: Omit<CalendarPreset, 'id'>) =>
      id ? kurikulumApi.updateCalendarPreset(id, preset) : kurikulumApi.createCalendarPreset(preset),
    stalePresets,
    { done: id ? 'Preset berhasil diperbarui.' : 'Preset berhasil ditambahkan.' },
  )

export const useDeletePreset = () =>
  useWrite(({ id }: CalendarPreset) => kurikulumApi.deleteCalendarPreset(id), stalePresets, {
    done: 'Preset dihapus.',
    failed: 'Gagal menghapus preset',
  })
