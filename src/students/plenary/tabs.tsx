/*
 * Shows the working parts of a plenary meeting that decides on students' promotion: a class
 * chooser above a filterable table of candidates, the attendance of the teachers, the minutes, and
 * a table of what awaits each class. The meeting id, the right to write and the chosen class come
 * in as props, while the search, the zone filter and the opened student stay inside Navigator.
 * Reads go through useQuery and changes through useWrite. What is typed of the minutes is kept by
 * useMinute and handed to Minutes as a prop. Without canWrite the same data is shown, but the
 * controls that change it are hidden or disabled.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { useState } from 'react'

import { useIsMobile, useIsPhoneFrame } from '@/core/breakpoints'
import { useWrite } from '@/core/cache'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { useGraduatingGrade, useMappedClasses } from '@/students/promotion/queries'
import { guruQueries } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { RowCard } from '@/ui/data/RowCard'
import { Table } from '@/ui/data/Table'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import * as api from './api'
import { Dossier } from './forms'
import { plenoQueries } from './queries'
import {
  decisions,
  isExit,
  nameOf,
  passes,
  zoneOf,
  zones,
  type PlenoCandidate,
  type PlenoMinute,
  type PlenoRombel,
} from './rules'

/**
 * A missing rombelId is a normal state: Navigator then shows a hint in place of the candidates,
 * and Minutes sends an entry that names no class.
 */
type Meeting = { id: string; canWrite: boolean; rombelId?: string }

/**
 * The || also replaces an empty name, so a class with a nameless teacher reads the same as one
 * without a teacher.
 */
const teacherOf = ({ wali_kelas }: PlenoRombel) => wali_kelas?.nama_lengkap || 'Belum ditugaskan'

/**
 * Each entry of zones names the field of the class that holds its count, so the marks and their
 * order follow that table. A missing count reads as 0: with 12 in the first field and null in the
 * second, the text starts with the first mark and 12, then the second mark and 0.
 */
const marksOf = (one: PlenoRombel) =>
  Object.values(zones)
    .map(({ mark, count }) => `${mark} ${one[count] ?? 0}`)
    .join(' ')

/**
 * Choosing a class only calls onChoose; the new rombelId comes back as a prop and changes the
 * candidates query. The search and the zone are not reset by that, so the same filter goes on to
 * the next class.
 */
