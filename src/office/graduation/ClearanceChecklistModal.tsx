/*
 * Shows a student's clearance posts beside a preview of the letter they lead to, and stores each
 * change of a post as it is made. The default export only settles whose checklist it is; the
 * checklist itself owns both queries, the mutation and the choice of which post is being edited.
 * Rows and their editor hold no server data: they get a post's state from above and hand a
 * complete new state back through onSave. Whether the letter counts as valid is taken from the
 * status query, not from the letter's own data.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { CircleCheck, CircleX, Pencil, RefreshCw } from 'lucide-react'
import { useState } from 'react'

import { useJenjang } from '@/academic/state'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'

import { BebasAdministrasiSheet } from './BebasAdministrasiSheet'
import { clearanceQueries } from './queries'
import { CLEARANCE_POSTS, isCleared, withoutInternship, type ClearancePost, type ClearancePostState } from './rules'
import { useUpdateClearance } from './writes'

/**
 * With siswaId the picker is skipped. onSuccess runs after every saved post, not once when the
 * dialog closes.
 */
type Props = { onClose: () => void; siswaId?: string; onSuccess?: () => void }

const title = 'Lembar Verifikasi Bebas Administrasi Sekolah'

/** The five posts that a graduate must be clear of, above their letter. Without a student it first asks for one. */
export default function ClearanceChecklistModal({ siswaId, ...props }: Props) {
  const [picked, pick] = useState<string>()
  // A student given by the caller wins over a picked one, and the picker below is reached only
  // when there is neither.
  const id = siswaId ?? picked
  // The key ties the checklist to one student. Should the id change, React mounts a new one, so an
  // open editor with half-typed text cannot end up being saved for somebody else.
  if (id) return <Checklist key={id} siswaId={id} {...props} />
  return (
    <Modal size="lg" title={title} description="Pilih siswa tingkat akhir atau lulusan." onClose={props.onClose}>
      <div className="min-h-64">
        <SmartStudentPicker aria-label="Siswa" alsoFind="graduates" onSelect={(siswa) => pick(siswa.id)} />
      </div>
    </Modal>
  )
}

function Checklist({ siswaId, onClose, onSuccess }: Props & { siswaId: string }) {
  const status = useQuery(clearanceQueries.status(siswaId))
  const letter = useQuery(clearanceQueries.letter(siswaId))
  useDocumentRead('Status pos', status)
  useDocumentRead('Pratinjau surat', letter)
  const { tenantInfo } = usePrintHeaderData()
  const update = useUpdateClearance()
  // Holds one code, so one post at most is open. Opening another unmounts the first editor and
  // drops what was typed there.
  const [edited, edit] = useState<ClearancePost>()
  // Until the status is read these are undefined and is_all_cleared is false, so the badge shows
  // waiting and the sheet is not marked valid on a guess.
  const { siswa, pos_clearance, is_all_cleared = false } = status.data ?? {}

  function save(code: ClearancePost, state: ClearancePostState) {
    // Before the status is known every row is drawn from an empty state. Saving from such a row
    // would overwrite the stored officer and note with blanks, so nothing is sent.
    if (!status.data) return
    // The code is used as it stands as the key into pos_clearance, but goes out in upper case. The
    // request carries the whole post: for an untouched post, {} with petugas 'Sari' is sent as
    // BELUM_BEBAS, an empty catatan and 'Sari'.
    update.mutate(
      {
        siswa_id: siswaId,
        pos: code.toUpperCase(),
        // A note alone clears nothing.
        status: state.status ?? 'BELUM_BEBAS',
        catatan: state.catatan ?? '',
        petugas_nama: state.petugas ?? '',
      },
      {
        // The editor closes only after the save has succeeded; on a failure it stays open with the
        // typed text, ready for another try.
        onSuccess: () => {
          onSuccess?.()
          // Another post's officer may be typed by now.
          edit((now) => (now === code ? undefined : now))
        },
      },
    )
  }

  // Refreshing rereads status and letter together, because the sheet combines the letter's data
  // with the validity from the status. The failure text needs both no data and no loading, so a
  // letter read earlier stays on screen when a later refresh fails.
  return (
    <UniversalDocumentModal
      title={title}
      subtitle={siswa ? `${siswa.nama_siswa} (NIS: ${siswa.nis || '-'} | Kelas: ${siswa.kelas})` : 'Pelepasan Siswa'}
      documentTitle={siswa && `Bebas Administrasi ${siswa.nama_siswa}`}
      allowLogoToggles
      onClose={onClose}
      aside={
        <section className="grid grid-cols-1 gap-2 p-3">
          <h3 className="font-semibold">Checklist 5 Pos Verifikasi Administrasi</h3>
          <p className="text-sm text-muted">
            Klik tombol toggle status pada pos untuk menandai lunas atau verifikasi bebas tanggungan.
          </p>
          <Badge variant={is_all_cleared ? 'green' : 'amber'} className="justify-self-start">
            {is_all_cleared ? 'SEMUA POS TUNTAS (BEBAS)' : 'MENUNGGU VERIFIKASI'}
          </Badge>
          <ul className="divide-y overflow-clip rounded-md border">
            {CLEARANCE_POSTS.map((post) => (
              <PostRow
                key={post.code}
                post={post}
                state={pos_clearance?.[post.code] ?? {}}
                isEdited={edited === post.code}
                onEdit={(isOpen) => edit(isOpen && status.data ? post.code : undefined)}
                onSave={(state) => save(post.code, state)}
              />
            ))}
          </ul>
          <AppButton
            variant="outline"
            disabled={letter.isFetching}
            onClick={() => void Promise.all([status.refetch(), letter.refetch()])}
          >
            <RefreshCw aria-hidden className={clsx(letter.isFetching && 'animate-spin')} /> Segarkan Pratinjau
          </AppButton>
        </section>
      }
    >
      {letter.data && <BebasAdministrasiSheet data={letter.data} tenantInfo={tenantInfo} isValid={is_all_cleared} />}
      {letter.isLoading && <Spinner text="Menyusun surat keterangan bebas administrasi..." />}
      {!letter.data && !letter.isLoading && (
        <p className="p-8 text-center">Gagal memuat pratinjau surat bebas administrasi</p>
      )}
    </UniversalDocumentModal>
  )
}

