/*
 * Lists a semester's lessons as blocks and lets those with the right hand a block to a substitute
 * or take it back. The rows read from the live query are given the current bell times, merged into
 * blocks, filtered in the browser and cut into pages. Assigning goes through the dialog and
 * resetting through a confirmation, but both end in `hand`, which changes all the lessons of a
 * block in one request. The day, the substitute filter and the page share one state, so changing a
 * filter returns to page one in the same update.
 */
import { ArrowLeftRight } from 'lucide-react'
import { useMemo, useState } from 'react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { DAY_OPTIONS, formatPukul, getDayLabel } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { mentions } from '@/core/search'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { jadwalQueries, useLessonHours } from '@/schedule/queries'
import { atPresentBells } from '@/schedule/rules'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { Pagination, useTopOfPage } from '@/ui/data/Pagination'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { closing } from '@/ui/dialog/closing'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Toolbar } from '@/ui/frame/Page'

import { JadwalDelegasiModal } from './JadwalDelegasiModal'
import { mergeDelegasiBlocks, slotRange, teacherName, type DelegasiBlock } from './rules'
import { useSaveDelegasi } from './writes'

/**
 * Divides evenly by one, two and three, so a full page fills whole rows at each width of the card
 * grid.
 */
const PAGE = 24
/**
 * An empty value means no filter by day.
 */
const days = [{ value: '', label: 'Semua hari' }, ...DAY_OPTIONS]
const statuses = [
  { value: false, label: 'Semua status' },
  { value: true, label: 'Hanya inval' },
]

/** The week's lessons, each of which can be handed to a substitute. */
export default function JadwalDelegasiView() {
  const confirm = useConfirm()
  const may = useRights({ manage: 'academic.schedules.manage' }, 'isKurikulum')
  const [{ day, onlyDelegated, page }, setView] = useState({ day: '', onlyDelegated: false, page: 1 })
  const filter = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
    enableKelas: true,
    enableSearch: true,
    // Without going back to page one, the page number reached in the old results would carry over
    // to the new ones.
    onFilterChange: () => setView({ day, onlyDelegated, page: 1 }),
  })
  const { tahunPelajaranId, semesterId, kelasId, searchQuery } = filter.values
  // Asks only by year and semester. The class and the search text are applied below, so changing
  // them needs no new request.
  const query = useLiveQuery({
    ...jadwalQueries.list({ tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }),
    enabled: !!semesterId,
  })
  // Without the right to manage, the staff list is not fetched; the cards then carry no buttons
  // either, so the dialog cannot be opened.
  const staff = useGuruOptions({ jenisPtk: 'ALL', enabled: may.manage })
  const save = useSaveDelegasi()
  // Holds the block together with the choice being edited, and undefined means the dialog is
  // closed. The block's own teacher is left out of the dialog's options, because going back to
  // that teacher is the empty choice.
  const [chosen, choose] = useState<{ block: DelegasiBlock; pelaksanaId: string }>()

  const { data: hours } = useLessonHours()
  // Bell times are applied before merging, so the blocks are built from rows that already carry
  // them.
  const blocks = useMemo(() => mergeDelegasiBlocks(atPresentBells(query.data ?? [], hours)), [query.data, hours])
  // A block must pass all the tests, and an empty filter lets everything through. The search
  // covers the official teacher, the substitute, the subject and the class.
  const shown = blocks.filter(
    (block) =>
      (!day || block.hari === day) &&
      (!kelasId || block.kelas_id === kelasId) &&
      (!onlyDelegated || block.guru_pelaksana_id) &&
      mentions(
        searchQuery,
        teacherName(block),
        block.GuruPelaksana?.nama_guru,
        block.Mapel?.nama_mapel,
        block.Kelas?.nama_kelas,
      ),
  )
  // At least one page, even with nothing to show: 0 blocks give 1 page, and 50 give 3.
  const pages = Math.max(1, Math.ceil(shown.length / PAGE))
  // The list can shrink under the reader, for example when a block is reset under the substitute
  // filter. On page 3 with 40 blocks left there are 2 pages, so page 2 is shown, with blocks 25 to
  // 40, instead of an empty one.
  const current = Math.min(page, pages)
  const top = useTopOfPage(current)

  // An empty choice is sent as null, which takes the substitute away. `closing` gets the choice as
  // it stood when the save began, not as it may be when the answer arrives.
  const hand = ({ schedule_ids }: DelegasiBlock, to: string) =>
    save.mutate({ schedule_ids, guru_pelaksana_id: to || null }, { onSuccess: closing(choose, chosen) })

  async function reset(block: DelegasiBlock) {
    const description = `${block.Mapel?.nama_mapel ?? 'Pelajaran'} di ${block.Kelas?.nama_kelas ?? 'kelas ini'} kembali diajar oleh ${teacherName(block) || 'Guru SK'}.`
    // Nothing is sent unless the question is confirmed; the empty id then goes through the same
    // path as the dialog's empty choice.
    if (await confirm({ title: 'Akhiri delegasi?', description, confirmText: 'Ya, Reset', style: 'warning' }))
      hand(block, '')
  }

  // With a semester but no data, the state of the read is shown. Without a semester nothing is
  // being read, so the notice appears instead and suggests changing the period.
  return (
    <div ref={top} className="card">
      <Toolbar>
        <AcademicFilterBar
          {...filter.toolbarProps}
          searchPlaceholder="Cari guru atau mapel..."
          className="max-lg:basis-full!"
        />
        <Select
          aria-label="Hari"
          className="w-36 max-lg:grow"
          options={days}
          value={day}
          onChange={(next) => setView({ day: next, onlyDelegated, page: 1 })}
        />
        <Select
          aria-label="Status delegasi"
          className="w-36 max-lg:grow"
          options={statuses}
          value={onlyDelegated}
          onChange={(next) => setView({ day, onlyDelegated: next, page: 1 })}
        />
      </Toolbar>
      {semesterId && !query.data ? (
        <Reading query={query} name="Jadwal" />
      ) : shown.length ? (
        <>
          <ul className="-mr-px -mb-px grid grid-cols-1 md:grid-cols-2 xl:grid-cols-3">
            {shown.slice((current - 1) * PAGE, current * PAGE).map((block) => (
              <DelegasiBlockCard
                key={block.id}
                block={block}
                readOnly={!may.manage}
                onAssign={() => choose({ block, pelaksanaId: block.guru_pelaksana_id ?? '' })}
                onReset={() => void reset(block)}
              />
            ))}
          </ul>
          <Pagination
            total={shown.length}
            currentPage={current}
            totalPages={pages}
            onPageChange={(next) => setView({ day, onlyDelegated, page: next })}
          />
        </>
      ) : (
        <Notice
          icon={ArrowLeftRight}
          title="Tidak ada jadwal yang sesuai"
          text="Ubah periode, filter, atau kata pencarian."
        />
      )}
      {chosen && (
        <JadwalDelegasiModal
          selectedJadwal={chosen.block}
          staff={staff}
          guruOptions={staff.options.filter(({ value }) => value !== chosen.block.guru_id)}
          targetPelaksanaId={chosen.pelaksanaId}
          onTargetPelaksanaChange={(pelaksanaId) => choose({ ...chosen, pelaksanaId })}
          isSaving={save.isPending}
          onSave={() => hand(chosen.block, chosen.pelaksanaId)}
          onClose={() => choose(undefined)}
        />
      )}
    </div>
  )
}

