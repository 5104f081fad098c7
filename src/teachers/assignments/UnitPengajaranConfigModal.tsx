/*
 * Configures whether an assignment is taught by one teacher or divided into units, and saves that
 * choice. The modal holds only whether a save is running and whether something was edited, because
 * both decide if it may close. Inside it the units are read from the server first, and the form is
 * drawn once they are there, starting from a copy of them. Saving may take two rounds: the server
 * can ask for confirmation, and the same entries are then sent again with the consent.
 */
import { useQuery } from '@tanstack/react-query'
import { Copy, LockKeyhole } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText, Failure } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { guruQueries } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import type { guruMapelApi } from './api'
import { guruMapelQueries } from './queries'
import { scopeName, type GuruMapel } from './rules'
import { SharingSwitch, UnitPengajaranEditor } from './UnitPengajaranEditor'
import { areComplete, changedUnits, entriesOf, splitUnits } from './units'
import { useCopyUnits, useSaveUnits } from './writes'

type Props = {
  guruMapel: GuruMapel
  onClose: () => void
}

/** How one assignment is taught: by its teacher alone, or divided among several. */
export default function UnitPengajaranConfigModal({ guruMapel, onClose }: Props) {
  // Reported from the form below, since closing has to be blocked up here.
  const [isSaving, setSaving] = useState(false)
  const [isEdited, setEdited] = useState(false)
  const guard = useDiscardGuard(isEdited, isSaving)
  // Used for both ways of closing by hand. A successful save calls onClose directly instead, so
  // nobody is asked about changes that were just stored.
  const cancel = () => guard(onClose)
  return (
    <Modal title="Konfigurasi Unit Pengajaran & Kolaborasi" size="4xl" disableClose={isSaving} onClose={cancel}>
      <Configuration
        key={guruMapel.id}
        {...{ guruMapel, onClose }}
        onSaving={setSaving}
        onEdit={() => setEdited(true)}
        onCancel={cancel}
      />
    </Modal>
  )
}

/**
 * What the form needs to tell the modal, on top of the assignment itself.
 */
type ConfigurationProps = Props & {
  onSaving: (isSaving: boolean) => void
  onEdit: () => void
  onCancel: () => void
}

/**
 * Reads the units and holds the form back until they are there, because the form copies them into
 * its state just once, when it is first drawn.
 */
function Configuration({ guruMapel, ...dialog }: ConfigurationProps) {
  // Read anew at each opening: lessons may have been held in the units since.
  const view = useQuery({ ...guruMapelQueries.units(guruMapel.id), gcTime: 0, staleTime: 0 })
  // Only shows the badge. Whether a change needs consent is decided by the server's answer to a
  // save.
  const isLocked = view.data?.policy.kurikulum_lock_mid_semester_split
  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-2 rounded-md bg-sunken px-3 py-2">
        <div>
          <p className="font-medium">
            {guruMapel.Mapel?.nama_mapel ?? '-'} • Guru SK: {guruMapel.Guru?.nama_guru ?? '-'}
          </p>
          <p className="text-sm text-muted">Cakupan: {scopeName(guruMapel)}</p>
        </div>
        {isLocked && (
          <Badge variant="warning">
            <LockKeyhole aria-hidden /> Safe Lock Tengah Semester Aktif
          </Badge>
        )}
      </div>
      {view.data ? (
        <Units guruMapel={guruMapel} view={view.data} {...dialog} />
      ) : (
        <Reading query={view} name="Data unit pengajaran" />
      )}
    </>
  )
}

/**
 * Takes its shape from what the API call returns, so the two cannot drift apart.
 */
type UnitsProps = ConfigurationProps & { view: Awaited<ReturnType<typeof guruMapelApi.getUnitsOfGuruMapel>> }

