/*
 * Takes a link to a master sheet, has it analysed and then shows the result in two steps: plotting
 * homeroom teachers for a target year, and reviewing what will be written. The outer component
 * holds the link and both mutations; the success of the analysis decides which part is shown. The
 * inner one holds everything the user edits after that. Nothing is applied until the review has
 * been confirmed, and success closes the modal.
 */
import { useQuery } from '@tanstack/react-query'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { raporQueries } from '@/grades/queries'
import { useSchoolCity } from '@/grades/settings/schoolCity'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import {
  assignmentsOf,
  isSameYear,
  plotRowsOf,
  signerFieldsOf,
  targetYearOf,
  type MasterBackfillPreview,
  type SignerFields,
} from './backfill'
import { WalasChanges } from './WalasChanges'
import { WalasPlotting } from './WalasPlotting'
import { useAnalyseMaster, useApplyMaster } from './writes'

/** Fills a year's homeroom teachers and signers from a master spreadsheet: analyse, plot, review. */
export default function RaporStagingBackfillMasterModal({ onClose }: { onClose: () => void }) {
  const [link, setLink] = useState('')
  const analysis = useAnalyseMaster()
  const apply = useApplyMaster()
  // From a successful analysis on there are edits to lose, so closing the modal and leaving the
  // plotting step both go through this guard. The cancel button of the link form closes directly.
  const guard = useDiscardGuard(analysis.isSuccess, apply.isPending)
  function analyse(event: FormEvent) {
    event.preventDefault()
    // A link of nothing but spaces is refused like an empty one.
    if (link.trim()) analysis.mutate(link.trim())
    else toast.error('Masukkan tautan Google Sheet terlebih dahulu')
  }
  // The inner part gets the link from the mutation's variables, so what is applied comes from the
  // same link that was analysed. Resetting the analysis brings back the form with the link still
  // filled in.
  return (
    <Modal title="Backfill Data Master" size={analysis.isSuccess ? '6xl' : 'xl'} onClose={() => guard(onClose)}>
      {analysis.isSuccess ? (
        <Backfill
          url={analysis.variables}
          preview={analysis.data}
          apply={apply}
          onBack={() => guard(analysis.reset)}
          onDone={onClose}
        />
      ) : (
        <form onSubmit={analyse}>
          <AppInput
            label="Tautan Google Sheet master"
            inputMode="url"
            value={link}
            onChange={(event) => setLink(event.target.value)}
          />
          <p className="mt-2 text-sm text-muted">
            Sheet master memuat wali kelas tiap rombel, kepala sekolah, dan titimangsa rapor. Belum ada data yang
            berubah pada langkah ini.
          </p>
          <ModalFooter>
            <AppButton variant="outline" onClick={onClose}>
              Batal
            </AppButton>
            <AppButton type="submit" isLoading={analysis.isPending}>
              Analisis Sheet
            </AppButton>
          </ModalFooter>
        </form>
      )}
    </Modal>
  )
}

/**
 * Field, label and, for dates, the input type, in the order of the review form. The field names
 * must be those of `SignerFields`, as they also index the values.
 */
const signerInputs: [keyof SignerFields, string, string?][] = [
  ['nama_kepsek', 'Nama Kepala Sekolah'],
  ['nip_kepsek', 'NIP Kepala Sekolah'],
  ['tanggal_rapor_ganjil', 'Tanggal Rapor Ganjil', 'date'],
  ['tanggal_rapor_genap', 'Tanggal Rapor Genap', 'date'],
  ['tempat_terbit', 'Tempat Terbit'],
]

type Props = {
  url: string
  preview: MasterBackfillPreview
  /**
   * Owned by the outer component, whose guard needs to know whether applying is under way.
   */
  apply: ReturnType<typeof useApplyMaster>
  onBack: () => void
  onDone: () => void
}

/**
 * Both steps are drawn by this one component, so the plotted rows, the year and the typed values
 * survive going back and forth between them.
 */
