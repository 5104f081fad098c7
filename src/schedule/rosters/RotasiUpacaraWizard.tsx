/*
 * Walks through three groups of candidates and a final preview, then asks the server to build a
 * ceremony rotation from those chosen. Candidates come from a server query completed with the
 * school's homeroom and teacher lists. What the user ticks is kept as ids for each group, and
 * everything else is derived on each render: the ticked candidates, then the order of turns, then
 * the preview and the request. Steps can be visited in any order through the tabs, as no step
 * depends on having finished another.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { Square, SquareCheck, Users } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { useWaliKelasOptions } from '@/dashboards/homeroom/queries'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Switch } from '@/ui/controls/Switch'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import {
  completeCandidates,
  turnsOf,
  type Candidate,
  type CandidateGroup,
  type PembinaUpacaraCandidateGroups,
} from './ceremonies'
import { pembinaUpacaraQueries } from './queries'
import type { CeremonyRoster } from './writes'

type Props = {
  period: { tahun_pelajaran_id: string; semester_id: string }
  /**
   * The page's own mutation, passed in so that its pending state drives the submit button and the
   * guard here.
   */
  generate: CeremonyRoster['autoGenerateMutation']
  onClose: () => void
}

/**
 * The array order is the order of the steps. The first three ids double as the keys of the
 * candidate groups, so a step's id can index candidates, ticked and isOn directly. The preview has
 * to stay last, since it replaces the Next button and so keeps the index within the array.
 */
const ROTASI_WIZARD_STEPS = [
  { id: 'waka', label: 'Pimpinan & Struktural' },
  { id: 'waliKelas', label: 'Para Wali Kelas' },
  { id: 'guruBiasa', label: 'Guru Mapel' },
  { id: 'simulasi', label: 'Simulasi & Selesai' },
] as const

/**
 * Keeps the order of its input, which matters when the turns are sent.
 */
const idsOf = (candidates: Candidate[]) => candidates.map(({ guru_id }) => guru_id)

