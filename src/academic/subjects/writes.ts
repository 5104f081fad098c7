/*
 * These hooks write the school's subjects and the platform's preset subjects, each by giving
 * useWrite an API call, a key and the texts for its outcome. Whatever changes the school's
 * subjects names 'mapel', and that includes copying presets in; changes to the presets themselves
 * name 'mapel-preset'. The two save hooks choose between creating and changing by the id given to
 * the hook, not by the values submitted.
 */
import { mapelPresetApi } from '@/academic/presets/api'
import type { MapelPreset } from '@/academic/presets/rules'
import { useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'

import { mapelApi } from './api'
import type { Mapel } from './rules'

/** Changes the subject with this id, or creates one. */
export const useSaveMapel = (id?: string) =>
  useWrite((mapel: Payload<Mapel>) => mapelApi.save(id, mapel), ['mapel'], {
    done: id ? 'Mata pelajaran berhasil diperbarui' : 'Mata pelajaran berhasil dibuat',
  })

/**
 * The id comes with the mutate call, so one use of this hook can serve a whole list of subjects.
 */
export const useDeleteMapel = () =>
  useWrite(({ id }: { id: string }) => mapelApi.remove(id), ['mapel'], {
    // The message in the result wins; `||` falls back to the fixed text when that message is empty
    // as well as when it is absent.
    done: ({ message }) => message || 'Mata pelajaran berhasil dihapus',
    failed: 'Terjadi kesalahan saat menghapus mata pelajaran',
  })

/** Copies subjects of the platform into the school. */
export const useApplyPresets = () =>
  useWrite(mapelApi.initializeMapelPreset, ['mapel'], {
    done: ({ message }) => message || 'Mata pelajaran preset berhasil diterapkan',
    failed: 'Terjadi kesalahan saat menyimpan preset',
  })

/** Changes the platform's subject with this id, or adds one. */
export const useSaveMapelPreset = (id?: string) =>
  useWrite(
    (preset: Omit<MapelPreset, 'id'>) =>
      id ? mapelPresetApi.updateMapelPreset(id, preset) : mapelPresetApi.createMapelPreset(preset),
    ['mapel-preset'],
    { done: id ? 'Preset mata pelajaran berhasil diperbarui' : 'Preset mata pelajaran berhasil ditambahkan' },
  )

export const useDeleteMapelPreset = () =>
  useWrite(({ id }: { id: string }) => mapelPresetApi.deleteMapelPreset(id), ['mapel-preset'], {
    done: 'Preset mata pelajaran berhasil dihapus',
    failed: 'Gagal menghapus preset mata pelajaran',
  })
