/*
 * Takes, lists, downloads and restores backups of schools, and empties a school or the whole
 * platform. Requests pass through schoolFor or reached, which settle whose data is meant, before
 * bundles are unpacked and handed to restoreInto. The work is finished within the request; the job
 * records in the shared store only let a client poll for progress and let a second restore be
 * refused for a moment. Snapshots are written by takeSnapshot and noteRestore, and a bundle is
 * unpacked before a school is created or changed with it.
 */
import { FACTORY_RESET_PHRASE } from '../../src/platform/backups/rules.ts'
import { createTenant } from '../access/registration.ts'
import { administrators, platformStaff } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { unpack, uploadedBundle, type Bundle } from './bundle.ts'
import { closeSchool, purgeSchool, reseedPlatform, restoreInto, settingsOf } from './schoolData.ts'
import { bytesOf, download, fileNameOf, kind, noteRestore, seedSnapshots, shown, takeSnapshot } from './snapshots.ts'

const jobs = 'server/job'
const keepers = [administrators, platformStaff]
/** The work is done at once. A job still shows as running this long, so that its progress can be seen. */
const JOB_MS = 1000

/**
 * An administrator's own school; the platform's people may name any. Its own backup is the super-administrator's: it
 * holds that account's password, and a restore into it adds accounts of any role.
 */
function schoolFor({ isPlatform, isSuperAdmin, user }: Call, named?: string | null) {
  // A missing or empty name means the caller's own school, so routes can pass an optional field
  // straight in.
  const school = named || user.tenant_id
  // 'system' is decided by isSuperAdmin alone: a platform account without it is refused even
  // though 'system' is its own tenant. For another school, either owning it or isPlatform is
  // enough.
  if (school === 'system' ? !isSuperAdmin : school !== user.tenant_id && !isPlatform) throw forbidden()
  return school
}

/**
 * The right is checked against the school stored in the snapshot, not against anything the caller
 * sent. An unknown id fails in found before that check. The id can be given, because a job's
 * download names its snapshot itself.
 */
function reached(call: Call, id = call.id) {
  const snapshot = found(call.shared.get(kind, id))
  schoolFor(call, snapshot.tenant_id)
  return snapshot
}

function ownJob(call: Call) {
  const job = found(call.shared.get(jobs, call.id))
  schoolFor(call, job.school)
  return job
}

/**
 * Called once the work has succeeded. doneAt lies one second ahead and is merely compared with the
 * clock later, so nothing has to finish or update the job.
 */
function startJob({ shared }: Call, job: { school: string; backup: string; message: string; filename?: string }) {
  const id = crypto.randomUUID()
  shared.put(jobs, { ...job, id, doneAt: Date.now() + JOB_MS })
  return { data: { id } }
}

const exportFields = {
  tenantId: is.id,
  mode: is.oneOf('FULL', 'DATABASE_ONLY', 'MEDIA_ONLY'),
  includeDatabase: is.flag,
  includeAttendance: is.flag,
  includeMedia: is.flag,
}

/**
 * The mode wins over the flags because it is spread last. MEDIA_ONLY with includeDatabase true
 * still exports no database, while FULL adds nothing and leaves the flags as sent.
 */
function exportSchool(call: CallWith<typeof exportFields>) {
  const { tenantId, mode, ...contents } = call.body
  return takeSnapshot(call, schoolFor(call, tenantId), {
    ...contents,
    ...(mode === 'MEDIA_ONLY' && { includeDatabase: false }),
    ...(mode === 'DATABASE_ONLY' && { includeMedia: false }),
  })
}

function refuseWhileRestoring({ shared }: Call, school: string) {
  // A job without a filename is a restore, since exports store the name of their file. A restore
  // job stored at 5000 ms has doneAt 6000 and blocks the same school until then; running exports
  // do not block.
  if (shared.find(jobs, { school }).some(({ filename, doneAt }) => !filename && doneAt > Date.now())) {
    throw new Refusal(409, 'Pemulihan lain masih berjalan di sekolah ini.')
  }
}

