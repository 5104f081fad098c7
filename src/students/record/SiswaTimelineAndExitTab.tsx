/*
 * Shows a student's timeline and, above it, a panel for attachments, the exit bundle, the exit
 * itself and the way back. The tab reads the timeline and works out the rights, StatusPanel
 * combines those rights with the student's state to choose its buttons, and each Entry downloads
 * its own file. Deleting is set up once in the tab and passed to an entry as a callback, or as
 * false where it is not allowed.
 */
import { useQuery } from '@tanstack/react-query'
import {
  Archive,
  Download,
  FileText,
  GraduationCap,
  History,
  Mail,
  Paperclip,
  Trash2,
  TriangleAlert,
  UserCheck,
  UserX,
} from 'lucide-react'
import { useState } from 'react'

import { useWrite } from '@/core/cache'
import { formatTanggal } from '@/core/dates'
import { saveFile } from '@/core/files'
import { useRights } from '@/core/rights'
import { downloadSiswaExitBundle, downloadSiswaFile } from '@/students/api'
import { siswaQueries } from '@/students/queries'
import { isAtSchool, isAttending, leavesOn, type Siswa, type TimelineEntry } from '@/students/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Notice, Spinner } from '@/ui/feedback/Feedback'
import { Timeline, TimelineItem } from '@/ui/feedback/Timeline'

import { FailedRead } from './FailedRead'
import { exitBundleName } from './rules'
import { CompleteSiswaExitModal, UploadSiswaDocumentModal } from './timelineDialogs'
import { useDeleteAttachment, useReactivate } from './writes'

const rights = { manage: 'academic.students.manage', report: 'affairs.violations.report' } as const

