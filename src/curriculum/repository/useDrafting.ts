/*
 * Keeps the form for an AI-written document together with the last draft made from it. `generate`
 * checks the form, sends it, and puts the answer into state under the ids from `useAuthor`, also
 * returning it to the caller.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'
import { jenisLabel, type PerangkatAjar } from '@/curriculum/rules'

import { useAuthor } from './useAuthor'

export type Drafting = ReturnType<typeof useDrafting>

/** The form and the last draft. They belong to the screen: closing a dialog loses neither. */
export function useDrafting() {
  const { filing, mapel } = useAuthor()
  const [form, setForm] = useState({
    jenis: 'MODUL_AJAR',
    mapel_id: '',
    kelas: '',
    topik: '',
    alokasi_waktu: '2 x 45 menit',
  })
  const [draft, setDraft] = useState<Partial<PerangkatAjar>>()
  const generation = useWrite(kurikulumApi.generatePerangkatAjarAI, [], {
    failed: 'Gagal menyusun perangkat dengan AI',
  })

  // A caller may pass another `jenis` than the form's without changing the form. The result is
  // undefined whenever a check fails, the request fails or the answer has no content, and in those
  // cases the previous draft stays.
  async function generate(jenis = form.jenis) {
    const { mapel_id, kelas, topik, alokasi_waktu } = form
    const mapel_name = mapel.options.find(({ value }) => value === mapel_id)?.name
    if (!mapel_name) return void toast.error('Pilih mata pelajaran yang valid terlebih dahulu')
    if (!kelas) return void toast.error('Kelas wajib dipilih')
    if (!topik.trim()) return void toast.error('Topik wajib diisi')
    // The rejection becomes undefined here, so callers need no catch of their own.
    const answer = await generation
      .mutateAsync({ jenis, mapel_name, kelas, topik, alokasi_waktu })
      .catch(() => undefined)
    if (!answer?.data?.content) return undefined
    const made = {
      judul: `${jenisLabel(jenis)} - ${topik}`,
      jenis,
      mapel_id,
      ...filing,
      html_content: answer.data.content,
    }
    setDraft(made)
    toast.success(`Matriks ${jenisLabel(jenis)} berhasil disusun!`)
    return made
  }

  return {
    form,
    // Merges into the form as of this render, so fields that change together belong in one call.
    set: (change: Partial<typeof form>) => setForm({ ...form, ...change }),
    draft,
    forget: () => setDraft(undefined),
    generate,
    isGenerating: generation.isPending,
  }
}
