/*
 * Lists, for one major and school year, the partners that take interns together with the learning
 * objective written for each, and lets the user write, delete, copy or print them. `useSlots`
 * joins placements with this year's and last year's texts into slots, which feed the table, the
 * copying and both dialogs. The major has to be settled first, since nothing is read without it.
 * Writes name 'deskripsi-tp' as the data they change; the list itself is never edited in place.
 */
import { useQuery } from '@tanstack/react-query'
import { CopyPlus, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { useHeadedMajors, useJurusanOptions } from '@/academic/majors/queries'
import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { runBatch } from '@/core/bulk'
import { cache, useWrite } from '@/core/cache'
import { Failure } from '@/core/request'
import { hubinApi } from '@/internship/api'
import { toGradeRow, type GradePeriod, type NilaiPkl } from '@/internship/grading/rules'
import { useGradeRights } from '@/internship/grading/useGradeRights'
import { hubinQueries } from '@/internship/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { ListTools } from '@/ui/data/ListTools'
import { Table } from '@/ui/data/Table'
import { closing } from '@/ui/dialog/closing'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { slotsOf, type DeskripsiTpBody, type TpSlot } from './rules'

/**
 * Both dialogs are loaded only when first opened.
 */
const PklDeskripsiTpModal = lazy(() => import('./PklDeskripsiTpModal'))
const PklMatriksTpPrintModal = lazy(() => import('./PklMatriksTpPrintModal'))

type Props = {
  period: GradePeriod
  /** The only one that a head of programme has. Without it the major is chosen, at first that of these rows. */
  major?: { id: string; nama?: string }
  /**
   * Used only to preselect a major, from the first row.
   */
  rows?: NilaiPkl[]
}

/**
 * Reads all that the slots need. `data` stays undefined until this year's placements and texts are
 * both there, whereas last year's texts are optional: while they are loading or have failed, the
 * slots come without them. That is why `before` is returned on its own, for a separate notice.
 */
function useSlots(jurusan_id: string | undefined, tahun_pelajaran_id: string | undefined) {
  const years = useTahunPelajaranOptions().rawList
  const year = years.find(({ id }) => id === tahun_pelajaran_id)?.tahun ?? ''
  // `parseInt` stops at the first character that is no digit, so '2025/2026' counts as 2025 and
  // finds '2024/2025'. For an unknown year the result is NaN, which equals nothing, so there is no
  // year before.
  const yearBefore = years.find(({ tahun }) => Number.parseInt(tahun) === Number.parseInt(year) - 1)
  const enabled = !!jurusan_id
  const placements = useQuery({ ...hubinQueries.rekap({ tahun_pelajaran_id, status: 'ELIGIBLE' }), enabled })
  const now = useQuery({ ...hubinQueries.descriptions({ jurusan_id, tahun_pelajaran_id }), enabled })
  // Must not run without a year before, or it would ask for texts with no year given.
  const before = useQuery({
    ...hubinQueries.descriptions({ jurusan_id, tahun_pelajaran_id: yearBefore?.id }),
    enabled: enabled && !!yearBefore,
  })
  // The placements are asked for by year only, so those of other majors are dropped here.
  const ofMajor = placements.data?.filter((one) => toGradeRow(one).jurusan_id === jurusan_id)
  const data =
    ofMajor &&
    now.data &&
    slotsOf(ofMajor, { now: now.data, before: before.data ?? [], yearBefore: yearBefore?.tahun ?? '' })
  // Shows the table one state for two reads. If the placements failed, their error and their
  // `refetch` are handed on, so that a retry repeats the read that failed; otherwise those of this
  // year's texts.
  const { isError, error, isFetching, refetch } = placements.isError ? placements : now
  return { slots: { data, isError, error, isFetching, refetch }, year, before }
}

/** One by one, as they are typed. */
async function copyObjectives(slots: TpSlot[], period: Pick<DeskripsiTpBody, 'jurusan_id' | 'tahun_pelajaran_id'>) {
  // A colleague may have written some meanwhile.
  const now = await cache.fetchQuery({ ...hubinQueries.descriptions(period), staleTime: 0 })
  // Of partners A, B and C, where B has got a text since the page was read, only A and C are
  // written.
  const empty = slots.filter(({ mitra_id }) => !now.some((one) => one.mitra_id === mitra_id))
  // The default merely satisfies the type: the caller passes only slots that have a `previous_tp`.
  const { done, failed } = await runBatch(empty, ({ mitra_id, previous_tp = '' }) =>
    hubinApi.saveDeskripsiTp({ ...period, mitra_id, deskripsi_tp: previous_tp }),
  )
  // One failure makes the whole copy count as failed, but nothing is undone: with 3 saved and 1
  // refused the message says "3 disalin, 1 gagal" and gives the first reason. A second run then
  // takes only partners that still have no text.
  if (failed[0]) throw new Failure(`${done.length} disalin, ${failed.length} gagal. ${failed[0].reason}`)
  return done.length
}

/** What a major's interns learn at each of its partners. Report cards print it. */
export default function PklDeskripsiTab({ period: { tahun_pelajaran_id }, major: own, rows = [] }: Props) {
  const majors = useJurusanOptions()
  const { isHead } = useGradeRights()
  const headed = useHeadedMajors()
  const [chosen, choose] = useState('')
  // In order: the major given by the page, the user's choice, that of the first row, the first one
  // headed, the first of all. `chosen` starts as an empty string, hence `||`, which passes over
  // it.
  const jurusan_id = own?.id ?? (chosen || rows[0]?.jurusan_id || headed[0]?.value || majors.rawList[0]?.id)
  // Without its id a text would be saved for all majors, also where their names could not be read.
  const major =
    own ?? majors.rawList.find(({ id }) => id === jurusan_id) ?? (jurusan_id ? { id: jurusan_id } : undefined)
  const { slots, year, before } = useSlots(jurusan_id, tahun_pelajaran_id)
  // One state for both dialogs, so they cannot be open together: 'print' for the matrix, a slot
  // for the editor, undefined for none.
  const [dialog, open] = useState<TpSlot | 'print'>()
  const close = closing(open, dialog)
  // The editor closes in `onSuccess` only, so a text that could not be saved stays on the screen.
  const save = useWrite(hubinApi.saveDeskripsiTp, ['deskripsi-tp'], {
    done: 'Deskripsi TP berhasil disimpan',
    failed: 'Gagal menyimpan deskripsi TP',
  })
  const remove = useWrite(hubinApi.deleteDeskripsiTp, ['deskripsi-tp'], {
    done: 'Deskripsi TP dihapus',
    failed: 'Gagal menghapus deskripsi TP',
  })
  // Partners without a text this year but with one from last year. Empty while the slots are
  // loading, which also hides the copy button.
  const copies = slots.data?.filter(({ saved_id, previous_tp }) => !saved_id && previous_tp) ?? []
  const copy = useWrite(() => copyObjectives(copies, { jurusan_id, tahun_pelajaran_id }), ['deskripsi-tp'], {
    done: (count) => `${count} deskripsi TP disalin dari tahun lalu`,
    failed: 'Gagal menyalin deskripsi TP',
  })

  const partner = (slot: TpSlot) => (
    <>
      <p className="font-medium">{slot.mitra_nama}</p>
      <p className="text-xs text-muted">{[`${slot.siswa_count} siswa`, ...slot.rombel_list].join(' • ')}</p>
    </>
  )
  // Whether a text exists is told by `saved_id`, not by the text itself.
  const objective = (slot: TpSlot) =>
    slot.saved_id ? (
      <p className="py-1 text-sm whitespace-normal">{slot.deskripsi_tp}</p>
    ) : (
      <Badge variant="warning">Belum diisi</Badge>
    )

  // When there is no major although the majors have been read, the table gets an empty list. The
  // slots would never arrive, because their reads are switched off, and the table would go on
  // waiting.
  return (
    <Card>
      <FailedRead query={before} name="Deskripsi tahun lalu" />
      <Table
        name="Deskripsi TP"
        data={jurusan_id || majors.isLoading ? slots : []}
        rowKey={({ mitra_id }) => mitra_id}
        emptyMessage="Belum ada mitra penempatan PKL pada tahun pelajaran ini."
        columns={[
          { key: 'mitra_nama', label: 'Mitra', className: 'w-1/3', render: (_, slot) => partner(slot) },
          { key: 'deskripsi_tp', label: 'Deskripsi TP', render: (_, slot) => objective(slot) },
        ]}
        card={(slot) => (
          <>
            <p className="font-semibold">{slot.mitra_nama}</p>
            <p className="truncate text-sm text-muted">
              {!slot.saved_id && objective(slot)}{' '}
              {[`${slot.siswa_count} siswa`, ...slot.rombel_list, slot.saved_id && slot.deskripsi_tp]
                .filter(Boolean)
                .join(' • ')}
            </p>
          </>
        )}
        actions={(slot) => {
          const verb = slot.saved_id ? 'Ubah' : 'Isi'
          return (
            <AppButton
              variant="outline"
              size="sm"
              aria-label={`${verb} TP ${slot.mitra_nama}`}
              onClick={() => {
                // Stays this major's, whichever comes first by the time it is saved.
                if (jurusan_id) choose(jurusan_id)
                open(slot)
              }}
            >
              {verb}
            </AppButton>
          )
        }}
        toolbarLeft={
          own ? (
            <b>{own.nama}</b>
          ) : (
            <Select
              aria-label="Jurusan"
              className="lg:w-80"
              options={isHead && headed.length ? headed : majors.options}
              value={jurusan_id}
              onChange={choose}
            />
          )
        }
        toolbarRight={
          <ListTools
            tools={[
              copies.length > 0 && {
                label: 'Salin dari tahun lalu',
                icon: CopyPlus,
                isLoading: copy.isPending,
                onClick: () => copy.mutate(),
              },
              slots.data && { label: 'Cetak Matriks', icon: Printer, onClick: () => open('print') },
            ]}
          />
        }
      />
      <OnDemand>
        {dialog === 'print' && slots.data && major && (
          <PklMatriksTpPrintModal
            major={major}
            tahunPelajaran={year}
            yearId={tahun_pelajaran_id}
            slots={slots.data}
            onClose={close}
          />
        )}
        {typeof dialog === 'object' && (
          <PklDeskripsiTpModal
            key={dialog.mitra_id}
            slot={dialog}
            kaprogJurusan={major}
            tahunPelajaranId={tahun_pelajaran_id}
            isSaving={save.isPending}
            isDeleting={remove.isPending}
            onSave={(description) => save.mutate(description, { onSuccess: close })}
            onDelete={(id) => remove.mutate(id, { onSuccess: close })}
            onClose={close}
          />
        )}
      </OnDemand>
    </Card>
  )
}