/** What has happened to a student, with the official exit and the way back from it. */
export function SiswaTimelineAndExitTab({ siswa }: { siswa: Siswa }) {
  const may = useRights(rights, 'isKesiswaan', 'isKurikulum')
  // Whoever may report violations can add and delete attachments, but the exit and the
  // reactivation ask for manage.
  const canAttach = may.manage || may.report
  const timeline = useQuery(siswaQueries.timeline(siswa.id))
  // The question names the entry it was run with, so one action serves the whole list.
  const deletion = useRowAction(useDeleteAttachment(siswa.id), ({ judul }: TimelineEntry) => ({
    title: 'Hapus Lampiran',
    description: `Apakah Anda yakin ingin menghapus lampiran '${judul}'?`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  // Read once, it stays with its open dialogs, whatever becomes of a later read.
  if (timeline.isError && !timeline.data) return <FailedRead query={timeline} text="Gagal memuat linimasa" />
  // Reached without data and without an error, so the first read is still under way.
  if (!timeline.data) return <Spinner text="Memproses Linimasa..." />
  // Only entries of the type DOKUMEN can be deleted here, even for those who may attach; other
  // types get false. An empty timeline still shows the panel, so a first attachment can be added.
  return (
    <div className="grid gap-5">
      <StatusPanel siswa={siswa} canAttach={canAttach} canManage={may.manage} />
      {timeline.data.length === 0 && <Notice icon={History} title="Belum ada linimasa terdaftar" />}
      <Timeline>
        {timeline.data.map((entry, i, all) => (
          <Entry
            key={entry.id}
            siswaId={siswa.id}
            entry={entry}
            isLast={i === all.length - 1}
            onDelete={canAttach && entry.tipe === 'DOKUMEN' && (() => deletion.run(entry))}
          />
        ))}
      </Timeline>
    </div>
  )
}

function StatusPanel({ siswa, canAttach, canManage }: { siswa: Siswa; canAttach: boolean; canManage: boolean }) {
  const { id, nama_siswa, status } = siswa
  // One state for both dialogs, so that opening one closes the other.
  const [dialog, open] = useState<'attach' | 'exit'>()
  const close = () => open(undefined)
  // The archive is fetched first and then saved under a name made from the student's; a failure in
  // either step ends in the same message.
  const bundle = useWrite(async () => saveFile(await downloadSiswaExitBundle(id), exitBundleName(nama_siswa)), [], {
    done: 'Arsip bundel berkas berhasil diunduh.',
    failed: 'Gagal mengunduh berkas bundel',
  })
  // Kept apart from the confirmation below because its isPending drives the button's spinner and
  // label.
  const reactivate = useReactivate(`Status ${nama_siswa} berhasil dikembalikan menjadi AKTIF!`)
  const reactivation = useRowAction(reactivate, () => ({
    title: 'Aktifkan Kembali Siswa',
    description: `Apakah Anda yakin ingin mengembalikan status ${nama_siswa} menjadi AKTIF? Akun login LMS siswa akan diaktifkan kembali dan riwayat tanggal keluar akan dibersihkan.`,
    confirmText: 'Ya, Aktifkan',
    style: 'info',
  }))
  // Many leave in the holidays, when others wait for the new year.
  const isActive = isAttending(siswa)
  // The buttons follow two tests. While isAttending holds, attaching and the exit are offered,
  // each with its right; once isAtSchool fails, reactivation is. Where neither applies, the bundle
  // alone remains, which needs no right in this panel. Both dialogs stay mounted and open through
  // isOpen. The exit dialog is keyed by the planned day, so a new or cancelled plan starts it
  // afresh, and it receives the recorded reason only if such a day is set.
  return (
    <div className="flex flex-wrap items-center justify-between gap-3 rounded-lg bg-sunken px-4 py-3">
      <dl>
        <dt className="text-sm text-muted">Status Siswa Saat Ini</dt>
        <dd className={`text-lg font-semibold ${isActive ? 'text-success-ink' : 'text-danger-ink'}`}>{status}</dd>
      </dl>
      <div className="flex min-w-0 flex-wrap gap-2 max-sm:*:grow">
        <AppButton variant="outline" isLoading={bundle.isPending} onClick={() => bundle.mutate(undefined)}>
          {!bundle.isPending && <Archive aria-hidden />} {bundle.isPending ? 'Mengunduh...' : 'Unduh Bundel (ZIP)'}
        </AppButton>
        {isActive && canAttach && (
          <AppButton variant="outline" onClick={() => open('attach')}>
            <Paperclip aria-hidden /> Unggah Lampiran
          </AppButton>
        )}
        {isActive && canManage && (
          <AppButton variant="toolbarDanger" size="default" onClick={() => open('exit')}>
            <UserX aria-hidden /> Keluarkan Siswa
          </AppButton>
        )}
        {!isAtSchool(siswa) && canManage && (
          <AppButton
            className="h-auto min-h-control shrink py-1 whitespace-normal"
            isLoading={reactivate.isPending}
            onClick={() => reactivation.run(siswa)}
          >
            {!reactivate.isPending && <UserCheck className="shrink-0" aria-hidden />}
            {reactivate.isPending ? 'Mengaktifkan...' : 'Aktifkan Kembali Siswa (Batalkan Keluar/Mutasi)'}
          </AppButton>
        )}
      </div>
      <UploadSiswaDocumentModal isOpen={dialog === 'attach'} siswaId={id} onClose={close} />
      <CompleteSiswaExitModal
        key={leavesOn(siswa)}
        isOpen={dialog === 'exit'}
        siswaId={id}
        planned={leavesOn(siswa) ? { reason: siswa.alasan_keluar } : undefined}
        onClose={close}
      />
    </div>
  )
}

/**
 * Colour and icon by entry type. Types without a mark of their own, DOKUMEN among them, take
 * otherMark.
 */
const marks = {
  STATUS_AKADEMIK: { status: 'success', icon: GraduationCap },
  PELANGGARAN: { status: 'error', icon: TriangleAlert },
  PEMANGGILAN: { status: 'warning', icon: Mail },
} as const
const otherMark = { status: 'info', icon: FileText } as const

type EntryProps = { siswaId: string; entry: TimelineEntry; isLast: boolean; onDelete: false | (() => void) }

/**
 * Each entry holds its own download, so the spinner turns on the button that was pressed and not
 * on the whole list.
 */
function Entry({ siswaId, entry, isLast, onDelete }: EntryProps) {
  const { id, tipe, judul, tanggal, keterangan, poin, file_url, file_name, document_id, user_name } = entry
  // The file is asked for by document_id, or by the entry's own id if that is missing. A file
  // without a name is saved as dokumen.pdf.
  const download = useWrite(
    async () => saveFile(await downloadSiswaFile(siswaId, document_id || id), file_name || 'dokumen.pdf'),
    [],
    { done: 'Dokumen berhasil diunduh.', failed: 'Gagal mengunduh dokumen' },
  )
  // Points appear on violations alone and only if they are not zero; the double negation turns a 0
  // into false, as React would print the number itself. The delete button sits beside the
  // download, so an entry without a file_url shows neither, even if onDelete was given.
  return (
    <TimelineItem
      {...(marks[tipe as keyof typeof marks] ?? otherMark)}
      title={judul}
      time={formatTanggal(tanggal, { day: 'numeric' })}
      isLast={isLast}
    >
      <p className="wrap-anywhere whitespace-pre-line">{keterangan}</p>
      {tipe === 'PELANGGARAN' && !!poin && <p className="font-medium text-danger-ink">+{poin} Poin Pelanggaran</p>}
      {file_url && (
        <div className="my-1 flex items-center gap-2">
          <AppButton
            variant="outline"
            size="sm"
            className="min-w-0 shrink"
            isLoading={download.isPending}
            onClick={() => download.mutate(undefined)}
          >
            {!download.isPending && <Download className="shrink-0" aria-hidden />}
            <span className="truncate">{file_name || 'Unduh Lampiran'}</span>
          </AppButton>
          {onDelete && <IconButton small label={`Hapus lampiran ${judul}`} icon={Trash2} onClick={onDelete} />}
        </div>
      )}
      <p className="text-sm text-muted">Oleh: {user_name || '-'}</p>
    </TimelineItem>
  )
}
