/*
 * Checks five conditions before a transition may start: an active year, an active semester, that
 * this is the even one, a later target year, and an odd semester in that year. The source year is
 * the active one and cannot be chosen here; the target is the user's choice or else the following
 * year. Each condition gives one card with its state and, where something can be done, a button.
 * Only when all five hold does onNext receive both year ids.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { TahunPelajaranForm } from '@/academic/periods/embeds'
import {
  semesterQueries,
  tahunPelajaranQueries,
  useSemesterOptions,
  useTahunPelajaranOptions,
} from '@/academic/periods/queries'
import { isSameHalf } from '@/academic/periods/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { filterTargetTahun, isTahunAfter, nextTahunLabel, type TransitionRequest } from './rules'

/**
 * The page shows this step only while it is current, so the choice is lost on leaving;
 * initialTargetId brings it back when the user returns.
 */
type Props = { initialTargetId: string; onNext: (years: Omit<TransitionRequest, 'mappingKelas'>) => void }

/** What must stand before students can move, and the year that they move into. */
export function TransitionPreparation({ initialTargetId, onNext }: Props) {
  const years = useTahunPelajaranOptions()
  const semesters = useSemesterOptions()
  // What is missing is made in another tab.
  useQuery({ ...tahunPelajaranQueries.whole(), staleTime: 0 })
  // The results are not used here; the calls only mark the lists as stale at once. By default
  // TanStack Query reads stale data again when the window gets the focus, as on coming back from
  // the other tab.
  useQuery({ ...semesterQueries.whole(), staleTime: 0 })
  // The prop is read on the first render only; later changes come from the select or from a newly
  // created year.
  const [targetId, setTarget] = useState(initialTargetId)
  const [isCreating, setCreating] = useState(false)
  // Once read they stay: a phone that wakes without its network would take away the new year that is being typed.
  const unread = [years, semesters].find(({ isLoading, isError, rawList }) => isLoading || (isError && !rawList.length))
  // All hooks have to stand above this return. If both lists are missing, the years are the ones
  // reported.
  if (unread)
    return (
      <Reading
        query={{ ...unread, error: null, isFetching: unread.isLoading } as Parameters<typeof Reading>[0]['query']}
        name="Periode"
      />
    )

  // With no active year this is undefined: the first card fails and the button stays locked.
  const source = years.rawList.find(({ is_active }) => is_active)
  const semester = semesters.allRawList.find(({ is_active }) => is_active)
  const later = filterTargetTahun(source?.tahun, years.rawList)
  // The chosen id is looked up among all years, not just the later ones, so a year that is too
  // early is still found and can be named in the "Salah" message. Without a match, the year right
  // after the source is taken if it exists.
  const target =
    years.rawList.find(({ id }) => id === targetId) ??
    later.find(({ tahun }) => tahun === nextTahunLabel(source?.tahun))
  const isLater = isTahunAfter(source?.tahun, target?.tahun)
  const isEven = !!semester && isSameHalf(semester.nama_semester, 'Genap')
  // The odd semester must belong to the target year; one in the old year does not count.
  const hasOdd = semesters.allRawList.some(
    (one) => one.tahun_pelajaran_id === target?.id && isSameHalf(one.nama_semester, 'Ganjil'),
  )
  // A separate tab keeps this page and its choice in place, and noopener gives the new page no
  // handle on this one.
  const toSemesters = () => window.open('/academic/semester', '_blank', 'noopener')
  // The messages ask for the first thing that is lacking. With a later target that has no odd
  // semester, the fourth card is OK and the fifth asks for the semester. With a target that is not
  // later, the fifth only says that the year is not valid and offers no button, because the year
  // has to be settled first.
  const items = [
    {
      label: 'Tahun Pelajaran Lama',
      valid: !!source,
      message: source ? `Aktif: ${source.tahun}` : 'Belum ada tahun aktif',
    },
    {
      label: 'Semester Lama (Aktif)',
      valid: !!semester,
      message: semester ? `Aktif: ${semester.nama_semester}` : 'Belum ada semester aktif',
    },
    {
      label: 'Syarat Kenaikan',
      valid: isEven,
      message: isEven ? 'Sudah Semester Genap' : 'Kenaikan kelas dilakukan di akhir Semester Genap.',
      action: 'Lihat Semester',
      run: toSemesters,
    },
    {
      label: 'Tahun Pelajaran Baru',
      valid: isLater,
      action: 'Buat Tahun Baru',
      run: () => setCreating(true),
      message: !target
        ? 'Harap buat/pilih Tahun Pelajaran baru.'
        : isLater
          ? `Siap: ${target.tahun}`
          : `Salah: ${target.tahun} tidak boleh lebih lama dari ${source?.tahun || 'tahun aktif'}.`,
    },
    {
      label: 'Semester Baru (Ganjil)',
      valid: isLater && hasOdd,
      action: isLater && 'Atur Semester',
      run: toSemesters,
      message: !target
        ? 'Pilih tahun pelajaran baru dahulu.'
        : !isLater
          ? 'Tahun tujuan belum valid.'
          : hasOdd
            ? 'Semester Ganjil tersedia'
            : 'Harap buat Semester Ganjil di tahun baru.',
    },
  ]
  // The ! on source and target in the last button rests on the cards: it is enabled only when all
  // are valid, and these include an active source and a target later than it. Loosening a card
  // therefore also touches that click.
  return (
    <>
      <ul className="grid gap-3 sm:grid-cols-2 xl:grid-cols-5">
        {items.map(({ label, valid, message, action, run }) => (
          <li key={label} className="grid content-start justify-items-start gap-1 rounded-lg border p-3">
            <Badge variant={valid ? 'success' : 'danger'}>{valid ? 'OK' : 'WAJIB'}</Badge>
            <b>{label}</b>
            <p className="text-sm text-muted">{message}</p>
            {!valid && action && (
              <AppButton size="sm" variant="outline" onClick={run}>
                {action}
              </AppButton>
            )}
          </li>
        ))}
      </ul>
      {!isEven && (
        <p className="text-muted">
          Tahun baru terlanjur dimulai? Aktifkan kembali Semester Genap tahun lama di halaman Semester, jalankan
          kenaikan kelas, lalu mulai lagi semester barunya.
        </p>
      )}
      <FieldFrame
        label={`Dari ${source?.tahun ?? '-'} ke tahun pelajaran`}
        htmlFor="target-year"
        className="max-w-sm"
        error={!source && 'Pilih tahun pelajaran asal'}
      >
        <Select
          id="target-year"
          placeholder="Pilih tahun pelajaran tujuan"
          options={later.map(({ id, tahun }) => ({ value: id, label: tahun }))}
          value={target?.id}
          onChange={setTarget}
        />
      </FieldFrame>
      <AppButton
        className="justify-self-end"
        disabled={items.some(({ valid }) => !valid)}
        onClick={() => onNext({ tahunPelajaranLamaId: source!.id, tahunPelajaranBaruId: target!.id })}
      >
        Lanjut ke Cakupan
      </AppButton>
      <OnDemand>
        {isCreating && (
          <TahunPelajaranForm
            initialTahun={nextTahunLabel(source?.tahun)}
            onSuccess={(id) => {
              // Picks the new year by its id, so it becomes the target even if its label was
              // changed in the form and is no longer that of the following year.
              setTarget(id)
              setCreating(false)
            }}
            onCancel={() => setCreating(false)}
          />
        )}
      </OnDemand>
    </>
  )
}