export function Navigator({
  id,
  canWrite,
  rombelId,
  rombels,
  onChoose,
}: Meeting & { rombels: PlenoRombel[]; onChoose: (id: string) => void }) {
  // The query stands above the early return further down because React needs the same hooks on
  // each render. It is therefore also called with an undefined rombelId.
  const read = useQuery(plenoQueries.candidates(id, rombelId))
  const confirm = useConfirm()
  const [search, setSearch] = useState('')
  const [zone, setZone] = useState('ALL')
  // Holds the row itself, not its id. So the dossier stays open when the filter or another class
  // no longer lists the student, and it can show somebody picked by search who is in no list.
  const [opened, open] = useState<PlenoCandidate>()
  // The two widths decide different things: a phone frame turns the class cards into a select,
  // while isMobile drops the row action from the table, whose cards open the dossier themselves.
  const isPhone = useIsPhoneFrame()
  const isMobile = useIsMobile()
  // The class id is given to mutate and not fixed here, so one mutation serves the buttons of all
  // classes. While it is pending, all of them are disabled.
  const approve = useWrite((rombel: string) => api.approvePlenoGreenZone(id, rombel), ['pleno'], {
    // The number comes from the server's answer and not from green_count on the screen.
    done: ({ approved_count }) => `Aklamasi sukses: ${approved_count} siswa zona hijau disahkan NAIK.`,
    failed: 'Gagal aklamasi zona hijau',
  })
  // Nothing is sent unless the question is confirmed, since one click here decides for a whole
  // zone of a class.
  async function acclaim(rombel: string) {
    if (
      await confirm(
        'Apakah Anda yakin akan mengesahkan AKLAMASI PUTUSAN NAIK untuk seluruh siswa di ZONA HIJAU rombel ini?',
      )
    )
      approve.mutate(rombel)
  }
  // The keys are the values that go to passes as the zone; the labels are only for the select. The
  // HANGING count runs over all candidates of the class, whatever the search: 4 flagged among 30
  // rows gives "Menggantung (4)", and 0 stands there until the rows are read.
  const filters = {
    ALL: 'Semua Zona',
    GREEN: 'Hijau',
    YELLOW: 'Kuning',
    RED: 'Merah',
    HANGING: `Menggantung (${read.data?.filter((one) => one.is_hanging_status).length ?? 0})`,
    MUTASI: 'Mutasi / Keluar',
  }
  // The !! matters: React prints a bare 0 as text, but nothing for false, so a class without green
  // students gets no button and no stray number. The key is needed because the phone layout maps
  // the classes straight to these buttons.
  const acclamation = (one: PlenoRombel) =>
    canWrite &&
    !!one.green_count && (
      <AppButton
        key={one.id}
        size={isPhone ? 'default' : 'sm'}
        variant="outline"
        title="Aklamasi Pengesahan Masal untuk Zona Hijau"
        disabled={approve.isPending}
        onClick={() => void acclaim(one.id)}
      >
        Aklamasi Hijau
      </AppButton>
    )
  // Built once and placed in both returns below, so a student picked before there is a class opens
  // as well. Setting opened to undefined takes the dossier away again.
  const dossier = opened && <Dossier id={id} student={opened} canWrite={canWrite} onClose={() => open(undefined)} />
  // Whose year has ended already is no candidate any more.
  const again = canWrite && (
    <SmartStudentPicker
      className="max-w-md"
      aria-label="Sidangkan kembali siswa"
      alsoFind="graduates"
      placeholder="Sidangkan kembali: nama atau NIS siswa..."
      onSelect={(Siswa) => open({ id: Siswa.id, siswa_id: Siswa.id, triage_zone: '', Siswa })}
    />
  )
  // There are no candidates to list without a class, but the picker and the dossier stay, so a
  // student can still be brought before the meeting again. This return must come after all hooks.
  if (!rombelId)
    return (
      <div className="grid gap-2 pb-gutter">
        <p className="text-muted">Hitung triase untuk memuat rombel.</p>
        {again}
        {dossier}
      </div>
    )
  // On a phone the filter leaves just the chosen class, so its button stands beside the select. If
  // rombelId is not among the classes, no button appears.
  return (
    <>
      {again}
      {isPhone ? (
        <div className="flex gap-2">
          <Select
            aria-label="Rombel"
            className="min-w-0 grow"
            options={rombels.map((one) => ({ value: one.id, label: `${one.Kelas?.nama_kelas} ${marksOf(one)}` }))}
            value={rombelId}
            onChange={onChoose}
          />
          {rombels.filter(({ id: one }) => one === rombelId).map(acclamation)}
        </div>
      ) : (
        <ul className="flex gap-2 overflow-x-auto">
          {rombels.map((one) => (
            <li
              key={one.id}
              className={clsx(
                'w-56 shrink-0 rounded-lg border p-2 text-sm',
                one.id === rombelId && 'border-pick bg-pick-soft',
              )}
            >
              <button
                type="button"
                className="w-full text-left"
                aria-pressed={one.id === rombelId}
                onClick={() => onChoose(one.id)}
              >
                <b>{one.Kelas?.nama_kelas}</b> <Badge>Tingkat {one.Kelas?.tingkat}</Badge>
                <span className="block truncate text-muted">Wali Kelas: {teacherOf(one)}</span>
                {marksOf(one)}
              </button>
              {acclamation(one)}
            </li>
          ))}
        </ul>
      )}
      <div className="mx-0! border-t">
        <Table<PlenoCandidate>
          name="siswa"
          data={read}
          matches={passes(search, zone)}
          toolbarLeft={
            <>
              <DebouncedSearchInput value={search} onChange={setSearch} />
              <Filters count={Number(zone !== 'ALL')} onClear={() => setZone('ALL')}>
                <Select
                  aria-label="Zona"
                  className="lg:w-44"
                  options={Object.entries(filters).map(([value, label]) => ({ value, label }))}
                  value={zone}
                  onChange={setZone}
                />
              </Filters>
            </>
          }
          columns={[
            {
              key: 'Siswa',
              label: 'Siswa',
              // The first argument is the row's Siswa, which may be missing, and the second is the
              // whole row. The flag is read from the row because it belongs to the candidate, not
              // to the student.
              render: (siswa, one) => (
                <>
                  <b>{nameOf(one) || 'Siswa'}</b>{' '}
                  <span className="text-sm font-normal text-muted">
                    NIS: {siswa?.nis || '-'} • {siswa?.jenis_kelamin}
                  </span>{' '}
                  {one.is_hanging_status && <Badge variant="warning">⚠️ Indikasi Menggantung</Badge>}
                </>
              ),
            },
            {
              key: 'triage_zone',
              label: 'Zona',
              render: (code) => <Badge variant={zoneOf(code).colour}>{zoneOf(code).badge}</Badge>,
            },
            {
              key: 'triage_reasons',
              label: 'Kendala',
              render: (reasons) => <p className="max-w-64 truncate">{reasons || 'Tidak ada kendala'}</p>,
            },
            {
              key: 'keputusan_akhir',
              label: 'Putusan',
              // The test for a missing code must come first, as decisions is indexed by it. Each
              // decision is a pair: [0] is the label and [1] the colour of the badge. The school
              // of destination is shown for an exit only, so one that is still stored beside
              // another decision does not appear.
              render: (code, one) =>
                !code ? (
                  'Belum diputuskan'
                ) : (
                  <>
                    <Badge variant={decisions[code][1]}>{decisions[code][0]}</Badge>
                    {one.catatan_pendampingan && <p>Pendampingan: {one.catatan_pendampingan}</p>}
                    {isExit(code) && one.mutasi_sekolah_tujuan && <p>Tujuan: {one.mutasi_sekolah_tujuan}</p>}
                  </>
                ),
            },
          ]}
          actions={
            !isMobile &&
            ((one) => (
              <AppButton size="sm" variant="outline" className="whitespace-nowrap" onClick={() => open(one)}>
                Dossier 360°
              </AppButton>
            ))
          }
          card={(one) => <Candidate one={one} onOpen={() => open(one)} />}
        />
      </div>
      {dossier}
    </>
  )
}

