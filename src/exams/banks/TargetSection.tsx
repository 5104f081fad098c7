/*
 * Lets a teacher choose whom a script is for: own classes or majors for an individual script,
 * colleagues and their classes for a shared one. Nothing is stored here. The current choice comes
 * in as target, what is known about classes and other banks as facts, and each click sends the
 * changed fields through onChange. The picker at the end keeps two lists in step, the classes and
 * the teachers, and so sends both in one change.
 */
import clsx from 'clsx'

import { findParallelMgmpTeachers } from '@/exams/bank-duties/rules'
import { getBankTingkatNumber, parseTingkatNumber, toRomanTingkat } from '@/exams/exam-kinds/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Chip, toggled } from '@/ui/controls/Chip'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { distinct } from './rules'
import type { BankTarget, TargetFacts } from './useBankTarget'

/**
 * A change holds just the fields that differ; the owner of the target merges them and passes the
 * new target back in.
 */
type Props = { target: BankTarget; facts: TargetFacts; onChange: (changes: Partial<BankTarget>) => void }

/** The classes or majors of a script that a teacher writes alone. */
export function OwnTargets({ target, facts, onChange }: Props) {
  const { ownClasses, own, covered, supplied, taughtMajors, majors, lockedBy } = facts
  // Classes take precedence: the section works with majors only if no own class is known, and the
  // wording follows that.
  const noun = ownClasses.length ? 'kelas' : 'jurusan'
  const majorChips = (codes: string[]) =>
    codes.map((code) => (
      <Chip
        key={code}
        isOn={target.majors.includes(code)}
        onClick={() => onChange({ majors: toggled(target.majors, code) })}
      >
        {code}
      </Chip>
    ))

  // With neither classes nor majors there are two cases. If duties exist and there is a complaint,
  // the teacher is told that this grade is not theirs. Otherwise all majors are offered, so that a
  // target can still be set.
  if (!ownClasses.length && !taughtMajors.length) {
    return facts.hasDuties && facts.complaint ? (
      <AppAlert variant="warning">
        <b className="block">Tidak Ada Jadwal Mengajar di Tingkat {target.tingkat || '-'}</b>
        Anda tidak memiliki rombel binaan di Tingkat {target.tingkat} untuk mata pelajaran ini. Mode Mandiri hanya untuk
        rombel binaan Anda sendiri. Silakan beralih ke <b>Naskah Bersama (Master MGMP)</b> jika ingin membuat naskah
        lintas jurusan se-sekolah.
      </AppAlert>
    ) : (
      <>
        <p className="text-sm font-medium">Pilih jurusan rombel yang Anda ampu di tingkat {target.tingkat || '-'}:</p>
        <div className="flex flex-wrap gap-2">{majorChips(facts.allMajors)}</div>
      </>
    )
  }

  // Compares the objects themselves and not their ids, so covered must hold the very entries of
  // ownClasses; equal copies would not be found.
  const free = ownClasses.filter((one) => !covered.includes(one)).map(({ id }) => id)
  // Of the free classes, those that have no paper yet. "Pilih Semua" takes these, or all the free
  // ones if none is missing. With classes 1, 2 and 3, where 1 is covered and 2 supplied, free is 2
  // and 3 and the button picks 3. If 3 is supplied too, it picks 2 and 3.
  const missing = free.filter((id) => !supplied.includes(id))
  const kelasIds = missing.length ? missing : free
  // The order of the cases matters. The lock comes first, as it overrides any choice; then the
  // classes that are chosen, then the request to choose a class. Majors are described only for a
  // teacher without own classes, since the check on ownClasses returns before them.
  function note() {
    if (lockedBy) {
      return `Seluruh rombel binaan Anda pada Tingkat ${target.tingkat} telah di-cover oleh naskah master rekan MGMP (${lockedBy}). Pemilihan ${noun} dinonaktifkan.`
    }
    if (own.length) {
      return (
        <>
          Naskah mandiri ini mencakup {own.length} kelas: <b>{own.map(({ name }) => name).join(', ')}</b>
          {majors.length > 0 && ` (${majors.join(', ')})`}.
        </>
      )
    }
    if (ownClasses.length) return 'Pilih minimal 1 kelas binaan Anda di atas agar sasaran ujian tercatat spesifik.'
    if (majors.length)
      return (
        <>
          Naskah mandiri ini mencakup jurusan: <b>{majors.join(', ')}</b>.
        </>
      )
    return 'Pilih minimal 1 jurusan binaan Anda di atas agar sasaran kelas tercatat spesifik.'
  }
  // "Pilih Semua" and "Reset" need more than one item of the kind shown: one class with three
  // majors counts as 1 and hides them. A class that is not free is disabled unless it is already
  // chosen, so that it can still be taken out of the target.
  return (
    <>
      <div className="flex flex-wrap items-center">
        <p className="mr-auto text-sm font-medium">
          {ownClasses.length
            ? 'Pilih Kelas Rombel Binaan Anda (Eksplisit):'
            : 'Pilih Jurusan Rombel Binaan Anda (Bisa Multi-Pilih / Rumpun):'}
        </p>
        {!lockedBy && (ownClasses.length || taughtMajors.length) > 1 && (
          <>
            <AppButton variant="ghost" size="sm" onClick={() => onChange({ kelasIds, majors: taughtMajors })}>
              Pilih Semua
            </AppButton>
            <AppButton variant="ghost" size="sm" onClick={() => onChange({ kelasIds: [], majors: [] })}>
              Reset
            </AppButton>
          </>
        )}
      </div>
      <div className="flex flex-wrap gap-2">
        {ownClasses.map(({ id, name }) => (
          <Chip
            key={id}
            isOn={target.kelasIds.includes(id)}
            disabled={!free.includes(id) && !target.kelasIds.includes(id)}
            onClick={() => onChange({ kelasIds: toggled(target.kelasIds, id) })}
          >
            {name}
          </Chip>
        ))}
        {!ownClasses.length && majorChips(taughtMajors)}
      </div>
      <p className="text-sm text-muted">{note()}</p>
    </>
  )
}

