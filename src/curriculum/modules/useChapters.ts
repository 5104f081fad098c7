/*
 * Holds the studio's draft in React state: the chapters, the selection and the ids of saved
 * documents that were taken out. Edits within a chapter go through rewrite, which finds it by id,
 * while adding or deleting a chapter replaces the list. Saving is left to the caller, for whom
 * removed, forget and adoptId are there.
 */
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { useConfirm } from '@/ui/dialog/Confirm'

import { blankChapter, isMeetingFilled, renumbered, type StudioChapter } from './chapters'
import { createBlankMeeting, type ModuleMeeting } from './rules'

export type Chapters = ReturnType<typeof useChapters>

/** The chapters in the studio and what is selected. Without a meeting, the chapter's own fields are. */
export function useChapters(first: StudioChapter) {
  const confirm = useConfirm()
  // The argument is read on the first render only; a later value changes nothing.
  const [all, setAll] = useState([first])
  const [removed, setRemoved] = useState<string[]>([])
  /** The documents that new chapters have become: a picture may arrive after its chapter was saved. */
  const adopted = useRef(new Map<string, string>())
  const [selected, select] = useState<{ chapter: number; meeting?: number }>({ chapter: 0 })
  // selected.chapter must stay within the list, which is why adding and deleting a chapter set
  // both.
  const chapter = all[selected.chapter]!
  const meetings = chapter.pertemuanList
  const selectMeeting = (meeting: number) => select({ ...selected, meeting })
  // The id in chapter is from the render that made this callback. If the chapter was saved since,
  // the list holds the new id, so that one is looked up too; with no entry the lookup gives
  // undefined and matches nothing.
  const rewrite = (change: (old: StudioChapter) => StudioChapter) =>
    setAll((list) =>
      list.map((one) => ([chapter.id, adopted.current.get(chapter.id)].includes(one.id) ? change(one) : one)),
    )
  const set = (fields: Partial<StudioChapter>) => rewrite((old) => ({ ...old, ...fields }))

  const loses = (what: string, hasText: boolean) =>
    !hasText ||
    confirm({
      title: `Keluarkan ${what}?`,
      description:
        'Isinya hilang dari draf ini. Dokumen yang tersimpan baru berubah setelah Anda menekan "Simpan Bab".',
      confirmText: 'Keluarkan',
    })

  return {
    all,
    /** Saved documents whose chapters have left the draft: the next save deletes them. */
    removed,
    forget: (id: string) => setRemoved((ids) => ids.filter((one) => one !== id)),
    chapter,
    selected,
    select,
    set,
    adoptId(provisional: string, id: string) {
      adopted.current.set(provisional, id)
      setAll((list) => list.map((one) => (one.id === provisional ? { ...one, id } : one)))
    },
    // With no meeting selected no index matches, and the chapter keeps its meetings.
    changeMeeting: (change: (old: ModuleMeeting) => ModuleMeeting) =>
      rewrite((old) => ({
        ...old,
        pertemuanList: old.pertemuanList.map((one, n) => (n === selected.meeting ? change(one) : one)),
      })),
    /** Replaces the chapter's content with something ready-made. */
    fill: (fields: Partial<StudioChapter>, message: string) => {
      set(fields)
      selectMeeting(0)
      toast.success(message, { icon: '✨' })
    },
    addChapter() {
      const n = all.length + 1
      // The time keeps the id unique when a chapter is deleted and another takes its number.
      setAll([...all, blankChapter(`new-${n}-${Date.now()}`, n, chapter.fase, chapter.tingkat)])
      select({ chapter: n - 1 })
      toast.success(`📂 Bab ${n} baru berhasil ditambahkan! Silakan atur judul bab.`, { icon: '✨' })
    },
    async deleteChapter(index: number) {
      if (all.length === 1) return void toast.error('Minimal harus ada 1 Bab pembelajaran!')
      const { id, nomorBab, judulBab, deskripsi, pertemuanList } = all[index]!
      const isSaved = !id.startsWith('new-')
      // A saved chapter needs confirming even when it has no text, as a stored document is at
      // stake.
      const hasText = isSaved || !!judulBab || !!deskripsi || pertemuanList.some(isMeetingFilled)
      if (!(await loses(`Bab ${nomorBab}`, hasText))) return
      if (isSaved) setRemoved([...removed, id])
      setAll(all.toSpliced(index, 1).map((one, n) => ({ ...one, nomorBab: n + 1 })))
      // One step back keeps the index inside the shortened list, also from the last place.
      select({ chapter: Math.max(0, selected.chapter - 1) })
      toast.success(`Bab keluar dari draf.${isSaved ? ' Tekan "Simpan Bab" untuk menerapkannya.' : ''}`)
    },
    addMeeting() {
      set({ pertemuanList: [...meetings, createBlankMeeting(meetings.length + 1)] })
      selectMeeting(meetings.length)
      toast.success(`➕ Sesi ${meetings.length + 1} berhasil ditambahkan!`, { icon: '✨' })
    },
    async deleteMeeting(index: number) {
      if (meetings.length === 1) return void toast.error('Bab minimal harus memiliki 1 pertemuan!')
      if (!(await loses(`Sesi ${index + 1}`, isMeetingFilled(meetings[index]!)))) return
      set({ pertemuanList: renumbered(meetings.toSpliced(index, 1)) })
      selectMeeting(Math.max(0, (selected.meeting ?? 0) - 1))
      toast.success('Sesi keluar dari draf. Tekan "Simpan Bab" untuk menerapkannya.')
    },
    duplicateMeeting(index: number) {
      // The copy is shallow: both meetings share their inner lists, so a change has to build new
      // objects and not write into the old ones.
      const original = meetings[index]!
      set({
        pertemuanList: renumbered(
          meetings.toSpliced(index + 1, 0, { ...original, topik: `${original.topik} (Salinan)` }),
        ),
      })
      selectMeeting(index + 1)
      toast.success('📑 Pertemuan berhasil diduplikasi!')
    },
  }
}
