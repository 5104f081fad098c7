/*
 * Shows one lesson in a dialog with its attendance roll, and opens the lesson's journal in a
 * second, read-only dialog on top. The parent decides whether the dialog exists by mounting it;
 * only the journal's open state is kept here.
 */
import { useState } from 'react'

import { JurnalKbmModal } from '@/attendance/lesson/embeds'
import type { KbmSessionView } from '@/attendance/lesson/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { RollReport } from './KbmMonitoringCard'

export function KbmDetailModal({ selectedSesi: sesi, onClose }: { selectedSesi: KbmSessionView; onClose: () => void }) {
  // Closing the journal resets just this flag and leads back to the lesson, while onClose ends the
  // whole dialog.
  const [journalModalOpen, setJournalModalOpen] = useState(false)
  // The journal button is the only way to set the flag and needs ProgresMateri, so a lesson
  // without a journal offers no way to open one.
  return (
    <Modal
      size="2xl"
      title={
        <>
          {sesi.mapel_nama} {sesi.unit_nama && <Badge>Unit: {sesi.unit_nama}</Badge>}
        </>
      }
      description={`${sesi.kelas_nama} • ${sesi.guru_nama}`}
      onClose={onClose}
    >
      <RollReport sesi={sesi} loadingText="Memuat data hadir..." />
      <ModalFooter>
        {sesi.ProgresMateri && (
          <AppButton variant="outline" onClick={() => setJournalModalOpen(true)}>
            Buka Detail Jurnal
          </AppButton>
        )}
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
      <OnDemand>
        {journalModalOpen && (
          <JurnalKbmModal
            isReadOnly
            sesiId={sesi.id}
            initialData={sesi.ProgresMateri}
            onClose={() => setJournalModalOpen(false)}
          />
        )}
      </OnDemand>
    </Modal>
  )
}
