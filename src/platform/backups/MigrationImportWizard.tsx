/*
 * Leads an import through three steps: picking and inspecting a bundle, choosing where it goes,
 * and showing the result. The step is not stored but follows from the data at hand: the inspected
 * manifest opens the second step, and the server's answer opens the third. An import either clones
 * the bundle into a new school or fills an existing one, and the target and mode are kept in
 * agreement. The request gives no progress, so the bar shown meanwhile is an estimate.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { dataChanged } from '@/core/cache'
import { platformDomain } from '@/core/platform'
import { declinedText } from '@/core/request'
import { tenantQueries } from '@/platform/tenants/queries'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { ChoiceCards } from '@/ui/controls/ChoiceCards'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { superadminBackupsApi } from './api'
import { BundleDrop, CloneFields, JobProgress, ManifestFacts } from './parts'
import { cloneDefaults, cloneProblem, cloneTarget, isBundleName, type BundleManifest, type ImportResult } from './rules'
import { useInspection } from './writes'

type Props = {
  /** The school that an import in place fills. Without one, it can be chosen in the dialog. */
  targetTenantId?: string
  onClose: () => void
}

/**
 * Shared by the dialogs of all three steps, so they read as one dialog that moves on.
 */
const title = 'Impor Paket Migrasi (.kelvora)'

/**
 * Holds the first step. The file name is checked before the inspection, so a file with another
 * ending is turned down without an upload.
 */
export default function MigrationImportWizard(props: Props) {
  const inspection = useInspection({
    done: () => 'Manifest berkas berhasil diverifikasi!',
    declined: 'Berkas cadangan tidak valid',
    failed: 'Gagal membaca berkas cadangan',
  })
  const { variables: file, data: manifest } = inspection
  // Import is mounted only once both are there, so it can take its first state straight from the
  // manifest.
  if (file && manifest) return <Import {...props} file={file} manifest={manifest} />
  return (
    <Modal title={title} size="lg" onClose={props.onClose}>
      <BundleDrop
        isInspecting={inspection.isPending}
        onPick={(picked) =>
          isBundleName(picked.name)
            ? inspection.mutate(picked)
            : toast.error('Format berkas harus berekstensi .kelvora atau .zip')
        }
      />
    </Modal>
  )
}

/**
 * The const assertion keeps the values as literals, which ties the mode state to these two
 * choices.
 */
const modes = [
  {
    value: 'clone',
    title: 'Kloning sebagai sekolah baru',
    text: 'Misalnya untuk demo, atau sekolah yang pindah server.',
  },
  { value: 'in_place', title: 'Pulihkan ke sekolah tujuan', text: 'Data yang sudah ada di sana dilewati.' },
] as const

/**
 * The second step. A target given by the caller is fixed, and the school picker is then not shown.
 */
