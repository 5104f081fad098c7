/*
 * Keeps one permit draft from the opening of the dialog until the permit is saved. `open` creates
 * the draft, the change handlers merge into it, and `onSubmit` checks it and hands it to the
 * write. An undefined draft means a closed dialog. The persona decides the first permit type, the
 * default for printing and whether the post goes along with the permit.
 */
import { useState, type SyntheticEvent } from 'react'
import toast from 'react-hot-toast'

import {
  EARLY_DISMISSAL_REASONS,
  enrolledAs,
  nameOf,
  type ExitPermit,
  type PermitType,
  type PickedStudent,
} from './rules'
import type { Persona } from './usePersona'
import { useIssuePermit } from './writes'

type Draft = { student: PickedStudent | null; tipe_izin: PermitType; alasan: string }

/** Keeps what is typed into the permit dialog, and saves it. */
export function usePermitForm(persona: Persona, print: (permit: ExitPermit) => void) {
  const isMain = persona.mode === 'UTAMA'
  const [draft, setDraft] = useState<Draft>()
  // Undefined until the checkbox is touched, so the default follows the persona: on at the main
  // desk, off at a department's. Closing the dialog does not reset a choice.
  const [wantsPrint, setWantsPrint] = useState<boolean>()
  const issue = useIssuePermit()
  // A referral's slip comes from the main desk.
  const enablePrint = wantsPrint ?? isMain
  // Merges into the newest draft. With no draft it does nothing, so a late change cannot reopen a
  // closed dialog.
  const change = (changes: Partial<Draft>) => setDraft((now) => now && { ...now, ...changes })

  /** With a department's referral, it begins with what that says. */
  function open(referral?: ExitPermit) {
    // Without its name, the department's post would not find the referral again.
    if (!isMain && !persona.namaJurusan && persona.options.length) return void toast.error('Pilih jurusan dahulu')
    if (!referral) return setDraft({ student: null, tipe_izin: isMain ? 'IZIN_KELUAR' : 'IZIN_JURUSAN', alasan: '' })
    const { SiswaAkademik, siswa_akademik_id, tipe_izin, alasan } = referral
    const { siswa, kelas } = SiswaAkademik
    // The enrolment id is carried over, so that `issue` need not look it up when the referral has
    // one.
    setDraft({ student: { ...siswa, id: siswa.id ?? '', siswa_akademik_id, kelas }, tipe_izin, alasan })
  }

  function onSubmit(event: SyntheticEvent) {
    event.preventDefault()
    if (!draft?.student) return
    const { student, tipe_izin } = draft
    const alasan = draft.alasan.trim()
    if (!alasan) return void toast.error('Alasan izin wajib diisi')
    const { id: siswa_id, siswa_akademik_id } = student
    const post = isMain ? {} : { pos_piket: persona.mode, nama_jurusan: persona.namaJurusan }
    issue.mutate(
      { siswa_id, siswa_akademik_id, tipe_izin, alasan, ...post },
      {
        onSuccess: (saved) => {
          // The student comes from the submitted draft, not from the answer, so toast and slip
          // name the one who was picked.
          const permit = { ...saved, SiswaAkademik: enrolledAs(student) }
          toast.success(`${isMain ? 'Surat izin' : 'Rujukan izin'} ${nameOf(permit)} berhasil disimpan`)
          // The next student may stand at the desk by now.
          setDraft((now) => (now?.student === student ? undefined : now))
          if (enablePrint) print(permit)
        },
      },
    )
  }

  return {
    open,
    dialog: draft && {
      onClose: () => setDraft(undefined),
      selectedStudent: draft.student ?? null,
      onSelectStudent: (student: PickedStudent | null) => change({ student }),
      tipeIzin: draft.tipe_izin,
      onTipeIzinChange: (tipe_izin: PermitType) => change({ tipe_izin }),
      alasan: draft.alasan,
      onAlasanChange: (alasan: string) => change({ alasan }),
      quickReasons: draft.tipe_izin === 'PULANG_AWAL' ? EARLY_DISMISSAL_REASONS : persona.reasons,
      onSubmit,
      savingPermit: issue.isPending,
      enablePrint,
      onEnablePrintChange: setWantsPrint,
      personaMode: persona.mode,
      accentColor: persona.accentColor,
    },
  }
}
