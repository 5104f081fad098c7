/*
 * Runs the form that creates a student or edits a record, either in three steps or as one section
 * alone. useSource settles which record is edited, useRecordForm holds the values over all steps,
 * and store turns them into the body that useSaveBiodata sends. What is sent depends on who edits:
 * staff send the whole payload, students who edit their own record what ownChanges makes of it.
 * The photo waits in the Wizard's state and goes out with the same save. Until a record that must
 * be read has arrived and filled the form, no form is shown.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowLeft, ArrowRight } from 'lucide-react'
import { useState } from 'react'
import { z } from 'zod'

import { errorText } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { siswaApi } from '@/students/api'
import { readOwnSiswa } from '@/students/identity/api'
import { useMySiswaProfile } from '@/students/identity/queries'
import { EMAIL_EMPTIED } from '@/teachers/register/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { CHANGED } from '@/ui/form/Field'
import { FormSection, useCarefulClose, useRecordForm } from '@/ui/form/FormModal'

import { PendingPhoto } from './PendingPhoto'
import { profileQuery } from './queries'
import {
  buildStudentPayload,
  formValuesOf,
  ownChanges,
  recordedValues,
  withoutGuesses,
  type StudentFormValues,
  type StudentSource,
} from './rules'
import { groups, pageOf, steps } from './sections'
import { usePostalCode } from './usePostalCode'
import { useSaveBiodata } from './writes'

export { calculateProfileCompleteness } from '@/students/identity/rules'

type Props = {
  onClose: () => void
  /** The whole record. Never a list's row: the fields that it lacks would be saved as empty. */
  siswa?: StudentSource | null
  /**
   * Another way to hand over the same record; useSource takes siswa first.
   */
  siswaData?: StudentSource | null
  /** Whose record to read. Without a record or an id, a signed-in student edits their own. */
  siswaId?: string
  /**
   * Left out, it means editing.
   */
  mode?: 'create' | 'edit'
  initialStep?: 1 | 2 | 3
  /** One section of the record alone; "all" is the three steps. */
  activeSection?: string
  /**
   * Called after a successful save, just before onClose.
   */
  onSuccess?: () => void
}

/** Adds a student, or lets a record be corrected step by step. */
export default function SiswaOnboardingModal(props: Props) {
  const { mode, siswa, siswaData = siswa, siswaId = siswaData?.id } = props
  // A change of mode or student mounts a new Wizard, so that values, step and photo of one student
  // cannot end up in the record of the next.
  return <Wizard key={`${mode} ${siswaId}`} {...props} />
}

const blank = formValuesOf({})
const anything = z.custom<StudentFormValues>()
/**
 * These two rules bind new students alone; editing an old record does not ask for a name or a
 * class through them.
 */
const newStudent = anything
  .refine(({ nama_siswa }) => nama_siswa.trim(), { path: ['nama_siswa'], message: 'Nama lengkap siswa wajib diisi' })
  .refine(({ kelas_id }) => kelas_id, { path: ['kelas_id'], message: 'Rombel kelas wajib dipilih' })
/**
 * Used when staff edit a record that already has an email: it may be changed but not emptied.
 */
const withEmail = anything.refine(({ email }) => email.trim(), { path: ['email'], message: EMAIL_EMPTIED })

/**
 * The ids are the step numbers as text, since the switcher is given String(step) and its answer is
 * turned back with Number.
 */
const stepTabs = ['1. Pribadi', '2. Alamat', '3. Keluarga'].map((label, i) => ({ id: String(i + 1), label }))

