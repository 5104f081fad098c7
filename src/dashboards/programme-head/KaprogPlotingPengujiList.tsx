/*
 * Lets a programme head assign defence examiners to interns, singly or for many ticked rows at
 * once. The recap query is cut down to the major's placements, one per student, and flattened into
 * rows that the table, the search and the editor share. Opening the editor stores the ids to plot,
 * and the row too when a single one is edited. After a successful save the edited ids are unticked
 * and the editor closes. Removing an examiner goes through a confirmation and sends the same
 * mutation with nulls.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { firstOf } from '@/core/format'
import { mentions } from '@/core/search'
import { getTenantToday } from '@/core/time'
import { evaluateSidangScore, getPklExemption, toGradeRow } from '@/internship/grading/rules'
import { currentPerStudent, type RekapPkl } from '@/internship/placements/rules'
import { hubinQueries } from '@/internship/queries'
import { GuruSelect } from '@/pickers/selects'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { toggled } from '@/ui/controls/Chip'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { ListTools } from '@/ui/data/ListTools'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import type { ProgrammeScope } from './rules'
import { usePlotExaminer } from './writes'

/**
 * Flattens a placement so that sorting and searching work on plain values. The names use || so
 * that an empty string also falls through to the next source, ending in a dash; only pembimbing
 * may stay undefined. A row counts as examined once a single aspect of the defence has been
 * scored.
 */
const rowOf = ({ id, siswa_pkl_id, Siswa, SiswaAkademik, Mitra, Pembimbing, nilai_json, ...flat }: RekapPkl) => ({
  id: id ?? siswa_pkl_id ?? '',
  nama: Siswa?.nama_siswa || flat.siswa_nama || '-',
  kelas: Siswa?.Kelas?.nama_kelas || SiswaAkademik?.kelas?.nama_kelas || '-',
  nis: Siswa?.nis || flat.nis || '-',
  mitra: Mitra?.nama || flat.mitra_nama || '-',
  pembimbing: Pembimbing?.nama_guru,
  pengujiId: nilai_json?.penguji_id ?? '',
  penguji: nilai_json?.penguji_nama ?? '',
  isExamined: evaluateSidangScore(toGradeRow({ nilai_json })).filledAspectsCount > 0,
})

/**
 * Derived from rowOf, so a field added there is at once known to the columns and the editor.
 */
type Row = ReturnType<typeof rowOf>
/**
 * Only an edit from a single row carries row. A bulk edit has ids alone, so the editor starts
 * blank and describes itself by their number.
 */
type Editing = { ids: string[]; row?: Row }

/**
 * The column shows either badge, while the narrow card calls this only for rows without an
 * examiner and writes the name as text otherwise.
 */
const examinerOf = ({ penguji }: Row) =>
  penguji ? (
    <Badge variant="info" title={penguji} className="max-w-48">
      <span className="truncate">{penguji}</span>
    </Badge>
  ) : (
    <Badge variant="warning">Belum Diploting</Badge>
  )

const columns: TableColumn<Row>[] = [
  { key: 'nama', label: 'Siswa', sortable: true },
  { key: 'nis', label: 'NIS', isExtra: true },
  { key: 'kelas', label: 'Kelas', sortable: true },
  { key: 'mitra', label: 'Mitra', sortable: true, className: 'max-w-44 truncate' },
  { key: 'pembimbing', label: 'Pembimbing', sortable: true, className: 'max-w-44 truncate' },
  { key: 'penguji', label: 'Penguji Sidang', sortable: true, render: (_, row) => examinerOf(row) },
]

