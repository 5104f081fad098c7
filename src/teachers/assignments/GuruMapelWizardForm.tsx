/*
 * Lets somebody tick the teachers of one subject at a time, for the whole school, one major or one
 * class, and saves the difference in one go. Ticks are stored only as deviations from the saved
 * assignments, and what is to be added or removed is derived from both at each render. They belong
 * to one subject and scope, so changing either, or closing, goes through one function that first
 * asks about unsaved ticks. The two lists of subjects and teachers hold no choice of their own:
 * they get the state and report clicks back.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { ArrowLeft, ListChecks } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { mapelQueries } from '@/academic/subjects/queries'
import { mapelNames, type Mapel } from '@/academic/subjects/rules'
import { errorText } from '@/core/request'
import { JurusanSelect, KelasSelect } from '@/pickers/selects'
import { guruQueries } from '@/teachers/queries'
import { isAtWork } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { ScopeButtons, type ScopeKind } from './GuruMapelAssignmentSection'
import { scopeOf, targetOf, type GuruMapel, type Scope } from './rules'
import { Choice, Choices, PeekDialog, type Peek } from './WizardChoices'
import { useSavePlotting } from './writes'

/**
 * The whole query is passed rather than its rows, so that loading and failure can be shown in the
 * dialog.
 */
type Props = {
  /** Those of the period at work. */
  assignments: UseQueryResult<GuruMapel[]>
  onClose: () => void
}

