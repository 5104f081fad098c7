/*
 * Assembles the student office's desk: the period filter, the menu with its counters and the
 * section that belongs to each menu entry. `useDesk` supplies the desk that `DeskFrame` draws, and
 * the same object's `open` lets the summary and the shortcuts move to another section. The chosen
 * period flows into the summary and the print centre. Two sections are keyed so that they start
 * over: violations on each request from the summary, and the ceremony roster whenever the semester
 * changes.
 */
import { Flag, ListChecks, MailCheck, Plus } from 'lucide-react'
import { lazy, useState } from 'react'

import { DivisiStrukturOrganisasiView } from '@/academic/organisation/embeds'
import { semesterName } from '@/academic/periods/rules'
import { useRights } from '@/core/rights'
import { LeaveRequests } from '@/dashboards/homeroom/embeds'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { TenantAttendanceForm } from '@/platform/embeds'
import { JadwalKegiatanView } from '@/schedule/activities/embeds'
import { JadwalPembinaUpacaraPage } from '@/schedule/rosters/embeds'
import { useRecordRights } from '@/student-affairs/queries'
import { TindakMasalPelanggaranModal } from '@/student-affairs/violations/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { ListTools } from '@/ui/data/ListTools'
import { OnDemand } from '@/ui/form/OnDemand'

import { kesiswaanMenuCategories, getKesiswaanMenuItems } from './menu'
import { useAffairsCounts } from './queries'

/**
 * Creating an element of a lazy page loads nothing; its code is fetched once the element is
 * actually rendered. The `sections` object below can therefore name them all at little cost.
 */
const ProgramKetarunaanPage = lazy(() => import('@/student-affairs/programmes/ProgramKetarunaanPage'))
const PembiasaanDhuhaPage = lazy(() => import('@/student-affairs/programmes/PembiasaanDhuhaPage'))
const PrestasiView = lazy(() => import('@/student-affairs/achievements/PrestasiView'))
const CatatPelanggaranModal = lazy(() => import('@/student-affairs/violations/CatatPelanggaranModal'))
const JenisPelanggaranPage = lazy(() => import('@/student-affairs/settings/JenisPelanggaranPage'))
const CetakBerkasKesiswaanPage = lazy(() => import('./CetakBerkasKesiswaanPage'))
const Overview = lazy(() => import('./Overview'))
const PelanggaranPage = lazy(() => import('@/student-affairs/violations/PelanggaranPage'))

/**
 * Sections that are reached through the shortcuts and not the menu, with their titles. Each key
 * needs an entry of the same name in `sections`, and `Shortcuts` may open only these.
 */
const unlisted = { pembina_upacara: 'Pembina Upacara', surat_izin: 'Surat Izin Siswa' }

/** The student office's desk. */
export default function KesiswaanDashboard() {
  const filter = useAcademicFilter({ enableTp: true, enableSemester: true })
  const { values, toolbarProps, activeSemester, selectedTahunPelajaranNama } = filter
  // The filter's values under the field names that `Overview` takes.
  const period = { tahun_pelajaran_id: values.tahunPelajaranId, semester_id: values.semesterId }
  // `reads` goes to the frame as `counted`, while the remaining fields are the counters for the
  // menu.
  const { reads, ...counts } = useAffairsCounts()
  // The menu's counter is today's; whoever comes from the summary looks for a student.
  const [asked, ask] = useState<{ times: number; siswaId?: string }>({ times: 0 })
  // Built on each render, so the menu follows the counters as they arrive.
  const menu = getKesiswaanMenuItems(counts)
  const desk = useDesk({ ecosystem: 'kesiswaan', menu, categories: kesiswaanMenuCategories, unlisted })
  return (
    <DeskFrame
      desk={desk}
      counted={reads}
      title="Kesiswaan"
      period={toolbarProps}
      refreshedText="Data kesiswaan berhasil diperbarui"
      sections={{
        ringkasan: (
          <div className="grid grid-cols-1 gap-2 lg:gap-3">
            <Shortcuts onOpen={desk.open} />
            <Overview
              period={period}
              onViolations={(siswaId) => {
                // `times` is the key of the violations page, so raising it mounts that page anew,
                // even when the same student is asked for twice. From 0 to 1 the start view also
                // turns from 'today' to 'aggregated'. A click that names no student clears the
                // earlier `siswaId`.
                ask(({ times }) => ({ times: times + 1, siswaId }))
                desk.open('pelanggaran')
              }}
            />
          </div>
        ),
        pelanggaran: (
          <PelanggaranPage
            key={asked.times}
            hideLayout
            startView={asked.times ? 'aggregated' : 'today'}
            siswaId={asked.siswaId}
          />
        ),
        prestasi: <PrestasiView hideLayout />,
        dhuha: <PembiasaanDhuhaPage hideLayout />,
        ketarunaan: <ProgramKetarunaanPage hideLayout />,
        jadwal_kegiatan: <JadwalKegiatanView />,
        aturan_absensi: <TenantAttendanceForm />,
        jenis_pelanggaran: <JenisPelanggaranPage />,
        cetak: (
          <CetakBerkasKesiswaanPage
            hideLayout
            semesterId={values.semesterId}
            semesterNama={activeSemester && semesterName(activeSemester)}
            tahunPelajaranNama={selectedTahunPelajaranNama}
          />
        ),
        struktur_organisasi: <DivisiStrukturOrganisasiView divisionCode="KESISWAAN" />,
        surat_izin: <LeaveRequests kelasId="ALL" />,
        pembina_upacara: <JadwalPembinaUpacaraPage key={values.semesterId} />,
      }}
    />
  )
}

/**
 * Offers the quick actions above the summary. The rights hooks are called right inside the `tools`
 * array; that works because they run on every render in the same order, so neither may move behind
 * a condition. A missing right leaves a falsy entry in place of the tool.
 */
function Shortcuts({ onOpen }: { onOpen: (section: keyof typeof unlisted) => void }) {
  // One state for both dialogs means that they can never be open together; undefined means that
  // none is.
  const [dialog, open] = useState<'record' | 'follow'>()
  // Spread into either dialog, so both close by the same route: the state returns to undefined and
  // the dialog is no longer rendered.
  const closing = { onClose: () => open(undefined) }
  return (
    <div className="flex flex-wrap gap-2 max-lg:mx-gutter max-lg:mt-2">
      <AppButton onClick={() => open('record')}>
        <Plus aria-hidden /> Catat Pelanggaran
      </AppButton>
      <ListTools
        tools={[
          useRecordRights().manage && { label: 'Tindak Masal', icon: ListChecks, onClick: () => open('follow') },
          // Not every class has a homeroom teacher who decides them.
          useRights({ decide: 'kesiswaan.manage' }, 'isKesiswaan').decide && {
            label: 'Surat Izin Siswa',
            icon: MailCheck,
            // Moves the desk to another section, unlike 'Tindak Masal', which opens a dialog in
            // place.
            onClick: () => onOpen('surat_izin'),
          },
          { label: 'Pembina Upacara', icon: Flag, onClick: () => onOpen('pembina_upacara') },
        ]}
      />
      <OnDemand>
        {dialog === 'record' && <CatatPelanggaranModal {...closing} />}
        {dialog === 'follow' && <TindakMasalPelanggaranModal {...closing} />}
      </OnDemand>
    </div>
  )
}
