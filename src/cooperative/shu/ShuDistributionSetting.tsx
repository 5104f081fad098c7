/*
 * Reads the cooperative's current SHU rules and offers them for editing. The outer component waits
 * for the data, and the inner one then builds its form from it and wires up saving and rereading.
 */
import { useQuery } from '@tanstack/react-query'

import { readAnew } from '@/core/cache'
import { SectionCard } from '@/ui/cards/SectionCard'
import { Reading } from '@/ui/feedback/Feedback'

import { shuQueries } from './queries'
import { sharesAsNumbers, type ShuConfig } from './rules'
import { ShuRulesForm } from './ShuRulesForm'
import { useShuRulesForm, type RulesPlace } from './useShuRulesForm'
import { useSaveShuConfig } from './writes'

type Props = { canManageShu: boolean; place?: RulesPlace }

/** There is no form before the rules have been read: it would save the defaults over them. */
export default function ShuDistributionSetting(props: Props) {
  const config = useQuery(shuQueries.config())
  return (
    <SectionCard title="Aturan Pembagian SHU" fullWidth>
      {config.data ? <Rules {...props} stored={config.data} /> : <Reading query={config} name="Aturan SHU" />}
    </SectionCard>
  )
}

function Rules({ stored, canManageShu, place = 'settings' }: Props & { stored: ShuConfig }) {
  const save = useSaveShuConfig()
  const form = useShuRulesForm(stored, place, {
    // Fetches the stored rules afresh for the form, instead of relying on the copy it was built
    // from.
    readAgain: () => readAnew(shuQueries.config()),
    isPending: save.isPending,
    // On the SHU page the typed shares pass through sharesAsNumbers before the write; under
    // 'settings', the default place, they are sent as typed.
    write: (typed, onSuccess) => save.mutate(place === 'shu' ? sharesAsNumbers(typed) : typed, { onSuccess }),
  })
  return (
    <>
      <p className="text-sm text-muted">
        Aturan ini disalin ke setiap periode baru. Periode yang sudah ada tetap memakai salinannya.
      </p>
      <ShuRulesForm {...form} canManageShu={canManageShu} />
    </>
  )
}
