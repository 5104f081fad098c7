/*
 * Places admitted candidates in classes, with the candidates on the left and the classes of one
 * grade on the right. A drag and the dialog both end in the same place function, which checks the
 * input, sends it, and on success unticks those students. Ticks, the dragged ids, the open card
 * and the open dialog are state of this page, while the cards, rows and dialog only receive values
 * and callbacks. Candidates can also be imported from Excel, after which the student data is
 * marked as changed.
 */
import { DndContext, DragOverlay, MouseSensor, pointerWithin, useDraggable, useSensor, useSensors } from '@dnd-kit/core'
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { kelasQueries } from '@/academic/classes/queries'
import { byGrade } from '@/academic/classes/rules'
import { useJurusanOptions } from '@/academic/majors/queries'
import { useJenjang } from '@/academic/state'
import { dataChanged, useWrite } from '@/core/cache'
import { mentions } from '@/core/search'
import { JurusanSelect } from '@/pickers/selects'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { siswaQueries } from '@/students/queries'
import type { Siswa } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { openOnTap } from '@/ui/data/tap'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { ppdbApi } from './api'
import { PpdbClassCard } from './PpdbClassCard'
import { numberOf } from './rules'

/**
 * Loaded when the dialog is first rendered; lazy needs the component to be that module's default
 * export.
 */
const PpdbMappingModal = lazy(() => import('./PpdbMappingModal'))

/**
 * Guards both ways of placing. The messages are written for the user, since the first one is shown
 * as a toast.
 */
const ppdbMappingSchema = z.object({
  siswaIds: z.array(z.string().min(1, 'ID siswa tidak valid')).min(1, 'Pilih minimal satu siswa untuk dipetakan'),
  kelasId: z.string().min(1, 'Pilih kelas tujuan yang valid'),
})

