/*
 * Lets visitors send a guest book entry or a message to the school, and gives them a ticket code
 * in return. Both dialogs keep their fields in a shared hook and their request in a mutation, and
 * pass that mutation to a common form. The form sends, shows an error or switches to the receipt
 * according to the mutation's state. After a success the fields are emptied, and resetting the
 * mutation brings back the blank form.
 */
import type { UseMutationResult } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal } from '@/ui/dialog/Modal'

import { dataOf, publicPortalApi } from './api'
import { Muted } from './parts'
import type { Aspiration, GuestEntry, Receipt } from './rules'
import { Problem, Result, useAsking, type ServiceProps } from './serviceParts'

/**
 * Holds all fields of a form in one object and hands out ready-made props per field. The inputs
 * show the raw text, so spaces can be typed normally, while checks and requests use the trimmed
 * copy.
 */
function useFields<Values extends Record<string, string>>(blank: Values) {
  // blank sets the start values on the first render; passing a new object on later renders does
  // not disturb what was typed.
  const [values, setValues] = useState(blank)
  // Copies the values of the current render and replaces one. Two calls from the same render would
  // both start from the old copy and the later would win, so an event should set a single field.
  const set = (name: keyof Values) => (value: string) => setValues({ ...values, [name]: value })
  return {
    trimmed: Object.fromEntries(Object.entries(values).map(([name, value]) => [name, value.trim()])) as Values,
    // Goes back to the start values, which aren't all empty: the selects return to choices such as
    // 'Tata Usaha' or 'Saran'.
    clear: () => setValues(blank),
    // For controls that report the new value itself, such as the selects.
    choice: (name: keyof Values) => ({ value: values[name] as string, onChange: set(name) }),
    // For inputs that report a change event, from which the text is taken before it reaches set.
    text: (name: keyof Values) => ({
      value: values[name],
      onChange: (event: { target: { value: string } }) => set(name)(event.target.value),
    }),
  }
}

/**
 * Makes options whose value is the visible label, so the wording chosen is also what gets sent.
 * Start values in the forms must repeat a label exactly to be preselected.
 */
const named = (...labels: string[]) => labels.map((label) => ({ value: label, label }))

const officials = named(
  'Tata Usaha',
  'Kepala Sekolah',
  'Waka Kurikulum',
  'Waka Kesiswaan',
  'Hubungan Industri',
  'Guru BK',
  'Wali Kelas',
)
/**
 * Here the code that is sent differs from the label, unlike the lists made with named.
 */
const books = [
  { value: 'UMUM', label: 'Tamu umum' },
  { value: 'KHUSUS', label: 'Tamu dinas' },
]

/**
 * Name and purpose must be non-empty after trimming; the other fields may stay as they are. State
 * lives here, outside Modal, so it lasts as long as this component is mounted.
 */
export function GuestBook({ isOpen, slug, schoolName, onClose }: ServiceProps) {
  const {
    trimmed: entry,
    text,
    choice,
    clear,
  } = useFields<GuestEntry>({
    nama_tamu: '',
    instansi_tamu: '',
    kontak_tamu: '',
    pejabat_dituju: 'Tata Usaha',
    kategori_buku: 'UMUM',
    keperluan_tamu: '',
  })
  // A blank or spaces-only institution is replaced in the request, not in the field, so the
  // visitor doesn't see text appear that they didn't type.
  const sending = useAsking<void, Receipt>(() =>
    dataOf(
      publicPortalApi.submitGuestBook(slug, {
        ...entry,
        instansi_tamu: entry.instansi_tamu || 'Masyarakat Umum / Wali Siswa',
      }),
    ),
  )
  return (
    <Modal isOpen={isOpen} title="Buku Tamu PTSP" description={schoolName} closeLabel="Tutup" onClose={onClose}>
      <Submission
        sending={sending}
        isComplete={!!entry.nama_tamu && !!entry.keperluan_tamu}
        failed="Gagal mengirim registrasi kunjungan."
        onSent={clear}
      >
        <AppInput required label="Nama Lengkap" autoComplete="name" {...text('nama_tamu')} />
        <AppInput label="Instansi" {...text('instansi_tamu')} />
        <AppInput label="Nomor Telepon" type="tel" {...text('kontak_tamu')} />
        <div className="grid grid-cols-2 gap-3">
          <LabelledSelect label="Yang Dituju" options={officials} {...choice('pejabat_dituju')} />
          <LabelledSelect label="Kategori" options={books} {...choice('kategori_buku')} />
        </div>
        <Textarea required label="Keperluan" {...text('keperluan_tamu')} />
      </Submission>
    </Modal>
  )
}

const topics = named('Saran', 'Pembelajaran', 'Sarana Sekolah', 'Pelayanan', 'Keamanan dan Kenyamanan')

/**
 * The message is the one thing demanded. Name and contact go out as empty strings when left blank,
 * matching the promise in the description.
 */
export function AspirationDialog({ isOpen, slug, onClose }: ServiceProps) {
  const { trimmed, text, choice, clear } = useFields<Aspiration>({ nama: '', kontak: '', kategori: 'Saran', pesan: '' })
  const sending = useAsking<void, Receipt>(() => dataOf(publicPortalApi.submitAspirasi(slug, trimmed)))
  return (
    <Modal
      isOpen={isOpen}
      title="Kotak Aspirasi"
      description="Dibaca oleh tata usaha dan pimpinan sekolah. Nama dan kontak boleh dikosongkan."
      closeLabel="Tutup"
      onClose={onClose}
    >
      <Submission sending={sending} isComplete={!!trimmed.pesan} failed="Gagal mengirim aspirasi." onSent={clear}>
        <LabelledSelect label="Perihal" options={topics} {...choice('kategori')} />
        <Textarea required label="Isi Aspirasi" rows={5} {...text('pesan')} />
        <AppInput label="Nama" {...text('nama')} />
        <AppInput label="Kontak" {...text('kontak')} />
      </Submission>
    </Modal>
  )
}

/**
 * The mutation takes no variables, because the dialogs' request functions read the field values
 * themselves. That lets one form serve both.
 */
type SubmissionProps = {
  sending: UseMutationResult<Receipt, Error, void>
  isComplete: boolean
  failed: string
  onSent: () => void
  children: ReactNode
}

/** The form, and once it is sent, the receipt with its ticket. */
function Submission({ sending, isComplete, failed, onSent, children }: SubmissionProps) {
  // A stored receipt takes the place of the form. The reset button clears the mutation, so data is
  // undefined again and the form returns.
  if (sending.data) {
    return (
      <Result>
        <h3 className="font-semibold">Terima kasih, kiriman Anda sudah tercatat.</h3>
        <p className="text-xl font-bold select-all">{sending.data.ticket_code}</p>
        <Muted>Simpan nomor tiket ini untuk melacaknya melalui menu Layanan.</Muted>
        <AppButton variant="outline" size="sm" onClick={sending.reset}>
          Isi Lagi
        </AppButton>
      </Result>
    )
  }
  return (
    <form
      className="grid gap-3"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page, losing the
        // dialog.
        event.preventDefault()
        // Repeats the condition of the disabled button, so a submit event that reaches the handler
        // another way can't send an incomplete form. The fields are cleared on success alone;
        // after a failure the text is still there to send again.
        if (isComplete) sending.mutate(undefined, { onSuccess: onSent })
      }}
    >
      {children}
      {sending.isError && <Problem>{errorText(sending.error, failed)}</Problem>}
      <AppButton type="submit" variant="primary" isLoading={sending.isPending} disabled={!isComplete}>
        Kirim
      </AppButton>
    </form>
  )
}
