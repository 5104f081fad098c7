/*
 * Lists the stored versions of one document and lets each be downloaded. The query is keyed by
 * document id, and its result passes through readList to ListState, which is given the loading and
 * empty displays.
 */
import { useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'

import { formatTanggalJam } from '@/core/dates'
import { IconButton } from '@/ui/controls/AppButton'
import { ListState, readList } from '@/ui/data/rows'
import { Modal } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'

import { downloadDocument } from './download'
import { documentQueries } from './queries'
import { formatDocumentSize, type OfficialDocument } from './rules'

/**
 * The title comes from target, so the heading is complete before the versions arrive.
 */
export default function VersionHistoryModal({ target, onClose }: { target: OfficialDocument; onClose: () => void }) {
  // Each row hands its own entry to downloadDocument together with target: the document supplies
  // the id for the signed link, the entry supplies the version number and the file name. Without
  // the entry the link would be asked for with no version.
  const list = readList(useQuery(documentQueries.versions(target.id)))
  return (
    <Modal title="Riwayat Versi" description={`Riwayat versi untuk "${target.title}"`} onClose={onClose}>
      <ListState list={list} name="Riwayat versi" loading={<Spinner />} emptyMessage="Belum ada versi yang tersimpan.">
        <ul className="max-h-100 divide-y overflow-y-auto">
          {list.rows.map((entry) => (
            <li key={entry.id} className="flex items-center justify-between gap-3 py-2">
              <div className="min-w-0 text-sm text-muted">
                <p>
                  <b className="text-base text-ink">Versi {entry.version}</b> ({formatDocumentSize(entry.size_bytes)})
                </p>
                <p className="truncate">{entry.file_original_name}</p>
                <p>{formatTanggalJam(entry.created_at)}</p>
              </div>
              <IconButton
                icon={Download}
                label={`Unduh versi ${entry.version}`}
                onClick={() => void downloadDocument(target, entry)}
              />
            </li>
          ))}
        </ul>
      </ListState>
    </Modal>
  )
}