function Backfill({ url, preview, apply, onBack, onDone }: Props) {
  const [isReviewing, setReviewing] = useState(false)
  // The year and the rows are taken from the preview once, on mounting. Going back to the link
  // form unmounts this component, so another analysis starts afresh.
  const [yearId, setYearId] = useState(() => targetYearOf(preview))
  const [rows, setRows] = useState(() => plotRowsOf(preview))
  // These keys are spread into the request as they are, so they must keep the names the request
  // uses.
  const [updates, setUpdates] = useState({ update_walas_assignments: true, update_rapor_settings: true })
  // Holds just the fields the user has edited. The others keep following the preview, the stored
  // settings and the city.
  const [typed, setTyped] = useState<Partial<SignerFields>>({})
  const [isConfirmed, setConfirmed] = useState(false)
  const stored = useQuery(raporQueries.settingsSummary())
  const city = useSchoolCity()

  const { availableTahunPelajaran: years, detectedTahunPelajaran: detected } = preview
  const year = years.find(({ id }) => id === yearId)
  // False as long as the stored settings have not arrived. The review therefore shows the signer
  // fields, and allows applying them, only once they are there.
  const isThisYear = !!stored.data?.find((one) => one.tahun_pelajaran_id === yearId)?.is_active
  // This year's report cards are signed by the school's principal.
  const inputs = signerInputs.filter(([name]) => !isThisYear || !name.endsWith('kepsek'))
  // What was typed comes last and wins, even when a field was cleared to an empty text. The rest
  // is worked out again on every render, so it changes with the target year and when the stored
  // settings arrive.
  const signers = {
    ...signerFieldsOf(
      preview,
      stored.data?.find((one) => one.tahun_pelajaran_id === yearId),
      city,
    ),
    ...typed,
  }
  // Shown in both steps as a warning; it does not keep the user from going on. Without a chosen or
  // a detected year there is nothing to compare.
  const mismatch = year && detected && !isSameYear(year.tahun, detected) && (
    <AppAlert variant="warning" size="sm">
      Sheet ini tertulis untuk tahun pelajaran {detected}, sedangkan tujuannya {year.tahun}.
    </AppAlert>
  )

  function review() {
    if (!yearId) return void toast.error('Pilih Tahun Pelajaran target terlebih dahulu sebelum melanjutkan')
    // A tick from an earlier visit to the review must not cover changes made since, so consent is
    // asked for again.
    setConfirmed(false)
    setReviewing(true)
  }

  function submit() {
    if (!isConfirmed) return void toast.error('Harap centang persetujuan konfirmasi sebelum menerapkan')
    // For the running year the principal's two fields are overwritten with undefined. Hiding their
    // inputs is not enough, because `signers` still carries values from the sheet or from typing
    // done for another year.
    const request = {
      url,
      tahun_pelajaran_id: yearId,
      ...updates,
      custom_settings: isThisYear ? { ...signers, nama_kepsek: undefined, nip_kepsek: undefined } : signers,
      manual_walas_assignments: assignmentsOf(rows),
    }
    // The modal closes on success alone, so after a failure the edits are still there for another
    // try.
    apply.mutate(request, { onSuccess: onDone })
  }

  // A checkbox for one part of the update. Turning it off also hides that part's details in the
  // review.
  const update = (name: keyof typeof updates, label: string) => (
    <Checkbox
      label={label}
      checked={updates[name]}
      onCheckedChange={(isOn) => setUpdates({ ...updates, [name]: isOn })}
    />
  )
  // The two footer buttons change their meaning with the step: back leads from the review to the
  // plotting and from there to the link form, while the main button first opens the review and
  // then applies.
  return (
    <>
      <div className="grid gap-3 *:min-w-0">
        {isReviewing ? (
          <>
            {mismatch}
            {update('update_walas_assignments', `Perbarui wali kelas ${year?.tahun}`)}
            {updates.update_walas_assignments && <WalasChanges preview={preview} yearId={yearId} rows={rows} />}
            {update('update_rapor_settings', 'Perbarui penandatangan dan titimangsa rapor')}
            {updates.update_rapor_settings && !stored.data && <Reading query={stored} name="Pengaturan rapor" />}
            {updates.update_rapor_settings && isThisYear && (
              <AppAlert variant="info" size="sm">
                Rapor tahun berjalan ditandatangani kepala sekolah menurut Profil Sekolah. Nama pada sheet tidak
                mengubahnya.
              </AppAlert>
            )}
            {updates.update_rapor_settings && stored.data && (
              <ModalBody>
                {inputs.map(([name, label, type]) => (
                  <AppInput
                    key={name}
                    label={label}
                    type={type}
                    value={signers[name]}
                    onChange={(event) => setTyped({ ...typed, [name]: event.target.value })}
                  />
                ))}
              </ModalBody>
            )}
            <Checkbox
              label="Saya sudah memeriksa perubahan di atas dan setuju menerapkannya."
              checked={isConfirmed}
              onCheckedChange={setConfirmed}
            />
          </>
        ) : (
          <>
            <FieldFrame label="Tahun Pelajaran target" className="sm:w-72">
              <Select
                placeholder="Pilih tahun pelajaran"
                options={years.map(({ id, tahun }) => ({ value: id, label: tahun }))}
                value={yearId}
                onChange={setYearId}
              />
            </FieldFrame>
            {mismatch}
            <WalasPlotting preview={preview} yearId={yearId} rows={rows} onChange={setRows} />
          </>
        )}
      </div>
      <ModalFooter>
        <AppButton
          variant="outline"
          disabled={apply.isPending}
          onClick={isReviewing ? () => setReviewing(false) : onBack}
        >
          Kembali
        </AppButton>
        <AppButton
          disabled={isReviewing && updates.update_rapor_settings && !stored.data}
          isLoading={apply.isPending}
          onClick={isReviewing ? submit : review}
        >
          {isReviewing ? 'Terapkan' : 'Tinjau Perubahan'}
        </AppButton>
      </ModalFooter>
    </>
  )
}