/** The colleagues, and their classes, that a shared script is for as well. */
export function SharedTargets(props: Props) {
  // The summary counts classes where colleagues' classes are known, for example "3 kelas rekan (2
  // guru)". Teachers can also be ticked without any class, and then just their number is given.
  // With no teacher ticked, it says that the script covers the own classes alone.
  const { taughtMajors, colleagueClasses } = props.facts
  const count = props.target.teacherIds.length
  return (
    <>
      <p className="flex flex-wrap justify-between gap-x-4 text-sm font-medium">
        Cakupan Kelas & Rekan Guru Paralel (Eksplisit):
        {taughtMajors.length > 0 && <span className="text-muted">Kelas Anda: {taughtMajors.join(', ')}</span>}
      </p>
      <CbtParallelTeacherPicker {...props} />
      <p className="text-sm text-muted">
        {count ? (
          <>
            Naskah bersama ini mencakup kelas binaan Anda +{' '}
            <b>
              {colleagueClasses.length
                ? `${colleagueClasses.length} kelas rekan (${count} guru)`
                : `${count} rekan guru terpilih`}
            </b>
            . Kelas yang dicentang otomatis ter-cover.
          </>
        ) : (
          'Belum ada rekan guru yang dicentang — naskah ini hanya meng-cover kelas binaan Anda sendiri, dan rekan lain tetap bebas membuat soal sendiri.'
        )}
      </p>
    </>
  )
}

/**
 * Shows a row for each parallel teacher of the subject and grade, with a checkbox for the teacher
 * and a chip per class. Whether a row is on is worked out from the target on each render, so the
 * checkbox and chips cannot drift apart.
 */
function CbtParallelTeacherPicker({ target, facts, onChange }: Props) {
  const { kelasIds, teacherIds } = target
  const teachers = findParallelMgmpTeachers({
    mapelId: target.mapel_id,
    tingkatNum: parseTingkatNumber(target.tingkat),
    currentGuruId: target.guru_id,
    guruMapelList: facts.rows,
  })
  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 text-sm">Pilih Rekan Guru Paralel & Kelas yang Mereka Ajar:</legend>
      {!teachers.length && <p className="text-sm text-muted">Tidak ada rekan guru paralel di tingkat ini.</p>}
      {teachers.map(({ id, name, tingkatNum, kelasNames }) => {
        const classes = facts.classesOf(id)
        const all = classes.map((one) => one.id)
        const chosen = all.filter((one) => kelasIds.includes(one))
        // One chosen class is enough to count the teacher as chosen. The teacher list is needed as
        // well, for colleagues of whom no classes are known.
        const isChosen = chosen.length > 0 || teacherIds.includes(id)
        // Replaces this teacher's classes and leaves those of others alone. If a, b and c are
        // chosen and this teacher has b and c, choosing c alone gives a and c, with the teacher
        // listed once. An empty choice drops the teacher too, unless isOn says otherwise.
        const choose = (ids: string[], isOn = ids.length > 0) =>
          onChange({
            kelasIds: [...kelasIds.filter((one) => !all.includes(one)), ...ids],
            teacherIds: isOn ? distinct([...teacherIds, id]) : teacherIds.filter((other) => other !== id),
          })
        // Warns of a colleague who already has an individual bank for this grade. It is a badge
        // only: the row can still be ticked.
        const hasOwn = facts.rivals.some(
          (bank) => bank.guru_id === id && !bank.is_shared && getBankTingkatNumber(bank) === tingkatNum,
        )
        // The checkbox has three states: 1 of 3 classes shows as indeterminate, 3 of 3 as ticked,
        // none as off. A chosen teacher without classes compares 0 with 0 and shows as ticked. The
        // checkbox passes isOn explicitly for such a teacher, because the empty class list alone
        // would mean "off".
        return (
          <div key={id} className={clsx('border-t px-2 pb-2', isChosen && 'bg-pick-soft')}>
            <div className="flex flex-wrap items-center gap-x-2">
              <Checkbox
                label={name}
                checked={isChosen && (chosen.length === all.length || 'indeterminate')}
                onChange={(isOn) => choose(isOn ? all : [], isOn)}
              />
              {all.length > 0 && (
                <span className="text-sm text-muted">
                  {chosen.length}/{all.length} kelas
                </span>
              )}
              {hasOwn && (
                <Badge variant="warning" title="Rekan ini sudah memiliki Bank Soal Mandiri sendiri">
                  Sudah Ada Mandiri
                </Badge>
              )}
              <Badge>Tingkat {toRomanTingkat(tingkatNum)}</Badge>
            </div>
            <div className="flex flex-wrap gap-2 text-sm text-muted">
              {classes.map((one) => (
                <Chip key={one.id} isOn={chosen.includes(one.id)} onClick={() => choose(toggled(chosen, one.id))}>
                  {one.name}
                </Chip>
              ))}
              {!all.length && (kelasNames.length ? `Mengajar: ${kelasNames.join(', ')}` : 'Guru Pengampu Paralel')}
            </div>
          </div>
        )
      })}
    </fieldset>
  )
}