type EditorProps = {
  state: ClearancePostState
  /**
   * True opens the editor, false closes it without saving.
   */
  onEdit: (isOpen: boolean) => void
  /**
   * Expects the full state of the post, not a patch: a field left out is sent as blank, and a
   * missing status as not cleared.
   */
  onSave: (state: ClearancePostState) => void
}

/**
 * The editor props are kept together in one rest object so that they can be passed on unchanged to
 * the officer editor.
 */
function PostRow({
  post,
  isEdited,
  ...editor
}: EditorProps & { post: (typeof CLEARANCE_POSTS)[number]; isEdited: boolean }) {
  // Descriptions are written with the vocational school in mind; at other levels they go through
  // withoutInternship before they are shown.
  const { isJenjangSmk } = useJenjang()
  const { state, onEdit, onSave } = editor
  // One verdict drives the colours, the icon, aria-checked and the next status, so they cannot
  // disagree. A click on a cleared post sends BELUM_BEBAS, on any other BEBAS, and the spread
  // state keeps officer and note.
  const isFree = isCleared(state)
  return (
    <li className={clsx('flex items-start gap-1 py-2 pr-2', !isFree && 'bg-danger-tint')}>
      <IconButton
        role="switch"
        aria-checked={isFree}
        label={post.title}
        title="Klik untuk mengubah status Bebas / Belum Bebas"
        icon={isFree ? CircleCheck : CircleX}
        className={isFree ? 'text-green-ink' : 'text-rose-ink'}
        onClick={() => onSave({ ...state, status: isFree ? 'BELUM_BEBAS' : 'BEBAS' })}
      />
      <div className="min-w-0 grow text-sm">
        <p className="text-base font-medium">
          {post.title} <Badge variant={isFree ? 'green' : 'rose'}>{isFree ? 'Lunas / Bebas' : 'Belum Bebas'}</Badge>
        </p>
        <p className="text-muted">{isJenjangSmk ? post.description : withoutInternship(post.description)}</p>
        {isEdited ? (
          <OfficerEditor {...editor} />
        ) : (
          <p>
            Petugas: <b>{state.petugas || '-'}</b>
            {state.catatan && (
              <>
                {' '}
                • Ket: <i>{state.catatan}</i>
              </>
            )}
          </p>
        )}
      </div>
      {!isEdited && (
        <IconButton
          small
          icon={Pencil}
          title="Ubah Nama Petugas & Catatan"
          label={`Ubah petugas ${post.title}`}
          onClick={() => onEdit(true)}
        />
      )}
    </li>
  )
}

function OfficerEditor({ state, onEdit, onSave }: EditorProps) {
  // Copied once on mount. The editor is mounted only while its post is being edited, so each
  // opening starts from the stored values, cancelling needs no reset, and a refresh in the
  // meantime does not overwrite the typing.
  const [typed, setTyped] = useState({ petugas: state.petugas ?? '', catatan: state.catatan ?? '' })
  // Called as a function rather than rendered as a component: a component defined in here would be
  // a new type on each render, and the field would lose focus at every keystroke.
  const input = (name: keyof typeof typed, hint: string) => (
    <AppInput
      aria-label={hint}
      placeholder={hint}
      value={typed[name]}
      onChange={({ target }) => setTyped({ ...typed, [name]: target.value })}
    />
  )
  // Saving lays the typed fields over the state, so the status survives: BEBAS with officer 'A',
  // edited to 'B', is sent as BEBAS with 'B'.
  return (
    <div className="mt-1.5 grid gap-1.5">
      {input('petugas', 'Nama Petugas Verifikator')}
      {input('catatan', 'Catatan / No. Tanda Terima')}
      <div className="flex justify-end gap-1.5">
        <AppButton size="sm" variant="outline" onClick={() => onEdit(false)}>
          Batal
        </AppButton>
        <AppButton size="sm" onClick={() => onSave({ ...state, ...typed })}>
          Simpan
        </AppButton>
      </div>
    </div>
  )
}
