/*
 * The menu of the member's desk as plain data. A section points to its category by id, and
 * UniversalCoopMemberView keys its pages by the section ids. Changing an id here therefore means
 * changing it there, in the dock names and in the open list as well.
 */
import {
  Banknote,
  Coins,
  House,
  LifeBuoy,
  Megaphone,
  PiggyBank,
  Store,
  TicketCheck,
  Users,
  Vote,
  Wallet,
} from 'lucide-react'

import type { MenuEntry, WorkspaceMenuCategory } from '@/navigation/rules'

/**
 * A category shows up only if at least one visible section names it.
 */
export const COOP_MEMBER_CATEGORIES: WorkspaceMenuCategory[] = [
  { id: 'ringkasan', label: 'Ringkasan & Informasi', shortLabel: 'Utama', icon: House },
  { id: 'keuangan', label: 'Simpan Pinjam & SHU', shortLabel: 'Keuangan', icon: Wallet },
  { id: 'ritel', label: 'Belanja & Promo Toko', shortLabel: 'Toko', icon: Store },
  { id: 'organisasi', label: 'Suara Anggota & Bantuan', shortLabel: 'Organisasi', icon: Users },
]

/**
 * Grouping comes from `category`, not from the position: "pengumuman" stands near the end but
 * belongs to "ringkasan".
 */
export const COOP_MEMBER_SECTIONS: MenuEntry[] = [
  { id: 'ringkasan', label: 'Ringkasan Anggota', shortLabel: 'Ringkasan', category: 'ringkasan', icon: House },
  { id: 'simpanan', label: 'Simpanan Saya', shortLabel: 'Simpanan', category: 'keuangan', icon: PiggyBank },
  { id: 'pinjaman', label: 'Pinjaman & Kredit', shortLabel: 'Pinjaman', category: 'keuangan', icon: Banknote },
  { id: 'shu', label: 'Sisa Hasil Usaha', shortLabel: 'SHU', category: 'keuangan', icon: Coins },
  { id: 'produk', label: 'Katalog Toko', shortLabel: 'Katalog', category: 'ritel', icon: Store },
  { id: 'voucher', label: 'Poin & Voucher', shortLabel: 'Voucher', category: 'ritel', icon: TicketCheck },
  { id: 'rat', label: 'Sidang RAT & Voting', shortLabel: 'Sidang RAT', category: 'organisasi', icon: Vote },
  { id: 'pengumuman', label: 'Papan Pengumuman', shortLabel: 'Pengumuman', category: 'ringkasan', icon: Megaphone },
  { id: 'tiket', label: 'Tiket & Bantuan', shortLabel: 'Tiket Aduan', category: 'organisasi', icon: LifeBuoy },
]

/** The dock has names of its own for some sections. */
export const dockNames = new Map([
  ['katalog', 'produk'],
  ['loyalty', 'voucher'],
  ['voting', 'rat'],
  ['bantuan', 'tiket'],
])

/**
 * Section ids, not category ids, although "ringkasan" is both. These are what remains for a user
 * without a membership.
 */
export const openToEverybody = ['ringkasan', 'produk']
