/*
 * Edits the title, description and class of the selected chapter, and can replace its sessions
 * with ready-made ones. Field changes go straight to the parent's chapter state through `set`. The
 * three quick fills (the teacher's ATP, a built-in sample, a stored template) go through `fill`,
 * which also takes the message for the user. Both queries depend on the chapter's `fase`, so
 * choosing a class in another phase changes which ATP and templates are offered.
 */
import { useQuery } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { atpQueries } from '@/curriculum/planning/queries'
import { JENJANG_TINGKAT_MAP } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { getBahanAjarPreset } from './api'
import { meetingOfGoal, sampleChapter, stripChapterPrefix } from './chapters'
import { moduleQueries } from './queries'
import { completeMeeting } from './rules'
import type { Chapters } from './useChapters'

/**
 * One flat list serves both as the options of the class field and as the table that gives a class
 * its `fase`. The lookup after a choice can therefore assert a match, because the chosen value
 * came from this same list.
 */
const grades = [...JENJANG_TINGKAT_MAP.SD, ...JENJANG_TINGKAT_MAP.SMP, ...JENJANG_TINGKAT_MAP.SMK]

type Props = { chapters: Chapters; guruId: string; mapelId?: string; mapelNama?: string }

/** A chapter's own fields, and the ready-made contents that it can begin with. */
export function ChapterForm({ chapters: { chapter, set, fill }, guruId, mapelId, mapelNama }: Props) {
  // An ATP belongs to a subject, so nothing is fetched until `mapelId` is known.
  const flows = useQuery({
    ...atpQueries.list({ guru_id: guruId, mapel_id: mapelId, fase: chapter.fase }),
    enabled: !!mapelId,
  })
  const presets = useQuery(moduleQueries.presets(chapter.fase))

  // Only the first ATP in the answer is used, and each of its goals becomes one meeting. With no
  // ATP or no goals it stops before `fill`, so the sessions already in the chapter stay.
  function fillFromAtp() {
    const flow = flows.data?.[0]
    const pertemuanList = flow?.TujuanPembelajaran?.map(meetingOfGoal) ?? []
    if (!pertemuanList.length) return void toast.error('Belum ada TP pada ATP untuk mapel & fase ini.')
    // A title already typed wins over the name of the ATP, and that wins over the subject name.
    fill(
      { pertemuanList, judulBab: chapter.judulBab || flow?.nama_atp || mapelNama || '' },
      `⚡ ${pertemuanList.length} Pertemuan berhasil ditarik dari ATP!`,
    )
  }
  // The list of templates shows only summaries, so the contents are fetched on adoption. Content
  // that is not an array changes nothing. Each stored meeting passes through `completeMeeting`
  // first, and a template without a phase keeps the chapter's own.
  async function adopt(id: string) {
    try {
      const { judul_modul, fase, konten_json } = await getBahanAjarPreset(id)
      if (!Array.isArray(konten_json)) return
      fill(
        {
          judulBab: stripChapterPrefix(judul_modul ?? ''),
          fase: fase || chapter.fase,
          pertemuanList: konten_json.map(completeMeeting),
        },
        `📋 Berhasil mengadopsi ${konten_json.length} pertemuan dari '${judul_modul}'!`,
      )
    } catch (error) {
      toast.error(`Gagal menyalin dari template: ${errorText(error, '')}`)
    }
  }

  // Class and phase are set in one call, so the two never disagree between renders.
  return (
    <div className="space-y-3">
      <FieldFrame label="Judul Bab">
        <AppInput value={chapter.judulBab} onChange={({ target }) => set({ judulBab: target.value })} />
      </FieldFrame>
      <FieldFrame label="Deskripsi">
        <Textarea value={chapter.deskripsi} onChange={({ target }) => set({ deskripsi: target.value })} />
      </FieldFrame>
      <FieldFrame label="Kelas dan Fase">
        <Select
          options={grades.map(({ tingkat, label }) => ({ value: tingkat, label }))}
          value={chapter.tingkat}
          onChange={(tingkat) => set({ tingkat, fase: grades.find((one) => one.tingkat === tingkat)!.fase })}
        />
      </FieldFrame>
      <h3 className="pt-2 font-semibold">Isi Cepat</h3>
      <p className="text-sm text-muted">Mengganti seluruh sesi pada bab ini.</p>
      <FailedRead query={flows} name="ATP" />
      <FailedRead query={presets} name="Template" />
      <div className="flex flex-wrap gap-2">
        <AppButton variant="outline" disabled={flows.isLoading || flows.isError} onClick={fillFromAtp}>
          Tarik dari ATP
        </AppButton>
        <AppButton
          variant="outline"
          onClick={() => fill(sampleChapter(), '🪄 Contoh Modul Lengkap Siap Tayang Berhasil Dimuat!')}
        >
          Muat Contoh
        </AppButton>
      </div>
      {presets.data?.map(({ id, judul_modul, nama_mapel_ref, total_pertemuan }) => (
        <div key={id} className="flex items-center justify-between gap-3 border-t pt-2">
          <p>
            {judul_modul}
            <span className="block text-sm text-muted">
              {nama_mapel_ref} • {total_pertemuan ?? 0} pertemuan
            </span>
          </p>
          <AppButton variant="outline" size="sm" aria-label={`Adopsi ${judul_modul}`} onClick={() => void adopt(id)}>
            Adopsi
          </AppButton>
        </div>
      ))}
    </div>
  )
}
