/*
 * Lists the recorded facts of the user next to the identity card. A student with gaps in the
 * record first sees how much is filled and what is missing. Whoever has an `owner` also gets one
 * trigger for each proving document of that kind, tied to the owner's id, while the card depends
 * on `hasCard` alone.
 */
import { FieldDocumentTrigger } from '@/office/embeds'
import { calculateProfileCompleteness } from '@/students/identity/rules'
import { documentLabel } from '@/teachers/personal-documents/rules'
import { DetailRow, FormSectionCard } from '@/ui/cards/SectionCard'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import type { Biodata } from './biodata'
import IdentityCard from './IdentityCard'
import type { MyProfile } from './useMyProfile'

/** The papers that prove what stands in the biodata. */
const proofs = { SISWA: ['KK', 'AKTA'], GURU: ['KTP', 'KK'] }

/** What the school has recorded of its user, and the card that shows it. */
export function ProfileBiodataTab({ me, facts }: { me: MyProfile; facts: Biodata['facts'] }) {
  // This `name` is the person's and goes to the document triggers. Inside the loop over `facts`
  // the same word means the label of a row and hides this one.
  const { owner, siswa, name, hasCard } = me
  // Called for everybody, also when `siswa` is missing; the result counts only together with
  // `siswa`, so staff never see the warning.
  const { isComplete, percent, missingFields } = calculateProfileCompleteness(siswa)
  return (
    <div className="flex items-start gap-2 max-lg:flex-col lg:gap-4">
      <FormSectionCard title="Biodata" className="w-full">
        {siswa && !isComplete && (
          <AppAlert variant="warning" className="col-span-full">
            <AppAlertTitle>Profil baru terisi {percent}%</AppAlertTitle>
            Belum ada: {missingFields.join(', ')}.
          </AppAlert>
        )}
        {Object.entries(facts).map(([name, text]) => (
          <DetailRow key={name} label={name} value={text} className={name === 'Alamat' ? 'col-span-full' : ''} />
        ))}
        {owner && (
          <div className="col-span-full flex flex-wrap gap-2">
            {proofs[owner.kind].map((kategori) => (
              <FieldDocumentTrigger
                key={kategori}
                entityType={owner.kind}
                entityId={owner.id}
                entityName={name}
                kategori={kategori}
                label={documentLabel(kategori)}
              />
            ))}
          </div>
        )}
      </FormSectionCard>
      {hasCard && (
        <FormSectionCard title="Kartu Identitas" fullWidth className="w-full lg:w-96 lg:shrink-0">
          <IdentityCard me={me} />
        </FormSectionCard>
      )}
    </div>
  )
}
