/*
 * Saves and deletes entries of the preset catalogues through `useWrite`, each with its own
 * Indonesian message on success. The save hooks take the id up front: with one they update,
 * without one they create, and the message follows the same choice. Each hook also names the
 * leading part of the query key under which the changed catalogue is cached, so majors share
 * `jurusan-preset` with the programmes that contain them.
 */
import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'

import { jurusanPresetApi } from './api'
import type { PresetJurusan, ProgramPreset, TopikPreset } from './rules'

/** Changes the programme with this id in the platform's catalogue, or adds one. */
export const useSaveProgramPreset = (id?: string) =>
  useWrite(
    (preset: Partial<ProgramPreset>) =>
      id ? jurusanPresetApi.updateJurusanPreset(id, preset) : jurusanPresetApi.createJurusanPreset(preset),
    ['jurusan-preset'],
    { done: id ? 'Preset program keahlian berhasil diperbarui' : 'Preset program keahlian berhasil ditambahkan' },
  )

/**
 * Unlike saving, the id comes with the call, so one hook can serve every row of a list.
 */
export const useDeleteProgramPreset = () =>
  useWrite(({ id }: { id: string }) => jurusanPresetApi.deleteJurusanPreset(id), ['jurusan-preset'], {
    done: 'Preset program keahlian berhasil dihapus',
    failed: 'Gagal menghapus preset program keahlian',
  })

/** The same for the majors of a programme. */
export const useSavePresetJurusan = (id?: string) =>
  useWrite(
    (preset: Partial<PresetJurusan>) =>
      id ? jurusanPresetApi.updatePresetJurusan(id, preset) : jurusanPresetApi.createPresetJurusan(preset),
    ['jurusan-preset'],
    {
      done: id ? 'Preset konsentrasi keahlian berhasil diperbarui' : 'Preset konsentrasi keahlian berhasil ditambahkan',
    },
  )

/**
 * Names the programmes' key, since majors are held inside them as `jurusan_presets`.
 */
export const useDeletePresetJurusan = () =>
  useWrite(({ id }: { id: string }) => jurusanPresetApi.deletePresetJurusan(id), ['jurusan-preset'], {
    done: 'Preset konsentrasi keahlian berhasil dihapus',
    failed: 'Gagal menghapus preset konsentrasi keahlian',
  })

/** Changes the topic with this id, or adds one. */
export const useSaveTopikPreset = (id?: string) =>
  useWrite(
    (topik: Omit<TopikPreset, 'id'>) =>
      id ? kurikulumApi.updateTopikPreset(id, topik) : kurikulumApi.createTopikPreset(topik),
    ['topik-preset'],
    { done: id ? 'Preset topik berhasil diperbarui' : 'Preset topik baru berhasil ditambahkan' },
  )

/**
 * The key has no school level, while the queries put one after it: `topik-preset` is the part
 * their keys share.
 */
export const useDeleteTopikPreset = () =>
  useWrite(({ id }: { id: string }) => kurikulumApi.deleteTopikPreset(id), ['topik-preset'], {
    done: 'Preset topik berhasil dihapus',
    failed: 'Gagal menghapus preset topik',
  })
