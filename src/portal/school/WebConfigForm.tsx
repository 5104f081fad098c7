/*
 * Edits a school's public website settings: banner, welcome text, admissions, graduation and
 * contacts. The stored settings are flattened by toForm into a record of strings, which
 * useSharedEdits holds as the draft, and toBody turns that draft back into the shape that is sent.
 * The helpers text, flag and link bind an input to one field of the draft, so every change goes
 * through set. Submitting hands the whole draft to the save request.
 */
import type { ReactNode } from 'react'

import { readAnew } from '@/core/cache'
import { isWebAddress } from '@/core/links'
import { defaultTefaWhatsapp } from '@/portal/installation'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { useSharedEdits } from '@/ui/form/useSharedEdits'

import { editedProfileQuery } from './queries'
import { SOCIAL_NETWORKS, type PortalWebConfig, type SocialNetwork } from './rules'
import { useSaveWebConfig } from './writes'

/**
 * Object.keys returns plain strings, hence the cast. A network added to SOCIAL_NETWORKS gets an
 * input from this list, but it also needs an entry in toForm and toBody to be loaded and sent.
 */
const networks = Object.keys(SOCIAL_NETWORKS) as SocialNetwork[]

/**
 * Every value becomes a string, lists as one entry per line. An empty theme colour is replaced
 * too, because a colour input needs a valid colour, whereas an emptied WhatsApp number stays empty
 * and only a missing one gets the default. The two switches differ when nothing is stored:
 * ppdb_active starts off, while graduation_announce_active starts on and is off only for an
 * explicit false.
 */
const toForm = ({ social_links: links, ...stored }: PortalWebConfig) => ({
  theme_color: stored.theme_color || '#2563EB',
  hero_title: stored.hero_title ?? '',
  hero_subtitle: stored.hero_subtitle ?? '',
  hero_images: stored.hero_images?.join('\n') ?? '',
  sambutan_kepsek: stored.sambutan_kepsek ?? '',
  foto_kepsek: stored.foto_kepsek ?? '',
  visi: stored.visi ?? '',
  misi: stored.misi?.join('\n') ?? '',
  ppdb_active: String(!!stored.ppdb_active),
  ppdb_url: stored.ppdb_url ?? '',
  ppdb_announcement: stored.ppdb_announcement ?? '',
  graduation_announce_active: String(stored.graduation_announce_active !== false),
  graduation_announce_date: stored.graduation_announce_date ?? '',
  tefa_whatsapp: stored.tefa_whatsapp ?? defaultTefaWhatsapp,
  instagram: links?.instagram ?? '',
  facebook: links?.facebook ?? '',
  youtube: links?.youtube ?? '',
  tiktok: links?.tiktok ?? '',
})
type Form = ReturnType<typeof toForm>

/**
 * Blank lines and outer spaces are dropped, so " a ", "" and "b" on three lines give a and b.
 */
const linesOf = (text: string) =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)

/**
 * Each field gets the prefix web_, so visi is sent as web_visi. The two lists must come after the
 * spread, as they replace the raw multi-line strings stored there under the same names. The
 * networks are taken out first, so that they travel only inside web_social_links. Switches are
 * sent as the strings true and false.
 */
const toBody = ({ instagram, facebook, youtube, tiktok, ...form }: Form) => ({
  ...Object.fromEntries(Object.entries(form).map(([name, value]) => [`web_${name}`, value])),
  web_hero_images: linesOf(form.hero_images),
  web_misi: linesOf(form.misi),
  web_social_links: { instagram, facebook, youtube, tiktok },
})

type Props = { slug: string; stored: PortalWebConfig; tenantId?: string }

export function WebConfigForm({ slug, stored, tenantId }: Props) {
  const saving = useSaveWebConfig(tenantId)
  const { value: form, ...draft } = useSharedEdits(stored, (now) => toForm(now ?? stored), {
    // Fetches the profile afresh and takes the settings from it; a profile without settings counts
    // as empty, which toForm fills with its defaults.
    readAgain: async () => (await readAnew(editedProfileQuery(slug)))?.web_config ?? {},
    isPending: saving.isPending,
  })
  const set = (name: keyof Form, value: string) => draft.change({ [name]: value })
  const text = (name: keyof Form) => ({
    value: form[name],
    onChange: (event: { target: { value: string } }) => set(name, event.target.value),
  })
  // The draft holds only strings, so a switch is compared with and written back as the text true
  // or false.
  const flag = (name: keyof Form) => ({
    checked: form[name] === 'true',
    onChange: (isOn: boolean) => set(name, String(isOn)),
  })
  // An empty link is allowed: the error needs some text, and browsers skip the pattern for an
  // empty value. A filled one must match the pattern as a whole, or the browser holds back the
  // submit.
  const link = (name: keyof Form) => ({
    ...text(name),
    type: 'url',
    pattern: 'https?://.+',
    placeholder: 'https://',
    error: !!form[name] && !isWebAddress(form[name]) && 'Tautan harus diawali http:// atau https://.',
  })
  // onStored is called only once the request has succeeded, so a failed save is never reported to
  // the draft as stored.
  const save = () => draft.save((whole, onStored) => saving.mutate(toBody(whole), { onSuccess: () => onStored() }))
  return (
    <form
      className="grid gap-3 lg:grid-cols-2"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew, losing the
        // draft.
        event.preventDefault()
        void save()
      }}
    >
      <Group title="Spanduk Pembuka">
        <AppInput label="Judul Spanduk" {...text('hero_title')} />
        <Textarea label="Subjudul Spanduk" rows={2} {...text('hero_subtitle')} />
        <Textarea label="Gambar Spanduk (satu alamat per baris)" rows={2} {...text('hero_images')} />
        <AppInput label="Warna Tema" type="color" className="w-20 p-1" {...text('theme_color')} />
      </Group>
      <Group title="Sambutan, Visi, dan Misi">
        <Textarea label="Sambutan Kepala Sekolah" {...text('sambutan_kepsek')} />
        <AppInput label="Alamat Foto Kepala Sekolah" {...text('foto_kepsek')} />
        <Textarea label="Visi" rows={2} {...text('visi')} />
        <Textarea label="Misi (satu kalimat per baris)" {...text('misi')} />
      </Group>
      <Group title="PPDB dan Kelulusan">
        <LabelledSwitch label="PPDB dibuka" {...flag('ppdb_active')} />
        <AppInput label="Tautan PPDB" {...link('ppdb_url')} />
        <Textarea label="Pengumuman PPDB" rows={2} {...text('ppdb_announcement')} />
        <LabelledSwitch label="Pengumuman kelulusan aktif" {...flag('graduation_announce_active')} />
        <AppInput label="Tanggal Pengumuman Kelulusan" type="date" {...text('graduation_announce_date')} />
      </Group>
      <Group title="Kontak">
        <AppInput label="WhatsApp Unit Produksi (62…)" type="tel" {...text('tefa_whatsapp')} />
        {networks.map((network) => (
          <AppInput key={network} label={SOCIAL_NETWORKS[network]} {...link(network)} />
        ))}
      </Group>
      <div className="col-span-full max-lg:px-gutter">
        <AppButton type="submit" variant="primary" isLoading={draft.isSaving}>
          Simpan Pengaturan
        </AppButton>
      </div>
    </form>
  )
}

const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="grid card content-start gap-3 p-4">
    <h2 className="text-lg font-semibold">{title}</h2>
    {children}
  </section>
)
