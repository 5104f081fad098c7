/*
 * Shows a semester's flag ceremonies and opens the dialogs that add, edit, rotate, print or set
 * reminders for them. The academic filter supplies the period, and together with the date range it
 * decides what the roster hook is asked for. That one roster object then serves the list, the
 * entry form, the rotation wizard and the print dialog. Which dialog is open is a single piece of
 * state, so two can't be open together. Editing controls appear only with the edit right, while
 * printing is offered without it.
 */
import { BellRing, Flag, Printer, Repeat } from 'lucide-react'
import { lazy, useState } from 'react'

import { semesterName } from '@/academic/periods/rules'
import { useRights } from '@/core/rights'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { DatePicker } from '@/ui/controls/DatePicker'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import type { PembinaUpacara } from './ceremonies'
import { CeremonyList } from './CeremonyList'
import { PeriodNeeded } from './PeriodNeeded'
import { usePembinaUpacara } from './writes'

/**
 * Loaded on demand: the code of a dialog is fetched when it is first rendered, so opening the page
 * doesn't pay for all four.
 */
const CeremonyForm = lazy(() => import('./CeremonyForm'))
const RotasiUpacaraWizard = lazy(() => import('./RotasiUpacaraWizard'))
const PengaturanNotifUpacaraModal = lazy(() => import('./PengaturanNotifUpacaraModal'))
const CetakDokumenUpacaraModal = lazy(() => import('./CetakDokumenUpacaraModal'))

/**
 * An empty string stands for no limit on that side. The same object is the starting value and what
 * both resets go back to.
 */
const anyDate = { startDate: '', endDate: '' }

/** Who leads each Monday's flag ceremony in a semester. */
export default function JadwalPembinaUpacaraPage() {
  // Decides which controls are shown: adding, editing, the rotation and the reminders all hang on
  // may.edit.
  const may = useRights({ edit: 'kesiswaan.manage' }, 'isKesiswaan')
  const [dates, setDates] = useState(anyDate)
  // Dates picked for one semester would mostly lie outside another and could leave its list empty,
  // so a change of the filter clears them.
  const filter = useAcademicFilter({ enableTp: true, enableSemester: true, onFilterChange: () => setDates(anyDate) })
  // Renames the filter's values to the field names that the roster hook, the entry form and the
  // wizard take.
  const period = { tahun_pelajaran_id: filter.values.tahunPelajaranId, semester_id: filter.values.semesterId }
  // The second argument stays false until a semester is chosen, as an empty id turns into false.
  // The dates are spread in beside the period, so picking one changes what is asked for.
  const roster = usePembinaUpacara({ ...period, ...dates }, !!period.semester_id)
  // A string names one of three dialogs, and an object means the entry form: {} opens it blank, {
  // entry } opens it on that entry. Closing sets undefined, whose typeof is not 'object', so the
  // form goes away too. Storing null instead would pass that check and then fail on dialog.entry.
  const [dialog, open] = useState<'rotation' | 'reminders' | 'print' | { entry?: PembinaUpacara }>()
  const close = () => open(undefined)
  // Becomes false without the edit right. The empty list receives that false as its onAdd, and the
  // toolbar leaves its button out.
  const add = may.edit && (() => open({}))

  return (
    <AcademicPageLayout title="Jadwal Pembina Upacara" instruction={guide}>
      <AcademicFilterBar variant="plain" {...filter.toolbarProps} />
      <Card>
        <PeriodNeeded filter={filter}>
          <CeremonyList
            roster={roster}
            onEdit={may.edit && ((entry) => open({ entry }))}
            emptyMessage={
              <NoRows
                name="jadwal upacara"
                icon={Flag}
                onClear={!!(dates.startDate || dates.endDate) && (() => setDates(anyDate))}
                onAdd={add}
              />
            }
            toolbarLeft={
              <div className="grid w-full grid-cols-2 gap-2 md:w-104">
                <DatePicker
                  aria-label="Dari tanggal"
                  placeholder="Dari tanggal"
                  value={dates.startDate}
                  onChange={(startDate) => setDates({ ...dates, startDate })}
                />
                <DatePicker
                  aria-label="Sampai tanggal"
                  placeholder="Sampai tanggal"
                  value={dates.endDate}
                  onChange={(endDate) => setDates({ ...dates, endDate })}
                />
              </div>
            }
            toolbarRight={
              <>
                <ListTools
                  tools={[
                    may.edit && { label: 'Buat Rotasi', icon: Repeat, onClick: () => open('rotation') },
                    { label: 'Cetak Jadwal', caption: 'Cetak', icon: Printer, onClick: () => open('print') },
                    may.edit && { label: 'Pengingat WA', icon: BellRing, onClick: () => open('reminders') },
                  ]}
                />
                {add && <AddButton name="Jadwal" onClick={add} />}
              </>
            }
          />
        </PeriodNeeded>
      </Card>
      <OnDemand>
        {typeof dialog === 'object' && (
          <CeremonyForm entry={dialog.entry} period={period} roster={roster} onClose={close} />
        )}
        {dialog === 'rotation' && (
          <RotasiUpacaraWizard period={period} generate={roster.autoGenerateMutation} onClose={close} />
        )}
        {dialog === 'reminders' && <PengaturanNotifUpacaraModal onClose={close} />}
        {dialog === 'print' && (
          <CetakDokumenUpacaraModal
            tahunPelajaranId={period.tahun_pelajaran_id}
            semesterId={period.semester_id}
            tahunAjaranNama={filter.selectedTahunPelajaranNama}
            semesterNama={filter.activeSemester && semesterName(filter.activeSemester)}
            schedules={roster.list}
            onClose={close}
          />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * The first item says that the rotation skips holidays, and the last step of the wizard says so as
 * well. Both texts have to change together if that rule does.
 */
const guide = {
  title: 'Panduan Pembina Upacara',
  description: 'Setiap Senin satu guru menjadi pembina upacara, dan satu rombel menjadi petugasnya.',
  items: [
    { text: 'Buat Rotasi mengisi semua hari Senin satu semester sekaligus, kecuali hari libur.' },
    { text: 'Bila pembina berhalangan, ubah jadwalnya dan pilih guru pengganti.' },
  ],
}