function Wizard(props: Props) {
  const { siswaId, mode = 'edit', initialStep = 1, activeSection = 'all', onSuccess, onClose } = props
  const isNew = mode === 'create'
  const { source, read } = useSource(props)
  const isStaffEditor = useIsStaffEditor()
  // The step is kept along with the initialStep it started from, so that a new initialStep can be
  // told from the user's own moves.
  const [{ step, first }, setStep] = useState<{ step: number; first: number }>({
    step: initialStep,
    first: initialStep,
  })
  // Adjusted while rendering, so the old step is not painted first. If the user stands on step 3
  // and initialStep goes from 1 to 2, first is still 1 and the step becomes 2. Setting first as
  // well is what ends the repetition.
  if (first !== initialStep) setStep({ step: initialStep, first: initialStep })
  const goTo = (next: number) => setStep({ step: next, first: initialStep })
  const [photo, setPhoto] = useState<File>()

  // The id on the record comes before the one passed in; a new student has none yet.
  const id = isNew ? undefined : (source?.id ?? siswaId)
  const name = source?.nama_siswa || source?.nama || source?.name || ''
  const save = useSaveBiodata()
  // For readAgain, staff with an id fetch the record by it, while others read their own and fall
  // back on the source if nothing comes back. The source also decides the schema, by whether it
  // already holds an email.
  const form = useRecordForm({
    schema: isNew ? newStudent : isStaffEditor && source && recordedValues(source).email ? withEmail : anything,
    blank,
    mode,
    record: source,
    readAgain: async () =>
      isStaffEditor && id ? siswaApi.detail(id) : (((await readOwnSiswa(id)) as StudentSource | null) ?? source),
    shown: formValuesOf,
    save: store,
  })
  // The fields may stand on another step, and the record that could not be read again has none.
  const { root, ...wrong } = form.formState.errors
  // Gathers the form's general error and the fields marked CHANGED, since their fields may not be
  // on screen. An error without a message becomes an empty list, which flatMap drops.
  const unsaved = [root, ...Object.values(wrong).filter((error) => error.type === CHANGED)].flatMap(
    (error) => error?.message ?? [],
  )
  usePostalCode(form)
  const close = useCarefulClose({ form, save, onClose })

  function store(values: StudentFormValues) {
    // Students who edit an existing record of their own go through ownChanges, which compares
    // against the source; a new record or one without a source has nothing to compare with and
    // takes the full payload.
    const given =
      isStaffEditor || isNew || !source ? buildStudentPayload(values, isStaffEditor) : ownChanges(values, source)
    // The groups this dialog can show: those of all three steps together, or of the one section.
    // The two constants are declared further down, which works because store does not run before a
    // submit.
    const pages = hasSteps ? steps.flatMap((page) => page.shows) : shows
    const body = source ? withoutGuesses(given, values, source, { shows: pages, photo }) : given
    // Calls the plain onClose and not close, so a form that has just been saved does not go
    // through the careful closing.
    const finish = () => {
      onSuccess?.()
      onClose()
    }
    save.mutate({ id, isNew, body, name: isNew ? values.nama_siswa : name, photo }, { onSuccess: finish })
  }

  const hasSteps = activeSection === 'all'
  const { title, badge, shows } = pageOf(activeSection, step, isNew)
  const className = source?.Kelas?.nama_kelas ?? source?.nama_kelas
  // Without an id there is no owner to give to the fields, as with a new student. Anyone who is
  // not a staff editor gets them with isLocked set.
  const fields = { form, owner: id ? { id, name } : undefined, isLocked: !isStaffEditor, className }
  const isLast = !hasSteps || step === steps.length
  // When validation fails, an email error leads to step 2 and any other to step 1, so a missing
  // class brings the user back to where it is chosen. The form is keyed by step, which makes React
  // mount it anew and call toTop; the values live in the Wizard and survive that.
  return (
    <Modal title={title} size="3xl" onClose={close}>
      {read && !(source && form.isFilled) ? (
        <Reading query={read} name="Data siswa" />
      ) : (
        // Each step begins at its top.
        <form
          key={step}
          ref={toTop}
          noValidate
          onSubmit={(event) => void form.handleSubmit(store, ({ email }) => goTo(email ? 2 : 1))(event)}
        >
          <div className="grid gap-x-4 gap-y-3.5 sm:grid-cols-2">
            <p className="col-span-full flex flex-wrap items-center gap-2 text-sm text-muted">
              {badge && <Badge variant="primary">{badge}</Badge>}
              {[name, source?.nisn || source?.nis, className].filter(Boolean).join(' • ')}
            </p>
            {hasSteps && (
              <TabSwitcher
                aria-label="Langkah"
                className="col-span-full w-full *:grow"
                options={stepTabs}
                activeTab={String(step)}
                onChange={(next) => goTo(Number(next))}
              />
            )}
            {shows.includes('identity') && (
              <PendingPhoto name={name} stored={source?.foto} photo={photo} onPhoto={setPhoto} />
            )}
            {shows.map((group) => {
              const { title: heading, Fields } = groups[group]
              return (
                <FormSection key={group} title={heading}>
                  <Fields {...fields} />
                </FormSection>
              )
            })}
          </div>
          <ModalFooter>
            {/* Beside the button: the top of a long step is out of sight. */}
            {(save.error || unsaved.length > 0) && (
              <AppAlert variant="destructive" className="basis-full!">
                {unsaved.length
                  ? `Belum tersimpan. ${unsaved.join(' ')}`
                  : errorText(save.error, 'Gagal menyimpan data siswa')}
              </AppAlert>
            )}
            {hasSteps && step > 1 ? (
              <AppButton variant="outline" onClick={() => goTo(step - 1)}>
                <ArrowLeft aria-hidden /> Kembali
              </AppButton>
            ) : (
              <AppButton variant="outline" disabled={save.isPending} onClick={close}>
                Batal
              </AppButton>
            )}
            {!isLast && (
              <AppButton variant="outline" onClick={() => goTo(step + 1)}>
                Lanjut <ArrowRight aria-hidden />
              </AppButton>
            )}
            <AppButton type="submit" isLoading={save.isPending || form.formState.isSubmitting}>
              Simpan
            </AppButton>
          </ModalFooter>
        </form>
      )}
    </Modal>
  )
}

