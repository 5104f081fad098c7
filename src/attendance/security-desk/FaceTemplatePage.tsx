/*
 * Lists the recorded face templates by student, with search, a class filter, deletion and a dialog
 * to record a new one. The search text and the class shape the query, and the page is then cut out
 * of its result. Small helpers for name, class and source feed both the table columns and the
 * card, so the two show a missing value alike. Recording and deleting both write under the
 * `face-template` key.
 */
import { ScanFace, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'
import { useNavigate } from 'react-router'

import { useIsMobile } from '@/core/breakpoints'
import { useWrite } from '@/core/cache'
import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { pageOf } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { KelasSelect } from '@/pickers/selects'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { deleteFaceTemplate } from './api'
import { faceTemplatesQuery } from './queries'
import type { FaceTemplate } from './rules'

/**
 * Loaded on first opening, which keeps the camera and face-reading modules that it imports out of
 * this page's own imports.
 */
const FaceRecordingModal = lazy(() => import('./FaceRecordingModal'))

/** The students whose faces the school's cameras know. */
export default function FaceTemplatePage() {
  const { can } = useRoleFlags()
  const navigate = useNavigate()
  // Either of the two scan rights is enough to see the page. `Templates` holds the query, so that
  // runs only once the layout renders it.
  return (
    <AcademicPageLayout
      title="Rekam Wajah Premium"
      instruction={guide}
      hardeningModuleKey="face-template"
      canView={can('attendance.gate.scan') || can('attendance.scan')}
      onBack={() => void navigate('/attendance/ops')}
    >
      <Templates />
    </AcademicPageLayout>
  )
}

function Templates() {
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', kelas_id: '' })
  const { search, kelas_id } = filter
  // Just `search` and `kelas_id` go into the query, while `pageOf` gets the whole filter. As
  // `select` works on the fetched result, a change to anything else in the filter needs no other
  // query. Passing the whole filter to `faceTemplatesQuery` would undo that.
  const templates = useLiveQuery({ ...faceTemplatesQuery({ search, kelas_id }), select: pageOf<FaceTemplate>(filter) })
  // A plain boolean will do, as the dialog only records new templates and has none to edit.
  // `record` is the setter and saves nothing by itself.
  const [isRecording, record] = useState(false)
  const isMobile = useIsMobile()
  // The question is the same for each row; the row given to `remove.run` matters only for the `id`
  // that is sent.
  const remove = useRowAction(
    useWrite(({ id }: FaceTemplate) => deleteFaceTemplate(id), ['face-template'], {
      done: 'Template berhasil dihapus',
      failed: 'Gagal menghapus template',
    }),
    () => ({
      title: 'Hapus Template Wajah',
      description:
        'Apakah Anda yakin ingin menghapus template wajah siswa ini? Siswa tidak akan bisa melakukan absen biometrik.',
      confirmText: 'Ya, Hapus',
      cancelText: 'Batal',
      style: 'danger',
    }),
  )
  // On a mobile screen `actions` is false, because `TemplateCard` brings its own delete button;
  // both ways end in the same `remove.run`. The filter count is 1 with a class chosen and 0
  // without, so the search text doesn't add to it. Clearing from `Filters` resets the class and
  // leaves the search standing.
  return (
    <Card>
      <Table
        name="Template wajah"
        data={templates}
        columns={columns}
        card={(template) => <TemplateCard template={template} onDelete={() => remove.run(template)} />}
        actions={
          !isMobile &&
          ((template) => (
            <RowActions
              name={nameOf(template)}
              actions={[{ label: 'Hapus Template', icon: Trash2, onClick: () => remove.run(template), isDanger: true }]}
            />
          ))
        }
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nama atau NIS..."
              value={search}
              onChange={(text) => narrow({ search: text })}
            />
            <Filters count={Number(!!kelas_id)} onClear={() => narrow({ kelas_id: '' })}>
              <div className="md:w-52">
                <KelasSelect
                  clearable
                  aria-label="Kelas"
                  placeholder="Semua kelas"
                  value={kelas_id}
                  onValueChange={(id) => narrow({ kelas_id: id })}
                />
              </div>
            </Filters>
          </>
        }
        toolbarRight={
          <AppButton onClick={() => record(true)}>
            <ScanFace aria-hidden /> Rekam Wajah
          </AppButton>
        }
        emptyMessage={<NoRows name="template wajah" icon={ScanFace} onClear={isNarrowed && clear} />}
        {...paging}
      />
      <OnDemand>{isRecording && <FaceRecordingModal onClose={() => record(false)} />}</OnDemand>
    </Card>
  )
}

/**
 * `||` rather than `??`, so an empty name becomes `-` just as a missing student does. The result
 * also names the row for its actions.
 */
const nameOf = ({ Siswa }: FaceTemplate) => Siswa?.nama_siswa || '-'
const classOf = ({ Siswa }: FaceTemplate) => Siswa?.Kelas?.nama_kelas || '-'
/**
 * A template without a source, or with an empty one, reads `Default`. The recording dialog sends
 * `Foto` or `Kamera`.
 */
const sourceOf = ({ source }: FaceTemplate) => <Badge>{source || 'Default'}</Badge>

/**
 * `_nama` and `_kelas` are no fields of the template, so their renderers skip the first argument
 * and read the whole row. The NIS column is keyed by `Siswa` and gets the student record, which
 * may be absent.
 */
const columns: TableColumn<FaceTemplate>[] = [
  { key: '_nama', label: 'Nama Siswa', render: (_, template) => nameOf(template) },
  { key: 'Siswa', label: 'NIS', render: (siswa) => siswa?.nis || '-' },
  { key: '_kelas', label: 'Kelas', render: (_, template) => classOf(template) },
  { key: 'source', label: 'Sumber', render: (_, template) => sourceOf(template) },
  { key: 'created_at', label: 'Waktu Rekam', render: (at) => formatTanggal(at) },
]

/**
 * The button deletes nothing by itself: `onDelete` leads to `remove.run`, which holds the wording
 * of the question.
 */
const TemplateCard = ({ template, onDelete }: { template: FaceTemplate; onDelete: () => void }) => (
  <UnfoldingCard title={nameOf(template)} line={`NIS: ${template.Siswa?.nis || '-'} • Kelas ${classOf(template)}`}>
    <p className="text-muted">
      Waktu Rekam {formatTanggal(template.created_at)} {sourceOf(template)}
    </p>
    <AppButton variant="remove" size="sm" className="justify-self-start" onClick={onDelete}>
      Hapus Template
    </AppButton>
  </UnfoldingCard>
)

const guide = {
  title: 'Panduan Rekam Wajah',
  description: 'Daftarkan wajah siswa ke dalam sistem AI untuk fitur presensi nirsentuh.',
  items: [
    { text: 'Pastikan pencahayaan cukup saat melakukan perekaman wajah.' },
    { text: 'Wajah harus menghadap kamera secara lurus tanpa kacamata hitam atau masker.' },
    { text: 'Sistem akan mengekstrak ciri wajah unik (descriptor) dan menyimpannya secara aman.' },
  ],
}