function restore(call: Call, school: string, bundle: Bundle, mode?: string) {
  // Comes before restoreInto, so a refused restore has changed nothing.
  refuseWhileRestoring(call, school)
  const result = restoreInto(call.store, school, bundle, mode)
  // The tenant must exist by now: clone and restoreSnapshot create a missing one first. It is read
  // after the restore, so the answer shows the record as the restore left it.
  const { id, name, subdomain } = call.shared.get('tenant', school)!
  const message = `Pemulihan selesai: ${result.restored_records} data dan ${result.restored_media} berkas media dipulihkan, ${result.skipped} duplikat dilewati.`
  return { data: { ...result, tenant: { id, name, subdomain } }, message }
}

function clone(call: Call, bundle: Bundle, { targetName: name, targetSubdomain: subdomain }: Record<string, unknown>) {
  // A national number names one school.
  const { id } = createTenant(call, { ...settingsOf(bundle.tenant), npsn: null, name, subdomain })
  return restore(call, id, bundle)
}

/**
 * Query values are strings, hence the comparison with 'true'. Cloning needs no target, so it is
 * settled before the target is demanded.
 */
function importBundle(call: Call) {
  const { cloneMode, targetTenantId, restoreMode } = call.query
  if (cloneMode === 'true') return clone(call, uploadedBundle(call), call.query)
  if (!targetTenantId) throw new Refusal(422, 'Target Tenant ID wajib diisi')
  // Both arguments are evaluated before restore runs, so a forbidden school or a damaged file
  // stops the import before anything is written.
  const answer = restore(call, schoolFor(call, targetTenantId), uploadedBundle(call), restoreMode)
  // Reached only after a successful restore. The file is certain to be there, as uploadedBundle
  // refuses a request without one.
  noteRestore(call, targetTenantId, call.files.file!.bytes)
  return answer
}

function restoreSnapshot(call: Call, school: string) {
  // Checks the right to the snapshot's source, while the route has already checked the target.
  // Both are needed, as they can be different schools.
  const snapshot = reached(call)
  const bundle = unpack(bytesOf(snapshot))
  // A school that was deleted comes back under its own id, with its domain as long as nobody else has it.
  if (school === snapshot.tenant_id && !call.shared.get('tenant', school)) {
    const { subdomain, custom_domain, status } = bundle.tenant
    // The school itself is gone at this point, so any match belongs to someone else. A bundle
    // without a custom domain skips the search.
    const isTaken = !!custom_domain && call.shared.find('tenant', { custom_domain }).length > 0
    // A backup taken while the school was marked for deletion would otherwise bring that mark
    // back. Other states, such as SUSPENDED, are kept.
    const standing = { status: status === 'PENDING_DELETION' ? 'ACTIVE' : status }
    createTenant(
      call,
      { ...settingsOf(bundle.tenant), subdomain, ...standing, ...(!isTaken && { custom_domain }) },
      school,
    )
  }
  const answer = restore(call, school, bundle)
  // Marked last, so a restore that throws leaves the snapshot's status as it was.
  call.shared.put(kind, { ...snapshot, status: 'RESTORED' })
  return answer
}

function factoryReset(call: Call) {
  const { shared, store } = call
  for (const { id } of shared.find('tenant').filter((tenant) => tenant.id !== 'system')) {
    // The snapshot has to precede closeSchool, since it is what the school can later be restored
    // from.
    takeSnapshot(call, id)
    closeSchool(store, id)
  }
  reseedPlatform(store)
  // Without a password of its own, the account has the server's first one again.
  shared.remove('login', 'superadmin')
  // Taken after the reseeding, so it holds the fresh platform and not the state before the reset.
  takeSnapshot(call, 'system')
  return { data: null, message: 'Sistem berhasil direset ke kondisi pabrik!' }
}