/** Admitted candidates are dragged onto a class, or ticked and given one in a dialog. */
export default function PpdbMappingPage() {
  const { isJenjangSmk, tingkatList, tingkatOptions } = useJenjang()
  // The filter on majors appears wherever majors exist, even if the school level alone would not
  // call for it.
  const isSmkMak = useJurusanOptions().options.length > 0 || isJenjangSmk
  const candidates = useQuery(siswaQueries.whole({ status: 'CALON' }))
  const classes = useQuery(kelasQueries.whole({ is_active: true }))
  // Until their year begins, those who leave still sit in the classes.
  const waiting = useQuery(siswaQueries.whole({ status: 'AKTIF_PPDB' })).data ?? []
  const [search, setSearch] = useState('')
  // Undefined until the user picks a grade.
  const [grade, setGrade] = useState<number>()
  const [jurusanId, setJurusan] = useState('')
  // Holds ids rather than students, and keeps those that the current search hides.
  const [ticked, tick] = useState<string[]>([])
  // Dragging a ticked candidate takes the whole selection along, an unticked one goes alone. With
  // A and B ticked, dragging B moves both and dragging C moves only C.
  const [dragged, drag] = useState<string[]>([])
  const [openClass, setOpenClass] = useState<string>()
  // One state for both dialogs, so they cannot be open together. An empty kelasId opens the
  // mapping dialog without a class chosen.
  const [dialog, open] = useState<'import' | { kelasId: string }>()
  // The mouse has to travel six pixels before a drag begins; without that distance a plain click
  // on a row could not tick it.
  const sensors = useSensors(useSensor(MouseSensor, { activationConstraint: { distance: 6 } }))
  const placing = useWrite(ppdbApi.place, ['siswa', 'kelas'], {
    done: ({ message }) => message || 'Siswa berhasil dipetakan.',
    failed: 'Gagal memetakan siswa.',
  })

  // Worked out on each render instead of stored, so the default follows the list of grades when
  // that arrives later.
  const tingkat = grade ?? tingkatList[0]
  // filter makes a new array, so the sort does not disturb the order of the cached query data.
  const offered = (classes.data ?? [])
    .filter((kelas) => kelas.tingkat === tingkat && (!jurusanId || kelas.jurusan_id === jurusanId))
    .sort(byGrade)
  // Ticked ids that are no longer among the candidates drop out here. The search plays no part, so
  // the count on the button can be higher than the ticks in view.
  const selected = candidates.data?.filter(({ id }) => ticked.includes(id)) ?? []
  // Stays undefined until the candidates are read, which lets the page tell a pending or failed
  // read from a search without results.
  const shown = candidates.data?.filter((siswa) =>
    mentions(search, `${siswa.nama_siswa} ${numberOf(siswa)} ${siswa.sekolah_asal ?? ''}`),
  )
  const selectedIds = selected.map(({ id }) => id)
  const close = () => open(undefined)
  // Called with the dragged ids or with the selected ones. Input that does not pass the schema
  // ends in a toast and no request is sent.
  function place(siswaIds: string[], kelasId: string) {
    const { data, error } = ppdbMappingSchema.safeParse({ siswaIds, kelasId })
    if (error) toast.error(error.issues[0]!.message)
    else
      placing.mutate(data, {
        // Runs only on success. After a failure the ticks remain and the dialog stays open, so the
        // user can try again.
        onSuccess: () => {
          // Removes just the ids that were placed, so dragging an unticked candidate leaves the
          // other ticks alone. The updater form works on the ticks as they are when the answer
          // arrives, not as they were when the request began.
          tick((ids) => ids.filter((id) => !siswaIds.includes(id)))
          close()
        },
      })
  }
  return (
    <AcademicPageLayout title="Pemetaan Siswa Baru (PPDB)" hardeningModuleKey="academic_ppdb_mapping">
      <DndContext
        sensors={sensors}
        collisionDetection={pointerWithin}
        onDragStart={({ active }) => drag(ticked.includes(String(active.id)) ? selectedIds : [String(active.id)])}
        onDragCancel={() => drag([])}
        onDragEnd={({ over }) => {
          // Released outside the classes, over is null and nothing is placed.
          if (over) place(dragged, String(over.id))
          // Clears the dragged ids whether or not they landed on a class, so the cards return to
          // their resting hint.
          drag([])
        }}
      >
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[22rem_1fr]">
          <section className="grid card gap-2 p-3 lg:sticky lg:top-0">
            <div className="flex items-center justify-between">
              <h2 className="font-semibold">Calon Siswa {candidates.data && `(${candidates.data.length})`}</h2>
              <AppButton size="sm" variant="outline" onClick={() => open('import')}>
                Impor Excel
              </AppButton>
            </div>
            <DebouncedSearchInput placeholder="Cari nama, NISN, asal sekolah..." value={search} onChange={setSearch} />
            {!shown ? (
              <Reading query={candidates} name="Calon siswa" />
            ) : !shown.length ? (
              <p className="py-6 text-center text-muted">Tidak ada calon siswa yang menunggu.</p>
            ) : (
              <>
                <Checkbox
                  label="Pilih semua"
                  checked={shown.every(({ id }) => ticked.includes(id))}
                  onCheckedChange={(isOn) => {
                    const ids = shown.map(({ id }) => id)
                    const others = ticked.filter((id) => !ids.includes(id)) // found by another search
                    // Works on the candidates in view and leaves the rest as they were. With a and
                    // b ticked and b and c in view, switching on gives a, b, c and switching off
                    // gives a. Taking the visible ids out first also keeps b from being listed
                    // twice.
                    tick(isOn ? [...others, ...ids] : others)
                  }}
                />
                <ul className="max-h-[50dvh] divide-y overflow-y-auto">
                  {shown.map((siswa) => (
                    <Candidate
                      key={siswa.id}
                      siswa={siswa}
                      isTicked={ticked.includes(siswa.id)}
                      onTick={(isOn) => tick(isOn ? [...ticked, siswa.id] : ticked.filter((id) => id !== siswa.id))}
                    />
                  ))}
                </ul>
              </>
            )}
            <AppButton disabled={!selected.length} onClick={() => open({ kelasId: '' })}>
              Petakan {selected.length} Siswa
            </AppButton>
          </section>
          <section className="grid grid-cols-1 items-start gap-3 max-lg:px-gutter xl:grid-cols-2">
            <div className="col-span-full grid grid-cols-2 gap-2">
              <Select aria-label="Tingkat" options={tingkatOptions} value={tingkat} onChange={setGrade} />
              {isSmkMak && (
                <JurusanSelect
                  aria-label="Jurusan"
                  placeholder="Semua Jurusan"
                  clearable
                  value={jurusanId}
                  onValueChange={setJurusan}
                />
              )}
            </div>
            {!classes.data ? (
              <Reading query={classes} name="Kelas" />
            ) : (
              !offered.length && <p className="text-muted">Belum ada kelas pada pilihan ini.</p>
            )}
            {offered.map((kelas) => (
              <PpdbClassCard
                key={kelas.id}
                kelas={kelas}
                newcomers={waiting.length ? waiting.filter(({ kelas_id }) => kelas_id === kelas.id) : undefined}
                isDragging={dragged.length > 0}
                isOpen={openClass === kelas.id}
                onToggle={() => setOpenClass(openClass === kelas.id ? undefined : kelas.id)}
                onPlace={selected.length > 0 && (() => open({ kelasId: kelas.id }))}
              />
            ))}
          </section>
        </div>
        <DragOverlay dropAnimation={null}>
          <p className="w-fit rounded-lg border bg-raised px-3 py-2 font-medium shadow-pop">
            {dragged.length} calon siswa
          </p>
        </DragOverlay>
      </DndContext>
      <OnDemand>
        {typeof dialog === 'object' && (
          <PpdbMappingModal
            students={selected}
            classes={offered}
            initialKelasId={dialog.kelasId}
            isBusy={placing.isPending}
            onPlace={(kelasId) => place(selectedIds, kelasId)}
            onClose={close}
          />
        )}
      </OnDemand>
      <ExcelImportModal
        isOpen={dialog === 'import'}
        title="Impor Calon Siswa PPDB"
        sampleDataHint="Nama Lengkap dan NISN wajib diisi."
        onDownloadTemplate={() => offerTemplate(saveTemplate)}
        onImport={ppdbApi.importCandidates}
        onSuccess={() => void dataChanged('siswa')}
        onClose={close}
      />
    </AcademicPageLayout>
  )
}