function Import({ file, manifest, onClose, ...props }: Props & { file: File; manifest: BundleManifest }) {
  const schools = useQuery(tenantQueries.choices())
  // An empty string means a new school. The mode below starts from this value: with a target it is
  // an import in place, without one a clone.
  const [targetTenantId, setTarget] = useState(props.targetTenantId ?? '')
  const [mode, setMode] = useState(targetTenantId ? 'in_place' : 'clone')
  // The function form runs once, on mount, so later renders don't overwrite what the user has
  // typed.
  const [copy, setCopy] = useState(() => cloneDefaults(manifest.source_tenant))
  const cloneMode = mode === 'clone'
  // Used for messages only. A typed " demo " is shown as "demo" before the platform domain.
  const host = `${copy.subdomain.trim()}.${platformDomain}`
  const { mutate, isPending, data } = useMutation({
    // Spreading false adds nothing, so an import in place carries no clone fields. An empty target
    // id is dropped later by upload.
    mutationFn: () =>
      superadminBackupsApi.importBundle(file, { targetTenantId, cloneMode, ...(cloneMode && cloneTarget(copy)) }),
    // The refresh is not awaited, so the result shows without waiting for the lists to be read
    // again.
    onSuccess: () => {
      toast.success(cloneMode ? `Kloning tenant ${host} berhasil!` : 'Migrasi sistem selesai dengan sukses!')
      void dataChanged('backups', 'tenants')
    },
    onError: (error) => void toast.error(declinedText(error, 'Pemulihan gagal', 'Proses pemulihan data gagal')),
  })

  // Only a clone needs valid fields for a new school. In place, problem is false and the import
  // starts directly. The source's subdomain is passed along so the check can take it into account.
  function start() {
    const problem = cloneMode && cloneProblem(copy, manifest.source_tenant?.subdomain)
    if (problem) toast.error(problem)
    else mutate()
  }

  // Target and mode must change together, because the mode choice is hidden without a target. If
  // clearing the school left the mode in place, the user would have no control to get back to
  // cloning.
  function aimAt(id: string) {
    setTarget(id)
    setMode(id ? 'in_place' : 'clone')
  }

  // Any answer counts as done. Its inner data may be null, and the empty object then yields a
  // result page without figures.
  if (data) return <Completed result={data.data ?? {}} onClose={onClose} />
  return (
    <WorkDialog title={title} action="Mulai Impor" isWorking={isPending} onStart={start} onClose={onClose}>
      <ManifestFacts file={file} manifest={manifest} />
      {isPending ? (
        <EstimatedProgress
          message={
            cloneMode ? `Mengkloning data ke tenant baru ${host}...` : 'Memulai pemulihan data dari arsip cadangan...'
          }
        />
      ) : (
        <>
          {!props.targetTenantId && (
            <FieldFrame label="Sekolah Tujuan" hint="Biarkan kosong untuk membuat sekolah baru.">
              <SearchableSelect
                options={schools.data?.map(({ id, name }) => ({ value: id, label: name }))}
                isLoading={schools.isPending}
                isError={schools.isError}
                refetch={schools.refetch}
                value={targetTenantId}
                onValueChange={aimAt}
                placeholder="Sekolah baru"
                emptyMessage="Tidak ditemukan."
                clearable
              />
            </FieldFrame>
          )}
          {targetTenantId && (
            <ChoiceCards legend="Cara Impor" name="import_mode" choices={modes} value={mode} onChange={setMode} />
          )}
          {cloneMode && <CloneFields copy={copy} onChange={setCopy} />}
        </>
      )}
    </WorkDialog>
  )
}

/** The server tells nothing until it is done, so the bar creeps on and waits short of the end. */
function EstimatedProgress({ message }: { message: string }) {
  // Starts above zero, so the bar shows movement from the first moment.
  const [progress, setProgress] = useState(10)
  useEffect(() => {
    const timer = setInterval(() => {
      // A whole number from 2 to 9, as the random part gives 0 to 7.
      const step = 2 + Math.floor(Math.random() * 8)
      // Steps are added only below 85, so the highest value possible is 84 + 9 = 93 and the bar
      // never looks finished. Even with the smallest steps it stops after 38 ticks, about 23
      // seconds. The updater form is needed because the effect runs once and would otherwise see
      // the first value, 10, for ever.
      setProgress((now) => (now < 85 ? now + step : now))
    }, 600)
    // Stops the timer when the import ends and the bar is unmounted.
    return () => clearInterval(timer)
  }, [])
  return <JobProgress progress={progress} message={message} />
}

/**
 * The last step. Each figure is optional and stays undefined if the server left it out. Numbers
 * are grouped the Indonesian way, so 12500 reads "12.500", and the address is built only from a
 * subdomain that isn't empty.
 */
const Completed = ({ result, onClose }: { result: ImportResult; onClose: () => void }) => (
  <Modal title={title} size="lg" onClose={onClose}>
    <div className="grid gap-4">
      <JobProgress progress={100} message="Sinkronisasi selesai!" />
      <Facts
        facts={{
          Sekolah: result.tenant?.name,
          Alamat: result.tenant?.subdomain && `${result.tenant.subdomain}.${platformDomain}`,
          'Data dipulihkan': result.restored_records?.toLocaleString('id-ID'),
          'Berkas media': result.restored_media?.toLocaleString('id-ID'),
          'Duplikat dilewati': result.skipped?.toLocaleString('id-ID'),
        }}
      />
    </div>
    <ModalFooter>
      <AppButton onClick={onClose}>Selesai</AppButton>
    </ModalFooter>
  </Modal>
)
