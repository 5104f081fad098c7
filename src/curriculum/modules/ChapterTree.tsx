/*
 * Shows the chapters as a navigation list and opens the sessions of the selected one beneath it.
 * It keeps no state: the selection and the chapters come from `chapters`, and a click only calls
 * back into it. A selection with a chapter index alone means the chapter's own fields, and one
 * with a meeting index as well means that session.
 */
import { Copy, Trash2 } from 'lucide-react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'

import { isMeetingFilled, stripMeetingPrefix } from './chapters'
import type { Chapters } from './useChapters'

/**
 * The highlight hangs on `aria-pressed`, so the colour and what a screen reader announces come
 * from the same value.
 */
const entry = 'min-w-0 grow rounded-lg px-2 py-1.5 text-left text-sm aria-pressed:bg-work-soft'

export function ChapterTree({ chapters }: { chapters: Chapters }) {
  // `selected.chapter` and `selected.meeting` are positions in the lists, not ids. They are
  // compared with the map indexes below.
  const { all, selected, select } = chapters
  // Sessions are listed for the selected chapter only, which is why the calls to add, duplicate or
  // delete a session pass no chapter. The delete buttons disappear when one chapter or one session
  // is left, so this list cannot empty either. Missing values get a fallback in the label: the
  // third session without a number or hours reads "Sesi 3 (2 JP)".
  return (
    <nav aria-label="Bab dan sesi" className="space-y-2">
      {all.map(({ id, nomorBab, judulBab, pertemuanList }, chapter) => (
        <div key={id} className="rounded-lg border p-1">
          <div className="flex items-center">
            <button
              type="button"
              className={entry}
              aria-pressed={chapter === selected.chapter && selected.meeting === undefined}
              onClick={() => select({ chapter })}
            >
              <b className="block">
                Bab {nomorBab}: {judulBab || 'Tanpa Judul'}
              </b>{' '}
              {pertemuanList.length} Sesi
            </button>
            {all.length > 1 && (
              <IconButton
                small
                label={`Hapus Bab ${nomorBab}`}
                title="Hapus Bab"
                icon={Trash2}
                onClick={() => void chapters.deleteChapter(chapter)}
              />
            )}
          </div>
          {chapter === selected.chapter && (
            <div className="pl-2">
              {pertemuanList.map((one, meeting) => (
                <div key={meeting} className="flex items-center">
                  <button
                    type="button"
                    className={entry}
                    aria-pressed={meeting === selected.meeting}
                    onClick={() => select({ chapter, meeting })}
                  >
                    {isMeetingFilled(one) ? '●' : '○'} Sesi {one.nomor_pertemuan || meeting + 1} ({one.alokasi_jp || 2}{' '}
                    JP)
                    <span className="block truncate text-muted">{stripMeetingPrefix(one.topik) || 'Draf Baru'}</span>
                  </button>
                  <IconButton
                    small
                    label={`Duplikasi Sesi ${meeting + 1}`}
                    title="Duplikasi"
                    icon={Copy}
                    onClick={() => chapters.duplicateMeeting(meeting)}
                  />
                  {pertemuanList.length > 1 && (
                    <IconButton
                      small
                      label={`Hapus Sesi ${meeting + 1}`}
                      title="Hapus"
                      icon={Trash2}
                      onClick={() => void chapters.deleteMeeting(meeting)}
                    />
                  )}
                </div>
              ))}
              <button type="button" className={`${entry} text-work-ink`} onClick={() => chapters.addMeeting()}>
                + Tambah Sesi
              </button>
            </div>
          )}
        </div>
      ))}
      <AppButton variant="outline" size="sm" onClick={() => chapters.addChapter()}>
        Tambah Bab
      </AppButton>
    </nav>
  )
}
