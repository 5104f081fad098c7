/*
 * Lists the homeroom assignments of one year with a tick on each row and issues the decrees of the
 * ticked ones, through the browser's print or as a ZIP. The rows come from a query, while the
 * template, letterhead and school data come from useDecreeSchool; both outputs use the same chosen
 * rows and the same issuer. The progress state reports on the packing and also locks the dialog:
 * while it is set, the dialog cannot be closed and neither the ticks nor the buttons respond.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { memo, useCallback, useState } from 'react'
import toast from 'react-hot-toast'

import type { TahunPelajaran } from '@/academic/periods/rules'
import { saveFile } from '@/core/files'
import { percentOf } from '@/core/percent'
import { toastWarning } from '@/core/toasts'
import { assignmentsQuery } from '@/dashboards/homeroom/queries'
import type { WaliKelasAssignment } from '@/dashboards/homeroom/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Progress } from '@/ui/feedback/Progress'

import { bulkValuesOf, packDecrees, printSkMassal, type ZipProgress } from './bulk'
import { MissingValues } from './MissingValues'
import { schoolYearOf, zipNameOf } from './rules'
import { useDecreeSchool } from './useDecreeSchool'

type Props = {
  /** The year on the screen; without one, the school's active year. */
  year?: Pick<TahunPelajaran, 'id' | 'tahun' | 'is_active'>
  onTemplate: () => void
  onClose: () => void
}

/**
 * Lets the long button labels break onto several lines; the fixed height gives way to a minimum
 * one so that the button grows with its text.
 */
const wrapping = 'h-auto min-h-control py-1.5 whitespace-normal'

