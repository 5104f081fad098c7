/*
 * Leads from the choice of a graduate to a recorded handover of the diploma. The outer part looks
 * the student up in the register and, once found, replaces the picker with the desk. The desk
 * keeps serial number, date and recipient in state and shows them live on the sheet in the
 * preview. Sending goes through the checks, a confirmation and the building of the request, in
 * that order. Once a handover counts as filed, the form disappears and the sheet shows the filed
 * values.
 */
import { useQuery } from '@tanstack/react-query'
import { useState, type ChangeEvent } from 'react'
import toast from 'react-hot-toast'

import { useCan } from '@/core/auth'
import { getTenantToday } from '@/core/time'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { DatePicker } from '@/ui/controls/DatePicker'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { BastDocumentSheet } from './BastDocumentSheet'
import { clearanceQueries } from './queries'
import {
  CLEARANCE_POSTS,
  handoverOf,
  handoverRequest,
  hasDiploma,
  isCleared,
  RECIPIENT_STANDINGS,
  type BukuEkspedisiEntry,
  type Recipient,
  type SchoolSigner,
} from './rules'
import { useIssueBast } from './writes'

/** The year is that of the register in which the student stands. */
type Props = { onClose: () => void; siswaId?: string; tahunPelajaranId?: string }

const title = 'Berita Acara Serah Terima Ijazah (BAST)'

/** Hands a diploma over, or shows the record of one that has been. Without a student it first asks for one. */
export default function BastIjazahModal(props: Props) {
  // The key remounts the inner component when the caller passes another student; its
  // `useState(siswaId)` would otherwise hold on to the first one.
  return <ForGraduate key={props.siswaId} {...props} />
}

function ForGraduate({ siswaId, tahunPelajaranId, onClose }: Props) {
  const [id, pick] = useState(siswaId)
  // The usual picker knows only those who are still at school.
  const register = useQuery(clearanceQueries.register(tahunPelajaranId))
  // Searches all entries, while the picker offers only those with a diploma. Nothing is found
  // before the register has loaded, so the picker in its loading state shows first even when the
  // caller named a student.
  const graduate = register.data?.entries.find(({ siswa_id }) => siswa_id === id)
  // The assertion on `register.data` holds because `graduate` can only have come out of it.
  if (graduate) return <HandoverDesk graduate={graduate} signer={register.data!.penandatangan} onClose={onClose} />
  return (
    <Modal size="lg" title={title} description="Pilih lulusan yang mengambil ijazah." onClose={onClose}>
      <div className="min-h-64">
        <SearchableSelect
          aria-label="Lulusan"
          placeholder="Ketik nama atau NIS..."
          emptyMessage="Tidak ditemukan."
          options={register.data?.entries.filter(hasDiploma).map(({ siswa_id, nama_siswa, nis, kelas }) => ({
            value: siswa_id,
            label: `${nama_siswa} (${nis || '-'}) - ${kelas}`,
          }))}
          isLoading={register.isLoading}
          isError={register.isError}
          refetch={register.refetch}
          onValueChange={pick}
        />
      </div>
    </Modal>
  )
}

type Desk = { graduate: BukuEkspedisiEntry; signer: SchoolSigner; onClose: () => void }

