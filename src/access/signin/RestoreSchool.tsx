/*
 * Sets up a school from a backup in two requests: one inspects the chosen file, the other restores
 * it. A successful inspection shows whose backup it is, prepares names for a clone and opens the
 * choice between original and clone. The restore then uses the very file that was inspected. While
 * it runs, a progress view takes the place of the panel; afterwards comes a success view, or the
 * panel again with its entries intact.
 */
import { useMutation } from '@tanstack/react-query'
import { CircleCheck, FileArchive } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { authApiModule } from '@/core/authApi'
import { formatFileSize } from '@/core/format'
import { errorText, Failure, isRefusal } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FileButton } from '@/ui/controls/FileButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Progress } from '@/ui/feedback/Progress'

import { AuthHead } from './AuthHead'
import { LoginLink } from './LoginLink'
import { asSubdomain } from './registration'

/**
 * Every part may be missing from an answer, so each use below brings its own fallback.
 */
type School = { subdomain?: string; name?: string; npsn?: string }
type Inspection = { source_tenant?: School; size_bytes?: number }
type Restored = { tenant?: School }

const kinds = [
  { id: 'original', label: 'Pulihkan seperti asal' },
  { id: 'clone', label: 'Kloning / demo' },
] as const

/** Sets a school up from the backup that it has taken elsewhere. */
export function RestoreSchool() {
  const [kind, choose] = useState<(typeof kinds)[number]['id']>('original')
  const [clone, setClone] = useState({ subdomain: '', name: '' })

  // An answer without data is turned into an error, so that `isSuccess` stands for a backup the
  // server could describe.
  const inspection = useMutation({
    mutationFn: async (bundle: File) => {
      const { data } = await authApiModule.inspectInitialBundle<Inspection | undefined>(bundle)
      if (!data) throw new Failure('Berkas cadangan tidak valid')
      return data
    },
    // The defaults catch missing values, and the `||` catches empty ones. If `asSubdomain` leaves
    // nothing, "tenant" is used. A source "bahari" named "SMK Bahari" gives "bahari-demo" and "SMK
    // Bahari (Demo)".
    onSuccess: ({ source_tenant: { subdomain = 'sekolah', name = 'Sekolah' } = {} }) => {
      setClone({
        subdomain: `${asSubdomain(subdomain || 'sekolah') || 'tenant'}-demo`,
        name: `${name || 'Sekolah'} (Demo)`,
      })
      // A new file starts again from the plain restore, even if a clone was chosen for the
      // previous one.
      choose('original')
      toast.success('Berkas cadangan terverifikasi!')
    },
    onError: (error) =>
      toast.error(errorText(error, failed(error, 'Berkas cadangan tidak valid', 'Gagal membaca berkas cadangan'))),
  })
  // `variables` holds the last file handed to `mutate`, even while it is being inspected or after
  // it failed. The panel therefore tests `isSuccess` before showing it.
  const bundle = inspection.variables
  const source = inspection.data?.source_tenant

  // Only a clone sends a target subdomain and name; a plain restore sends no options, so clone
  // fields filled in earlier have no effect.
  const restoring = useMutation({
    mutationFn: (file: File) =>
      authApiModule.restoreInitialBundle<Restored | undefined>(
        file,
        kind === 'clone' ? { cloneMode: true, targetSubdomain: clone.subdomain, targetName: clone.name } : {},
      ),
    // `kind` still fits the request here, because the tabs that change it are gone while the
    // restore runs.
    onSuccess: () => toast.success(kind === 'clone' ? 'Kloning tenant berhasil!' : 'Pemulihan sistem berhasil!'),
    onError: (error) =>
      toast.error(errorText(error, failed(error, 'Pemulihan gagal', 'Gagal memulihkan sistem dari berkas cadangan'))),
  })

  function selectBackupBundle(file: File) {
    // `accept` on the button only guides the file dialog, so the name is checked again. Capitals
    // don't match: "sekolah.ZIP" is refused and no inspection starts.
    if (!/\.(kelvora|zip)$/.test(file.name)) {
      return toast.error('Format berkas harus berekstensi .kelvora atau .zip')
    }
    // Starting a new inspection drops the earlier result, which also hides the restore button
    // until the new file is accepted.
    inspection.mutate(file)
  }

  // `wrong` is `false` for a plain restore and an empty string for a valid clone. Both let the
  // restore go ahead.
  function restoreFromBackupBundle() {
    const wrong = kind === 'clone' && wrongClone(clone, source)
    if (wrong) toast.error(wrong)
    else if (bundle) restoring.mutate(bundle)
  }

  // Only the output changes here, not the component, so the file and the clone's names survive a
  // failed restore.
  if (restoring.isPending) return <Restoring />
  if (restoring.isSuccess) {
    // The outer `data` is the server's answer and the inner one its content, which may be missing.
    // The title then falls back to the inspected name.
    const school = restoring.data.data?.tenant
    return (
      <div className="grid gap-6 py-6">
        <AuthHead
          icon={CircleCheck}
          tone="success"
          title={`${school?.name ?? source?.name ?? 'Sekolah'} siap digunakan`}
        >
          Masuk dengan akun yang ada di dalam berkas cadangan.
        </AuthHead>
        <LoginLink look="filled">Masuk Sekarang</LoginLink>
      </div>
    )
  }
  return (
    <div className="grid gap-5">
      <div className="grid justify-items-center gap-3 rounded-lg border border-dashed border-line-strong px-4 py-8 text-center">
        <FileArchive className="size-8 text-muted" aria-hidden />
        {inspection.isSuccess && bundle ? (
          <div>
            <p className="text-lg font-semibold">{source?.name ?? 'Sekolah'}</p>
            <p className="text-base text-muted">
              {[source?.subdomain, source?.npsn && `NPSN ${source.npsn}`, bundle.name, formatFileSize(bundle.size)]
                .filter(Boolean)
                .join(' · ')}
            </p>
          </div>
        ) : (
          <p className="text-base text-muted">Pilih berkas cadangan sekolah (.kelvora atau .zip).</p>
        )}
        <FileButton
          isLoading={inspection.isPending}
          fileLabel="Berkas cadangan"
          accept=".kelvora,.zip"
          onPick={selectBackupBundle}
        >
          {inspection.isPending ? 'Memeriksa berkas...' : inspection.isSuccess ? 'Ganti Berkas' : 'Pilih Berkas'}
        </FileButton>
      </div>
      {inspection.isSuccess && (
        <>
          <TabSwitcher options={kinds} activeTab={kind} onChange={choose} aria-label="Cara memulihkan" />
          {kind === 'clone' && (
            <div className="grid gap-4 sm:grid-cols-2">
              <AppInput
                label="Subdomain Kloning"
                autoCapitalize="none"
                value={clone.subdomain}
                onChange={({ target }) => setClone({ ...clone, subdomain: target.value })}
              />
              <AppInput
                label="Nama Sekolah Kloning"
                value={clone.name}
                onChange={({ target }) => setClone({ ...clone, name: target.value })}
              />
            </div>
          )}
          <AppButton variant="auth" onClick={restoreFromBackupBundle}>
            {kind === 'clone' ? 'Kloning Sekolah' : 'Pulihkan Sekolah'}
          </AppButton>
        </>
      )}
    </div>
  )
}