/** On a phone: whoever is simply promoted needs no mark. */
const Candidate = ({ one, onOpen }: { one: PlenoCandidate; onOpen: () => void }) => (
  <RowCard
    title={nameOf(one) || 'Siswa'}
    label={`Dossier 360° ${nameOf(one)}`}
    badge={
      <>
        {one.triage_zone !== 'GREEN' && (
          <Badge variant={zoneOf(one.triage_zone).colour}>{zoneOf(one.triage_zone).badge}</Badge>
        )}
        {one.is_hanging_status && <Badge variant="warning">⚠️ Indikasi Menggantung</Badge>}
      </>
    }
    onOpen={onOpen}
  >
    {[one.keputusan_akhir && decisions[one.keputusan_akhir][0], one.triage_reasons || `NIS: ${one.Siswa?.nis || '-'}`]
      .filter(Boolean)
      .join(' • ')}
  </RowCard>
)

/**
 * The boxes keep no state of their own: checked follows the attendance that was read, so a tap
 * shows once that data changes. The quorum is only displayed, nothing is blocked by it, and 0 or a
 * missing value hides it.
 */
export function Attendance({ id, canWrite, quorum }: Meeting & { quorum?: number }) {
  const read = useQuery(plenoQueries.attendance(id))
  const staff = useQuery(guruQueries.whole({ jenis_ptk: 'ALL' }))
  // Attendance knows accounts and the staff list knows names, so they are joined through User.id.
  // Staff without an account never match, and an account that is not found shows its id. Inside
  // this component the function hides the imported nameOf, which takes a candidate.
  const nameOf = (account: string) => staff.data?.find(({ User }) => User?.id === account)?.nama_guru ?? account
  // The body carries the wanted state and not a request to flip it, so sending the same tap twice
  // asks for the same result.
  const tap = useWrite(
    (body: { user_id: string; is_present: boolean }) => api.tapPlenoAttendance(id, body),
    ['pleno'],
    { failed: 'Gagal memperbarui kehadiran' },
  )
  const invite = useWrite(api.invitePlenoTeachers, ['pleno'], {
    done: ({ total_teachers }) => `Berhasil menyinkronkan daftar dewan guru. Total ${total_teachers} guru aktif.`,
    failed: 'Gagal mengundang dewan guru',
  })
  // Both reads are needed, because names come from the second. Attendance is reported first while
  // it is missing, then the staff; below this line both have data.
  if (!read.data || !staff.data) return <Reading query={read.data ? staff : read} name="Kehadiran" />
  // The total is the number of attendance rows, not of staff: 18 present in 40 rows with a quorum
  // of 27 reads "18 dari 40 hadir • target kuorum 27".
  return (
    <div className="grid gap-3 sm:grid-cols-3">
      <p className="col-span-full flex items-center justify-between">
        {read.data.filter((one) => one.is_present).length} dari {read.data.length} hadir
        {!!quorum && ` • target kuorum ${quorum}`}
        {canWrite && (
          <AppButton variant="outline" isLoading={invite.isPending} onClick={() => invite.mutate(id)}>
            Undang Dewan Guru
          </AppButton>
        )}
      </p>
      {read.data.map(({ user_id, is_present }) => (
        <Checkbox
          key={user_id}
          label={nameOf(user_id)}
          disabled={!canWrite}
          checked={is_present}
          onCheckedChange={() => tap.mutate({ user_id, is_present: !is_present })}
        />
      ))}
    </div>
  )
}

