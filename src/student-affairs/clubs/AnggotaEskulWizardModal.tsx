/*
 * Shows a dialog that adds any number of students to one club in a single request. The search text
 * and class decide which students are fetched, while the chosen club's members are fetched
 * separately, to show them as ticked and disabled. Ticks are kept as ids apart from the fetched
 * list, so they outlive a change of search or class. A successful save closes the dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { errorText } from '@/core/request'
import { KelasSelect } from '@/pickers/selects'
import type { JenisKegiatan } from '@/student-affairs/activity-types/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { clubQueries, studentChoicesQuery } from './queries'
import type { EskulSiswaChoice } from './rules'
import { useAddMembers } from './writes'

type Props = {
  /** Students are looked for one by one, or ticked in the list of a class. */
  by: 'name' | 'class'
  eskulList: JenisKegiatan[]
  initialEskulId: string
  onClose: () => void
}

/** Adds students to one club. Whoever is ticked stays so through further searches. */
export default function AnggotaEskulWizardModal({ by, eskulList, initialEskulId, onClose }: Props) {
  // A lone club is chosen whatever the initial id says; otherwise an id that is not in the list
  // leaves the choice empty. This is worked out on the first render only, so a list that changes
  // later does not move the choice.
  const [eskulId, setEskulId] = useState(
    eskulList.find(({ id }) => id === initialEskulId || eskulList.length === 1)?.id ?? '',
  )
  // These are the id values of the choices, not their siswa_id, which serves only to recognise
  // members.
  const [siswaIds, tick] = useState<string[]>([])
  const [search, setSearch] = useState('')
  const [kelasId, setKelasId] = useState('')
  // Keeps the complaint about a missing choice hidden until the first attempt to save.
  const [wasTried, setTried] = useState(false)
  // By class, a name alone fetches nothing, as the class must be chosen first. By name, either a
  // text that is not blank or a class will do.
  const isAsked = by === 'class' ? !!kelasId : !!(search.trim() || kelasId)
  const students = useQuery({ ...studentChoicesQuery(search.trim(), kelasId), enabled: isAsked })
  const members = useQuery({ ...clubQueries.members(eskulId), enabled: !!eskulId })
  const save = useAddMembers()
  // Once somebody is ticked, closing through the modal itself passes this guard.
  const guard = useDiscardGuard(siswaIds.length > 0, save.isPending)

  // Nobody counts as a member while no club is chosen or its members have not been read. A record
  // without siswa_id is skipped, or two missing ids would match each other.
  const isMember = (student: EskulSiswaChoice) =>
    !!eskulId && !!members.data?.some(({ siswa_id }) => !!siswa_id && siswa_id === student.siswa_id)
  // The listed students who can still be added, which is what the box for all of them works on. If
  // x is ticked from another class and a and b are free here, ticking it gives x, a and b, and
  // unticking it leaves x.
  const free = students.data?.filter((student) => !isMember(student)).map(({ id }) => id) ?? []
  // False once both choices are made. The club is asked for first, so only one complaint shows at
  // a time.
  const missing = !eskulId ? 'Kegiatan wajib dipilih' : !siswaIds.length && 'Minimal satu siswa dipilih'
  // After an attempt, a missing choice takes precedence over the error of an earlier save.
  const problem = (wasTried && missing) || (save.error && errorText(save.error, 'Gagal menambahkan anggota'))

  function submit() {
    // Set before the check, so that a refused attempt shows its reason.
    setTried(true)
    // A failed save does not call onClose: the dialog stays open with its ticks, and the error
    // appears above the fields.
    if (!missing) save.mutate({ eskulId, siswaIds }, { onSuccess: onClose })
  }

  return (
    <Modal title="Tambah Anggota Eskul" size="xl" onClose={() => guard(onClose)}>
      <div className="grid grid-cols-1 gap-3">
        {problem && <AppAlert variant="destructive">{problem}</AppAlert>}
        <LabelledSelect
          label="Kegiatan eskul"
          placeholder="Pilih kegiatan eskul..."
          options={eskulList.map(({ id, nama }) => ({ value: id, label: nama }))}
          value={eskulId}
          onChange={setEskulId}
        />
        <div className="grid grid-cols-1 gap-2 sm:grid-cols-2">
          <DebouncedSearchInput
            className={by === 'class' ? 'order-last' : undefined}
            placeholder="Cari nama siswa..."
            value={search}
            onChange={setSearch}
          />
          <KelasSelect
            aria-label="Kelas"
            placeholder={by === 'class' ? 'Pilih kelas...' : 'Semua kelas'}
            clearable
            value={kelasId}
            onValueChange={setKelasId}
          />
        </div>
        <div className="h-72 overflow-y-auto rounded-md border">
          {!isAsked ? (
            <Hint>{by === 'class' ? 'Pilih kelas untuk melihat siswanya.' : 'Ketik nama siswa yang dicari.'}</Hint>
          ) : !students.data ? (
            <Reading query={students} name="Daftar siswa" />
          ) : !students.data.length ? (
            <Hint>Tidak ada siswa yang cocok.</Hint>
          ) : (
            <ul className="divide-y *:flex *:items-center *:justify-between *:gap-2 *:px-3 *:py-2">
              {by === 'class' && free.length > 0 && (
                <li className="bg-sunken">
                  <Checkbox
                    label="Pilih semua"
                    checked={free.every((id) => siswaIds.includes(id))}
                    onCheckedChange={(isOn) =>
                      tick([...siswaIds.filter((id) => !free.includes(id)), ...(isOn ? free : [])])
                    }
                  />
                </li>
              )}
              {students.data.map((student) => (
                <li key={student.id}>
                  <Checkbox
                    label={student.nama_siswa}
                    disabled={isMember(student)}
                    checked={isMember(student) || siswaIds.includes(student.id)}
                    onCheckedChange={() => tick(toggled(siswaIds, student.id))}
                  />
                  {isMember(student) ? (
                    <Badge>Sudah anggota</Badge>
                  ) : (
                    <span className="shrink-0 text-sm text-muted">{student.nama_kelas}</span>
                  )}
                </li>
              ))}
            </ul>
          )}
        </div>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={save.isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={save.isPending} onClick={submit}>
          Simpan Anggota ({siswaIds.length})
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * Stands below its use, which works because the name is read only when the dialog renders, after
 * the module has been evaluated.
 */
const Hint = ({ children }: { children: string }) => <p className="p-6 text-center text-sm text-muted">{children}</p>
