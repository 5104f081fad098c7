/*
 * Shows the server's upkeep: installing updates, forcing a restart and refreshing the region data.
 * One status query, held by SystemUpdate, feeds both the restart card and the Version card, and
 * its polling notices when an update ends or a restarted server answers again. While either is
 * under way, isBusy locks both the restart and the install button. The region card stands apart
 * and keeps its own state.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CloudDownload, MapPin, Power } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { errorText } from '@/core/request'
import { useLongWrite } from '@/platform/writes'
import { Facts } from '@/ui/cards/Facts'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { Progress } from '@/ui/feedback/Progress'

import { syncRegions, systemUpdateApi, type UpdateStatus } from './api'
import { updateQueries } from './queries'

/** An answer sooner than this may still come from the process that is about to end. */
const RESTART_MS = 3000

/** The upkeep of the server itself. */
export default function SystemUpdate() {
  const confirm = useConfirm()
  // The time, in epoch milliseconds, that a status answer must reach before it proves the restart
  // over. Zero means nothing is awaited, since no reading is older than that.
  const [awaitedAfter, awaitAfter] = useState(0)
  const status = useQuery(updateQueries.status(awaitedAfter))
  const restart = useMutation({
    mutationFn: systemUpdateApi.restart,
    onSuccess: () => {
      toast.success('Perintah restart telah dikirim ke PM2.')
      // Set only once the order is accepted. If that happens at 10,000 ms, the mark is 13,000: a
      // status read at 12,000 is still too early, and one at 14,000 ends the wait.
      awaitAfter(Date.now() + RESTART_MS)
    },
    onError: (error) => void toast.error(`Gagal merestart layanan: ${errorText(error, 'Kesalahan koneksi')}`),
  })
  // The first half covers the request itself, the second the wait for a fresh answer. A failed
  // poll leaves dataUpdatedAt as it was, so the wait lasts through the outage.
  const isRestarting = restart.isPending || status.dataUpdatedAt < awaitedAfter
  // Failed reads are expected during this time, which is why the status card hides its error while
  // busy.
  const isBusy = isRestarting || status.data?.state === 'RUNNING'
  return (
    <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-2 lg:gap-3">
      <Version status={status.data} isBusy={isBusy} />
      <SectionCard title="Layanan Server" icon={Power} fullWidth>
        {!isBusy && <FailedRead query={status} name="Status server" />}
        <p role="status">{isRestarting ? 'Menunggu server menjawab kembali...' : status.data?.message}</p>
        <AppButton
          variant="toolbarDanger"
          className="justify-self-start"
          disabled={isBusy}
          isLoading={isRestarting}
          onClick={() => void confirm(askToRestart).then((isSure) => isSure && restart.mutate())}
        >
          Paksa Restart
        </AppButton>
      </SectionCard>
      <Regions />
    </div>
  )
}

/**
 * `as const` keeps style as the literal 'danger' instead of widening it to string; the object
 * lives outside the component as it depends on no state.
 */
const askToRestart = {
  title: 'Paksa Restart Layanan?',
  description:
    'Apakah Anda yakin ingin memuat ulang semua proses aplikasi (PM2)? Koneksi ke sistem akan terputus sesaat selama 2-3 detik.',
  confirmText: 'Ya, Restart Layanan',
  cancelText: 'Batal',
  style: 'danger',
} as const

const askToUpdate = {
  title: 'Pasang Pembaruan?',
  description: 'Layanan semua sekolah akan terputus sesaat. Sebaiknya buat snapshot lebih dahulu.',
  confirmText: 'Ya, Perbarui',
  style: 'warning',
} as const

/**
 * Shows one of three views: the progress of a running update, the state of the version check while
 * it has no usable data, or the versions with their changes. Status is undefined until its first
 * read, which counts as not updating.
 */
function Version({ status, isBusy }: { status?: UpdateStatus; isBusy: boolean }) {
  const confirm = useConfirm()
  const isUpdating = status?.state === 'RUNNING'
  // The flag is part of the query key, so the change from running to finished makes a new check
  // and the installed version is not shown from before the update.
  const check = useQuery(updateQueries.check(isUpdating))
  // 'system-update' is also the first part of the keys of the check and status queries.
  const execute = useWrite(systemUpdateApi.execute, ['system-update'], {
    done: 'Pembaruan dimulai.',
    failed: 'Gagal memulai pembaruan',
  })
  // The fallbacks let this line run before the check has data, and let the list be drawn when an
  // answer names no changes.
  const { currentVersion, latestVersion, hasUpdate, changes = [] } = check.data ?? {}
  return (
    <SectionCard title="Pembaruan Server" icon={CloudDownload} fullWidth className="lg:row-span-2">
      {isUpdating ? (
        <>
          <p>Pembaruan sedang berjalan ({status.progress ?? 0}%).</p>
          <Progress value={status.progress} aria-label="Kemajuan pembaruan" />
        </>
      ) : !check.data || check.isError ? (
        <Reading query={check} name="Informasi pembaruan" />
      ) : (
        <>
          {status?.state === 'FAILED' && (
            <AppAlert variant="destructive">{status.message || 'Pembaruan terakhir gagal.'}</AppAlert>
          )}
          <Facts facts={{ 'Versi terpasang': currentVersion, 'Versi terbaru': latestVersion }} />
          {hasUpdate ? (
            <ul className="list-disc pl-5">
              {changes.map((change) => (
                <li key={change}>{change}</li>
              ))}
            </ul>
          ) : (
            <p>Server sudah memakai versi terbaru.</p>
          )}
          <div className="flex flex-wrap gap-2">
            <AppButton variant="outline" isLoading={check.isFetching} onClick={() => void check.refetch()}>
              Periksa Pembaruan
            </AppButton>
            {hasUpdate && (
              <AppButton
                disabled={isBusy}
                isLoading={execute.isPending}
                onClick={() => void confirm(askToUpdate).then((isSure) => isSure && execute.mutate(undefined))}
              >
                Pasang Pembaruan
              </AppButton>
            )}
          </div>
        </>
      )}
    </SectionCard>
  )
}

/**
 * Starts the region sync from a dialog. Success means only that the server took the order; the
 * work itself goes on in the background.
 */
function Regions() {
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  // The empty list names no cached data as changed. The dialog closes in the onSuccess given to
  // mutate, so after a failure it stays open for another try.
  const sync = useLongWrite(syncRegions, [], {
    working: 'Memulai sinkronisasi data wilayah se-Indonesia...',
    done: 'Berhasil! Sinkronisasi ~91.600 data wilayah Indonesia berjalan di latar belakang.',
    declined: 'Gagal memulai sinkronisasi wilayah.',
    failed: 'Gagal memicu sinkronisasi wilayah.',
  })
  return (
    <SectionCard title="Data Wilayah" icon={MapPin} fullWidth>
      <p className="text-muted">Provinsi sampai desa/kelurahan, untuk isian alamat di semua sekolah.</p>
      <AppButton variant="outline" className="justify-self-start" onClick={() => setOpen(true)}>
        Sinkronkan Wilayah
      </AppButton>
      {isOpen && (
        <WorkDialog
          title="Sinkronisasi Data Wilayah"
          action="Mulai Sinkronisasi"
          isWorking={sync.isPending}
          onStart={() => sync.mutate(undefined, { onSuccess: close })}
          onClose={close}
        >
          <p>Server memperbarui data wilayah seluruh Indonesia di latar belakang. Aplikasi tetap dapat dipakai.</p>
        </WorkDialog>
      )}
    </SectionCard>
  )
}
