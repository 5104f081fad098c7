/*
 * Takes a workbook through three steps: download a template, upload it filled in, then look over
 * the changes and execute them. The exported component gathers the identifying props into one
 * context, and the inner one sends that context with the template request and the final write. The
 * check mutation doubles as the state of the upload: its variables are the chosen file and its
 * data is the preview. Executing sends the dates and students of that preview, so a successful
 * check has to come first.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { formatTanggal, getDayLabel } from '@/core/dates'
import { errorText, Failure } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { historicalBackfillApi as api } from './api'
import type { BackfillContext, BackfillPreview } from './rules'

type Props = BackfillContext & {
  onClose: () => void
  onSuccess?: () => void
  kelasNama?: string
  mapelNama?: string
  /** For the cadet programme's activity, which is held on these weekdays. */
  isKetarunaan?: boolean
  /**
   * Offered only when isKetarunaan is set, after the entry for all scheduled days.
   */
  hariOptions?: string[]
}

/** Fills in a class's past attendance from a workbook. A preview belongs to what it was made for, and goes with it. */
export default function HistoricalBackfillModal(props: Props) {
  const { kelasId, mapelId, guruId, jadwalKegiatanId, tahunPelajaranId, semesterId } = props
  // An explicit activity wins over the flag, so KETARUNAAN is filled in only when none is given.
  const jenisKegiatan = props.jenisKegiatan ?? (props.isKetarunaan ? 'KETARUNAAN' : undefined)
  const context = { kelasId, mapelId, guruId, jenisKegiatan, jadwalKegiatanId, tahunPelajaranId, semesterId }
  // A changed context gives a new key, which remounts the form and drops its file, preview and
  // chosen day. The object is built with its fields in a fixed order, so equal contexts give equal
  // strings and an ordinary render of the parent resets nothing.
  return <Backfill key={JSON.stringify(context)} {...props} context={context} />
}

