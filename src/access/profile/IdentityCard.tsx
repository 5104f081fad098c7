/*
 * Draws the user's card from the stored design, the school and the person, and saves the side on
 * display as PNG or PDF. Only the design is waited for; the data of school and tenant flow in when
 * they arrive. The download works on the drawn element itself, reached through a ref, so what is
 * saved is what is on the screen, and one toast follows it from start to end.
 */
import { useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { Suspense, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { academicQueries } from '@/academic/queries'
import { PrintableCard } from '@/attendance/cards/embeds'
import { cardDesignQuery } from '@/attendance/cards/queries'
import { buildWorkingCardDesign, cardSchool } from '@/attendance/cards/rules'
import { myTenantQuery } from '@/core/tenant'
import { CardBack } from '@/print/preview/CardBack'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { cardFileName, downloadCard, type CardSide } from './card'
import type { MyProfile } from './useMyProfile'

const sides = [
  { id: 'front', label: 'Depan' },
  { id: 'back', label: 'Belakang' },
] as const

/** The user's own identity card at its true size, to look at and to keep. */
export default function IdentityCard({ me }: { me: MyProfile }) {
  const stored = useQuery(cardDesignQuery())
  const school = useQuery(academicQueries.sekolah())
  const tenant = useQuery(myTenantQuery())
  const [side, turn] = useState<CardSide>('front')
  const [isDownloading, setDownloading] = useState(false)
  const card = useRef<HTMLDivElement>(null)
  // Stands below all the hooks, since React needs the same ones in each render. Only `undefined`
  // stops here; a design of `null` goes on to `buildWorkingCardDesign`.
  if (stored.data === undefined) return <Reading query={stored} name="Desain kartu" />

  const design = buildWorkingCardDesign({
    stored: stored.data,
    mode: me.isSiswa ? 'SISWA' : 'GURU',
    school: cardSchool(school.data, tenant.data),
  })
  // An account with neither a student nor a teacher record still gets a card, bearing just its
  // name.
  const person = me.siswa ?? me.guru ?? { nama_guru: me.name }

  async function downloadIdentityCard(format: 'png' | 'pdf') {
    // The ref sits on the scrolling frame, its first child is the card. Taking the child keeps the
    // frame's border and clipping out of the file.
    const shown = card.current?.firstElementChild
    // Also catches the case of nothing being drawn yet, and narrows the type for `downloadCard`.
    if (!(shown instanceof HTMLElement)) return
    setDownloading(true)
    const name = format.toUpperCase()
    // The id lets the later success or error message take the place of this one; without it the
    // loading toast would stay.
    const id = toast.loading(`Mempersiapkan download ${name}...`)
    try {
      const isVertical = design.template === 'vertical'
      // `side` goes into the file name, as front and back are saved one at a time.
      await downloadCard(shown, { format, fileName: cardFileName(me.name, side), isVertical })
      toast.success(`Kartu berhasil disimpan sebagai ${name}!`, { id })
    } catch (error) {
      console.error('Error generating card download:', error)
      toast.error('Gagal mengunduh kartu', { id })
    }
    // Reached after a failure too, because the catch does not throw again; otherwise both buttons
    // would stay disabled.
    setDownloading(false)
  }

  return (
    <div className="grid justify-items-center gap-3">
      <TabSwitcher aria-label="Sisi kartu" options={sides} value={side} onChange={turn} />
      {/* Whoever is quick must not save a card that is yet to come. */}
      <Suspense fallback={<Skeleton className="h-80 w-52" />}>
        {/* Edge to edge on phones, which are hardly wider than a card. */}
        <div ref={card} className="-mx-4 w-fit max-w-[calc(100%+2rem)] overflow-x-auto rounded-[16px] border">
          {side === 'front' ? (
            <PrintableCard student={person} config={design} sekolah={school.data} />
          ) : (
            <CardBack config={design} />
          )}
        </div>
        <div className="flex flex-wrap justify-center gap-2">
          {(['png', 'pdf'] as const).map((format) => (
            <AppButton
              key={format}
              variant="outline"
              size="sm"
              disabled={isDownloading}
              onClick={() => void downloadIdentityCard(format)}
            >
              <Download aria-hidden /> Unduh {format.toUpperCase()}
            </AppButton>
          ))}
        </div>
      </Suspense>
    </div>
  )
}
