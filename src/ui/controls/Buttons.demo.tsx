/*
 * Lays out the buttons of the kit on one card, to compare them by eye. The rows go from the plain
 * variants over the toolbar ones, with busy and disabled examples, to the ecosystem ones and the
 * small sizes; the auth button stands outside the rows, and the store's BasicButtons come last. No
 * button has a click handler, so pressing one has no effect on data.
 */
import { Download, Pencil, Plus, Trash2 } from 'lucide-react'

import { useShowsLoading } from '@/ui/frame/kitLoading'

import { AppButton, IconButton } from './AppButton'
import { BasicButton } from './Basic'

/**
 * Shared by the rows, which wrap where the card is too narrow for them.
 */
const row = 'flex flex-wrap items-center gap-2'

/**
 * The examples are written out by hand and not derived from the button types, so a new variant
 * shows up here only once it is added.
 */
export default function ButtonsDemo() {
  // One flag for both busy examples, so that the AppButton and the BasicButton switch together.
  const isLoading = useShowsLoading()
  return (
    <div className="grid card gap-3 p-4">
      <div className={row}>
        <AppButton>Simpan</AppButton>
        <AppButton variant="outline">Batal</AppButton>
        <AppButton variant="ghost">Tutup</AppButton>
        <AppButton variant="secondary">Salin</AppButton>
        <AppButton variant="default">Terpilih</AppButton>
        <AppButton variant="success">Setujui</AppButton>
        <AppButton variant="warning">Lanjutkan</AppButton>
        <AppButton variant="danger">Hapus</AppButton>
      </div>
      <div className={row}>
        <AppButton variant="toolbarPrimary">
          <Plus aria-hidden /> Tambah Mitra
        </AppButton>
        <AppButton variant="toolbarOutline">
          <Download aria-hidden /> Ekspor
        </AppButton>
        <AppButton variant="toolbarDanger">
          <Trash2 aria-hidden /> Hapus
        </AppButton>
        <AppButton variant="toolbarGhost">Segarkan</AppButton>
        <AppButton isLoading={isLoading}>Menyimpan</AppButton>
        <AppButton disabled>Kirim</AppButton>
        <IconButton label="Ubah Eka Yulianti" icon={Pencil} />
        <IconButton small variant="remove" label="Hapus Eka Yulianti" icon={Trash2} />
      </div>
      <div className={row}>
        <AppButton variant="ecosystemSubtle">Buka rekap</AppButton>
        <AppButton variant="ecosystemOutline">Lihat jurnal</AppButton>
        <AppButton ecosystem="kurikulum">Ke kurikulum</AppButton>
        <AppButton size="sm">Kecil</AppButton>
        <AppButton size="xs">Terkecil</AppButton>
      </div>
      <AppButton variant="auth">Atur ulang kata sandi</AppButton>
      <div className={row}>
        <BasicButton icon={<Plus size={16} aria-hidden />}>Toko</BasicButton>
        <BasicButton variant="secondary">Tahan</BasicButton>
        <BasicButton variant="outline">Batal</BasicButton>
        <BasicButton variant="danger" size="sm">
          Buang
        </BasicButton>
        <BasicButton variant="success" size="lg" isLoading={isLoading}>
          Bayar
        </BasicButton>
      </div>
    </div>
  )
}