/** A dialog of its own: ticks the teachers of one subject after the other. */
export default function GuruMapelWizardForm({ assignments, onClose }: Props) {
  const subjects = useQuery(mapelQueries.whole())
  // On a phone, undefined also means that the list of subjects is shown; choosing one hides it.
  const [mapel, setMapel] = useState<Mapel>()
  const [kind, setKind] = useState<ScopeKind>('GLOBAL')
  // The id of the major or class, empty while none is chosen and for the whole school.
  const [target, setTarget] = useState('')
  /** What was ticked and unticked, by teacher. */
  const [ticks, setTicks] = useState<Record<string, boolean>>({})
  const [peek, showPeek] = useState<Peek>()
  const confirm = useConfirm()
  const save = useSavePlotting()

  // Joins kind and id into one value, so the major AKL gives JURUSAN:AKL. It is undefined until a
  // target is chosen, and then no teachers are shown and nothing can be saved.
  const scope = kind === 'GLOBAL' ? kind : target ? (`${kind}:${target}` as Scope) : undefined
  const rows = assignments.data ?? []
  // The saved assignments in exactly this subject and scope. A teacher who has the subject in one
  // class is not among them while the whole school is chosen.
  const held = rows.filter((row) => row.mapel_id === mapel?.id && scopeOf(row) === scope)
  const narrower = rows.filter((row) => row.mapel_id === mapel?.id && scopeOf(row) !== 'GLOBAL')
  const isHeld = (guru_id: string) => held.some((row) => row.guru_id === guru_id)
  // Only an explicit false counts; a teacher without an entry in the ticks is left as saved.
  const removed = held.filter(({ guru_id }) => ticks[guru_id] === false)
  // With A and B saved and ticks of A false, B true, C true and D false, A is removed and C is
  // added. B and D were clicked back to where they began and count for nothing.
  const added = Object.keys(ticks).filter((guru_id) => ticks[guru_id] && !isHeld(guru_id))
  const hasChanges = removed.length + added.length > 0
  // Reports unsaved ticks, and a save under way, beyond this dialog.
  useUnsaved(hasChanges, save.isPending)

  /** Ticks are meant for one subject and scope. */
  async function move(go: () => void) {
    // If the user wants to go on filling in, nothing at all changes: subject, scope and ticks
    // stay.
    if (hasChanges && !(await confirm(discard))) return
    // Ticks left over would be read against the next subject or scope and become additions there.
    // The reset takes away an error that belonged to the former one.
    setTicks({})
    save.reset()
    go()
  }
  function submit() {
    // A missing scope ends here too, so below this line there is a subject, a scope and something
    // to save.
    if (!mapel || !scope || !hasChanges) return void toast('Tidak ada perubahan penugasan untuk disimpan')
    // Removals are passed as saved rows, additions as new records with the scope turned back into
    // class and major. The ticks are dropped only on success. After a failure they stay for
    // another try, and a removal that did go through drops out by itself once the list is read
    // anew, since that teacher is no longer held.
    save.mutate(
      { removed, added: added.map((guru_id) => ({ guru_id, mapel_id: mapel.id, ...targetOf(scope) })) },
      { onSuccess: () => setTicks({}) },
    )
  }

  // The first query without data decides what is shown instead of the lists. Both have data past
  // this point, on which the assertions on subjects.data rest. A later failed reading does not
  // hide data that is already there.
  const unread = [subjects, assignments].find(({ data }) => !data)
  return (
    <Modal
      title="Plotting per Mata Pelajaran"
      size="6xl"
      disableClose={save.isPending}
      onClose={() => void move(onClose)}
    >
      {save.error && (
        <AppAlert variant="destructive" className="mb-3">
          {errorText(save.error, 'Gagal menyimpan perubahan penugasan.')}
        </AppAlert>
      )}
      {unread ? (
        <Reading query={unread} name="Penugasan" />
      ) : (
        <div className="grid gap-5 lg:grid-cols-[2fr_3fr]">
          <Subjects
            subjects={subjects.data!}
            rows={rows}
            chosen={mapel}
            onChoose={(one) => void move(() => setMapel(one))}
            onPeek={showPeek}
          />
          {mapel ? (
            <div className="grid min-w-0 content-start gap-3">
              <div className="flex items-center gap-2">
                <AppButton
                  variant="ghost"
                  size="icon"
                  className="lg:hidden"
                  aria-label="Pilih mata pelajaran lain"
                  onClick={() => void move(() => setMapel(undefined))}
                >
                  <ArrowLeft aria-hidden />
                </AppButton>
                <h3 className="text-lg font-semibold">{mapelNames(subjects.data!)(mapel)}</h3>
              </div>
              <ScopeButtons
                value={kind}
                onChange={(next) =>
                  void move(() => {
                    // The target has to go with the kind, as the id of a major means nothing among
                    // classes. Until a new one is picked the scope is undefined.
                    setKind(next)
                    setTarget('')
                  })
                }
              />
              {kind === 'JURUSAN' && (
                <JurusanSelect
                  placeholder="-- Pilih Target Jurusan --"
                  value={target}
                  onValueChange={(id) => void move(() => setTarget(id))}
                />
              )}
              {kind === 'KELAS' && (
                <KelasSelect
                  placeholder="-- Pilih Target Rombel / Kelas --"
                  value={target}
                  onValueChange={(id) => void move(() => setTarget(id))}
                />
              )}
              {/* They are not ticked here, and would be assigned twice. */}
              {kind === 'GLOBAL' && narrower.length > 0 && (
                <AppAlert variant="info" size="sm">
                  {new Set(narrower.map(({ guru_id }) => guru_id)).size} guru sudah mengajar mapel ini di kelas atau
                  jurusan tertentu. Centang di sini hanya untuk guru yang mengajar semua kelas.
                </AppAlert>
              )}
              {scope && (
                <Teachers
                  rows={rows}
                  isTicked={(id) => ticks[id] ?? isHeld(id)}
                  isDisabled={save.isPending}
                  onTick={(id, isTicked) => setTicks((now) => ({ ...now, [id]: isTicked }))}
                  onPeek={showPeek}
                />
              )}
            </div>
          ) : (
            <div className="max-lg:hidden">
              <Notice icon={ListChecks} title="Pilih mata pelajaran" text="Lalu centang guru yang mengajarnya." />
            </div>
          )}
        </div>
      )}
      <ModalFooter>
        {hasChanges && (
          <p role="status" className="mr-auto self-center text-sm text-muted max-sm:basis-full!">
            {added.length} guru ditambah, {removed.length} dihapus
          </p>
        )}
        <AppButton variant="outline" disabled={save.isPending} onClick={() => void move(onClose)}>
          Tutup
        </AppButton>
        <AppButton isLoading={save.isPending} onClick={submit}>
          Simpan Perubahan
        </AppButton>
      </ModalFooter>
      {peek && <PeekDialog {...peek} onClose={() => showPeek(undefined)} />}
    </Modal>
  )
}

