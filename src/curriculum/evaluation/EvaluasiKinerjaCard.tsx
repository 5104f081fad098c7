import { AppButton } from '@/ui/controls/AppButton'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

import {
  initialsOfName,
  nameAvatarTone,
  PILLARS,
  type EvaluasiKinerjaDetail,
  type EvaluasiKinerjaRow,
  type Pillar,
} from './rules'

const PREDIKAT_TONES: Record<string, BadgeVariant> = { A: 'emerald', B: 'indigo', C: 'amber', D: 'rose' }

const bars: Record<Pillar, string> = {
  presensi: 'bg-none bg-emerald-solid',
  kbmJam: 'bg-none bg-indigo-solid',
  jurnalKbm: 'bg-none bg-blue-solid',
  perangkatAjar: 'bg-none bg-violet-solid',
  supervisi: 'bg-none bg-amber-solid',
}

export const EvaluasiKinerjaCard = ({ row, onOpen }: { row: EvaluasiKinerjaRow; onOpen: () => void }) => (
  <article aria-label={row.nama} className="flex min-w-0 flex-col gap-3 bg-surface p-4 lg:rounded-lg lg:border">
    <Scores row={row} />
    <p className="line-clamp-2 text-sm text-muted">{row.rekomendasi}</p>
    <AppButton variant="outline" className="mt-auto w-full" onClick={onOpen}>
      Rapor Evaluasi Lengkap
    </AppButton>
  </article>
)

export const Scores = ({ row }: { row: EvaluasiKinerjaDetail }) => (
  <>
    <header className="flex items-start gap-3">
      <Badge
        aria-hidden
        variant={nameAvatarTone(row.nama)}
        className="size-10 shrink-0 justify-center rounded-md text-base font-semibold"
      >
        {initialsOfName(row.nama)}
      </Badge>
      <div className="min-w-0 grow text-sm text-muted">
        <h3 className="text-base font-semibold text-ink">{row.nama}</h3>
        <p className="truncate">{row.nip ? `NIP: ${row.nip}` : row.jabatan}</p>
        <p className="truncate">{row.mapel}</p>
      </div>
      <div className="text-right text-sm text-muted">
        <Badge variant={PREDIKAT_TONES[row.predikat ?? ''] ?? PREDIKAT_TONES.B}>Predikat {row.predikat}</Badge>
        <p>
          <b className="text-xl font-semibold text-ink">{row.compositeScore}</b>/100
        </p>
      </div>
    </header>
    <div className="grid gap-1.5 rounded-md bg-sunken p-3 text-sm">
      <p className="flex justify-between font-medium">
        Capaian 5 Pilar Kinerja <span className="text-muted">Bobot 100%</span>
      </p>
      {PILLARS.map(({ field, name, weight }) => (
        <div key={field} className="grid grid-cols-[7.5rem_1fr_2rem] items-center gap-x-2">
          {`${name} (${weight}%)`}
          <Progress aria-label={name} value={row.pillarScores[field]} indicatorClassName={bars[field]} />
          <span className="text-right font-medium">{row.pillarScores[field]}</span>
          {row.rincian?.[field] && <p className="col-span-full mb-1 text-muted">{row.rincian[field]}</p>}
        </div>
      ))}
    </div>
  </>
)