/**
 * Must hold each key of minuteFields, or that input would start with an undefined value and React
 * would treat it as uncontrolled.
 */
const blankMinute: Record<string, string> = { topic: '', speaker_name: '', content: '', action_item: '' }
/**
 * One list makes both the inputs and the table columns, so its order counts for both. As const
 * keeps the keys literal instead of plain strings.
 */
const minuteFields = [
  { key: 'topic', label: 'Topik' },
  { key: 'speaker_name', label: 'Pembicara' },
  { key: 'content', label: 'Isi' },
  { key: 'action_item', label: 'Tindak Lanjut' },
] as const

/** What is being written of the minutes. It belongs to the meeting: a look at another tab does not lose it. */
export function useMinute() {
  const [typed, setTyped] = useState(blankMinute)
  // Spaces alone do not count as something written.
  const isUnsaved = Object.values(typed).some((text) => text.trim())
  // Once saved, what has been written of the next matter by then stays.
  const clear = () =>
    setTyped((now) =>
      Object.fromEntries(Object.entries(now).map(([key, text]) => [key, text === typed[key] ? '' : text])),
    )
  // clear compares with the text of the render it was made in, so it has to be taken from the same
  // render as the body that is sent. If topic A and content B were sent and the topic has become C
  // meanwhile, the content is emptied and C stays.
  return { typed, setTyped, isUnsaved, clear }
}

type MinutesProps = Meeting & { minute: ReturnType<typeof useMinute> }

/**
 * Topic and content must be filled before the button works; speaker and follow-up may stay empty.
 * The fields are emptied only on success, so after a failure the text is still there to send
 * again.
 */