function Backfill({
  context,
  kelasNama = '',
  mapelNama,
  isKetarunaan,
  hariOptions = [],
  onClose,
  onSuccess,
}: Props & { context: BackfillContext }) {
  const { kelasId = '', mapelId, jenisKegiatan } = context
  const [hari, setHari] = useState('SEMUA_JADWAL')
  const label = isKetarunaan
    ? `Program Ketarunaan - Rombel ${kelasNama}`
    : `Kelas ${kelasNama}${mapelId ? ` - Mapel ${mapelNama}` : ''}`
  const download = useWrite(api.downloadTemplate, [], {
    done: 'Template Excel berhasil diunduh!',
    failed: 'Gagal mengunduh template Excel.',
  })
  // Starting a new check clears the data of the last one, so an old preview can't be executed
  // while another file is being examined.
  const check = useMutation({
    mutationFn: async (file: File) => {
      const preview = await api.previewExcel(kelasId, file)
      // A template that names no subject or activity counts as matching. One made for subject A is
      // refused when the context has subject B, and also when it has none, because A then differs
      // from the empty default.
      const isOther = (its?: string | null, ours = '') => (its ?? ours) !== ours
      // Throwing turns an answered request into a failed check: the message reaches onError, no
      // preview is kept, and the file drop shows no file.
      if (isOther(preview.mapelId, mapelId) || isOther(preview.jenisKegiatan, jenisKegiatan))
        throw new Failure(`Template ini tidak dibuat untuk ${label}.`)
      return preview
    },
    onSuccess: () => toast.success('Berkas Excel berhasil divalidasi!'),
    onError: (error) => toast.error(errorText(error, 'Gagal memvalidasi berkas Excel.')),
  })
  const execute = useWrite(api.execute, ['attendance-recap'], {
    done: ({ message }) =>
      isKetarunaan
        ? 'Presensi kegiatan Ketarunaan berhasil disinkronkan ke sesi!'
        : message || 'Presensi semester ganjil berhasil disinkronkan ke sesi!',
    failed: 'Gagal mengeksekusi backfill presensi.',
  })

  // Needs a class, since kelasId falls back to an empty string. The option for all days is a value
  // of this form only and goes out as undefined.
  function downloadTemplate() {
    if (!kelasId) return void toast.error('Pilih kelas terlebih dahulu.')
    toast(`Menyiapkan template Excel untuk ${label}...`)
    download.mutate({
      kelas_id: kelasId,
      mapel_id: mapelId,
      jenis_kegiatan: jenisKegiatan,
      jadwal_kegiatan_id: context.jadwalKegiatanId,
      hari: hari === 'SEMUA_JADWAL' ? undefined : hari,
      tahun_pelajaran_id: context.tahunPelajaranId,
      semester_id: context.semesterId,
    })
  }
  // Tests the end of the name without regard to case, so REKAP.XLS passes and rekap.xlsm or
  // rekap.csv does not. A refused file never starts a check, and the preview already shown stays.
  const pick = (file: File) =>
    /\.xlsx?$/i.test(file.name)
      ? check.mutate(file)
      : toast.error('Format berkas harus berupa file Excel (.xlsx atau .xls).')
  function done() {
    onSuccess?.()
    onClose()
  }
  // Sends what the preview returned rather than the file again, so what is written is what was
  // shown. The dialog can't be closed while this is pending, and it closes itself only after
  // success; a failure leaves the preview in place for another try.
  function run() {
    if (!check.data || !kelasId) return void toast.error('Data pratinjau belum siap.')
    execute.mutate({ ...context, dateList: check.data.dateList, students: check.data.students }, { onSuccess: done })
  }

  return (
    <Modal title="Backfill Presensi" description={label} size="2xl" onClose={onClose} disableClose={execute.isPending}>
      <div className="grid grid-cols-1 gap-2 [&>h3]:font-semibold [&>h3:not(:first-child)]:mt-2">
        <h3>1. Unduh template, lalu isi dengan H, T, S, I, A, atau D</h3>
        {isKetarunaan && (
          <Select
            aria-label="Hari kegiatan"
            options={['SEMUA_JADWAL', ...hariOptions].map((value) => ({
              value,
              label: getDayLabel(value, 'Semua hari jadwal'),
            }))}
            value={hari}
            onChange={setHari}
          />
        )}
        <AppButton
          variant="outline"
          className="justify-self-start"
          isLoading={download.isPending}
          onClick={downloadTemplate}
        >
          Unduh Template
        </AppButton>
        <h3>2. Unggah berkas yang sudah diisi</h3>
        <FileDrop
          file={check.isError ? undefined : check.variables}
          title="Pilih berkas Excel"
          hint=".xlsx atau .xls"
          fileLabel="Berkas backfill"
          accept=".xlsx,.xls"
          disabled={check.isPending || execute.isPending}
          onPick={pick}
        />
        <h3>3. Periksa perubahan</h3>
        {check.isPending ? (
          <LoadingIndicator text="Memeriksa berkas..." />
        ) : check.data ? (
          <Changes {...check.data} />
        ) : (
          <p className="text-muted">Belum ada berkas yang diperiksa.</p>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={execute.isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={execute.isPending} onClick={run}>
          Eksekusi Backfill
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * Sums up a preview before it is executed. A student's line lists the changes by first letter, so
 * SAKIT to HADIR reads S → H and a missing old status shows as a dash. Without a changes list it
 * falls back to the values of statusMap.
 */
function Changes({ dateList, students, warnings }: BackfillPreview) {
  const unmatched = students.filter(({ studentId }) => !studentId).map(({ nama, nis }) => nama || `NIS ${nis || '-'}`)
  // Used only when the preview has no warnings field. An empty warnings list counts as an answer
  // and shows nothing.
  const skipped = unmatched.length ? [`Tidak cocok dengan siswa kelas ini: ${unmatched.join(', ')}`] : []
  // Counts a student only when matched and with at least one status filled in.
  const changed = students.filter(({ studentId, statusMap }) => studentId && Object.keys(statusMap).length)
  // Only a change with an old status replaces something. Of null → HADIR and SAKIT → HADIR, the
  // second alone counts, giving 1.
  const replaced = changed.flatMap(({ changes = [] }) => changes).filter(({ from }) => from).length
  return (
    <>
      <p>{`${dateList.length} tanggal, ${changed.length} dari ${students.length} siswa berubah.`}</p>
      {replaced > 0 && <AppAlert variant="warning">{`${replaced} catatan yang sudah ada akan diganti.`}</AppAlert>}
      {(warnings ?? skipped).map((warning) => (
        <AppAlert key={warning} variant="warning" size="sm">
          {warning}
        </AppAlert>
      ))}
      <ul className="divide-y text-sm">
        {changed.map(({ studentId, nama, nis, statusMap, changes }) => (
          <li key={studentId} className="py-1.5">
            <b className="block font-medium">{nama || nis}</b>
            {changes
              ?.map(
                ({ date, from, to }) => `${formatTanggal(date, { year: undefined })}: ${from?.[0] ?? '-'} → ${to[0]}`,
              )
              .join(', ') ?? Object.values(statusMap).join(', ')}
          </li>
        ))}
      </ul>
    </>
  )
}
