/*
 * Loads one school's record and the stored configuration, and lays out the cards that show or
 * change them. No card is drawn until both have data, so the cards take them as given. This view
 * holds the switch between reading and editing the profile, while the theme and the two deletion
 * cards run their own writes. A school that awaits deletion gets the notice at the top instead of
 * the request at the end.
 */
import { useQuery } from '@tanstack/react-query'
import { Palette, Shuffle, TriangleAlert } from 'lucide-react'
import { useState } from 'react'

import { useCan } from '@/core/auth'
import { useWrite } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import type { SystemConfig } from '@/core/systemConfig'
import type { Tenant } from '@/core/tenant'
import { tenantQueries } from '@/platform/tenants/queries'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { LessonHoursCard } from './LessonHoursCard'
import { storedConfigQuery } from './queries'
import { anotherPreset, awaitsDeletion, coloursOf, daysUntilDeletion, themeOf, type Colours } from './rules'
import { SchoolProfileForm } from './SchoolProfileForm'
import { ThemePresets } from './ThemePresets'
import { saveAndApply, useCancelDeletion, useRequestDeletion } from './writes'

/**
 * Without a tenantId the user's own school is shown. Setting readOnly takes editing away even from
 * a user with the right; leaving it out grants nothing.
 */
type Props = { tenantId?: string; readOnly?: boolean; onSaveSuccess?: () => void }

/** The school's own record: profile, letterhead, shifts, colours, and the request to delete it. */
export default function TenantSettingsView({ tenantId, readOnly, onSaveSuccess }: Props) {
  const own = useAuthStore(({ user }) => user?.tenant_id)
  const canEdit = useCan('core.system.config.update') && !readOnly
  const id = tenantId ?? own
  const tenant = useQuery(tenantQueries.detail(id))
  const config = useQuery(storedConfigQuery())
  const [isEditing, setEditing] = useState(false)
  // Stands after the hooks, which must all run on each render, and before the loading state,
  // because no record can arrive without an id.
  if (!id) {
    return (
      <AppAlert variant="destructive">
        <AppAlertTitle>Error</AppAlertTitle> Data tenant tidak ditemukan.
      </AppAlert>
    )
  }
  // Shows the state of the query that still has no data, the tenant's first. Once both have data a
  // refetch keeps the old data meanwhile, so the cards don't vanish and an open edit isn't lost.
  if (!tenant.data || !config.data) return <Reading query={tenant.data ? config : tenant} name="Data sekolah" />

  const isLeaving = awaitsDeletion(tenant.data)
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      {isLeaving && <PendingDeletion tenant={tenant.data} canEdit={canEdit} />}
      <SchoolProfileForm
        // What was typed ends with the edit.
        key={String(isEditing)}
        tenant={tenant.data}
        config={config.data}
        mode={isEditing ? 'edit' : 'view'}
        onEdit={canEdit && (() => setEditing(true))}
        onCancel={() => {
          setEditing(false)
          // The view comes back at once and the refetch runs behind it, bringing in what others
          // may have changed during the edit.
          void tenant.refetch()
        }}
        onSaved={() => {
          // The edit is closed before the caller hears of it, and this switch also gives the form
          // a new key.
          setEditing(false)
          onSaveSuccess?.()
        }}
      />
      <LessonHoursCard tenant={tenant.data} canEdit={canEdit} />
      {canEdit && <ThemeCard tenantId={id} config={config.data} />}
      {canEdit && !isLeaving && <DeletionRequest tenant={tenant.data} />}
    </div>
  )
}

