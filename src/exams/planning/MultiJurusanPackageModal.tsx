/*
 * Lets a planner give each major of one grade its own question bank for a single exam slot. The
 * saved config becomes a map from department id to bank id, which the selects, the automatic
 * matching and the clear button then edit as local state. Nothing reaches the caller before
 * `save`, which merges that state with the config as it stands at that moment. The title is more
 * than a label: its category steers both the matching and the recommended banks. Closing the
 * dialog or cancelling goes through the discard guard.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { isSame, mergeEdits } from '@/core/edits'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Table } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'

import type { MultiJurusanConfig } from './cells'
import { OptionGroup } from './OptionGroup'
import { currentChoice, type Department, type MatrixBankOption, type MatrixSubjectOption } from './options'
import {
  autoMatchPackage,
  categoryOf,
  isExcludedFromPackages,
  packageCategories,
  scoreBankForJurusan,
} from './packages'

type Props = {
  /** The cell's day and slot, in words. */
  when: string
  grade: number
  /**
   * One table row for each of these, and the only majors that count as assigned or still open.
   */
  departments: Department[]
  options: MatrixBankOption[]
  /** What the grade can sit as a whole. */
  subjects: MatrixSubjectOption[]
  /**
   * Null while the slot holds no package. It may change while the dialog is open, so it is read
   * again on each render.
   */
  config: MultiJurusanConfig | null
  /**
   * Gets a title that is never blank and only majors with a bank. Closing the dialog afterwards is
   * left to the caller.
   */
  onSave: (config: MultiJurusanConfig) => void
  onClose: () => void
}

/**
 * Each text serves twice: it becomes the title of the slot, and `categoryOf` reads from it the
 * category to match. Rewording one can therefore change which banks are found.
 */
const presets = [
  'MPP (Mata Pelajaran Pilihan)',
  'DDPK Kejuruan',
  'Konsentrasi Keahlian',
  'Mapel Produktif',
  'Dasar-Dasar Program Keahlian',
]

