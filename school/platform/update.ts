// Updates, restarts and the regions' synchronisation are simulated: the practice school runs no commands.
import { platformStaff } from '../engine/access.ts'
import { Refusal, type Family } from '../engine/action.ts'
import type { Records } from '../engine/store.ts'

const kind = 'server/update'
const LATEST = '1.1.0'
const UPDATE_MS = 6000
const steps = ['Mengunduh pembaruan...', 'Memasang pembaruan...', 'Memuat ulang layanan...']
const changes = ['Rekap presensi bulanan lebih cepat.', 'Perbaikan tata letak cetak rapor.']

/**
 * Nothing runs in the background: the state is worked out from `doneAt` on each read, so a running
 * update ends without anybody writing to the store. Before the first update no record exists, and
 * `doneAt: 0` makes it long finished.
 */
function statusOf(shared: Records) {
  const { version, before, doneAt } = shared.get(kind, 'server') ?? { version: '1.0.0', doneAt: 0 }
  // With 3000 of the 6000 ms left, `share` is 0.5: progress 50, and `steps[1]`, since 0.5 * 3
  // rounds down to 1.
  const share = 1 - (doneAt - Date.now()) / UPDATE_MS
  // Returning from 1 on keeps the index into `steps` below its length.
  if (share >= 1) return { state: 'IDLE', version, progress: 100, message: 'Semua layanan berjalan.' }
  return {
    state: 'RUNNING',
    version: before,
    progress: Math.floor(share * 100),
    message: steps[Math.floor(share * steps.length)],
  }
}

/**
 * Joins the check with the answer: callers get the installed version, or a 409 while an update
 * runs.
 */
function idle(shared: Records) {
  const { state, version } = statusOf(shared)
  if (state === 'RUNNING') throw new Refusal(409, 'Pembaruan sedang berjalan.')
  return version
}

export const systemUpdate: Family = {
  actions: [
    {
      method: 'get',
      path: 'system/update/status',
      who: platformStaff,
      run: ({ shared }) => ({ data: statusOf(shared) }),
    },
    {
      method: 'get',
      path: 'system/update/check',
      who: platformStaff,
      run: ({ shared }) => {
        const { version } = statusOf(shared)
        return { data: { currentVersion: version, latestVersion: LATEST, hasUpdate: version !== LATEST, changes } }
      },
    },
    {
      method: 'post',
      path: 'system/update/execute',
      who: platformStaff,
      run: ({ shared }) => {
        const before = idle(shared)
        if (before === LATEST) throw new Refusal(409, 'Server sudah memakai versi terbaru.')
        // The new version is stored at once. Until `doneAt` passes, `statusOf` answers with
        // `before`, so `check` goes on offering the update.
        shared.put(kind, { id: 'server', version: LATEST, before, doneAt: Date.now() + UPDATE_MS })
        return { data: null }
      },
    },
    {
      method: 'post',
      path: 'system/update/restart',
      who: platformStaff,
      run: ({ shared }) => ({ data: { version: idle(shared) } }),
    },
    { method: 'post', path: 'wilayah/sync', who: platformStaff, run: () => ({ data: null }) },
  ],
}