/** Dragging is for the mouse; keys and fingers tick. */
function Candidate({ siswa, isTicked, onTick }: { siswa: Siswa; isTicked: boolean; onTick: (isOn: boolean) => void }) {
  // Only the ref and the listeners are used. The accessibility attributes that the hook also
  // offers are left off, so the row does not become a tab stop of its own beside its checkbox. The
  // student's id is what the page receives when the drag starts.
  const { setNodeRef, listeners } = useDraggable({ id: siswa.id })
  return (
    <li
      ref={setNodeRef}
      {...listeners}
      {...openOnTap(() => onTick(!isTicked))}
      className="flex cursor-grab items-center gap-3 py-1.5 select-none"
    >
      <Checkbox aria-label={`Pilih ${siswa.nama_siswa}`} checked={isTicked} onCheckedChange={onTick} />
      <div>
        <p className="font-medium">{siswa.nama_siswa}</p>
        <p className="text-sm text-muted">{[numberOf(siswa), siswa.sekolah_asal].filter(Boolean).join(' • ')}</p>
      </div>
    </li>
  )
}

/**
 * The JK column draws its dropdown from the reference data of the same key, L and P. Name and NISN
 * are the required columns, as the hint in the import dialog says.
 */
const saveTemplate = () =>
  downloadStyledImportTemplate(
    [
      { header: 'Nama Lengkap', key: 'nama_siswa', width: 32, required: true },
      { header: 'NISN', key: 'nisn', width: 15, required: true },
      { header: 'JK', key: 'jenis_kelamin', width: 6, dropdown: { refKey: 'JK' } },
      { header: 'Sekolah Asal', key: 'sekolah_asal', width: 28 },
    ],
    { fileName: 'template_calon_siswa', referenceData: { JK: ['L', 'P'] } },
  )