/**
 * Kept outside the component so that the ref is the same function at each render. An inline one
 * would be called again each time and throw the dialog back to its top in the middle of typing.
 * React passes null when the form goes away.
 */
const toTop = (form: HTMLFormElement | null) => {
  if (form?.parentElement) form.parentElement.scrollTop = 0
}

/** The record to edit, and the read that must succeed before anything is saved over it. */
function useSource({ mode, siswa, siswaData, siswaId }: Props) {
  const given = siswa ?? siswaData
  // A record that was handed over is used as it is; only an edit with an id and no record needs a
  // read.
  const isToRead = mode !== 'create' && !given && !!siswaId
  // A hook cannot be skipped, so the query is set up in any case, without an id when there is
  // nothing to read.
  const read = useQuery(profileQuery(isToRead ? siswaId : undefined))
  const { siswaProfile } = useMySiswaProfile()
  // The signed-in student's own profile is used only if no siswaId was given. With an id, a
  // pending read leaves this empty and does not fall back on somebody else's record.
  const found = given ?? (siswaId ? read.data : (siswaProfile as StudentSource | null))
  const source: StudentSource | undefined = mode === 'create' ? undefined : (found ?? undefined)
  // The read is passed on only when it is needed; otherwise the Wizard would wait for an answer
  // that nobody asked for.
  return { source, read: isToRead ? read : undefined }
}

function useIsStaffEditor() {
  const { isSiswa, isAdmin, isKurikulum, isKesiswaan, isTUKepala, isWaliKelas, isKaprog, canAny } = useRoleFlags()
  const hasPost = isAdmin || isKurikulum || isKesiswaan || isTUKepala || isWaliKelas || isKaprog
  // A student account is never a staff editor, whatever posts or rights come with it.
  return !isSiswa && (hasPost || canAny(['academic.students.update', 'academic.students.create']))
}