export const backups: Family = {
  actions: [
    {
      method: 'get',
      path: 'admin/backups',
      who: keepers,
      // Accounts of a school are limited to its own snapshots, while platform accounts see every
      // school's. The order of the store is reversed, which puts the latest first.
      run: ({ shared, isPlatform, user }) => ({
        data: shared
          .find(kind, isPlatform ? {} : { tenant_id: user.tenant_id })
          .map(shown)
          .toReversed(),
      }),
    },
    { method: 'get', path: 'admin/backups/:id/download', who: keepers, run: (call) => download(reached(call)) },
    action({
      method: 'post',
      path: 'admin/backups/:id/restore',
      who: keepers,
      body: { newTenantId: required(is.text, 'Target Tenant ID wajib diisi') },
      run: (call) => restoreSnapshot(call, schoolFor(call, call.body.newTenantId.trim())),
    }),
    action({
      method: 'post',
      path: 'admin/backups/:id/clone',
      who: platformStaff,
      body: texts('targetSubdomain', 'targetName'),
      run: (call) => clone(call, unpack(bytesOf(reached(call))), call.body),
    }),
    action({
      method: 'post',
      path: 'admin/backups/create-snapshot',
      who: platformStaff,
      body: { tenantId: required(is.text) },
      run: (call) => ({ data: shown(takeSnapshot(call, call.body.tenantId)) }),
    }),
    action({
      method: 'post',
      path: 'admin/backups/export-bundle',
      who: keepers,
      body: exportFields,
      run: (call) => download(exportSchool(call)),
    }),
    {
      method: 'post',
      path: 'admin/backups/inspect-bundle',
      who: keepers,
      // Unpacks the upload with the full set of checks and answers with its manifest, without
      // restoring anything.
      run: (call) => ({ data: uploadedBundle(call).manifest }),
    },
    { method: 'post', path: 'admin/backups/import-bundle', who: platformStaff, run: importBundle },
    action({
      method: 'post',
      path: 'admin/backups/factory-reset',
      who: platformStaff,
      body: texts('confirmation'),
      run: (call) => {
        // Compared exactly, so a difference in case or a stray space is refused before anything is
        // touched.
        if (call.body.confirmation !== FACTORY_RESET_PHRASE) throw new Refusal(422, 'Teks konfirmasi tidak cocok.')
        return factoryReset(call)
      },
    }),
    action({
      method: 'post',
      path: 'academic/backup/export-async',
      who: keepers,
      body: exportFields,
      run: (call) => {
        // The export is complete before the job exists. Its filename is what later marks the job
        // as an export, both for the status text and for refuseWhileRestoring.
        const snapshot = exportSchool(call)
        const job = { school: text(snapshot.tenant_id), backup: snapshot.id, filename: fileNameOf(snapshot) }
        return startJob(call, { ...job, message: 'Paket cadangan siap diunduh.' })
      },
    }),
    {
      method: 'post',
      path: 'academic/backup/import-async',
      who: keepers,
      run: (call) => {
        const school = schoolFor(call, call.query.targetTenantId)
        // The job is stored after the restore, so a restore does not block itself and a failed one
        // leaves no job behind.
        const { message } = restore(call, school, uploadedBundle(call), call.query.restoreMode)
        return startJob(call, { school, message, backup: noteRestore(call, school, call.files.file!.bytes).id })
      },
    },
    {
      method: 'get',
      path: 'academic/backup/jobs/:id/status',
      who: keepers,
      // The state is derived from the clock on each request: before doneAt the answer is a fixed
      // 60 percent, afterwards 100. For a restore, filename is undefined and drops out of the
      // JSON.
      run: (call) => {
        const { id, doneAt, message, filename } = ownJob(call)
        const running = {
          status: 'RUNNING',
          progress: 60,
          message: filename ? 'Mengemas data...' : 'Memulihkan data...',
        }
        const done = { status: 'COMPLETED', progress: 100, message, result: { filename } }
        return { data: { id, ...(doneAt > Date.now() ? running : done) } }
      },
    },
    {
      method: 'get',
      path: 'academic/backup/jobs/:id/download',
      who: keepers,
      // Two checks apply: ownJob tests the job's school, and reached tests the school of the
      // snapshot it names.
      run: (call) => download(reached(call, ownJob(call).backup)),
    },
    {
      method: 'post',
      path: 'settings/backup/purge-tenant',
      who: administrators,
      run: (call) => {
        if (call.isPlatform) throw new Refusal(409, 'Akun platform tidak memiliki data sekolah.')
        refuseWhileRestoring(call, call.user.tenant_id)
        // The caller's own id is passed along so that this account outlives the purge and can
        // still log in to restore a backup.
        purgeSchool(call.store, call.user.tenant_id, call.user.id)
        return { data: null }
      },
    },
  ],
  seeds: { system: { [kind]: (platform) => seedSnapshots(platform.find('tenant')) } },
}
