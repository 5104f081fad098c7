/*
 * Lists the teachers who have sessions in the major, as a table or as row cards, and opens a
 * dialog with the details of one. The list remembers the id of the opened teacher and looks the
 * row up on each render; table button and card both set that id, and closing clears it. From the
 * dialog a chat can be started or the monitoring page opened.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { getTeacherKbmStatusBadge } from '@/attendance/monitoring/rules'
import { buildWaChatLink } from '@/core/links'
import { AppButton } from '@/ui/controls/AppButton'
import { RowCard } from '@/ui/data/RowCard'
import { Table } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import type { TeacherSession } from './rules'

/**
 * Label and colours both come from the shared rule for the code, so table, card and dialog show a
 * status alike.
 */
function Status({ code }: { code: string }) {
  const { badgeClass, dotClass, titleCaseLabel } = getTeacherKbmStatusBadge(code)
  return (
    <Badge className={badgeClass}>
      <span aria-hidden className={`size-1.5 rounded-full ${dotClass}`} /> {titleCaseLabel}
    </Badge>
  )
}

/**
 * Takes the entire row because the column shows two of its fields; the render callback spreads the
 * row into the props.
 */
const Hours = ({ jamHariIni, jp }: TeacherSession) => (
  <>
    {jamHariIni} <Badge>{jp} JP</Badge>
  </>
)

export default function KaprogGuruSesiList({ teachers }: { teachers: TeacherSession[] }) {
  const navigate = useNavigate()
  const [shownId, show] = useState<string>()
  // Looked up afresh so that an open dialog follows a refresh of the list. If the teacher has
  // dropped out of it, nothing is found and the dialog disappears.
  const guru = teachers.find(({ id }) => id === shownId)
  return (
    <Card>
      <Table
        data={teachers}
        emptyMessage="Tidak ada sesi mengajar di jurusan ini hari ini."
        columns={[
          { key: 'nama', label: 'Guru', className: 'w-px' },
          { key: 'mapel', label: 'Mata Pelajaran', className: 'w-1/2 max-w-0 truncate' },
          { key: 'jamHariIni', label: 'Waktu', render: (_, row) => <Hours {...row} /> },
          { key: 'ruang', label: 'Ruang', render: (ruang) => ruang || '-' },
          { key: 'status', label: 'Status', render: (code) => <Status code={code} /> },
          {
            key: 'actions',
            label: <span className="sr-only">Aksi</span>,
            align: 'right',
            // The visible text is the same in each row, so the name goes into the label that
            // screen readers announce.
            render: (_, { id, nama }) => (
              <AppButton variant="outline" size="sm" aria-label={`Detail ${nama}`} onClick={() => show(id)}>
                Detail
              </AppButton>
            ),
          },
        ]}
        card={(row) => (
          <RowCard title={row.nama} badge={<Status code={row.status} />} onOpen={() => show(row.id)}>
            <p className="truncate">
              {row.jamHariIni} • {row.ruang || '-'} • {row.mapel}
            </p>
          </RowCard>
        )}
      />
      {guru && (
        <KaprogGuruDetailModal
          guru={guru}
          onClose={() => show(undefined)}
          onNavigateToSesi={() => void navigate('/attendance/monitoring')}
        />
      )}
    </Card>
  )
}

type DetailProps = { guru: TeacherSession; onClose: () => void; onNavigateToSesi: () => void }

function KaprogGuruDetailModal({ guru, onClose, onNavigateToSesi }: DetailProps) {
  const { noHp } = guru
  // The keys are the visible captions, and `Object.entries` keeps them in the order written here,
  // so moving a line moves the row in the dialog.
  const facts = {
    'Status Kehadiran KBM': <Status code={guru.status} />,
    'Mata Pelajaran:': guru.mapel,
    'Jadwal Hari Ini:': guru.jamHariIni,
    'Ruang / Lab Praktik:': guru.ruang || 'Lab Kejuruan',
  }
  // Without a number the button stays clickable and explains itself with a toast; with one it
  // opens the chat in a new tab, where `noopener` keeps that page from reaching back into this
  // one.
  const contact = () =>
    noHp
      ? window.open(buildWaChatLink(noHp), '_blank', 'noopener,noreferrer')
      : toast.error('Nomor WhatsApp guru ini belum terdaftar di Dapodik')
  return (
    <Modal title={guru.nama} description={`NIP: ${guru.nip || '-'}`} onClose={onClose}>
      <dl className="divide-y">
        {Object.entries(facts).map(([label, value]) => (
          <div key={label} className="flex justify-between gap-3 py-2">
            <dt className="shrink-0 text-muted">{label}</dt>
            <dd className="text-right">{value}</dd>
          </div>
        ))}
      </dl>
      <ModalFooter>
        <AppButton variant="outline" onClick={contact}>
          {noHp ? 'Hubungi WhatsApp' : 'Kontak Belum Ada'}
        </AppButton>
        <AppButton onClick={onNavigateToSesi}>Buka Sesi KBM</AppButton>
      </ModalFooter>
    </Modal>
  )
}
