import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { proctorsOf, type Proctor, type StudentExamSession } from './exams'

const ProctorAvatar = ({ nama, foto, size = 'sm' }: Proctor & { size?: 'sm' | 'md' }) => (
  <PersonPhoto name={nama ?? 'P'} foto={foto} size={size} />
)

export function ProctorPhotoTile({ exam }: { exam: StudentExamSession }) {
  const [first] = proctorsOf(exam)
  return first && <PersonPhoto name={first.nama ?? 'P'} foto={first.foto} variant="portrait" badgeLabel="Pengawas" />
}

export function ProctorList({
  exam,
  variant = 'compact',
}: {
  exam: StudentExamSession
  variant?: 'compact' | 'detail'
}) {
  const proctors = proctorsOf(exam)
  if (!proctors.length) return null
  if (variant === 'compact') {
    return (
      <div className="flex items-center gap-2 text-sm text-muted">
        {proctors.length > 1 && (
          <span className="flex shrink-0 -space-x-2 max-sm:hidden">
            {proctors.map((proctor) => (
              <ProctorAvatar key={proctor.id ?? proctor.nama} {...proctor} />
            ))}
          </span>
        )}
        Pengawas: {proctors.map(({ nama }) => nama).join(' • ')}
      </div>
    )
  }
  return (
    <section className="mt-4 grid gap-2">
      <h3 className="text-sm font-medium text-muted">Pengawas Ruang Ujian</h3>
      {proctors.map((proctor) => (
        <div key={proctor.id ?? proctor.nama} className="flex items-center gap-3">
          <ProctorAvatar {...proctor} size="md" />
          <div>
            <p className="text-base font-medium">{proctor.nama}</p>
            {proctor.nip && <p className="text-sm text-muted">NIP. {proctor.nip}</p>}
          </div>
        </div>
      ))}
    </section>
  )
}
