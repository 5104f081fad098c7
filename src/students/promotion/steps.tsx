/*
 * Draws the scope, the confirmation and the outcome of a class transition. The scope step keeps no
 * state: the caller holds mode and grades and is told of each click. The confirmation keeps its
 * two ticks itself and calls back only to start the run. The outcome is drawn from counts and
 * lists that may each be absent, so a part appears only where there is something to tell.
 */
import clsx from 'clsx'
import { useState } from 'react'
import { Link } from 'react-router'

import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Tabular } from '@/ui/data/Tabular'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import type { Overlooked, TransitionOutcome } from './rules'

/**
 * Each entry becomes a button, and its first element a member of `Mode`. Without `as const` that
 * type would widen to plain strings.
 */
const scopes = [
  [
    'ALL',
    'Semua Tingkat (Default)',
    'Memproses kenaikan kelas & kelulusan untuk seluruh tingkat aktif di sekolah secara serentak.',
  ],
  [
    'SELECTED',
    'Pilih Tingkat Spesifik',
    'Cocok untuk memproses transisi 1 angkatan saja atau pemrosesan transisi bertahap per tingkat.',
  ],
] as const
type Mode = (typeof scopes)[number][0]
/**
 * The toggle passes just the grade that was clicked. The caller has to add or remove it and hand
 * back the new `selectedTingkat`, or the checkbox does not change.
 */
type ScopeProps = {
  scopeMode: Mode
  onScopeModeChange: (mode: Mode) => void
  /**
   * While this is empty, the specific mode shows a loading text in place of checkboxes.
   */
  availableTingkat: number[]
  selectedTingkat: number[]
  onTingkatToggle: (tingkat: number) => void
}

/**
 * Switching back to `ALL` hides the checkboxes but leaves `selectedTingkat` as it was, so the
 * caller must go by `scopeMode` before it uses the grades.
 */
export const TransitionScope = ({
  scopeMode,
  onScopeModeChange,
  availableTingkat,
  selectedTingkat,
  onTingkatToggle,
}: ScopeProps) => (
  <>
    <AppAlert variant="info">
      Tentukan cakupan kenaikan kelas. Anda dapat memproses seluruh tingkat sekaligus (Default) atau memilih tingkat
      tertentu untuk transisi bertahap.
    </AppAlert>
    <div>
      <h2 className="font-semibold">Cakupan Kenaikan Kelas</h2>
      <p className="text-sm text-muted">Pilih mode cakupan tingkat yang akan diproses</p>
    </div>
    <div className="grid gap-3 sm:grid-cols-2">
      {scopes.map(([mode, title, text]) => (
        <button
          key={mode}
          type="button"
          aria-pressed={mode === scopeMode}
          className={clsx('rounded-lg border p-3 text-left', mode === scopeMode && 'border-pick bg-pick-soft')}
          onClick={() => onScopeModeChange(mode)}
        >
          <b>{title}</b> {mode === scopeMode && <Badge variant="primary">Terpilih</Badge>}
          <span className="block text-sm text-muted">{text}</span>
        </button>
      ))}
    </div>
    {scopeMode === 'SELECTED' && (
      <fieldset className="flex flex-wrap gap-5">
        <legend className="mb-2 font-medium">Pilih Tingkat yang Akan Diproses *</legend>
        {!availableTingkat.length && 'Memuat tingkat kelas yang aktif...'}
        {availableTingkat.map((grade) => (
          <Checkbox
            key={grade}
            label={`Tingkat ${grade}`}
            checked={selectedTingkat.includes(grade)}
            onCheckedChange={() => onTingkatToggle(grade)}
          />
        ))}
      </fieldset>
    )}
  </>
)

/**
 * The order matters: `Outcome` cuts the list after the first two columns where there are no counts
 * per class. The last three keys are the names under which the counts arrive.
 */
const columns = Object.entries({
  asal: 'Kelas Asal',
  tujuan: 'Tujuan',
  naik: 'Naik',
  lulus: 'Lulus',
  dilewati: 'Sudah Diproses',
}).map(([key, label]) => ({ key, label }))

/**
 * Joins the moves with the server's counts by class id: a move `x` from X TKJ 1 to XI TKJ 1 and a
 * count `x` with 30 under `naik` make one row. The move is spread last, so its own fields win. A
 * move without counts still gets its row, with those cells unfilled.
 */
