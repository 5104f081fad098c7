/*
 * Lets an administrator decide which demo roles are offered at login and which account plays each.
 * Stored mappings come from a query, and edits are kept apart in `changes` and `isEnabled` until
 * they are saved. Every render lays the edits over the stored slots, so the cards show the result
 * at once. Saving sends the edits and resetting drops the stored mappings; `forget` clears the
 * local edits once either succeeds.
 */
import { useQuery } from '@tanstack/react-query'
import { useCallback, useMemo, useState } from 'react'

import { userQueries } from '@/access/admin/queries'
import { useCan } from '@/core/auth'
import { useWrite } from '@/core/cache'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { useConfirm } from '@/ui/dialog/Confirm'
import { ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { demoApi, type DemoSlot } from './demoApi'
import { DemoProfileCard } from './DemoProfileCard'
import { DEFAULT_DEMO_PROFILES, DEMO_PROFILE_CATEGORIES } from './demoProfiles'

/**
 * The key begins with the same "demo-profiles" that both writes below name.
 */
const mappingsQuery = { queryKey: ['demo-profiles', 'manage'] as const, queryFn: demoApi.getDemoProfileMappings }

/** Which demo roles the login page offers, and who plays them. */
export default function DemoProfilesMappingForm() {
  const mappings = useQuery(mappingsQuery)
  const users = useQuery(userQueries.whole())
  // Without this permission the form can still be read, but the controls are locked and the footer
  // is left out.
  const readOnly = !useCan('core.system.config.update')
  const confirm = useConfirm()
  // Holds only the touched slots, by profile id, and in each only the touched fields.
  const [changes, setChanges] = useState<Record<string, DemoSlot>>({})
  // Undefined means untouched, which differs from a deliberate false.
  const [isEnabled, enable] = useState<boolean>()
  // Must wait for success: clearing earlier would lose the user's edits when the request fails.
  const forget = () => {
    setChanges({})
    enable(undefined)
  }
  const save = useWrite(demoApi.saveDemoProfileMappings, ['demo-profiles'], {
    done: 'Pemetaan akun demo disimpan.',
    failed: 'Pemetaan akun demo gagal disimpan.',
  })
  const reset = useWrite(demoApi.resetDemoProfiles, ['demo-profiles'], {
    done: 'Akun demo dikembalikan ke bawaan.',
    failed: 'Akun demo gagal dikembalikan.',
  })

  // Merges field by field, so mapping an account after switching the role off keeps both edits.
  // The updater form reads the latest state, which lets the callback keep one identity and spares
  // the memoised cards a render.
  const change = useCallback(
    (id: string, slot: DemoSlot) => setChanges((now) => ({ ...now, [id]: { ...now[id], ...slot } })),
    [],
  )
  // The card hands over the current state, so true becomes a stored false.
  const toggle = useCallback((id: string, isActive: boolean) => change(id, { isActive: !isActive }), [change])
  const map = useCallback((id: string, userId: string) => change(id, { userId }), [change])
  // Memoised because every card receives this list; a new array each time would render them all
  // again.
  const userOptions = useMemo(
    () => (users.data ?? []).map(({ id, full_name, role }) => ({ value: id, label: full_name, rightBadge: role })),
    [users.data],
  )

  // These early returns have to stay below all the hooks, which React needs in the same order on
  // every render.
  if (!mappings.data) return <Reading query={mappings} name="Pemetaan akun demo" />
  if (!users.data) return <Reading query={users} name="Daftar pengguna" />
  const { is_demo_enabled = true, profiles = [] } = mappings.data
  // The edit wins over the stored value: a slot stored as active with `{ isActive: false }` in
  // `changes` is shown as off. An empty stored list falls back to the built-in roles.
  const slots = (profiles.length ? profiles : DEFAULT_DEMO_PROFILES).map((slot) => ({ ...slot, ...changes[slot.id] }))
  // `??` rather than `||`, so that unticking the box is not overruled by a stored true.
  const isOffered = isEnabled ?? is_demo_enabled
  // Switching a role off and on again still counts as a change, since its entry remains.
  const isChanged = isEnabled !== undefined || Object.keys(changes).length > 0

  async function restore() {
    const isSure = await confirm({
      title: 'Kembalikan ke akun demo bawaan?',
      description: 'Semua pemetaan ke pengguna sekolah akan dilepas.',
      confirmText: 'Kembalikan',
      style: 'warning',
    })
    // The edits go too, or they would be laid over the restored defaults.
    if (isSure) reset.mutate(undefined, { onSuccess: forget })
  }

  return (
    <div className="grid gap-5">
      <Checkbox
        label="Tawarkan peran demo di halaman login"
        checked={isOffered}
        disabled={readOnly}
        onCheckedChange={enable}
      />
      {DEMO_PROFILE_CATEGORIES.map(({ id, label }) => {
        // A slot whose category is not in the list is not drawn, and a category without slots gets
        // no heading.
        const group = slots.filter(({ category }) => category === id)
        return (
          group.length > 0 && (
            <section key={id} className="grid gap-3">
              <h2 className="text-lg font-semibold">{label}</h2>
              <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
                {group.map((profile) => (
                  <DemoProfileCard
                    key={profile.id}
                    profile={profile}
                    users={users.data}
                    baseUserOptions={userOptions}
                    readOnly={readOnly}
                    onToggleActive={toggle}
                    onMappingChange={map}
                  />
                ))}
              </div>
            </section>
          )
        )
      })}
      {!readOnly && (
        <ModalFooter className="[main_&]:foot-bar">
          <AppButton variant="outline" isLoading={reset.isPending} onClick={() => void restore()}>
            Kembalikan ke Bawaan
          </AppButton>
          <AppButton
            disabled={!isChanged}
            isLoading={save.isPending}
            onClick={() => save.mutate({ is_demo_enabled: isOffered, mappings: changes }, { onSuccess: forget })}
          >
            Simpan Pemetaan
          </AppButton>
        </ModalFooter>
      )}
    </div>
  )
}