type CardProps = { block: DelegasiBlock; readOnly: boolean; onAssign: () => void; onReset: () => void }

/**
 * Texts, people and buttons are built once and used by both layouts, so a change to them reaches
 * the phone and the wide screen alike.
 */
function DelegasiBlockCard({ block, readOnly, onAssign, onReset }: CardProps) {
  const isPhone = useIsPhoneFrame()
  // Judged by the id, not the name, so a substitute whose name is missing still counts and shows
  // as "-".
  const isDelegated = !!block.guru_pelaksana_id
  const kelas = block.Kelas?.nama_kelas || '-'
  // A unit is added after the subject, as in "Matematika — Aljabar".
  const subject =
    (block.Mapel?.nama_mapel || '-') + (block.UnitPengajaran ? ` — ${block.UnitPengajaran.nama_unit}` : '')
  // Kept apart from the clock times, because the phone card's title has room for the day and hours
  // alone; the full line is built from it.
  const when = `${getDayLabel(block.hari)}, Jam ${slotRange(block.slot_start, block.slot_end)}`
  const time = `${when} (${formatPukul(block.jam_mulai, block.jam_selesai)}) • ${block.jp_count} JP`
  const people = (
    <>
      <p className="text-muted">Guru SK: {teacherName(block) || '-'}</p>
      {isDelegated && <p className="font-medium text-warning-ink">Inval: {block.GuruPelaksana?.nama_guru || '-'}</p>}
    </>
  )
  // False for a reader without the right, which React draws as nothing. Reset is offered only
  // where there is a substitute to take back.
  const actions = !readOnly && (
    <div className="mt-auto flex gap-2 pt-2">
      <AppButton variant="outline" size="sm" onClick={onAssign}>
        {isDelegated ? 'Ganti Inval' : 'Tugaskan Inval'}
      </AppButton>
      {isDelegated && (
        <AppButton variant="remove" size="sm" onClick={onReset}>
          Reset
        </AppButton>
      )}
    </div>
  )
  // On a phone the times, people and buttons go inside the unfolding card, while its title, badge
  // and line carry the class, hours, teacher and subject.
  if (isPhone)
    return (
      <li className="border-b px-gutter py-1.5">
        <UnfoldingCard
          title={`${kelas} · ${when}`}
          badge={isDelegated && <Badge variant="warning">Inval</Badge>}
          line={`${teacherName(block) || '-'} · ${subject}`}
        >
          <p className="text-muted">{time}</p>
          {people}
          {actions}
        </UnfoldingCard>
      </li>
    )
  return (
    <li className="flex flex-col gap-0.5 border-r border-b px-gutter py-3 text-sm">
      <div className="flex items-center justify-between gap-2">
        <h3 className="text-base font-semibold">{kelas}</h3>
        {isDelegated ? <Badge variant="warning">Inval</Badge> : <span className="text-muted">Normal</span>}
      </div>
      <p className="font-medium">{subject}</p>
      <p className="text-muted">{time}</p>
      {people}
      {actions}
    </li>
  )
}