export const Outcome = ({
  moves,
  outcome: {
    naik,
    lulus,
    dilewati,
    classes = [],
    menungguPleno,
    belumDiputuskan = [],
    tinggalMenurutRapor: staying = [],
    tidakAktif: away = [],
  },
}: {
  /** From which class to which. */
  moves: Record<'id' | 'asal' | 'tujuan', string>[]
  /**
   * May be an empty object. The lists then default to empty, no alert is drawn, and the table
   * shows just origin and target. A `naik` of 0 is a count and still prints the summary, which is
   * why it is compared with undefined.
   */
  outcome: TransitionOutcome
}) => (
  <>
    {naik !== undefined && (
      <p className="font-semibold">
        {naik} siswa naik, {lulus} lulus, {dilewati} sudah diproses sebelumnya.
      </p>
    )}
    {!!menungguPleno && (
      <AppAlert variant="warning">
        {menungguPleno} siswa memiliki putusan pleno tersendiri dan tidak ikut diproses. Sinkronkan dari halaman Sidang
        Pleno.
      </AppAlert>
    )}
    {!!staying.length && (
      <AppAlert variant="warning">
        {staying.length} siswa tinggal di kelasnya menurut catatan rapor: {namesOf(staying)}. Bila keliru, ubah
        keputusannya pada Cetak Rapor lalu proses ulang.
      </AppAlert>
    )}
    {!!away.length && (
      <AppAlert variant="warning">
        {away.length} siswa berstatus Tidak Aktif tidak ikut diproses: {namesOf(away)}. Bila seharusnya naik atau lulus,
        aktifkan kembali lalu proses ulang.
      </AppAlert>
    )}
    <Undecided students={belumDiputuskan} />
    <Tabular
      data={moves.map((move) => ({ ...classes.find(({ id }) => id === move.id), ...move }))}
      columns={classes.length ? columns : columns.slice(0, 2)}
      compact
    />
  </>
)

/**
 * Gives `Name (X TKJ 1), Name (X TKJ 2)`. It is declared after `Outcome` but called while
 * rendering, when the module has already been evaluated.
 */
const namesOf = (students: Omit<Overlooked, 'ditahan'>[]) =>
  students.map(({ nama_siswa, nama_kelas }) => `${nama_siswa} (${nama_kelas})`).join(', ')

/** The council has closed without a word on them. */
function Undecided({ students }: { students: Overlooked[] }) {
  // With five students of whom two are `ditahan`, the alert turns destructive, names those two as
  // not processed, and folds the other three away as following their class. With none held it is a
  // mere warning.
  const held = students.filter(({ ditahan }) => ditahan)
  const others = students.filter(({ ditahan }) => !ditahan)
  if (!students.length) return null
  return (
    <AppAlert variant={held.length ? 'destructive' : 'warning'}>
      <AppAlertTitle>{students.length} siswa belum diputuskan Sidang Pleno</AppAlertTitle>
      {!!held.length && (
        <p>
          {held.length} di zona merah tidak diproses sampai diputuskan dalam{' '}
          <Link to="/academic/pleno" className="font-semibold underline">
            sidang susulan
          </Link>
          : {namesOf(held)}.
        </p>
      )}
      {!!others.length && (
        <details>
          <summary className="cursor-pointer">{others.length} lainnya mengikuti kelasnya</summary>
          {namesOf(others)}.
        </details>
      )}
    </AppAlert>
  )
}

/**
 * The button stays disabled until both boxes are ticked, as the run moves students in bulk and is
 * announced as permanent.
 */
export function TransitionConfirm({ onExecute, loading }: { onExecute: () => void; loading: boolean }) {
  // Both ticks live as long as this component, so mounting it again asks for them again.
  const [isChecked, setChecked] = useState(false)
  const [isUnderstood, setUnderstood] = useState(false)
  return (
    <>
      <AppAlert variant="warning">
        <AppAlertTitle>Tindakan Kritis Terdeteksi</AppAlertTitle>
        Proses kenaikan kelas adalah tindakan masal yang bersifat permanen. Pastikan Anda telah meninjau seluruh daftar
        siswa dan pemetaan kelas dengan seksama.
      </AppAlert>
      <div>
        <h2 className="font-semibold">Protokol Keamanan Akhir</h2>
        <p className="text-sm text-muted">Verifikasi integritas data sebelum eksekusi</p>
      </div>
      <Checkbox
        checked={isChecked}
        onCheckedChange={setChecked}
        label="Saya mengonfirmasi bahwa seluruh pemetaan kelas (Asal ke Tujuan) sudah benar sesuai dengan kebijakan kurikulum sekolah yang berlaku."
      />
      <Checkbox
        checked={isUnderstood}
        onCheckedChange={setUnderstood}
        label="Saya memahami sepenuhnya bahwa data siswa yang dipindahkan ke tahun ajaran baru tidak dapat dibatalkan melalui sistem secara otomatis."
      />
      <AppButton isLoading={loading} disabled={!isChecked || !isUnderstood} onClick={onExecute}>
        {loading ? 'Memproses Transisi...' : 'Jalankan Kenaikan Kelas'}
      </AppButton>
      <p className="text-center text-sm text-muted">Final Authorization Required</p>
    </>
  )
}
