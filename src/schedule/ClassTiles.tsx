/*
 * Lets the user pick classes by grade. The selection belongs to the parent: groups, counts and
 * tick states are worked out anew from `classes` and `value` on each render, and every click goes
 * through `choose`, which reports a whole new list of ids. The only state kept here is which grade
 * is opened, so one at a time shows its classes.
 */
import { useState } from 'react'

import type { Kelas } from '@/academic/classes/rules'
import { naturalCompare } from '@/core/order'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { mergeClassNames } from '@/ui/theme/classNames'

type Offered = Pick<Kelas, 'id' | 'nama_kelas' | 'tingkat'>
/**
 * `value` may hold ids that are not among `classes`; they are not counted, and stay in the list
 * when it changes.
 */
type Props = { classes: Offered[]; value: string[]; onChange: (kelasIds: string[]) => void }

/** One tile a grade, which ticks all of its classes or opens them one by one. */
export function ClassTiles({ classes, value, onChange }: Props) {
  // Holds the grade and not its group, whose counts would be out of date after the next click.
  const [openGrade, setOpenGrade] = useState<number>()
  // A class without a grade counts as 99 and so comes last: 12, 0, 10 become 10, 12, 0.
  const grades = [...new Set(classes.map(({ tingkat }) => tingkat))].sort((a, b) => (a || 99) - (b || 99))
  const groups = grades.map((grade) => {
    // filter makes a new array, so sorting it below leaves the parent's `classes` in their order.
    // As grades are taken from the classes, no group is empty, and hasAll can't come true by 0 of
    // 0.
    const members = classes.filter(({ tingkat }) => tingkat === grade)
    const chosen = members.filter(({ id }) => value.includes(id)).length
    return {
      grade,
      label: grade ? `Tingkat ${grade}` : 'Lainnya',
      members: members.sort((a, b) => naturalCompare(a.nama_kelas, b.nama_kelas)),
      count: `${chosen}/${members.length}`,
      hasSome: chosen > 0,
      hasAll: chosen === members.length,
    }
  })
  // If the opened grade is no longer among the classes, nothing is found and the details
  // disappear.
  const open = groups.find(({ grade }) => grade === openGrade)

  // Takes the given ids out first and then appends them if chosen, so none appears twice. With a
  // and x selected, choosing a and b gives x, a, b; dropping them gives x. A partly ticked grade
  // is completed by a click on its checkbox, and only a full one is cleared.
  function choose(some: Offered[], isChosen: boolean) {
    const ids = some.map(({ id }) => id)
    onChange([...value.filter((id) => !ids.includes(id)), ...(isChosen ? ids : [])])
  }

  return (
    <div className="grid gap-2">
      <div className="grid grid-cols-[repeat(auto-fit,minmax(11.5rem,1fr))] gap-2">
        {groups.map(({ grade, label, members, count, hasSome, hasAll }) => (
          <div
            key={grade}
            className={mergeClassNames(
              'flex items-center gap-2.5 rounded-md border py-2 pr-1 pl-3',
              hasSome ? 'border-work-line bg-work-soft' : 'border-line',
            )}
          >
            <Checkbox
              aria-label={label}
              checked={hasAll || (hasSome && 'indeterminate')}
              onCheckedChange={() => choose(members, !hasAll)}
            />
            <div className="min-w-0 flex-1">
              <p className="font-semibold">{label}</p>
              <p className="text-sm text-muted">{count} kelas</p>
            </div>
            <AppButton
              variant="ghost"
              size="sm"
              title={`Atur rincian kelas ${label}`}
              aria-expanded={grade === openGrade}
              onClick={() => setOpenGrade(grade === openGrade ? undefined : grade)}
            >
              Rinci
            </AppButton>
          </div>
        ))}
      </div>
      {open && (
        <div className="grid gap-2 rounded-md border border-line p-3">
          <div className="flex flex-wrap items-center gap-1">
            <p className="mr-auto text-sm font-semibold">{`Rincian ${open.label} (${open.count})`}</p>
            <AppButton variant="ghost" size="sm" onClick={() => choose(open.members, !open.hasAll)}>
              {open.hasAll ? 'Batal Semua' : 'Pilih Semua'}
            </AppButton>
            <AppButton variant="ghost" size="sm" onClick={() => setOpenGrade(undefined)}>
              Tutup
            </AppButton>
          </div>
          <div className="flex flex-wrap gap-2">
            {open.members.map((kelas) => {
              // A single class takes the same way as a whole grade, as a list of one.
              const isChosen = value.includes(kelas.id)
              return (
                <AppButton
                  key={kelas.id}
                  variant={isChosen ? 'default' : 'outline'}
                  size="sm"
                  aria-pressed={isChosen}
                  onClick={() => choose([kelas], !isChosen)}
                >
                  {kelas.nama_kelas}
                </AppButton>
              )
            })}
          </div>
        </div>
      )}
    </div>
  )
}
