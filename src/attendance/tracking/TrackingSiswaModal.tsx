/*
 * Shows the tracking view of one student in a wide dialog, with a button that leads to the same
 * student's full page. The dialog supplies title and frame, so the view is told to leave out its
 * own.
 */
import { useNavigate } from 'react-router'

import { readsTracking } from '@/attendance/readers'
import { useIsReader } from '@/core/rights'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { trackingPath } from './rules'
import TrackingSiswaView, { type TrackingScope } from './TrackingSiswaView'

type Props = TrackingScope & { onClose: () => void; siswaNama?: string }

export default function TrackingSiswaModal({ siswaNama, ...view }: Props) {
  // The default department is for the badge alone; the view still receives what the caller passed.
  const { siswaId, jurusanNama = 'Kejuruan', onClose } = view
  const navigate = useNavigate()
  // One right decides two things: without it there is neither the way to the full page nor a
  // picker for other students.
  const mayOpen = useIsReader(readsTracking)
  // Closing comes first, so the caller drops the dialog before the route changes.
  const openPage = (id: string) => {
    onClose()
    void navigate(trackingPath(id))
  }
  return (
    <Modal
      onClose={onClose}
      className="max-h-[92dvh] sm:max-w-[min(96vw,1440px)]"
      size="full"
      contentClassName="p-0"
      title={
        <>
          Tracking Presensi Siswa{' '}
          {siswaNama && (
            <Badge variant="primary" className="whitespace-normal">
              {siswaNama}
            </Badge>
          )}{' '}
          <Badge className="max-lg:hidden">{jurusanNama}</Badge>
          <span className="block text-sm font-normal text-muted max-lg:hidden">
            Visualisasi kalender presensi harian dan linimasa logbook aktivitas tap gerbang & sesi kelas.
          </span>
        </>
      }
      actions={
        siswaId &&
        mayOpen && (
          <AppButton variant="toolbarOutline" title="Buka pada halaman penuh" onClick={() => openPage(siswaId)}>
            Halaman Penuh
          </AppButton>
        )
      }
    >
      <TrackingSiswaView
        {...view}
        initialSiswaNama={siswaNama}
        hideLayout
        isModal
        hideHeader
        hideScopeBanner
        hideStudentSelector={!mayOpen}
      />
    </Modal>
  )
}
