/*
 * Lets the user tick programmes, then majors within them, and sends the whole choice as one
 * request. Only codes are kept as state; the offer, the request and the count are worked out again
 * at each render from those codes, the catalogue and the school's own lists. The school's majors
 * decide what is already present, and its programmes go into the request so that known ones keep
 * the school's details.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { presetQueries } from '@/academic/presets/queries'
import { groupsOf } from '@/core/groups'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import type { CatalogProgram } from './jurusanCatalog'
import { jurusanQueries, programKeahlianQueries } from './queries'
import { isSameMajor, programLabel } from './rules'
import { offeredPrograms, wizardRequest } from './wizard'
import { useCreateFromCatalog } from './writes'

/** A dialog of its own: adds many programmes and majors of the national list at once. */
export default function JurusanWizardForm({ onSuccess, onCancel }: { onSuccess: () => void; onCancel: () => void }) {
  // With `staleTime` 0 a cached list is read again when the dialog opens, because the marks for
  // present majors and the matching of programmes depend on what the school has now.
  const majors = useQuery({ ...jurusanQueries.whole(), staleTime: 0 })
  const schoolPrograms = useQuery({ ...programKeahlianQueries.whole(), staleTime: 0 })
  const presets = useQuery(presetQueries.jurusan())
  const create = useCreateFromCatalog()
  const [programCodes, tickPrograms] = useState<string[]>([])
  // Unticking a programme does not remove its majors from here. They stay out of the request
  // because only ticked programmes are passed on, and they are ticked again when the programme
  // returns.
  const [majorCodes, tickMajors] = useState<string[]>([])
  const [isTooFew, complain] = useState(false)

  // The first school list that has no data at all. It is shown in place of the choices and
  // disables saving. A failed second reading keeps the earlier data, so it does not count.
  const unread = [majors, schoolPrograms].find(({ data }) => !data)
  const isPresent = (major: Major) => !!majors.data?.some((one) => isSameMajor(one, major))
  const offered = offeredPrograms(presets.data ?? [])
  // Built before saving is asked for, so that the number on the button, the discard question and
  // the body sent cannot disagree.
  const request = wizardRequest(
    offered.filter(({ kode }) => programCodes.includes(kode)),
    (kode) => majorCodes.includes(kode),
    schoolPrograms.data ?? [],
  )
  const count = request.jurusans.length
  // Only chosen majors count as work to lose; a ticked programme without any does not.
  const guard = useDiscardGuard(count > 0, create.isPending)
  // `complain` is called on each attempt, so a good one also clears an earlier complaint.
  const save = () => {
    complain(!count)
    if (count) create.mutate(request, { onSuccess })
  }
  // A server error comes before the complaint about an empty choice. The test of `count` makes
  // that complaint vanish as soon as a major is ticked, without another save.
  const problem = create.error
    ? errorText(create.error, 'Gagal menyimpan data massal.')
    : isTooFew && !count && 'Pilih setidaknya satu Konsentrasi Keahlian (Jurusan) untuk disimpan.'
  return (
    <Modal title="Tambah Massal (Presets)" size="3xl" disableClose={create.isPending} onClose={() => guard(onCancel)}>
      {unread ? (
        <Reading query={unread} name="Jurusan sekolah" />
      ) : (
        <>
          <p className="mb-4 text-base text-muted">Centang program keahlian, lalu konsentrasi yang dibuka sekolah.</p>
          {fieldsOf(offered).map(([bidang, programs]) => (
            <section key={bidang} className="mb-5">
              <h3 className="border-b pb-2 text-xs font-bold tracking-wide text-muted uppercase">{bidang}</h3>
              {programs.map((program) => (
                <Program
                  key={program.kode}
                  program={program}
                  isTicked={programCodes.includes(program.kode)}
                  onTick={(isOn) => tickPrograms(ticked(programCodes, [program.kode], isOn))}
                  majorCodes={majorCodes}
                  onTickMajors={(codes, isOn) => tickMajors(ticked(majorCodes, codes, isOn))}
                  isPresent={isPresent}
                />
              ))}
            </section>
          ))}
        </>
      )}
      <ModalFooter>
        {problem && (
          <AppAlert variant="destructive" className="min-w-full">
            {problem}
          </AppAlert>
        )}
        <AppButton variant="outline" disabled={create.isPending} onClick={() => guard(onCancel)}>
          Batal
        </AppButton>
        <AppButton disabled={!!unread} isLoading={create.isPending} onClick={save}>
          Simpan {count || ''} Jurusan
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

type Major = CatalogProgram['jurusans'][number]

/**
 * The given codes are taken out first and then appended, so none occurs twice. From TAB, BD with
 * the codes TAB, TOTR, ticking gives BD, TAB, TOTR and unticking gives BD.
 */
const ticked = (before: string[], codes: string[], isOn: boolean) => {
  const others = before.filter((code) => !codes.includes(code))
  return isOn ? [...others, ...codes] : others
}

const fieldsOf = (programs: CatalogProgram[]) => groupsOf(programs, (program) => program.bidang_keahlian)

type ProgramProps = {
  program: CatalogProgram
  isTicked: boolean
  onTick: (isOn: boolean) => void
  /**
   * The ticked majors of all programmes, not just of this one.
   */
  majorCodes: string[]
  /**
   * Takes several codes in one call. The new list is computed from the codes of the current
   * render, so one call per code within a single click would keep only the last.
   */
  onTickMajors: (codes: string[], isOn: boolean) => void
  /** What the school has already cannot be ticked. */
  isPresent: (major: Major) => boolean
}

function Program({ program, isTicked, onTick, majorCodes, onTickMajors, isPresent }: ProgramProps) {
  // What the button ticks or clears: present majors are left out, so they neither enter the
  // request nor keep `hasAll` from becoming true.
  const codes = program.jurusans.filter((major) => !isPresent(major)).map(({ kode }) => kode)
  // `every` is true for an empty list, but then the button that uses it is not shown. Otherwise
  // its opposite is passed on: all ticked means clear, anything less means tick the rest too.
  const hasAll = codes.every((code) => majorCodes.includes(code))
  return (
    <>
      <div className="flex items-center justify-between gap-2 py-0.5">
        <Checkbox checked={isTicked} onCheckedChange={onTick} label={programLabel(program)} />
        {isTicked && codes.length > 0 && (
          <AppButton variant="ghost" size="sm" onClick={() => onTickMajors(codes, !hasAll)}>
            {hasAll ? 'Kosongkan Semua' : 'Centang Semua'}
          </AppButton>
        )}
      </div>
      {isTicked && (
        <ul className="mb-2 ml-2 grid gap-x-6 border-l pl-5 sm:grid-cols-2">
          {program.jurusans.map((major) => (
            <li key={major.kode} className="flex items-center justify-between gap-2 py-0.5">
              <Checkbox
                checked={isPresent(major) || majorCodes.includes(major.kode)}
                disabled={isPresent(major)}
                onCheckedChange={(isOn) => onTickMajors([major.kode], isOn)}
                label={
                  <>
                    {major.nama}
                    <span className="block text-sm text-muted">
                      Singkatan: {major.singkatan} • {major.kode}
                    </span>
                  </>
                }
              />
              {isPresent(major) && <Badge>SUDAH ADA</Badge>}
            </li>
          ))}
        </ul>
      )}
    </>
  )
}