function ThemeCard({ tenantId, config }: { tenantId: string; config: SystemConfig }) {
  // Undefined means that nothing is waiting to be saved, and the card then follows the
  // configuration. A chosen preset covers it until the save succeeds.
  const [chosen, choose] = useState<Colours>()
  const colours = chosen ?? themeOf(config)
  // The write takes no argument and uses the colours of the render, so mutate is given undefined.
  // It sends the full set of colours, also when none was chosen and they come from the
  // configuration.
  const save = useWrite(() => saveAndApply({ tenant_id: tenantId, ...colours }), ['system-config'], {
    done: 'Tema warna sekolah berhasil disimpan! 🎨',
    failed: 'Gagal menyimpan tema warna.',
  })
  // Shuffling only chooses another preset; nothing is stored until the save button is pressed. A
  // success drops the choice, so the colours come from the configuration again. After a failure it
  // stays, and the user can simply press once more.
  return (
    <SectionCard title="Tema Warna Aplikasi Sekolah" icon={Palette} fullWidth>
      <div>
        <h3 className="font-semibold">Pilih Preset Warna</h3>
        <p className="text-sm text-muted">Warna ini akan diterapkan di seluruh tampilan aplikasi untuk sekolah Anda.</p>
      </div>
      <ThemePresets colours={colours} onChoose={choose} disabled={save.isPending} />
      <div className="flex flex-wrap justify-end gap-2">
        <AppButton
          variant="outline"
          disabled={save.isPending}
          onClick={() => choose(coloursOf(anotherPreset(colours)))}
        >
          <Shuffle aria-hidden /> Acak Tema
        </AppButton>
        <AppButton
          isLoading={save.isPending}
          onClick={() => save.mutate(undefined, { onSuccess: () => choose(undefined) })}
        >
          {save.isPending ? 'Menyimpan...' : 'Simpan Tema Warna'}
        </AppButton>
      </div>
    </SectionCard>
  )
}

/**
 * Drawn for editors while no deletion is pending, so it gives way to the notice once the tenant's
 * record shows the request.
 */
function DeletionRequest({ tenant }: { tenant: Tenant }) {
  const confirm = useConfirm()
  const request = useRequestDeletion()
  async function ask() {
    const isSure = await confirm({
      title: 'Permintaan Penghapusan Akun',
      description: `Apakah Anda yakin ingin meminta penghapusan untuk akun sekolah "${tenant.name}"? Data akan dihapus secara permanen dalam 30 hari.`,
      confirmText: 'Ajukan Penghapusan',
      cancelText: 'Batal',
      style: 'danger',
    })
    // Closing the dialog without a yes sends nothing and leaves the card as it was.
    if (isSure) request.mutate(tenant.id)
  }
  // The button's loading state follows the request and not the dialog, so it doesn't spin while
  // the user is still being asked.
  return (
    <SectionCard title="Hapus Akun Sekolah" icon={TriangleAlert} fullWidth>
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p className="text-muted">
          Seluruh data sekolah dihapus 30 hari setelah permintaan. Sampai saat itu permintaan dapat dibatalkan.
        </p>
        <AppButton variant="toolbarDanger" isLoading={request.isPending} onClick={() => void ask()}>
          Minta Penghapusan Akun
        </AppButton>
      </div>
    </SectionCard>
  )
}

/**
 * Everyone who can open the school's settings sees the notice, but the button to cancel is for
 * editors.
 */
function PendingDeletion({ tenant, canEdit }: { tenant: Tenant; canEdit: boolean }) {
  const confirm = useConfirm()
  const cancel = useCancelDeletion()
  async function ask() {
    const isSure = await confirm({
      title: 'Batalkan Penghapusan',
      description: `Apakah Anda yakin ingin membatalkan penghapusan untuk akun sekolah "${tenant.name}"? Status akun akan dikembalikan ke aktif.`,
      confirmText: 'Batalkan Penghapusan',
      cancelText: 'Tutup',
      style: 'info',
    })
    // The notice has no state of its own for this: it goes when the tenant's record no longer
    // awaits deletion.
    if (isSure) cancel.mutate(tenant.id)
  }
  // The days left are worked out from the time of the request on each render and aren't stored
  // anywhere here, so an open page doesn't count down by itself.
  return (
    <AppAlert variant="destructive">
      <AppAlertTitle>Akun sekolah menunggu penghapusan</AppAlertTitle>
      <p>Seluruh data dihapus permanen dalam {daysUntilDeletion(tenant.deletion_requested_at)} hari.</p>
      {canEdit && (
        <AppButton variant="outline" className="mt-2" isLoading={cancel.isPending} onClick={() => void ask()}>
          Batalkan Penghapusan
        </AppButton>
      )}
    </AppAlert>
  )
}
