/*
 * Lets a photo be picked or taken inside a form without uploading it. The chosen file belongs to
 * the parent: it goes up through onPhoto and comes back as photo, from which the preview is made.
 * Files from the picker and from the camera both pass through pick, so both meet the same check.
 */
import { Suspense, useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { PhotoPicker } from '@/access/profile/embeds'
import { PersonPhoto } from '@/ui/people/PersonPhoto'
import { photoProblem } from '@/ui/people/photoProblem'

import { WizardPhotoCameraDialog } from './cameras'

type Props = { name: string; stored?: string | null; photo?: File; onPhoto: (photo: File) => void }

/** The wizard's photo, which is filed only when the form is saved. */
export function PendingPhoto({ name, stored, photo, onPhoto }: Props) {
  const [isCameraOn, turnCamera] = useState(false)
  const [preview, setPreview] = useState<string>()
  useEffect(() => {
    if (!photo) return
    const url = URL.createObjectURL(photo)
    // oxlint-disable-next-line react/set-state-in-effect -- the address is the browser's, and must be given back
    setPreview(url)
    // Runs when another photo takes this one's place or the component goes away; until then the
    // address keeps the file in memory.
    return () => URL.revokeObjectURL(url)
  }, [photo])

  // A refused file never reaches the parent, so an earlier choice stays in place.
  function pick(file: File) {
    const problem = photoProblem(file)
    if (problem) toast.error(problem)
    else onPhoto(file)
  }
  return (
    <div className="col-span-full flex items-end gap-4">
      <PersonPhoto name={name} foto={preview ?? stored} variant="portrait" />
      <div className="grid gap-2">
        <p className="text-sm text-muted">
          {photo ? 'Foto baru ikut tersimpan bersama data.' : 'Pas foto: JPG, PNG, atau WebP, maksimum 5 MB.'}
        </p>
        <Suspense>
          <PhotoPicker accept="image/*" isBusy={false} onPick={pick} onCamera={() => turnCamera(true)} />
        </Suspense>
      </div>
      {isCameraOn && <WizardPhotoCameraDialog onCapture={pick} onClose={() => turnCamera(false)} />}
    </div>
  )
}
