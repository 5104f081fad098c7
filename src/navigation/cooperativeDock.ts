/*
 * Builds the dock of the cooperative in two forms, one for members and one for staff, both handed
 * to divisionDock. The member's form is fixed, apart from the tab that its addresses carry. The
 * staff's form depends on capabilities: they choose the direct entries, and whatever those do not
 * cover goes into the menu, so a page is seldom offered twice.
 */
import {
  Coins,
  House,
  LifeBuoy,
  Megaphone,
  PiggyBank,
  ShoppingCart,
  Store,
  TicketCheck,
  Tv,
  Users,
  Vote,
  type LucideIcon,
} from 'lucide-react'

import type { Capability } from '@/core/auth'
import type { Hue } from '@/navigation/entries/rules'
import { type CapabilityCheck } from '@/navigation/menus/catalogs/rules'
import { getKoperasiMenuLinks } from '@/navigation/menus/rules'

import { address, child, divisionDock, home, type Entry, type Section } from './dock'

/** Members see their own savings and votes, the cooperative's staff what they work with. */
export const getKoperasiDockItems = (
  subtab?: Section,
  can?: CapabilityCheck,
  isMember = false,
  memberTab = 'koperasi-saya',
) => (isMember ? memberDock(subtab, memberTab) : cooperativeDock(subtab, can))

/**
 * `memberTab` is the tab under which the member's pages are opened. The menu links build their
 * addresses with it, and it is listed among the dock's tabs beside the two fixed ones.
 */
function memberDock(subtab: Section, memberTab: string) {
  // The id serves twice, as the link's own and as the section in its address, so renaming one
  // changes where the link leads.
  const link = (id: string, label: string, hue: Hue, icon: LucideIcon) =>
    child(id, label, hue, icon, address(memberTab, id))
  return divisionDock({
    tabs: [memberTab, 'koperasi-saya', 'koperasi'],
    subtab,
    home: 'ringkasan',
    entries: [
      ['coop_member_ringkasan', 'Ringkasan Anggota', 'Ringkasan', House, 'ringkasan'],
      ['coop_member_savings', 'Simpanan Saya', 'Simpanan', PiggyBank, 'simpanan'],
      ['coop_member_catalog', 'Katalog Toko', 'Toko', Store, 'katalog'],
    ],
    menu: [
      'coop_member_menu',
      'Menu Koperasi Saya',
      'Menu Anggota',
      [
        link('shu', 'Sisa Hasil Usaha (SHU)', 'emerald', Coins),
        link('loyalty', 'Poin & Voucher', 'amber', TicketCheck),
        link('voting', 'Sidang RAT & Voting', 'blue', Vote),
        link('pengumuman', 'Papan Pengumuman', 'indigo', Megaphone),
        link('bantuan', 'Tiket & Bantuan', 'purple', LifeBuoy),
      ],
    ],
    covered: ['ringkasan', 'simpanan', 'pinjaman', 'katalog'],
  })
}

function cooperativeDock(subtab: Section, can?: CapabilityCheck) {
  // One of the codes is enough. Without a check to ask, everything is allowed.
  const may = (...codes: Capability[]) => !can || codes.some(can)
  const sells = may('cooperative.store.orders.manage', 'coop.pos.access')
  const saves = may('cooperative.savings.view.list', 'cooperative.savings.deposit', 'cooperative.savings.withdraw')
  // The member list takes a place only when savings do not, so there are at most three direct
  // entries: home, the till, and one of these two. Without `can` the result is home, till and
  // savings.
  const enrols =
    !saves && may('cooperative.members.view.list', 'cooperative.members.create', 'cooperative.members.manage')
  // An entry without its right is `false` here and is filtered out before the dock is built.
  const entries: (Entry | false)[] = [
    home('coop_ringkasan', 'Beranda Koperasi'),
    sells && ['coop_pos', 'Kasir POS Toko', 'Kasir', ShoppingCart, 'pos', '/cooperative/pos'],
    saves && ['coop_savings', 'Simpanan Anggota', 'Simpanan', PiggyBank, 'simpanan', '/cooperative/savings'],
    enrols && ['coop_members', 'Data Anggota', 'Anggota', Users, 'anggota', '/cooperative/members'],
  ]
  // A cashier's dock shows the members, too, and yet the menu keeps its entry.
  const elsewhere = ['ringkasan', sells && 'pos', saves && 'simpanan', enrols && !sells && 'anggota']
  // `elsewhere` may contain false as well, which equals no link's id and so hides nothing.
  const links = getKoperasiMenuLinks(can).filter(({ id }) => !elsewhere.includes(id))
  // The short label is preferred, and an empty one counts as missing.
  const children = links.map((link) => ({ ...link, label: link.shortLabel || link.label }))
  // Added after the links whatever the rights are, so the menu has at least this entry.
  const tv = child('tv-page', 'TV', 'emerald', Tv, '/cooperative/dashboard')
  return divisionDock({
    tabs: ['koperasi'],
    subtab,
    home: 'ringkasan',
    entries: entries.filter((entry) => entry !== false),
    menu: ['coop_menu', 'Menu Koperasi', 'Menu Koperasi', [...children, tv]],
    covered: elsewhere,
  })
}