function HandoverDesk({ graduate, signer, onClose }: Desk) {
  const { siswa_id: siswaId, nama_siswa: student } = graduate
  const canIssue = useCan('correspondence.outbox.manage')
  const preview = useQuery(clearanceQueries.handover(siswaId))
  const clearance = useQuery(clearanceQueries.status(siswaId))
  useDocumentRead('Berita acara', preview)
  const { tenantInfo } = usePrintHeaderData()
  const issue = useIssueBast()
  const confirm = useConfirm()
  // The preview's own record comes first, then what this dialog has just sent with success, and
  // last what the register entry tells. The middle source closes the form right after sending,
  // without waiting for the preview to be read again.
  const filed = preview.data?.serah_terima ?? (issue.isSuccess ? issue.variables : handoverOf(graduate))

  const [serial, setSerial] = useState('')
  // The function is passed uncalled, so React asks it for the date only when the desk mounts, not
  // on each render.
  const [date, setDate] = useState(getTenantToday)
  // Holds just what the user has changed. The rest comes from the defaults merged in below, so an
  // untouched form names the graduate as the recipient.
  const [typedRecipient, setRecipient] = useState<Partial<Recipient>>({})
  // Mostly the graduate comes in person.
  const penerima = { status: 'SISWA', hubungan: 'Siswa', nama: student, nik: '', no_hp: '', ...typedRecipient }
  const typed = { nomor_seri_ijazah: serial, tanggal_serah_terima: date, penerima }
  // Ties one text field to the recipient. The handler spreads the earlier changes first, so typing
  // a NIK keeps a name that was entered before.
  const bind = (name: 'nama' | 'nik' | 'no_hp') => ({
    value: penerima[name],
    onChange: ({ target }: ChangeEvent<HTMLInputElement>) => setRecipient({ ...typedRecipient, [name]: target.value }),
  })
  // A status that is not in the list gives no relations instead of an error.
  const relationsOf = (status: string) => RECIPIENT_STANDINGS.find(({ value }) => value === status)?.relations ?? []
  // The posts are looked at one by one only when the status says outright that not all are
  // cleared. If a single post is then still open, `openPosts` holds that one, the warning names it
  // and the button is disabled.
  const posts = clearance.data?.is_all_cleared === false ? CLEARANCE_POSTS : []
  const openPosts = posts.filter(({ code }) => !isCleared(clearance.data?.pos_clearance?.[code]))

  // Each early return leaves the form as it was, so the user can correct an entry and try again.
  // Nothing is sent before the confirmation has been accepted.
  async function validate() {
    if (!serial.trim() || !penerima.nama.trim())
      return toast.error('Harap lengkapi nomor seri ijazah dan nama penerima')
    // Today itself is allowed; only a later date is refused. The current day is asked for anew
    // here, since the state may hold another date by now.
    if (date > getTenantToday()) return toast.error('Tanggal serah terima tidak boleh melewati hari ini.')
    // The lines are joined with line breaks, which `whitespace-pre-line` keeps visible; the empty
    // string sets the question apart with a blank line.
    const lines = [
      `Peserta Didik: ${student}`,
      `No. Seri Ijazah: ${serial}`,
      `Penerima: ${penerima.nama} (${penerima.hubungan})`,
      '',
      'Apakah Anda yakin ingin memvalidasi serah terima ini dan mencatatnya ke buku ekspedisi?',
    ]
    const isAgreed = await confirm({
      style: 'warning',
      title: 'KONFIRMASI SERAH TERIMA IJAZAH:',
      description: <span className="whitespace-pre-line">{lines.join('\n')}</span>,
      confirmText: 'Ya, Serahkan',
    })
    if (!isAgreed) return
    // The answer is either a request or a text. A string means that no request could be built: it
    // is shown as the error and nothing is sent.
    const request = handoverRequest(siswaId, typed, preview.data)
    if (typeof request === 'string') toast.error(request)
    else issue.mutate(request)
  }

  // Changing who collects replaces the typed recipient as a whole: the relation becomes the first
  // one of the new status, and NIK and phone number fall back to empty. For a status other than
  // SISWA the name is emptied explicitly, because the default would otherwise put the graduate's
  // name in the place of, say, a parent's.
  const form = (
    <div className="grid grid-cols-1 gap-3 p-3">
      <FailedRead query={clearance} name="Status bebas administrasi" />
      {openPosts.length > 0 && (
        <AppAlert variant="warning" size="sm">
          Ijazah belum dapat diserahkan. Pos yang belum bebas: {openPosts.map((post) => post.title).join(', ')}.
        </AppAlert>
      )}
      <AppInput label="Nomor Seri Ijazah" required value={serial} onChange={({ target }) => setSerial(target.value)} />
      <SimpleFormField label="Tanggal Serah Terima">
        <DatePicker value={date} onChange={setDate} />
      </SimpleFormField>
      <div className="grid grid-cols-2 gap-2">
        <LabelledSelect
          label="Diambil Oleh"
          options={RECIPIENT_STANDINGS}
          value={penerima.status}
          onChange={(status) =>
            setRecipient({ status, hubungan: relationsOf(status)[0], ...(status !== 'SISWA' && { nama: '' }) })
          }
        />
        <LabelledSelect
          label="Hubungan"
          options={relationsOf(penerima.status).map((value) => ({ value, label: value }))}
          value={penerima.hubungan}
          onChange={(hubungan) => setRecipient({ ...typedRecipient, hubungan })}
        />
      </div>
      <AppInput label="Nama Penerima" required {...bind('nama')} />
      <div className="grid grid-cols-2 gap-2">
        <AppInput label="NIK Penerima" inputMode="numeric" {...bind('nik')} />
        <AppInput label="No. HP Penerima" type="tel" {...bind('no_hp')} />
      </div>
      <AppButton
        variant="success"
        disabled={openPosts.length > 0}
        isLoading={issue.isPending}
        onClick={() => void validate()}
      >
        Validasi Serah Terima
      </AppButton>
    </div>
  )

  // The form stands beside the sheet only for a user who may issue, after the first load of the
  // preview and while nothing is filed. Waiting for the load keeps it from flashing up for a
  // diploma that is already handed over. In `data`, `serah_terima` must follow the spread, so that
  // `filed` wins over the preview's own field.
  return (
    <UniversalDocumentModal
      title={title}
      subtitle={filed ? `${student} • Tercatat di buku ekspedisi` : student}
      documentTitle={`BAST Ijazah ${student}`}
      allowLogoToggles
      aside={canIssue && !filed && !preview.isLoading && form}
      onClose={onClose}
    >
      {preview.data && (
        <BastDocumentSheet
          data={{ siswa: graduate, penandatangan: signer, ...preview.data, serah_terima: filed }}
          typed={typed}
          tenantInfo={tenantInfo}
        />
      )}
    </UniversalDocumentModal>
  )
}