export function Minutes({ id, canWrite, rombelId, minute: { typed, setTyped, clear } }: MinutesProps) {
  const read = useQuery(plenoQueries.minutes(id))
  // The body is the four typed texts plus rombel_id, which ties the entry to the class chosen at
  // the time of the click.
  const add = useWrite((body: PlenoMinute) => api.addPlenoMinute(id, body), ['pleno'], {
    failed: 'Gagal mencatat risalah',
  })
  return (
    <>
      {canWrite && (
        <div className="grid gap-2 sm:grid-cols-2">
          {minuteFields.map(({ key, label }) => (
            <AppInput
              key={key}
              label={label}
              value={typed[key]}
              onChange={({ target }) => setTyped({ ...typed, [key]: target.value })}
            />
          ))}
          <AppButton
            variant="outline"
            disabled={!typed.topic || !typed.content}
            isLoading={add.isPending}
            onClick={() => add.mutate({ ...typed, rombel_id: rombelId }, { onSuccess: clear })}
          >
            Catat Risalah
          </AppButton>
        </div>
      )}
      {read.data ? (
        <Table
          data={read.data}
          columns={minuteFields.map((field) => ({ ...field, className: 'py-2 whitespace-normal' }))}
          emptyMessage="Belum ada risalah."
          card={({ topic, speaker_name, content, action_item }) => (
            <>
              <b className="font-semibold">{topic}</b>
              <p className="text-sm text-muted">{speaker_name}</p>
              <p>{content}</p>
              {action_item && <p className="text-sm">Tindak Lanjut: {action_item}</p>}
            </>
          )}
        />
      ) : (
        <Reading query={read} name="Risalah" />
      )}
    </>
  )
}

export function Summary({ rombels }: { rombels: PlenoRombel[] }) {
  const { classes, read } = useMappedClasses()
  // Until the last grade is read, 12 stands in for it.
  const { data: lastGrade = 12 } = useGraduatingGrade()
  if (!classes) return <Reading query={read} name="Kelas" />
  // A past meeting may have had classes that are closed by now.
  const graduates = ({ Kelas }: PlenoRombel) =>
    classes.find((one) => one.nama_kelas === Kelas?.nama_kelas)?.graduates ??
    Number(Kelas?.tingkat) >= Math.min(lastGrade, 12)
  // A class still in the list goes by its own graduates flag, even when that is false. Otherwise
  // its grade decides, against the last grade but at most 12: with a last grade of 9, a class of
  // grade 9 graduates, and with 13 a class of grade 12 does. A class without a grade does not
  // graduate and counts as 10, so it reads "Promosi ke Tingkat 11".
  const outcomeOf = (one: PlenoRombel) =>
    graduates(one) ? 'Kelulusan (Alumni)' : `Promosi ke Tingkat ${Number(one.Kelas?.tingkat ?? 10) + 1}`
  // The keys that begin with an underscore are not fields of the class; those columns ignore the
  // value and build their text from the whole row.
  return (
    <Table<PlenoRombel>
      data={rombels}
      columns={[
        {
          key: 'Kelas',
          label: 'Rombel',
          render: (kelas) => `${kelas?.nama_kelas} • Tingkat ${kelas?.tingkat ?? 10}`,
        },
        { key: 'wali_kelas', label: 'Wali Kelas', render: (_, one) => teacherOf(one) },
        { key: 'total_students', label: 'Jumlah', render: (count) => `${count} Siswa` },
        {
          key: '_zones',
          label: 'Triase',
          render: (_, one) =>
            Object.values(zones)
              .map(({ mark, count, word }) => `${mark} ${one[count] ?? 0} ${word}`)
              .join(' '),
        },
        { key: '_outcome', label: 'Hasil', render: (_, one) => outcomeOf(one) },
      ]}
      card={(one) => (
        <>
          <b className="font-semibold">{one.Kelas?.nama_kelas}</b> {marksOf(one)}
          <p className="truncate text-sm text-muted">
            {teacherOf(one)} • {one.total_students} Siswa • {outcomeOf(one)}
          </p>
        </>
      )}
    />
  )
}