/** Chooses who takes turns, group by group; the server gives them the semester's Mondays. */
export default function RotasiUpacaraWizard({ generate, onClose, ...page }: Props) {
  // Where the next semester begins meanwhile, this stays with the one that it was opened in.
  const [period] = useState(page.period)
  // If this query fails, a warning is shown and the wizard goes on with the school's own lists.
  const sent = useQuery(pembinaUpacaraQueries.candidates(period.tahun_pelajaran_id, period.semester_id))
  const homerooms = useWaliKelasOptions()
  const teachers = useGuruOptions()
  const [at, goTo] = useState(0)
  // A missing group means that nobody has touched it, so its default applies; an empty array means
  // that it was cleared on purpose. Replacing one by the other would tick everybody again or lose
  // the default.
  const [ticks, setTicks] = useState<{ [Group in CandidateGroup]?: string[] }>({})
  // Kept apart from the ticks, so switching a group off and on again brings back the same
  // selection.
  const [isOn, setOn] = useState({ waka: true, waliKelas: true, guruBiasa: true })
  const [overwrite, setOverwrite] = useState(false)
  // Counts as having something to lose once any group has an entry in ticks, even an empty one. It
  // guards both closing the modal and the cancel button of the first step.
  const guard = useDiscardGuard(Object.keys(ticks).length > 0, generate.isPending)

  // Rebuilt on each render and may grow as the three sources arrive. That is why ticks hold ids
  // rather than candidate objects, which would go stale.
  const candidates = completeCandidates(sent.data, homerooms.rawList, teachers.rawList)
  // Leaders and homeroom teachers take part unless they are unticked, the others only if they are ticked.
  const ticksIn = (group: CandidateGroup) => ticks[group] ?? (group === 'guruBiasa' ? [] : idsOf(candidates[group]))
  // Filters the candidates instead of mapping the ids, so the result follows the order of the
  // list, not the order of ticking, and an id that is no longer a candidate drops out. A group
  // that is switched off gives an empty list.
  const tickedIn = (group: CandidateGroup) =>
    candidates[group].filter(({ guru_id }) => isOn[group] && ticksIn(group).includes(guru_id))
  const ticked = { waka: tickedIn('waka'), waliKelas: tickedIn('waliKelas'), guruBiasa: tickedIn('guruBiasa') }
  // One list serves both the preview and the request, so what is shown is what is sent. The
  // preview uses guru_id as its row key, so a teacher may appear here only once, even if ticked in
  // two groups.
  const turns = turnsOf(ticked)
  // The index stays between 0 and 3, as it is changed only by the tabs and by buttons that stop at
  // both ends; hence the non-null assertion.
  const step = ROTASI_WIZARD_STEPS[at]!
  const group = step.id

  return (
    <Modal
      title="Buat Rotasi Pembina Upacara"
      size="3xl"
      className="h-160"
      contentClassName="flex flex-col"
      onClose={() => guard(onClose)}
    >
      <TabSwitcher
        aria-label="Langkah"
        className="shrink-0"
        options={ROTASI_WIZARD_STEPS}
        activeTab={group}
        onChange={(id) => goTo(ROTASI_WIZARD_STEPS.findIndex((one) => one.id === id))}
      />
      <div className="grid grow content-start gap-2 pt-3">
        {sent.isError && (
          <AppAlert variant="warning" size="sm">
            Daftar calon gagal dimuat. Yang tampil adalah wali kelas dan guru menurut data sekolah.
          </AppAlert>
        )}
        {sent.isFetching || homerooms.isLoading || teachers.isLoading ? (
          <Spinner text="Memuat calon pembina..." />
        ) : group === 'simulasi' ? (
          <Turns turns={turns}>
            <Checkbox
              label="Susun ulang juga jadwal yang masih berstatus Dijadwalkan"
              checked={overwrite}
              onCheckedChange={setOverwrite}
            />
          </Turns>
        ) : (
          <>
            <div className="flex items-center gap-3">
              <Switch
                aria-label={`Sertakan ${step.label}`}
                checked={isOn[group]}
                onCheckedChange={(checked) => setOn({ ...isOn, [group]: checked })}
              />
              <span className="mr-auto">
                Sertakan kelompok ini{' '}
                <span className="text-muted">{`(${ticked[group].length}/${candidates[group].length})`}</span>
              </span>
              <AppButton
                variant="ghost"
                size="sm"
                disabled={!isOn[group]}
                onClick={() => setTicks({ ...ticks, [group]: ticked[group].length ? [] : idsOf(candidates[group]) })}
              >
                {ticked[group].length ? 'Batal Semua' : 'Pilih Semua'}
              </AppButton>
            </div>
            {!candidates[group].length && <Notice icon={Users} title="Tidak ada calon pada kelompok ini" />}
            <ul className="divide-y">
              {candidates[group].map((candidate, index) => {
                // An id may occur more than once in a group, so the row key also carries the
                // index. Ticks go by id, so such rows are ticked and unticked together.
                const { guru_id } = candidate
                // Compares object references, which works because ticked was filtered from this
                // same candidates array in the same render.
                const isTicked = ticked[group].includes(candidate)
                // Starts from ticksIn, not from the raw ticks, so the first click in an untouched
                // group writes its default down. With homeroom teachers A, B and C all ticked by
                // default, unticking B stores [A, C]. Among the other teachers the default is
                // empty, so ticking D stores [D].
                const others = ticksIn(group).filter((id) => id !== guru_id)
                return (
                  <CandidateRow
                    key={`${guru_id}-${index}`}
                    candidate={candidate}
                    isTicked={isTicked}
                    onToggle={
                      isOn[group] && (() => setTicks({ ...ticks, [group]: isTicked ? others : [...others, guru_id] }))
                    }
                  >
                    <Marks candidate={candidate} group={group} ticked={ticked} />
                  </CandidateRow>
                )
              })}
            </ul>
          </>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={at ? () => goTo(at - 1) : () => guard(onClose)}>
          {at ? 'Kembali' : 'Batal'}
        </AppButton>
        {group === 'simulasi' ? (
          <AppButton
            disabled={!turns.length}
            isLoading={generate.isPending}
            onClick={() => generate.mutate({ ...period, guru_ids: idsOf(turns), overwrite }, { onSuccess: onClose })}
          >
            Buat Jadwal
          </AppButton>
        ) : (
          <AppButton onClick={() => goTo(at + 1)}>Lanjut</AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}

/**
 * onToggle is false while the group is switched off, which disables the row.
 */
type RowProps = { candidate: Candidate; isTicked: boolean; onToggle: false | (() => void); children: ReactNode }

/**
 * The whole row is one button acting as a checkbox, so a click on the name or a badge toggles it
 * too. The icon is hidden from screen readers, which get the state from aria-checked.
 */
const CandidateRow = ({ candidate, isTicked, onToggle, children }: RowProps) => (
  <li>
    <button
      type="button"
      role="checkbox"
      aria-checked={isTicked}
      disabled={!onToggle}
      className={clsx('flex min-h-row w-full items-center gap-3 px-1 py-1.5 text-left', !isTicked && 'text-muted')}
      onClick={onToggle || undefined}
    >
      {isTicked ? (
        <SquareCheck className="shrink-0 text-pick" aria-hidden />
      ) : (
        <Square className="shrink-0" aria-hidden />
      )}
      <span className="flex min-w-0 grow flex-wrap items-center gap-1 [&_[title]]:whitespace-normal">
        <span className="mr-auto grid">
          <span className={clsx(isTicked && 'font-semibold')}>{candidate.nama_guru}</span>
          {candidate.nip && <span className="text-sm text-muted">NIP: {candidate.nip}</span>}
        </span>
        {children}
      </span>
    </button>
  </li>
)

type MarksProps = { candidate: Candidate; group: CandidateGroup; ticked: PembinaUpacaraCandidateGroups }

/** What somebody is, and in which earlier step they are ticked already. */
function Marks({ candidate, group, ticked }: MarksProps) {
  // Returns the entry from the earlier group rather than the candidate at hand, because that one
  // is where the badge reads the position or class.
  const among = (earlier: Candidate[]) => earlier.find(({ guru_id }) => guru_id === candidate.guru_id)
  // Looks only backwards: the first step never shows a mark, the second checks the first, and the
  // third checks both. Since ticked is empty for a group that is switched off, its marks disappear
  // as well.
  const asLeader = group !== 'waka' && among(ticked.waka)
  const asHomeroom = group === 'guruBiasa' && among(ticked.waliKelas)
  // Picks the label by the group being shown, not by the person, so one teacher can read as a
  // leader in one step and as a class's homeroom teacher in the next. Without a position or class
  // name there is no badge.
  const role = {
    waka: candidate.jabatan,
    waliKelas: candidate.nama_kelas,
    guruBiasa: candidate.jenis_ptk === 'TENAGA_KEPENDIDIKAN' ? 'Tenaga Kependidikan' : 'Guru Mapel',
  }[group]
  return (
    <>
      {asLeader && (
        <Badge variant="info" title={`Guru ini telah diceklis di langkah Waka/Struktural (${asLeader.jabatan ?? ''})`}>
          Terpilih di Waka {asLeader.jabatan && `(${asLeader.jabatan})`}
        </Badge>
      )}
      {asHomeroom && (
        <Badge variant="info" title={`Guru ini telah diceklis di langkah Wali Kelas (${asHomeroom.nama_kelas})`}>
          Terpilih di Wali Kelas ({asHomeroom.nama_kelas})
        </Badge>
      )}
      {role && <Badge className="whitespace-normal">{role}</Badge>}
    </>
  )
}

/**
 * With nobody chosen, only a notice appears and the children are left out too, so the overwrite
 * option shows up together with a list it can apply to. The numbers follow the order in which the
 * ids are sent. A position takes precedence over a class: somebody with both is listed by position
 * alone.
 */
function Turns({ turns, children }: { turns: Candidate[]; children: ReactNode }) {
  if (!turns.length) return <Notice icon={Users} title="Belum ada guru yang dipilih" text="Pilih minimal satu guru." />
  return (
    <>
      <p>
        <strong>{turns.length} guru</strong> bergiliran pada hari Senin yang masih kosong, mulai besok. Hari libur
        dilewati, dan upacara yang sudah terlaksana tidak diubah. Bila guru lebih banyak daripada hari Senin, urutan
        terakhir tidak mendapat giliran.
      </p>
      {children}
      <ol className="divide-y border-t">
        {turns.map(({ guru_id, nama_guru, jabatan, nama_kelas }, index) => (
          <li key={guru_id} className="flex gap-3 py-1.5">
            <span className="w-6 shrink-0 text-right text-muted">{index + 1}</span>
            <span className="flex grow flex-wrap items-baseline justify-between gap-x-3">
              <span className="font-medium">{nama_guru}</span>
              <span className="text-sm text-muted">{jabatan || (nama_kelas && `Wali Kelas ${nama_kelas}`)}</span>
            </span>
          </li>
        ))}
      </ol>
    </>
  )
}
