/*
 * Fetches the teachers once after the dialog mounts, runs `checkNips` on them and lists the people
 * it finds. Until a report is set the body shows the progress of the check, and afterwards
 * `Report` sorts the findings into two tabs. The run cannot be stopped once its request is out, so
 * it is given a function that tells whether the dialog has closed in the meantime. A failure
 * closes the dialog, and choosing a person closes it before the caller hears of the choice.
 */
import { CircleCheck } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { guruApi } from '@/teachers/api'
import type { Guru } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Notice } from '@/ui/feedback/Feedback'
import { Progress } from '@/ui/feedback/Progress'

import { checkNips, type NipQualityReport } from './rules'

type Props = { onView: (guru: Guru) => void; onClose: () => void }

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Whose number is missing, temporary or shared. The check begins when the dialog opens. */
export default function GuruDataQualityModal({ onView, onClose }: Props) {
  // Percent and text share one state, so that the bar and its caption change in the same render.
  const [{ percent, text }, show] = useState({
    percent: 20,
    text: 'Menghubungkan ke server dan mengambil data guru...',
  })
  const [report, setReport] = useState<NipQualityReport>()

  // As an effect event it sees the latest `onClose` without being a dependency of the effect,
  // which would otherwise repeat the check whenever the caller passes a new function.
  const runNipQualityCheck = useEffectEvent(async (isClosed: () => boolean) => {
    try {
      // A shared number is found only if both of its holders are in this one answer.
      const all = await guruApi.getAll({ limit: 5000 })
      // Short waits, so that the steps can be read.
      show({ percent: 50, text: 'Memeriksa guru yang belum memiliki NIP atau NIP sementara (999)...' })
      await wait(200)
      show({ percent: 75, text: 'Mendeteksi duplikasi NIP di dalam sistem...' })
      await wait(200)
      show({ percent: 90, text: 'Menyusun hasil laporan kualitas data guru...' })
      await wait(150)
      // Asked after the last wait, because the dialog may close during the request or during the
      // 550 ms of waiting. Without this a closed dialog would still announce its success.
      if (isClosed()) return
      // The whole check is this one synchronous call; the steps shown before it only announce it.
      setReport(checkNips(all))
      toast.success('Pemeriksaan kualitas NIP guru selesai!')
    } catch (error) {
      // A failure after closing stays silent, and `onClose` is not called a second time.
      if (isClosed()) return
      logger.error('NIP check failed:', error)
      toast.error('Gagal memvalidasi data guru.')
      onClose()
    }
  })
  useEffect(() => {
    let isOver = false
    // Started by a timer so that the cleanup can cancel it before any request goes out. React's
    // Strict Mode runs effects twice in development, and there the first timer is cleared and only
    // the second one fetches.
    const start = setTimeout(() => void runNipQualityCheck(() => isOver))
    return () => {
      isOver = true
      clearTimeout(start)
    }
  }, [])

  return (
    <Modal title="Kualitas NIP Guru" size="2xl" onClose={onClose}>
      {report ? (
        <Report
          report={report}
          onView={(guru) => {
            onClose()
            onView(guru)
          }}
        />
      ) : (
        <div role="status" className="grid gap-2 py-6 text-base">
          {text}
          <Progress value={percent} aria-label="Pemeriksaan NIP" />
        </div>
      )}
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

function Report({ report, onView }: { report: NipQualityReport; onView: (guru: Guru) => void }) {
  const { totalChecked, missingNip, duplicateNip } = report
  // Opens on the shared numbers only if no number is missing. With 0 missing and 2 shared it
  // starts at `duplicateNip`; with 3 and 2, or with 0 and 0, at `missingNip`.
  const [view, open] = useState(!missingNip.length && duplicateNip.length ? 'duplicateNip' : 'missingNip')
  // Brings both tabs to one shape, a list of groups, so that the same markup draws them. People
  // without a number are wrapped as a single group. A tab with nothing to list gives `false`,
  // which brings up the notice instead.
  const groups =
    view === 'missingNip'
      ? missingNip.length > 0 && [{ nip: '', gurus: missingNip }]
      : duplicateNip.length > 0 && duplicateNip
  return (
    <div className="grid gap-3">
      <p className="text-base text-muted">{totalChecked} orang diperiksa.</p>
      <TabSwitcher
        aria-label="Jenis masalah"
        options={[
          { id: 'missingNip', label: `Tanpa NIP (${missingNip.length})` },
          { id: 'duplicateNip', label: `NIP Ganda (${duplicateNip.length})` },
        ]}
        activeTab={view}
        onChange={open}
      />
      {!groups && (
        <Notice
          icon={CircleCheck}
          title={view === 'missingNip' ? 'Semua orang memiliki NIP' : 'Tidak ada NIP yang dipakai bersama'}
        />
      )}
      {groups &&
        groups.map(({ nip, gurus }) => (
          <section key={nip} className="overflow-clip rounded-lg border">
            {nip && (
              <h3 className="border-b bg-sunken px-3 py-2 text-sm font-semibold tabular-nums">
                {nip} · {gurus.length} orang
              </h3>
            )}
            <ul className="divide-y">
              {gurus.map((guru) => (
                <li key={guru.id}>
                  <button
                    type="button"
                    className="flex min-h-control w-full flex-wrap items-center gap-x-3 px-3 py-1.5 text-left text-base hover:bg-hover"
                    onClick={() => onView(guru)}
                  >
                    <span className="grow font-medium">{guru.nama_guru}</span>
                    <span className="text-sm text-muted">
                      {guru.nip.startsWith('999') ? `${guru.nip} (Sementara)` : guru.status_kepegawaian}
                    </span>
                  </button>
                </li>
              ))}
            </ul>
          </section>
        ))}
    </div>
  )
}