/**
 * Asked before ticks are dropped. The const assertion keeps the style as its literal value instead
 * of a plain string.
 */
const discard = {
  title: 'Buang perubahan?',
  description: 'Centang yang belum disimpan akan hilang.',
  confirmText: 'Buang perubahan',
  cancelText: 'Lanjut mengisi',
  style: 'warning',
} as const

/**
 * The rows are those of all subjects and scopes in the period; each subject picks its own from
 * them.
 */
type SubjectsProps = {
  subjects: Mapel[]
  rows: GuruMapel[]
  chosen?: Mapel
  onChoose: (mapel: Mapel) => void
  onPeek: (peek: Peek) => void
}

/** On phones they give way to the teachers of the chosen one. */
const Subjects = ({ subjects, rows, chosen, onChoose, onPeek }: SubjectsProps) => {
  const nameOf = mapelNames(subjects)
  return (
    <Choices
      name="mata pelajaran"
      className={clsx(chosen && 'max-lg:hidden')}
      items={subjects}
      textOf={({ nama_mapel, kode_mapel }) => `${nama_mapel} ${kode_mapel}`}
    >
      {(mapel) => {
        // Takes in every scope. With three rows, two of them for the same teacher, the count says
        // 2 while the peek lists all three.
        const taught = rows.filter(({ mapel_id }) => mapel_id === mapel.id)
        return (
          <Choice
            key={mapel.id}
            title={nameOf(mapel)}
            count={new Set(taught.map(({ guru_id }) => guru_id)).size}
            unit="Guru"
            isChosen={mapel.id === chosen?.id}
            onChoose={() => onChoose(mapel)}
            onPeek={() =>
              onPeek({ title: `Guru ${mapel.nama_mapel}`, rows: taught, nameOf: ({ Guru }) => Guru?.nama_guru })
            }
          />
        )
      }}
    </Choices>
  )
}

/**
 * Whether somebody is ticked is answered by the dialog, which lays the unsaved ticks over the
 * saved assignments.
 */
type TeachersProps = {
  rows: GuruMapel[]
  isTicked: (id: string) => boolean
  isDisabled: boolean
  onTick: (id: string, isTicked: boolean) => void
  onPeek: (peek: Peek) => void
}

/**
 * Lists the teachers with a tick each. It is drawn only once a scope is chosen, so the teachers
 * are not asked for here before that. Somebody who is no longer at work is listed only while
 * ticked, as such an assignment could not be taken away otherwise.
 */
function Teachers({ rows, isTicked, isDisabled, onTick, onPeek }: TeachersProps) {
  const teachers = useQuery(guruQueries.whole({ jenis_ptk: 'PENDIDIK' }))
  if (!teachers.data) return <Reading query={teachers} name="Daftar guru" />
  return (
    <Choices
      name="guru"
      items={teachers.data.filter((guru) => isAtWork(guru) || isTicked(guru.id))}
      textOf={({ nama_guru, nip }) => `${nama_guru} ${nip}`}
    >
      {({ id, nama_guru, nip }) => {
        // Taken from all subjects, not just the chosen one, so the count shows how much the
        // teacher already has. A subject taught in several classes counts once.
        const taught = rows.filter(({ guru_id }) => guru_id === id)
        return (
          <Choice
            key={id}
            title={nama_guru}
            text={`NIP: ${nip || 'Belum Ada NIP'} | `}
            count={new Set(taught.map(({ mapel_id }) => mapel_id)).size}
            unit="Mapel"
            isTick
            isChosen={isTicked(id)}
            isDisabled={isDisabled}
            onChoose={() => onTick(id, !isTicked(id))}
            onPeek={() =>
              onPeek({ title: `Mapel ${nama_guru}`, rows: taught, nameOf: ({ Mapel }) => Mapel?.nama_mapel })
            }
          />
        )
      }}
    </Choices>
  )
}
