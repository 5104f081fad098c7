/*
 * Form for noting a violation at the gate, beside a list of those noted since the tab was opened.
 * Submitting turns the chosen student, kind and texts into a deed; the write hook passes it to the
 * request function, which returns the same deed with a time and an id. That entry goes to the top
 * of the list, and the form is then emptied where it still holds what was sent. The list lives in
 * component state alone, so it starts empty whenever the tab is mounted anew.
 */
import { ClipboardList, ShieldAlert } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { clockText, getServerToday } from '@/core/time'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { kesiswaanApi } from '@/student-affairs/api'
import { useJenisPelanggaranOptions } from '@/student-affairs/queries'
import type { Siswa } from '@/students/rules'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { PickedPerson } from './PickedPerson'

/**
 * Carries the whole student rather than an id, so the list can show name, class and number without
 * another read.
 */
type Deed = { siswa: Siswa; jenis_pelanggaran: string; poin: number; tindakan: string }
type SatpamViolationEntry = Deed & { id: string; jam: string }

/**
 * Everything the new row shows comes from the deed itself; of the answer only the id is used.
 */
async function file(deed: Deed): Promise<SatpamViolationEntry> {
  const { siswa, jenis_pelanggaran, poin, tindakan } = deed
  // Read before the request is awaited, so a slow answer does not shift the time shown in the
  // list.
  const jam = clockText()
  const { data } = await kesiswaanApi.createPelanggaran({
    siswa_id: siswa.id,
    jenis_pelanggaran,
    poin,
    keterangan: tindakan,
    tanggal: getServerToday(),
    status: 'DITINDAK',
  })
  // The id serves as the React key of the row. When the answer brings none, the current
  // milliseconds stand in, as in v-1700000000000.
  return { ...deed, jam, id: data?.id ?? `v-${Date.now()}` }
}

/**
 * Both the starting state and the pattern for its type; the cast lets the student be filled in
 * later. The chosen kind is held apart from it, so it stays selected after a save.
 */
const blank = { siswa: undefined as Siswa | undefined, action: '', note: '' }

/** Records what a student did at the gate, as dealt with on the spot. */
export default function SatpamPelanggaranTab() {
  const { options, rawList, isLoading, isError, refetch } = useJenisPelanggaranOptions({ valueMode: 'id' })
  const [kindId, setKindId] = useState('')
  const [form, setForm] = useState(blank)
  const [entries, setEntries] = useState<SatpamViolationEntry[]>([])
  const save = useWrite(file, ['violation'], {
    // The message takes its student from the entry that was written, not from the form, which may
    // already show somebody else.
    done: ({ siswa }) => `Pelanggaran gerbang siswa ${siswa.nama_siswa} berhasil dicatat.`,
    failed: 'Gagal mencatat pelanggaran ke database.',
  })
  const { siswa, action, note } = form

  // Takes its values from the render in which the form was sent; the success handler below
  // compares against these same values.
  function submit() {
    if (!siswa) return void toast.error('Harap pilih siswa yang melakukan pelanggaran.')
    // An empty kindId matches no kind, so the fallbacks below apply: the general name and 5
    // points.
    const kind = rawList.find(({ id }) => id === kindId)
    // Empty parts of the remark drop out before joining: " Teguran " with a blank note gives
    // "Teguran", and with the note "Telat" it gives "Teguran - Telat".
    const deed = {
      siswa,
      jenis_pelanggaran: kind?.nama_pelanggaran || 'Pelanggaran Pos Gerbang',
      // Kinds that name no points of their own count as many as one without a kind.
      poin: kind?.poin || 5,
      tindakan: [action.trim(), note.trim()].filter(Boolean).join(' - '),
    }
    save.mutate(deed, {
      onSuccess: (entry) => {
        // Builds on the list as it stood at submission. That holds because the form starts no
        // second save while one is pending.
        setEntries([entry, ...entries])
        // Whoever has been chosen meanwhile, and what is written of him, stays.
        setForm((now) => ({
          siswa: now.siswa === siswa ? undefined : now.siswa,
          action: now.action === action ? '' : now.action,
          note: now.note === note ? '' : now.note,
        }))
      },
    })
  }

  return (
    <div className="grid grid-cols-1 items-start gap-2 lg:gap-3 xl:grid-cols-2">
      <SectionCard title="Catat Pelanggaran Gerbang" icon={ShieldAlert} fullWidth>
        <form
          className="grid grid-cols-1 gap-3.5"
          onSubmit={(event) => {
            // Without this the browser would send the form itself and reload the page, losing the
            // list.
            event.preventDefault()
            // Enter in a text field submits the form as well, so the pending check sits here and
            // does not rely on the button.
            if (!save.isPending) submit()
          }}
        >
          <FieldFrame label="Siswa" required>
            {siswa ? (
              <PickedPerson
                name={siswa.nama_siswa}
                detail={siswa.Kelas?.nama_kelas}
                onClear={() => setForm({ ...form, siswa: undefined })}
              />
            ) : (
              <SmartStudentPicker onSelect={(picked) => setForm((typed) => ({ ...typed, siswa: picked }))} />
            )}
          </FieldFrame>
          <FieldFrame label="Jenis Pelanggaran" hint="Tanpa pilihan: Pelanggaran Pos Gerbang, 5 poin.">
            <SearchableSelect
              clearable
              placeholder="Pilih jenis pelanggaran"
              emptyMessage="Tidak ditemukan."
              {...{ options, isLoading, isError, refetch }}
              value={kindId}
              onValueChange={setKindId}
            />
          </FieldFrame>
          <AppInput
            label="Tindakan"
            placeholder="Contoh: Teguran lisan"
            value={action}
            onChange={({ target }) => setForm({ ...form, action: target.value })}
          />
          <Textarea
            label="Catatan"
            rows={2}
            value={note}
            onChange={({ target }) => setForm({ ...form, note: target.value })}
          />
          <AppButton type="submit" isLoading={save.isPending}>
            Simpan Pelanggaran
          </AppButton>
        </form>
      </SectionCard>
      <SectionCard title="Baru Dicatat" icon={ClipboardList} fullWidth noPadding>
        {entries.length ? (
          <ol className="divide-y">
            {entries.map((entry) => (
              <Entry key={entry.id} {...entry} />
            ))}
          </ol>
        ) : (
          <Notice
            icon={ClipboardList}
            title="Belum ada yang dicatat"
            text="Catatan dari sini diteruskan ke kesiswaan."
          />
        )}
      </SectionCard>
    </div>
  )
}

/**
 * One row of the list. The DITINDAK badge is fixed text and has to match the status that the
 * request sends; class and number fall back to a dash when the student has none.
 */
const Entry = ({ siswa, jenis_pelanggaran, poin, tindakan, jam }: SatpamViolationEntry) => (
  <li className="flex gap-3 px-gutter py-2.5 text-sm text-muted">
    <div className="min-w-0 grow wrap-anywhere">
      <p className="text-base font-semibold text-ink">{siswa.nama_siswa}</p>
      <p>
        {siswa.Kelas?.nama_kelas || '-'} • {siswa.nisn || siswa.nis || '-'}
      </p>
      <p className="text-ink">{jenis_pelanggaran}</p>
      <p>{tindakan}</p>
    </div>
    <div className="grid shrink-0 content-start justify-items-end gap-1">
      <Badge variant="danger">+{poin} Poin</Badge>
      <Badge>DITINDAK</Badge>
      {jam}
    </div>
  </li>
)
