/*
 * Shows the head of one person's detail: photo, full titled name, a short description, and the
 * actions that concern the person as a whole. The record comes in as a prop, and each action hook
 * hands back both its handler and its busy state, which drives the matching button. The single
 * flag canEdit decides whether a photo can be picked and whether the whole record opens for
 * editing or for viewing.
 */
import { LogIn, Printer } from 'lucide-react'
import { Suspense } from 'react'

import { TeacherPosts } from '@/access/profile/embeds'
import { normalizeTeacherIdentity } from '@/teachers/identity/rules'
import type { Guru } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'

import { useTakeover } from './guruActions'
import { GuruPhoto } from './GuruPhoto'
import { inProfile, usePhotoUpload } from './photo'
import { describeGuru } from './rules'
import { useEmployeeCard } from './useEmployeeCard'
import { WholeRecord } from './WholeRecord'

/** Who it is, and what can be done for the person as a whole. */
export function GuruHead({ guru, canEdit }: { guru: Guru; canEdit: boolean }) {
  const identity = normalizeTeacherIdentity(guru)
  // The default applies only while the hook gives undefined, so a photo it does hold, even an
  // empty string, wins over the stored one. Without either, the photo is an empty string.
  const { photo = identity.fotoUrl ?? '', isUploading, upload } = usePhotoUpload(guru.id, inProfile)
  // takeOver can be falsy, and then its button is left out altogether.
  const { takeOver, pendingId } = useTakeover()
  // Besides the print action the hook returns sheets, which have to be rendered here, at the end
  // of the section.
  const card = useEmployeeCard()
  return (
    <section className="flex card flex-wrap items-end justify-between gap-4 p-4">
      <GuruPhoto name={guru.nama_guru} foto={photo} isUploading={isUploading} onPhoto={canEdit ? upload : undefined}>
        <div>
          <h2 className="text-xl font-semibold wrap-break-word">{identity.namaLengkapGelar}</h2>
          <p className="text-muted tabular-nums">
            {describeGuru(guru)} • {guru.is_app_installed ? '📱 Terpasang' : '🌐 Web Only'}
          </p>
        </div>
        <Suspense>
          <TeacherPosts guruId={guru.id} />
        </Suspense>
      </GuruPhoto>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <WholeRecord guruId={guru.id} mode={canEdit ? 'edit' : 'view'} />
        <AppButton variant="outline" isLoading={card.isPrinting} onClick={() => card.print(guru)}>
          {!card.isPrinting && <Printer aria-hidden />} Cetak Kartu Pegawai
        </AppButton>
        {takeOver && (
          <AppButton variant="outline" isLoading={!!pendingId} onClick={() => takeOver(guru)}>
            {!pendingId && <LogIn aria-hidden />} Login sebagai Guru
          </AppButton>
        )}
      </div>
      {card.sheets}
    </section>
  )
}
