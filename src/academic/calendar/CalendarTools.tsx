/*
 * Offers to fill a year's calendar from the presets, to save it as an iCal file and to print it.
 * Filling goes through a row action with its own dialog text and is shown only to those who may
 * manage the calendar. Printing is left to the parent.
 */
import { CalendarSync, Download, Printer, type LucideIcon } from 'lucide-react'
import toast from 'react-hot-toast'

import type { TahunPelajaran } from '@/academic/periods/rules'
import { saveFile } from '@/core/files'
import { errorText } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { kurikulumApi } from '@/curriculum/api'
import { AppButton } from '@/ui/controls/AppButton'
import { useRowAction } from '@/ui/dialog/useRowAction'

import { useSeedCalendar } from './writes'

type Props = { year: TahunPelajaran; canManage: boolean; onPrint: () => void }

/** What is done with a whole year's calendar. */
export function CalendarTools({ year, canManage, onPrint }: Props) {
  const school = useAuthStore(({ tenantId }) => tenantId) ?? ''
  const seed = useRowAction(useSeedCalendar(), ({ tahun }: TahunPelajaran) => ({
    title: 'Isi Kalender dari Preset',
    description: `Kalender tahun pelajaran ${tahun} diisi dengan agenda dari katalog preset untuk jenjang sekolah ini.`,
    confirmText: 'Isi Kalender',
    style: 'primary',
    progressLabel: 'Mengisi kalender...',
  }))
  // Slashes in the year become hyphens for the file name, so 2025/2026 is saved as
  // Kalender_Akademik_2025-2026.ics. The catch stands last and so also covers a failure while
  // saving the file. Since it handles the rejection, the click handler can drop the promise with
  // `void`.
  const saveICal = () =>
    kurikulumApi
      .exportICal(year.id, school)
      .then((file) => saveFile(file, `Kalender_Akademik_${year.tahun.replaceAll('/', '-')}.ics`))
      .catch((error: unknown) => toast.error(errorText(error, 'Gagal mengekspor kalender')))
  return (
    <>
      {canManage && <Tool icon={CalendarSync} label="Isi dari Preset" onClick={() => seed.run(year)} />}
      <Tool icon={Download} label="Ekspor iCal" onClick={() => void saveICal()} />
      <Tool icon={Printer} label="Cetak" onClick={onPrint} />
    </>
  )
}

/** Phones have room for its icon. */
const Tool = ({ icon: Icon, label, onClick }: { icon: LucideIcon; label: string; onClick: () => void }) => (
  <AppButton variant="outline" aria-label={label} title={label} onClick={onClick}>
    <Icon aria-hidden /> <span className="max-sm:hidden">{label}</span>
  </AppButton>
)