/** Who examines which intern at the defence. */
export default function KaprogPlotingPengujiList({ jurusanId, tahunPelajaranId }: ProgrammeScope) {
  /** Of this major. Whoever is exempt has no defence, but may have had an examiner. */
  function isOwn(placement: RekapPkl) {
    const row = toGradeRow(placement)
    // Both halves must hold. An exempt student with an examiner's name stays in the list, so the
    // assignment can still be seen and removed; an exempt one without a name drops out.
    return [jurusanId, ''].includes(row.jurusan_id) && (!!row.penguji_nama || !getPklExemption(row).exempted)
  }
  // The select is laid over the shared query options, so the cache keeps the raw placements and
  // only this component sees rows.
  const placements = useQuery({
    ...hubinQueries.rekap({ jurusan_id: jurusanId, tahun_pelajaran_id: tahunPelajaranId }),
    // Filtering comes before the choice of one placement per student. In the other order, a
    // placement that isOwn turns down could be the one chosen, and the student would vanish from
    // the list.
    select: (all) => currentPerStudent(all.filter(isOwn), getTenantToday()).map(rowOf),
  })
  // The editor calls both hooks for itself, so this pair serves removal only.
  const [confirm, plot] = [useConfirm(), usePlotExaminer()]
  const [search, setSearch] = useState('')
  // Holds row ids, not rows, so the selection outlives a refetch. Checkboxes and row clicks both
  // change it.
  const [ticked, tick] = useState<string[]>([])
  // Undefined keeps the editor unmounted, so each opening builds its state afresh from the row
  // given.
  const [editing, edit] = useState<Editing>()
  const { layout, columnsTool } = useColumns(() => columns)

  // Nothing is sent unless the confirmation is accepted. The row action calls it with void because
  // nobody waits for the promise.
  async function remove({ id, nama }: Row) {
    const message = `Batalkan ploting penguji untuk siswa ${nama}? Siswa akan berstatus belum diploting.`
    if (
      await confirm({ title: 'Hapus Ploting Penguji?', message, confirmText: 'Ya, Hapus Ploting', style: 'danger' })
    ) {
      // Name and id are cleared together: rows judge whether there is an examiner by the name
      // alone, so a name left behind would still show as plotted.
      plot.mutate({ ids: [id], penguji_id: null, penguji_nama: null })
    }
  }

  return (
    <Card>
      <Table
        data={placements}
        name="Siswa PKL"
        emptyMessage="Belum ada siswa PKL yang sesuai di jurusan ini."
        matches={(row) => mentions(search, row.nama, row.kelas, row.nis, row.mitra, row.penguji)}
        selectedRowKeys={ticked}
        onSelectedRowKeysChange={tick}
        onRowClick={({ id }) => tick(toggled(ticked, id))}
        toolbarLeft={
          <DebouncedSearchInput
            aria-label="Cari siswa PKL"
            placeholder="Cari siswa, kelas, mitra..."
            value={search}
            onChange={setSearch}
          />
        }
        bulkActions={
          <AppButton variant="toolbarPrimary" onClick={() => edit({ ids: ticked })}>
            Ploting Penguji
          </AppButton>
        }
        {...layout}
        toolbarRight={columnsTool && <ListTools tools={[columnsTool]} />}
        card={(row) => (
          <>
            <p className="flex flex-wrap items-center gap-x-2">
              <span className="font-semibold wrap-anywhere">{row.nama}</span> {!row.penguji && examinerOf(row)}
            </p>
            <p className="truncate text-sm text-muted">
              {row.penguji && `Penguji: ${row.penguji} • `}
              {row.kelas} • {row.mitra} • NIS: {row.nis}
            </p>
          </>
        )}
        actions={(row) =>
          row.penguji && (
            <RowActions
              name={`untuk ${row.nama}`}
              actions={[
                {
                  label: 'Ganti Penguji',
                  hint: 'Ganti Penguji Sidang (Edit Ploting)',
                  icon: Pencil,
                  // Passing the row along lets the editor start from the present examiner.
                  onClick: () => edit({ ids: [row.id], row }),
                },
                {
                  label: 'Hapus Ploting',
                  hint: 'Batalkan / Hapus Ploting Penguji',
                  icon: Trash2,
                  isDanger: true,
                  isLoading: plot.isPending,
                  // The pending flag belongs to the list as a whole, so while one removal runs,
                  // the delete action of every plotted row shows as loading.
                  onClick: () => void remove(row),
                },
              ]}
            />
          )
        }
      />
      {editing && (
        <ExaminerEditor
          {...editing}
          examined={placements.data?.filter(({ id, isExamined }) => isExamined && editing.ids.includes(id)) ?? []}
          onClose={() => edit(undefined)}
          onSaved={() => {
            // Only the ids just saved are unticked. With a, b and c ticked, editing b from its row
            // leaves a and c; a bulk save clears them all.
            tick(ticked.filter((id) => !editing.ids.includes(id)))
            edit(undefined)
          }}
        />
      )}
    </Card>
  )
}

type EditorProps = Editing & { examined: Row[] } & Record<'onClose' | 'onSaved', () => void>

/**
 * Chooses one examiner for all the given ids, either a teacher from the list or a typed name. It
 * stays open until the save succeeds or the user closes it.
 */
function ExaminerEditor({ ids, row, examined, onClose, onSaved }: EditorProps) {
  // The select reports only an id; this list supplies the name that is stored beside it.
  const { rawList: teachers } = useGuruOptions()
  const [confirm, plot] = [useConfirm(), usePlotExaminer()]
  // Id and name change as a pair. Picking a teacher sets both, and typing an outside name drops
  // the id, so an id never stays beside somebody else's name. An id not found in the list yields
  // no name, which disables saving.
  const [examiner, setExaminer] = useState({ id: row?.pengujiId ?? '', name: row?.penguji ?? '' })
  // Spaces alone count as no name, and the trimmed form is what gets compared and sent.
  const name = examiner.name.trim()

  /** Whoever has examined is named on the minutes. */
  async function save() {
    // Warns only where a recorded examiner would really change. If three examined students have X,
    // Y and nobody, choosing X asks about the second alone.
    const replaced = examined.filter(({ penguji }) => penguji && penguji !== name)
    const names = replaced.map(({ nama, penguji }) => `${nama} (${penguji})`)
    const question = {
      title: 'Ganti penguji yang sudah menilai?',
      description: `Sudah diuji: ${firstOf(names, 5)}. Nama penguji pada berita acara ikut berganti.`,
      confirmText: 'Ganti Penguji',
      style: 'warning',
    } as const
    // Declining returns before the mutation, leaving the editor open with the choice intact.
    if (replaced.length && !(await confirm(question))) return
    // An outside examiner is sent with a null id and the name only. Closing hangs on success, so a
    // failed save keeps the entry on screen.
    plot.mutate({ ids, penguji_id: examiner.id || null, penguji_nama: name }, { onSuccess: onSaved })
  }

  return (
    <Modal title="Ploting Penguji Sidang" description={row?.nama ?? `${ids.length} siswa terpilih`} onClose={onClose}>
      <div className="grid grid-cols-1 gap-3">
        <FieldFrame label="Guru Penguji">
          <GuruSelect
            value={examiner.id}
            onChange={(id) => setExaminer({ id, name: teachers.find((guru) => guru.id === id)?.nama_guru ?? '' })}
          />
        </FieldFrame>
        <AppInput
          label="Atau nama penguji dari luar"
          value={examiner.id ? '' : examiner.name}
          onChange={({ target }) => setExaminer({ id: '', name: target.value })}
        />
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton disabled={!name} isLoading={plot.isPending} onClick={() => void save()}>
          Simpan Ploting
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