function Units({ guruMapel, view, onSaving, onEdit, onCancel, onClose }: UnitsProps) {
  const { id, kelas_id } = guruMapel
  // An empty id from the server falls back to the teacher of the given assignment, too, because of
  // || instead of ??.
  const guru_id = view.guru_mapel.guru_id || guruMapel.guru_id
  const staff = useQuery(guruQueries.whole({ limit: 300 }))
  const [mode, setMode] = useState(view.guru_mapel.teaching_mode || 'SINGLE')
  // Runs at the first render only. Data that is read again later does not overwrite what has been
  // typed since.
  const [units, setUnits] = useState(() => entriesOf(view.units, guru_id))
  const [error, setError] = useState<string>()
  /** What the server wants to be sure of. */
  const [question, setQuestion] = useState<string>()
  const save = useSaveUnits()
  // Gets the id alone when the button is pressed, so entries in the form that are not yet saved
  // are not part of the request.
  const copy = useCopyUnits()
  const isShared = mode === 'COLLABORATION'

  // Turning sharing on passes the present units through splitUnits. Turning it off leaves them in
  // the state, so they are the starting point if it is turned on again. A message or question
  // about the former mode no longer applies and is cleared.
  function share(isOn: boolean) {
    setError(undefined)
    setQuestion(undefined)
    setMode(isOn ? 'COLLABORATION' : 'SINGLE')
    if (isOn) setUnits(splitUnits(units, guru_id))
  }

  // The argument is false for the ordinary button and true once the server's question has been
  // answered with yes.
  async function submit(confirmMidSemesterSplit: boolean) {
    // Checked before the save is reported as running, so this early return leaves the modal free
    // to close. A single teacher needs no units and skips the check.
    if (isShared && !areComplete(units))
      return setError('Setiap Unit Pengajaran kolaborasi wajib memiliki Nama Sub-Materi dan Guru Pengampu.')
    setError(undefined)
    onSaving(true)
    try {
      // Spreading false adds nothing, so in single mode the request has no units key at all
      // instead of an empty list.
      const mode_request = {
        teaching_mode: mode,
        confirmMidSemesterSplit,
        ...(isShared && { units: changedUnits(units) }),
      }
      // Throws on failure, so the messages and the closing below happen only after a successful
      // save.
      const { message, data } = await save.mutateAsync({ id, mode: mode_request })
      toast.success(message || 'Konfigurasi Unit Pengajaran berhasil disimpan!')
      // A warning comes along with a save that succeeded, so it is shown beside the success
      // message and does not keep the dialog open.
      if (data?.warning) toastWarning(data.warning, { duration: 5000 })
      onClose()
    } catch (failure) {
      // This one code is a question and no failure: its text is shown with a button that submits
      // again with consent. The mode and units are still in the state, so the second request
      // repeats the first apart from the flag.
      if (failure instanceof Failure && failure.code === 'MID_SEMESTER_CONFIRM_REQUIRED') setQuestion(failure.message)
      else setError(errorText(failure, 'Gagal menyimpan konfigurasi unit'))
    } finally {
      // Runs after success and failure alike; without it the modal could not be closed after a
      // failed save.
      onSaving(false)
    }
  }

  // Copying to similar classes is offered only for an assignment to a class, and not while a copy
  // or a save is running.
  return (
    <div className="mt-3 grid gap-3">
      {error && <AppAlert variant="destructive">{error}</AppAlert>}
      {question && (
        <AppAlert variant="warning">
          <p>{question}</p>
          <div className="mt-2 flex flex-wrap gap-2">
            <AppButton variant="outline" size="sm" onClick={() => setQuestion(undefined)}>
              Batal
            </AppButton>
            <AppButton variant="warning" size="sm" disabled={save.isPending} onClick={() => void submit(true)}>
              Ya, Terapkan Split Forward
            </AppButton>
          </div>
        </AppAlert>
      )}
      <SharingSwitch
        text="1 Mapel Induk Dapodik tetap utuh, namun jadwal & sesi dipecah ke beberapa unit pengampu."
        label={mode}
        isOn={isShared}
        onChange={share}
      />
      {isShared && staff.isError && <Reading query={staff} name="Daftar guru" />}
      {isShared && (
        <UnitPengajaranEditor
          units={units}
          guruOptions={staff.data ?? []}
          staff={staff}
          strukturJpPerMinggu={view.struktur_jp_per_minggu}
          defaultGuruId={guru_id}
          onChange={(next) => {
            // The entries stay in this form, while the mark that something was edited goes up to
            // the modal, whose guard takes it into account on closing.
            setUnits(next)
            onEdit()
          }}
        />
      )}
      <ModalFooter>
        {kelas_id && (
          <AppButton
            variant="outline"
            className="sm:mr-auto"
            disabled={copy.isPending || save.isPending}
            onClick={() => copy.mutate(id)}
          >
            <Copy aria-hidden /> {copy.isPending ? 'Menyalin...' : 'Salin ke Rombel Sejenis'}
          </AppButton>
        )}
        <AppButton variant="outline" disabled={save.isPending} onClick={onCancel}>
          Tutup
        </AppButton>
        <AppButton disabled={save.isPending} onClick={() => void submit(false)}>
          {save.isPending ? 'Menyimpan...' : 'Simpan Konfigurasi'}
        </AppButton>
      </ModalFooter>
    </div>
  )
}