/**
 * Returns the first complaint, or an empty string if there is none. Case and outer spaces are
 * ignored: "Bahari" becomes "bahari" and is refused for a source "bahari", while "Bahari-2"
 * passes. A source without a subdomain can't collide, since the first test has already ruled out
 * an empty one.
 */
function wrongClone(clone: { subdomain: string; name: string }, source?: School) {
  const subdomain = clone.subdomain.trim().toLowerCase()
  if (!/^[a-z0-9-]+$/.test(subdomain)) {
    return 'Subdomain kloning hanya boleh berisi huruf kecil, angka, dan tanda hubung (-)'
  }
  if (subdomain === source?.subdomain?.trim().toLowerCase()) {
    return `Subdomain kloning harus berbeda dari subdomain asal (${source.subdomain})`
  }
  return clone.name.trim() ? '' : 'Nama sekolah kloning/demo wajib diisi'
}

/** Which words fit an error that brings none: the server said no, or never answered. */
const failed = (error: Error, refused: string, unanswered: string) => (isRefusal(error) ? refused : unanswered)

/** The server cannot say how far it is. The bar moves on, and waits near its end. */
function Restoring() {
  // Starts at 15 and gains 2 to 9 points every 600 ms until it reaches 85 or more. The last step
  // can start at 84, so the bar ends at 93 at most and never looks finished. It gets there after 8
  // to 35 steps, about 5 to 21 seconds.
  const [progress, setProgress] = useState(15)
  useEffect(() => {
    const timer = setInterval(
      () => setProgress((now) => (now < 85 ? now + 2 + Math.floor(Math.random() * 8) : now)),
      600,
    )
    // The end of the restore unmounts this view, and the timer has to stop with it.
    return () => clearInterval(timer)
  }, [])
  return (
    <div role="status" className="grid gap-3 py-10 text-center text-base">
      <p className="text-lg font-semibold">Memulihkan data sekolah...</p>
      <Progress value={progress} aria-label="Kemajuan pemulihan" />
      <p className="text-muted">Ini dapat berlangsung beberapa menit. Jangan tutup halaman ini.</p>
    </div>
  )
}
