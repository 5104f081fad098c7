/*
 * Lets the user enter how many new classes each major gets in each grade, previews their names and
 * creates them in one run. The counts are the one source: they are spread into a row per grade and
 * group, `planClasses` turns those and the existing names into a plan, and the plan feeds the
 * preview, the button and the mutation. Each class made is taken off the counts again, so the plan
 * shrinks while the run goes on. The progress display therefore reads the plan handed to the
 * mutation, which stays the same length.
 */
import { useQuery } from '@tanstack/react-query'
import { Briefcase } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { jurusanQueries } from '@/academic/majors/queries'
import { romanGrade } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Progress } from '@/ui/feedback/Progress'

import { kelasQueries } from './queries'
import { planClasses, type PlannedKelas } from './rules'
import { useCreateClasses } from './writes'

/** A dialog of its own: how many classes each major gets in each grade, and the names that follow from it. */
export default function KelasBulkForm({ onClose }: { onClose: () => void }) {
  const { tingkatList, hasMajors, isJenjangSmk } = useJenjang()
  const classes = useQuery(kelasQueries.whole())
  // Stays idle in a school without majors; `unread` below leaves this query out in that case, or
  // the dialog would wait for data that is not coming.
  const majors = useQuery({ ...jurusanQueries.whole({ limit: 100 }), enabled: hasMajors })
  const [counts, setCounts] = useState<Counts>({})
  const [done, setDone] = useState(0)
  // Both updates use the functional form, because several classes may be reported before the next
  // render. The fallback of 1 makes a missing cell end at 0 instead of NaN.
  const create = useCreateClasses((kelas) => {
    // What is left can be tried again after a refusal.
    setCounts((before) => ({ ...before, [cellOf(kelas)]: (before[cellOf(kelas)] ?? 1) - 1 }))
    setDone((count) => count + 1)
  })

  // Code falls back with `||`, so an empty short name is passed over as well as a missing one. The
  // group with the empty id stands for classes without a major; an SMK does not get it, so there
  // the list is empty until a major exists.
  const groups = [
    ...(majors.data ?? []).map(({ id, nama, singkatan, kode }) => ({ id, nama, code: singkatan || kode || nama })),
    ...(isJenjangSmk ? [] : [{ id: '', nama: hasMajors ? 'Tanpa jurusan' : 'Rombel', code: '' }]),
  ]
  const wanted = tingkatList.flatMap((tingkat) =>
    groups.map(({ id, code }) => {
      const kelas = { jurusan_id: id, tingkat }
      return { ...kelas, code, count: counts[cellOf(kelas)] ?? 0 }
    }),
  )
  const names = classes.data?.map(({ nama_kelas }) => nama_kelas) ?? []
  const plan = planClasses(wanted, names)
  const guard = useDiscardGuard(plan.length > 0, create.isPending)

  function run() {
    // A second run has a new, shorter plan and must count from zero. With 5 planned and 2 made
    // before a refusal, the next run starts at 0 / 3, not at 2 / 3.
    setDone(0)
    create.mutate(plan, { onSuccess: onClose })
  }
  // Picks the first query that has no data yet. The sheet waits for both, so no count can be
  // entered before the existing names are known.
  const unread = [classes, ...(hasMajors ? [majors] : [])].find(({ data }) => !data)
  return (
    <Modal title="Buat Kelas Massal" size="2xl" disableClose={create.isPending} onClose={() => guard(onClose)}>
      {unread ? (
        <Reading query={unread} name="Data sekolah" />
      ) : !groups.length ? (
        <Notice icon={Briefcase} title="Belum ada jurusan" text="Kelas SMK dikelompokkan menurut jurusannya.">
          <Link to="/academic/jurusan" className="font-semibold underline">
            Buat jurusan lebih dahulu
          </Link>
        </Notice>
      ) : create.isPending ? (
        <Running plan={create.variables} done={done} />
      ) : (
        <>
          <p className="text-base text-muted">
            Isi jumlah rombel baru. Penomoran melanjutkan kelas yang sudah ada, termasuk yang nonaktif.
          </p>
          <CountSheet groups={groups} tingkatList={tingkatList} counts={counts} onChange={setCounts} />
        </>
      )}
      <ModalFooter>
        {plan.length > 0 && !create.isPending && (
          <p role="status" className="max-h-15 basis-full! overflow-y-auto text-sm text-muted">
            Kelas baru: <span className="text-ink">{plan.map(({ nama_kelas }) => nama_kelas).join(', ')}</span>
          </p>
        )}
        <AppButton variant="outline" disabled={create.isPending} onClick={() => guard(onClose)}>
          Batal
        </AppButton>
        <AppButton disabled={!plan.length} isLoading={create.isPending} onClick={run}>
          Buat {(create.isPending ? create.variables : plan).length || ''} Kelas
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/** New classes by major and grade. */
type Counts = Record<string, number>

/**
 * The key of one cell: major "a" in grade 10 gives "a/10", and a class without a major in grade 7
 * gives "/7".
 */
const cellOf = ({ jurusan_id, tingkat }: Pick<PlannedKelas, 'jurusan_id' | 'tingkat'>) => `${jurusan_id}/${tingkat}`

type SheetProps = {
  groups: { id: string; nama: string; code: string }[]
  tingkatList: number[]
  counts: Counts
  onChange: (counts: Counts) => void
}

function CountSheet({ groups, tingkatList, counts, onChange }: SheetProps) {
  // Writes one count into several cells with a single `onChange`. A call for each cell would start
  // from the same `counts` each time, and the last would undo the others.
  const set = (ids: string[], tingkat: number, count: number) => {
    const changed = ids.map((jurusan_id) => [cellOf({ jurusan_id, tingkat }), count] as const)
    onChange({ ...counts, ...Object.fromEntries(changed) })
  }
  const all = groups.map(({ id }) => id)
  return (
    <div className="mt-3 overflow-x-auto">
      <table className="w-full text-base">
        <thead className="text-sm text-muted">
          <tr>
            <th className="text-left font-medium">{groups.length > 1 && 'Jurusan'}</th>
            {tingkatList.map((tingkat) => (
              <th key={tingkat} className="w-16 pb-1 font-medium">
                {romanGrade(tingkat)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {groups.length > 1 && (
            <tr className="bg-sunken">
              <th className="rounded-l-md px-2 text-left font-semibold">Semua</th>
              {tingkatList.map((tingkat) => {
                // The row for all majors shows a number only if they agree: 3 and 3 give 3, while
                // 3 and 2 give 0, which the cell shows as blank. Typing here overwrites that
                // grade's count in every group.
                const [first = 0, ...others] = all.map((jurusan_id) => counts[cellOf({ jurusan_id, tingkat })] ?? 0)
                return (
                  <CountCell
                    key={tingkat}
                    label={`Semua jurusan tingkat ${romanGrade(tingkat)}`}
                    value={others.every((count) => count === first) ? first : 0}
                    onChange={(count) => set(all, tingkat, count)}
                  />
                )
              })}
            </tr>
          )}
          {groups.map(({ id, nama, code }) => (
            <tr key={id}>
              <th className="px-2 text-left font-normal" title={nama}>
                <span className="font-medium">{code}</span>{' '}
                <span className={code && 'text-sm text-muted max-sm:hidden'}>{nama}</span>
              </th>
              {tingkatList.map((tingkat) => (
                <CountCell
                  key={tingkat}
                  label={`${nama} tingkat ${romanGrade(tingkat)}`}
                  value={counts[cellOf({ jurusan_id: id, tingkat })] ?? 0}
                  onChange={(count) => set([id], tingkat, count)}
                />
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

type CellProps = { label: string; value: number; onChange: (count: number) => void }

/**
 * Drops whatever is not a digit and caps the number at `most`: "25" becomes 20, "-3" becomes 3,
 * and an emptied field becomes 0. Zero is shown as an empty field, so that the placeholder appears
 * and typing does not begin behind a 0.
 */
const CountCell = ({ label, value, onChange }: CellProps) => (
  <td className="p-1">
    <AppInput
      aria-label={label}
      inputMode="numeric"
      maxLength={2}
      placeholder="0"
      className="px-1 text-center"
      value={value || ''}
      onChange={({ target }) => onChange(Math.min(most, Number(target.value.replace(/\D/g, ''))))}
    />
  </td>
)

/** More parallel classes of one major are a slip of the finger. */
const most = 20

/**
 * Takes `plan[done]` as the class in progress, which relies on classes being reported in plan
 * order. With 3 of 4 made the bar stands at 75; at 4 there is no next entry, so the text changes
 * to reloading. The plan is not empty here, since the button that starts a run is disabled without
 * one.
 */
const Running = ({ plan, done }: { plan: PlannedKelas[]; done: number }) => (
  <div role="status" className="grid gap-2 py-6 text-base">
    <div className="flex justify-between gap-3">
      <span>{plan[done] ? `Membuat kelas ${plan[done].nama_kelas}...` : 'Memuat ulang daftar kelas...'}</span>
      <span className="font-semibold">
        {done} / {plan.length}
      </span>
    </div>
    <Progress value={(done / plan.length) * 100} aria-label="Kelas yang sudah dibuat" />
  </div>
)