export function MultiJurusanPackageModal({ when, grade, departments, options, subjects, ...props }: Props) {
  const { config, onSave, onClose } = props
  // Also decides the category of an automatic match while the title is blank, since `named` falls
  // back to it.
  const usualTitle = grade === 10 ? 'DDPK Kejuruan' : 'MPP (Mata Pelajaran Pilihan)'
  // Held in state without a setter, so the starting title stays put when `config` changes later.
  // An empty saved title counts as none.
  const [titleBefore] = useState(config?.title || usualTitle)
  const [title, setTitle] = useState(titleBefore)
  // Brings the saved keys to department ids, as a config may name a major by its code. With a
  // department of id `d7` and code `AKL`, `{ AKL: 'b1' }` gets the key `d7`; a key that fits no
  // department is kept as it is. Banks known to be excluded from packages are dropped, while an id
  // that is missing from `options` stays. Should a major appear under both id and code, the later
  // entry wins.
  const planned: Record<string, string> = Object.fromEntries(
    Object.entries(config?.assignments ?? {})
      .filter(([, bankId]) => !options.some((option) => option.id === bankId && isExcludedFromPackages(option)))
      .map(([key, bankId]) => [
        departments.find(({ kode }) => kode === key)?.id ?? key,
        currentChoice(bankId, options),
      ]),
  )
  // Frozen at the first render, while `planned` follows the config. It is the common base for the
  // unsaved check and for the merge; if it moved along, a colleague's change could not be told
  // from one made here.
  const [before] = useState(planned)
  const [assignments, setAssignments] = useState(before)
  const guard = useDiscardGuard(title !== titleBefore || !isSame(assignments, before))
  const close = () => guard(onClose)
  // Counts departments and not keys, so neither a select set back to empty nor a key without a
  // department adds to it.
  const assigned = departments.filter(({ id }) => assignments[id]).length
  const named = title.trim() || usualTitle
  // Banks of subjects that the whole grade sits are neither matched nor recommended. They can
  // still be picked by hand, because `choice` lists them in its second group.
  const ofMajors = options.filter(({ mapelId }) => !subjects.some(({ id }) => id === mapelId))

  // Replaces the title and the whole map, so earlier choices by hand are lost even when nothing
  // matches. With 5 departments of which 2 find no bank, `count` is 3 and the message names the
  // codes of those 2. A `count` of 0 gets the notice instead, also when there are no departments.
  function match(by: string) {
    const category = categoryOf(by)
    const name = packageCategories[category]
    const matched = autoMatchPackage(ofMajors, departments, category)
    const left = departments.filter(({ id }) => !matched[id]).map(({ kode }) => kode)
    const count = departments.length - left.length
    setTitle(by)
    setAssignments(matched)
    if (!count)
      toast(
        `Tidak ditemukan bank soal yang cocok untuk kategori ${name} di Kelas ${grade}. Pastikan guru pengampu sudah membuat Bank Soal ${category}.`,
        { icon: 'ℹ️', duration: 5000 },
      )
    else if (left.length)
      toast.success(
        `⚡ Berhasil memetakan ${count} dari ${departments.length} jurusan ke ${name}. (${left.join(', ')} belum memiliki bank soal ${category})`,
        { duration: 5000 },
      )
    else toast.success(`⚡ Sempurna! Seluruh ${count} jurusan berhasil dipetakan ke ${name}.`, { duration: 4000 })
  }

  function choice(department: Department) {
    // Goes by the title as typed so far, so editing it can move banks between the two groups
    // without changing what is selected.
    const suited = ofMajors.filter((option) => scoreBankForJurusan(option, department, categoryOf(named)) > 0)
    return (
      <select
        className="control w-72"
        aria-label={`Bank soal ${department.kode}`}
        value={assignments[department.id] ?? ''}
        onChange={({ target }) => setAssignments({ ...assignments, [department.id]: target.value })}
      >
        <option value="">— Pilih Bank Soal / Mapel Kejuruan —</option>
        <OptionGroup label={`⭐ Rekomendasi Jurusan ${department.kode}`} options={suited} />
        <OptionGroup
          label={suited.length ? 'Bank Soal Lainnya' : 'Daftar Bank Soal'}
          options={options.filter((option) => !suited.includes(option))}
        />
      </select>
    )
  }

  // A bank that is not among the options shows as having 0 questions, just like one that is still
  // empty. Only a missing or empty id shows as unassigned.
  function state(bankId?: string) {
    const count = options.find(({ id }) => id === bankId)?.soalCount
    if (!bankId) return <Badge>Kosong</Badge>
    return count ? <Badge variant="success">✓ Siap ({count} Soal)</Badge> : <Badge variant="warning">0 Soal</Badge>
  }

  // Only the assignments are merged; the title typed here is passed on as it is.
  function save() {
    // A colleague may have chosen other majors' papers since this was opened.
    const { merged } = mergeEdits({ mine: assignments, before, theirs: planned })
    // Looks at the choices made here and not at the merged ones, so a colleague's picks alone do
    // not let an empty dialog be saved. Emptied selects leave `''` in the map, which is filtered
    // out so that such a major has no key at all.
    if (assigned)
      onSave({
        title: named,
        assignments: Object.fromEntries(Object.entries(merged).filter(([, bankId]) => bankId)),
      })
    else toast.error('Pilihlah minimal 1 mata pelajaran untuk jurusan yang diujikan.')
  }

  return (
    <Modal
      title="Atur Mapel Kejuruan per Jurusan"
      description={`${when} • Kelas ${grade} (SMK Serentak)`}
      size="4xl"
      onClose={close}
    >
      <div className="grid grid-cols-1 gap-3 text-sm">
        <p className="text-muted">
          <b>Sesi Ujian Bersama Serentak:</b> Seluruh rombel Kelas {grade} melaksanakan ujian pada jam sesi yang sama,
          namun mengerjakan Bank Soal yang berbeda sesuai kompetensi keahlian masing-masing jurusan.
        </p>
        <div className="flex flex-wrap items-end gap-2">
          <div className="grow">
            <AppInput
              label="Label Tampilan Slot Matriks:"
              placeholder="Misal: DDPK Kejuruan"
              value={title}
              onChange={({ target }) => setTitle(target.value)}
            />
          </div>
          <AppButton
            variant="outline"
            title="Cocokkan otomatis bank soal ke jurusan berdasarkan nama/kode mapel"
            onClick={() => match(named)}
          >
            ⚡ Auto-Match Otomatis
          </AppButton>
          {assigned > 0 && (
            <AppButton
              variant="ghost"
              title="Kosongkan seluruh pilihan mapel"
              onClick={() => {
                // Touches local state only. An empty map cannot be saved, so the slot itself is
                // not emptied from here.
                setAssignments({})
                toast('Pilihan mapel untuk semua jurusan dikosongkan.')
              }}
            >
              Kosongkan
            </AppButton>
          )}
        </div>
        <div className="flex flex-wrap items-center gap-1.5">
          Preset Cepat:
          {presets.map((preset) => (
            <AppButton
              key={preset}
              size="sm"
              variant={preset === title ? 'default' : 'outline'}
              onClick={() => match(preset)}
            >
              {preset}
            </AppButton>
          ))}
        </div>
        <Table
          data={departments}
          compact
          columns={[
            { key: '_no', label: 'No', render: (_, __, n) => n + 1 },
            {
              key: 'kode',
              label: 'Program / Konsentrasi Keahlian',
              render: (kode, { nama, rombelNames }) => (
                <>
                  <b>{kode}</b> {nama}
                  <p className="text-xs text-muted">
                    {rombelNames.length} Rombel: {rombelNames.join(', ')}
                  </p>
                </>
              ),
            },
            {
              key: '_bank',
              label: 'Bank Soal / Mata Pelajaran Terpasang',
              // Called as a function rather than used as a component. A component defined inside
              // this one would be a new type on each render, and its select would be mounted
              // afresh.
              render: (_, department) => choice(department),
            },
            { key: 'id', label: 'Status', render: (id) => state(assignments[id]) },
          ]}
        />
        <p>
          Ringkasan:{' '}
          <Badge variant={assigned === departments.length ? 'success' : 'warning'}>
            {assigned} dari {departments.length} Jurusan Terpetakan
          </Badge>{' '}
          {assigned < departments.length && 'Jurusan yang kosong tidak akan dibuatkan jadwal pada sesi ini.'}
        </p>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={close}>
          Batal
        </AppButton>
        <AppButton onClick={save}>Simpan Konfigurasi Paket</AppButton>
      </ModalFooter>
    </Modal>
  )
}
