import { useQuery } from '@tanstack/react-query'
import { ArrowDown, ArrowUp, CircleCheck } from 'lucide-react'
import { useState } from 'react'

import type { NisResult } from '@/students/api'
import type { NisGenerationClass } from '@/students/rules'
import { Facts } from '@/ui/cards/Facts'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { nisPlanQuery } from './queries'
import { firstNumbers } from './rules'
import { useGenerateNis } from './writes'

/** Gives school numbers to all who wait for one, class by class. */
export default function GenerateNisModal({ onClose }: { onClose: () => void }) {
  const plan = useQuery(nisPlanQuery())
  const [order, setOrder] = useState<string[]>([])
  const generate = useGenerateNis()
  const guard = useDiscardGuard(order.length > 0 && !generate.data, generate.isPending)
  const classes = (plan.data?.classes ?? []).toSorted((a, b) => order.indexOf(a.kelasId) - order.indexOf(b.kelasId))
  const ids = classes.map(({ kelasId }) => kelasId)
  const swap = (a: number, b: number) => setOrder(ids.with(a, ids[b]!).with(b, ids[a]!))

  function step() {
    if (generate.data) return <Result {...generate.data} />
    if (!plan.data) return <Reading query={plan} name="Daftar kelas" />
    if (!classes.length) return <Notice icon={CircleCheck} title="Semua siswa aktif di kelas sudah memiliki NIS" />
    return <Order prefix={plan.data.prefix} classes={classes} onSwap={swap} />
  }
  return (
    <Modal title="Generate NIS Massal" size="xl" disableClose={generate.isPending} onClose={() => guard(onClose)}>
      {step()}
      <ModalFooter>
        <AppButton variant="outline" disabled={generate.isPending} onClick={() => guard(onClose)}>
          Tutup
        </AppButton>
        {!generate.data && classes.length > 0 && (
          <AppButton isLoading={generate.isPending} onClick={() => generate.mutate(ids)}>
            Buat {classes.reduce((sum, { jumlahSiswa }) => sum + jumlahSiswa, 0)} NIS
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}

type OrderProps = { prefix: string; classes: NisGenerationClass[]; onSwap: (a: number, b: number) => void }

function Order({ prefix, classes, onSwap }: OrderProps) {
  const firsts = firstNumbers(prefix, classes)
  return (
    <div className="grid gap-3">
      <p className="text-base text-muted">
        Siswa tanpa NIS atau dengan NIS sementara diberi nomor berawalan{' '}
        <strong className="font-semibold text-ink">{prefix}</strong>, menurut urutan kelas ini. NIS yang sudah ada tidak
        diubah.
      </p>
      <ol className="divide-y rounded-lg border">
        {classes.map(({ kelasId, namaKelas, namaJurusan, jumlahSiswa }, i) => (
          <li key={kelasId} className="group flex items-center gap-3 px-3 py-1.5">
            <span className="w-5 text-right text-sm text-muted tabular-nums">{i + 1}</span>
            <div className="min-w-0 grow">
              <p className="font-medium">
                {namaKelas} {namaJurusan && <Badge className="uppercase">{namaJurusan}</Badge>}
              </p>
              <p className="text-sm text-muted tabular-nums">
                {jumlahSiswa} siswa → NIS mulai {firsts[i]}
              </p>
            </div>
            <div className="flex gap-1 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 touch:opacity-100">
              <IconButton
                small
                label={`Naikkan ${namaKelas}`}
                icon={ArrowUp}
                disabled={i === 0}
                onClick={() => onSwap(i, i - 1)}
              />
              <IconButton
                small
                label={`Turunkan ${namaKelas}`}
                icon={ArrowDown}
                disabled={i === classes.length - 1}
                onClick={() => onSwap(i, i + 1)}
              />
            </div>
          </li>
        ))}
      </ol>
    </div>
  )
}

const Result = ({ generated, skipped, first, last }: NisResult) => (
  <div className="grid gap-3">
    <AppAlert variant={generated ? 'success' : 'info'}>
      {generated ? `${generated} NIS berhasil dibuat.` : 'Tidak ada siswa yang perlu diberi NIS.'}
    </AppAlert>
    <Facts facts={{ 'NIS Baru': generated, 'Sudah Ber-NIS': skipped, 'NIS Pertama': first, 'NIS Terakhir': last }} />
  </div>
)