/** The decrees of all homeroom teachers at once: in one print, or as one file each. */
export default function SkWaliKelasMassalModal({ year, onTemplate, onClose }: Props) {
  const assignments = useQuery(assignmentsQuery({ tahun_pelajaran_id: year?.id }, 200))
  const { school: known, template, portableLetterhead, isLoading, failures } = useDecreeSchool(year)
  // Holds the ids that were unticked, not the ticked ones. Rows therefore start out chosen as soon
  // as they arrive, without an effect that copies the loaded list into state.
  const [leftOut, leaveOut] = useState<string[]>([])
  const [progress, setProgress] = useState<ZipProgress>()
  // Must keep its identity between renders, or the memo on TeacherRow would have no effect. The
  // updater form reads the latest ids, which is why the dependency list can stay empty.
  const toggle = useCallback((id: string) => leaveOut((ids) => toggled(ids, id)), [])
  const listed = assignments.data ?? []
  // With rows 1, 2 and 3 and leftOut holding 2, this gives rows 1 and 3. An id in leftOut that is
  // no longer listed changes nothing.
  const chosen = listed.filter(({ id }) => !leftOut.includes(id))
  // The year handed in wins over the school's active one, so that decrees of an earlier year carry
  // that year's name.
  const school = { ...known, activeYear: year?.tahun ?? known.activeYear }
  const issuer = { school, pages: template.pages, letterhead: portableLetterhead }
  // Holds back both outputs while a package is being made, while nothing is chosen, or while the
  // school data is loading. An assignment list that has not arrived counts as nothing chosen, so
  // it needs no check of its own.
  const isHeld = !!progress || !chosen.length || isLoading

  // Packs, saves, reports and closes, in that order. A failure in packing or saving skips to the
  // catch, which leaves the dialog open with its ticks as they were, so the download can be tried
  // again.
  async function downloadSkZip() {
    try {
      // Passing setProgress lets packDecrees drive the bar and the button label. Decrees that
      // could not be archived come back as a count, so they do not stop the package.
      const { zip, unarchived } = await packDecrees(chosen, issuer, setProgress)
      await saveFile(zip, zipNameOf(school))
      toast.success(`🎉 Berhasil mengemas ${chosen.length} Dokumen SK Wali Kelas Resmi ke dalam file ZIP!`)
      // The package has already been saved here, so a failed archive entry is a warning beside the
      // success message. With 2 chosen and 1 refused it reads "1 dari 2".
      if (unarchived) toastWarning(`${unarchived} dari ${chosen.length} SK gagal diarsipkan.`, { duration: 15_000 })
      onClose()
    } catch (error) {
      // Something thrown that is not an Error, or an Error with an empty message, is shown as
      // plain "Error".
      toast.error(`Gagal mengompres file ZIP: ${(error instanceof Error && error.message) || 'Error'}`)
    } finally {
      // Runs after success and failure alike; without it a failed package would leave the dialog
      // locked.
      setProgress(undefined)
    }
  }

  return (
    <Modal title="⚡ Generate & Cetak SK Wali Kelas Massal" size="4xl" disableClose={!!progress} onClose={onClose}>
      <div className="grid grid-cols-1 gap-3">
        <AppAlert variant="info" icon={<span aria-hidden>⚡</span>}>
          <AppAlertTitle>Cetak & Ekspor SK Wali Kelas Massal (Standar Modul Cetak Berkas)</AppAlertTitle>
          Gunakan <strong>Cetak / Save PDF (Modul Cetak Berkas Resmi)</strong> untuk mencetak seluruh dokumen sekaligus
          dengan teks vektor asli via dialog browser, atau <strong>Unduh ZIP Paket Dokumen</strong> per wali kelas!
        </AppAlert>
        {failures}
        {!isLoading && (
          <MissingValues
            template={template.pages}
            decrees={chosen.map((row) => bulkValuesOf(row, school))}
            onTemplate={onTemplate}
          />
        )}
        {assignments.data ? (
          <>
            <div className="flex items-center justify-between gap-3">
              <Checkbox
                label={`Pilih Semua (${listed.length} Wali Kelas, ${schoolYearOf(school)})`}
                checked={!!listed.length && chosen.length === listed.length}
                disabled={!!progress}
                onCheckedChange={(isAll) => leaveOut(isAll ? [] : listed.map(({ id }) => id))}
              />
              <Badge variant="primary">{chosen.length} Terpilih</Badge>
            </div>
            <fieldset disabled={!!progress} className="max-h-72 divide-y overflow-y-auto rounded-lg border">
              {listed.map((row) => (
                <TeacherRow key={row.id} row={row} isChosen={!leftOut.includes(row.id)} onToggle={toggle} />
              ))}
              {!listed.length && (
                <p className="py-8 text-center text-base text-muted">
                  Tidak ada penugasan wali kelas aktif pada {schoolYearOf(school)}.
                </p>
              )}
            </fieldset>
          </>
        ) : (
          <Reading query={assignments} name="Daftar wali kelas" />
        )}
        {progress && <Packing {...progress} />}
      </div>
      <ModalFooter className="flex-wrap max-sm:*:basis-full!">
        <AppButton variant="ghost" disabled={!!progress} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          variant="outline"
          className={wrapping}
          disabled={isHeld}
          onClick={() => printSkMassal(chosen, issuer)}
        >
          🖨️ Cetak / Save PDF (Modul Cetak Berkas)
        </AppButton>
        <AppButton className={wrapping} disabled={isHeld} isLoading={!!progress} onClick={() => void downloadSkZip()}>
          {progress
            ? `Memproses... (${progress.current}/${progress.total})`
            : `⚡ Unduh ZIP Paket Dokumen (${chosen.length} Wali Kelas)`}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * Memoised so that ticking one teacher in a long list redraws that row and not the others. This
 * holds as long as row and onToggle keep their identity; isChosen is passed as a boolean instead
 * of the whole leftOut list for the same reason.
 */
const TeacherRow = memo(function TeacherRow({
  row: { id, Guru, Kelas },
  isChosen,
  onToggle,
}: {
  row: WaliKelasAssignment
  isChosen: boolean
  onToggle: (id: string) => void
}) {
  // Shared by the subtitle and the badge. An empty name falls back just like a missing class,
  // since || is used and not ??.
  const kelas = Kelas?.nama_kelas || 'Kelas'
  return (
    <label className={clsx('flex cursor-pointer items-center gap-3 px-3 py-2', isChosen && 'bg-pick-soft')}>
      <Checkbox checked={isChosen} onCheckedChange={() => onToggle(id)} />
      <span className="min-w-0 grow">
        <span className="block text-base font-medium">{Guru?.nama_guru || 'Guru'}</span>
        <span className="block text-sm text-muted">{`Wali Kelas: ${kelas} • NIP: ${Guru?.nip || '-'}`}</span>
      </span>
      <Badge className="max-sm:hidden">{kelas}</Badge>
    </label>
  )
})

/**
 * Takes the ZipProgress fields as its props, so the caller can spread the state into it; it is
 * mounted only while progress is set.
 */
function Packing({ current, total, statusText }: ZipProgress) {
  const percent = percentOf(current, total)
  return (
    <div className="grid gap-1.5 text-sm">
      <div className="flex items-center justify-between gap-3">
        <LoadingIndicator size="sm" text={statusText} className="flex-row" />
        {percent}%
      </div>
      <Progress aria-label="Kemajuan" value={percent} />
    </div>
  )
}
