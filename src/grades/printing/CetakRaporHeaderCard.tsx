import clsx from 'clsx'
import { ListChecks, Search, X } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame, Label } from '@/ui/controls/FieldFrame'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { DeskContext } from './useDeskContext'

type Props = { desk: DeskContext; onOpenMonitoringModal?: () => void }

const noOtherFilters = {
  tingkat: '',
  kelasId: '',
  bulan: '',
  tanggal: '',
  guruId: '',
  siswaId: '',
  gender: '',
  statusSiswa: '',
  searchQuery: '',
}

/** Period, role, class and search. */
export function CetakRaporHeaderCard({ desk, onOpenMonitoringModal }: Props) {
  const { academic, tabs, activeRoleTab } = desk
  const isMobile = useIsMobile()
  // A homeroom teacher's phone keeps its room for the students, unless this line is the way to another role.
  const isPeriodShown = !isMobile || activeRoleTab !== 'wali_kelas' || tabs.length > 1
  return (
    <section className="grid card gap-2.5 px-gutter py-2.5 lg:p-3">
      {isPeriodShown && (
        <div className="flex flex-wrap items-center justify-between gap-2 max-lg:*:w-full">
          <AcademicFilterBar
            className="grid-cols-[4fr_3fr] *:first:col-span-1 *:last:even:col-span-1"
            enableTp
            enableSemester
            values={{ ...noOtherFilters, ...desk.period }}
            tpOptions={academic.tpOptions}
            semesterOptions={academic.semesterOptions}
            isLoadingTp={academic.isLoadingTp}
            isLoadingSem={academic.isLoadingSem}
            setTahunPelajaranId={academic.handleTpChange}
            setSemesterId={academic.handleSemesterChange}
          />
          {tabs.length > 1 && (
            <TabSwitcher aria-label="Peran" options={tabs} activeTab={activeRoleTab} onChange={desk.setRoleTab} />
          )}
        </div>
      )}
      {activeRoleTab !== 'siswa' && (
        <div className="flex flex-wrap items-end gap-2">
          {(!isMobile || activeRoleTab !== 'wali_kelas') && <ClassChoice desk={desk} />}
          <StudentSearch desk={desk} isLabelShown={!isMobile} />
          {onOpenMonitoringModal && (
            <AppButton
              variant="outline"
              title={
                isMobile
                  ? 'Lihat Rincian Status Pengisian Nilai Mapel'
                  : 'Lihat Rincian Status Pengisian Nilai Mapel Rombel Ini'
              }
              onClick={onOpenMonitoringModal}
            >
              <ListChecks aria-hidden /> {isMobile ? 'Mapel' : 'Rincian Mapel'}
            </AppButton>
          )}
        </div>
      )}
    </section>
  )
}

function ClassChoice({ desk: { activeRoleTab, classes, ...desk } }: Pick<Props, 'desk'>) {
  const isFixed = activeRoleTab === 'wali_kelas'
  return (
    <FieldFrame label={isFixed ? 'Kelas Binaan:' : 'Pilih Kelas:'} className="w-full md:w-72">
      {isFixed ? (
        <div className="flex h-control items-center justify-between gap-2 rounded-md bg-sunken px-3 font-semibold">
          {desk.kelasNama || 'Kelas Binaan'} <Badge variant="primary">Wali Kelas</Badge>
        </div>
      ) : (
        <SearchableSelect
          placeholder={classes.isLoading ? 'Memuat rombel...' : '-- Pilih Kelas --'}
          searchPlaceholder="Cari kelas..."
          emptyMessage="Tidak ditemukan."
          options={classes.options}
          isLoading={classes.isLoading}
          isError={classes.isError}
          refetch={classes.refetch}
          value={desk.selectedKelas}
          onValueChange={desk.setKelas}
        />
      )}
    </FieldFrame>
  )
}

const StudentSearch = ({ desk, isLabelShown }: Pick<Props, 'desk'> & { isLabelShown: boolean }) => (
  <div className="relative min-w-0 flex-1">
    <Label htmlFor="rapor-search" className={clsx(!isLabelShown && 'sr-only')}>
      Cari Siswa:
    </Label>
    <AppInput
      id="rapor-search"
      leftIcon={Search}
      className="pr-10"
      placeholder="Ketik nama / NIS..."
      autoComplete="off"
      value={desk.searchQuery}
      onChange={({ target }) => desk.setSearchQuery(target.value)}
    />
    {desk.searchQuery && (
      <IconButton
        label="Hapus pencarian"
        icon={X}
        className="absolute right-0 bottom-0"
        onClick={() => desk.setSearchQuery('')}
      />
    )}
  </div>
)
