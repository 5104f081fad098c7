/*
 * Adopts a preset as a teaching module under a subject and offers this to components as a write
 * hook.
 */
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { importBahanAjarPreset } from '@/curriculum/modules/api'
import type { ReadingMaterialPreset } from '@/curriculum/rules'

type Adoption = { preset: ReadingMaterialPreset; guru_id?: string; mapel_id: string }

/**
 * The preset only lends its id and title; the rest is the request's body. A failed import throws
 * before the success toast.
 */
async function adopt({ preset, ...body }: Adoption) {
  await importBahanAjarPreset(preset.id, body)
  toast.success(`🚀 Berhasil mengadopsi '${preset.judul_modul ?? ''}'! Siap digunakan di kelas & proyektor.`, {
    icon: '✨',
    duration: 4000,
  })
}

export const useAdoptPreset = () => useWrite(adopt, ['perangkat-ajar'], { failed: 'Gagal mengadopsi modul' })
