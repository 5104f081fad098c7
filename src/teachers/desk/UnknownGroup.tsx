import { CircleHelp } from 'lucide-react'

import { Notice } from '@/ui/feedback/Feedback'

/** The server answered without these figures: nobody can say that all is well. */
export const UnknownGroup = () => (
  <section className="card">
    <Notice icon={CircleHelp} title="Data belum tersedia" text="Server sekolah tidak mengirimkan bagian ini." />
  </section>
)
