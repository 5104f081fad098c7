import { useQuery } from '@tanstack/react-query'
import { ArrowLeft, LogIn, Pencil, Printer, UserX } from 'lucide-react'
import { Suspense, useState } from 'react'

import { TeacherPosts } from '@/access/profile/embeds'
import { Failure } from '@/core/request'
import { useRights } from '@/navigation/roles/state'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { GuruDocsPanel, SelfMemberDocsSection } from '@/teachers/documents/embeds'
import { normalizeTeacherIdentity } from '@/teachers/identity/rules'
import { guruQueries } from '@/teachers/queries'
import type { Guru } from '@/teachers/rules'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { FormFrame } from '@/ui/form/Field'
import { useRecordForm } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'

import { AccountSettings } from './AccountSettings'
import { BiodataDialog, sections, type Section } from './BiodataDialog'
import { GuruForm } from './embeds'
import { useTakeover } from './guruActions'
import { GuruPhoto } from './GuruPhoto'
import { inProfile, usePhotoUpload } from './photo'
import { officeRights, officeStaff } from './rights'
import { describeGuru } from './rules'
import { useEmployeeCard } from './useEmployeeCard'
import { guruFormSchema, newGuru, valuesOf } from './values'

type Props = { guruId: string; onBack: () => void; canEdit?: boolean }

/** Everything about one person, with the ways to change it. */
export default function GuruDetailView({ guruId, onBack, canEdit = true }: Props) {
  const guru = useQuery({ ...guruQueries.detail(guruId), staleTime: 120_000 })
  const may = useRights(officeRights, ...officeStaff)
  if (guru.isLoading) return <Spinner text="Memuat profil lengkap guru..." />
  if (!guru.data) {
    const isMissing = !guru.isError || (guru.error instanceof Failure && guru.error.status === 404)
    return (
      <section className="card">
        {isMissing ? (
          <Notice icon={UserX} title="Data guru tidak ditemukan.">
            <AppButton variant="outline" onClick={onBack}>
              Kembali ke Daftar
            </AppButton>
          </Notice>
        ) : (
          <Reading query={guru} name="Data guru" />
        )}
      </section>
    )
  }
  return (
    <div className="grid gap-2 lg:gap-3">
      <AppButton variant="ghost" className="justify-self-start max-lg:hidden" onClick={onBack}>
        <ArrowLeft aria-hidden /> Kembali ke Daftar
      </AppButton>
      <Head guru={guru.data} canEdit={canEdit} />
      <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-3">
        <div className="grid gap-2 lg:gap-3">
          <Biodata guru={guru.data} section="pribadi" canEdit={canEdit} />
          <Biodata guru={guru.data} section="kepegawaian" canEdit={canEdit} />
          <Subjects guruId={guruId} canEdit={canEdit} />
        </div>
        <div className="grid gap-2 lg:gap-3">
          {canEdit && <AccountSettings guru={guru.data} />}
          <Biodata guru={guru.data} section="alamat" canEdit={canEdit} />
        </div>
      </div>
      <Suspense fallback={<Spinner />}>
        {canEdit && <SelfMemberDocsSection entityType="GURU" entityId={guruId} />}
        {!canEdit && may.view && (
          <section className="card p-4">
            <GuruDocsPanel guruId={guruId} guruName={guru.data.nama_guru} canManage={false} />
          </section>
        )}
      </Suspense>
    </div>
  )
}

type PartProps = { guru: Guru; canEdit: boolean }

function Head({ guru, canEdit }: PartProps) {
  const identity = normalizeTeacherIdentity(guru)
  const { photo = identity.fotoUrl ?? '', isUploading, upload } = usePhotoUpload(guru.id, inProfile)
  const { takeOver, pendingId } = useTakeover()
  const card = useEmployeeCard()
  return (
    <section className="flex card flex-wrap items-end justify-between gap-4 p-4">
      <GuruPhoto name={guru.nama_guru} foto={photo} isUploading={isUploading} onPhoto={canEdit ? upload : undefined}>
        <div>
          <h2 className="text-xl font-semibold wrap-break-word">{identity.namaLengkapGelar}</h2>
          <p className="text-muted tabular-nums">{describeGuru(guru)}</p>
        </div>
        <Suspense>
          <TeacherPosts guruId={guru.id} />
        </Suspense>
      </GuruPhoto>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        {canEdit && <EditAll guruId={guru.id} tab="data-pribadi" text="Edit Data Lengkap" />}
        <AppButton
          variant="outline"
          isLoading={card.isPrinting}
          disabled={!card.print}
          onClick={() => card.print?.(guru)}
        >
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

/** The fields of a form's section, as facts. */
function Biodata({ guru, section, canEdit }: PartProps & { section: Section }) {
  const { title, Fields } = sections[section]
  const [isEditing, edit] = useState(false)
  const form = useRecordForm({
    schema: guruFormSchema,
    blank: newGuru,
    mode: 'view',
    record: valuesOf(guru),
    save: () => {},
  })
  return (
    <SectionCard
      title={title}
      actions={
        canEdit && (
          <AppButton variant="outline" size="sm" aria-label={`Ubah ${title}`} onClick={() => edit(true)}>
            <Pencil aria-hidden /> Ubah
          </AppButton>
        )
      }
    >
      <FormFrame value={shown}>
        <Fields form={form} />
      </FormFrame>
      {isEditing && <BiodataDialog guru={guru} section={section} onClose={() => edit(false)} />}
    </SectionCard>
  )
}

const shown = { isView: true, labels: new Map<string, string>() }

/** Opens the whole form, which also knows the name, the card and the teaching capacity. */
function EditAll({ guruId, tab, text }: { guruId: string; tab: 'data-pribadi' | 'penugasan'; text: string }) {
  const [isOpen, open] = useState(false)
  const close = () => open(false)
  return (
    <>
      <AppButton variant="outline" size={tab === 'penugasan' ? 'sm' : 'default'} onClick={() => open(true)}>
        <Pencil aria-hidden /> {text}
      </AppButton>
      <OnDemand>
        {isOpen && (
          <GuruForm
            title="Edit Data Guru"
            guruId={guruId}
            mode="edit"
            defaultTab={tab}
            onSuccess={close}
            onCancel={close}
          />
        )}
      </OnDemand>
    </>
  )
}

function Subjects({ guruId, canEdit }: { guruId: string; canEdit: boolean }) {
  const assignments = useQuery({ ...guruMapelQueries.list({ guru_id: guruId }), staleTime: 300_000 })
  return (
    <SectionCard
      title="Mata Pelajaran Diampu"
      fullWidth
      noPadding
      actions={canEdit && <EditAll guruId={guruId} tab="penugasan" text="Ubah Mapel" />}
    >
      {!assignments.data && <Reading query={assignments} name="Penugasan" />}
      {assignments.data?.length === 0 && (
        <p className="px-4 py-3 text-base text-muted">Belum ada penugasan di periode aktif.</p>
      )}
      <ul className="max-h-96 divide-y overflow-y-auto empty:hidden">
        {assignments.data?.map(({ id, Mapel, Kelas, Jurusan, total_jam }) => (
          <li key={id} className="flex items-baseline justify-between gap-3 px-4 py-2.5">
            <span className="min-w-0 font-medium">{Mapel?.nama_mapel ?? '-'}</span>
            <span className="shrink-0 text-sm text-muted">
              {Kelas?.nama_kelas ?? Jurusan?.nama ?? 'Semua kelas'}
              {total_jam ? ` · ${total_jam} JP` : ''}
            </span>
          </li>
        ))}
      </ul>
    </SectionCard>
  )
}
