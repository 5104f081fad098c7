/*
 * Keeps the cooperative's menu as one catalogue and derives the counted menu items, the plain
 * links and the staff's dock from it. The items and the links pass through the same rule, so a row
 * hidden in one is hidden in the other for the same rights and context. The dock comes in two
 * shapes: members get a fixed set of their own sections, staff get the home, at most two entries
 * chosen by their rights, and a menu with the remaining links. That menu leaves out what the
 * entries already show, except the members' page for a cashier.
 */
import {
  Banknote,
  BookUser,
  Calculator,
  Coins,
  House,
  KeyRound,
  LayoutDashboard,
  LayoutGrid,
  LifeBuoy,
  type LucideIcon,
  Megaphone,
  Package,
  PiggyBank,
  Settings,
  ShoppingCart,
  Store,
  TicketCheck,
  Truck,
  Tv,
  Users,
  Vote,
  Warehouse,
} from 'lucide-react'

import type { Capability } from '@/core/auth'
import {
  type WorkspaceMenuItem,
  type CapabilityCheck,
  category,
  type Extras,
  catalog,
  short,
  passesMenuCapabilities,
  toLink,
  present,
  counted,
  type CountsOf,
} from '@/navigation/menu'
import {
  type Hue,
  type MenuEntry,
  address,
  child,
  divisionDock,
  home,
  type Entry,
  type Section,
} from '@/navigation/rules'

/**
 * Catalogue rows refer to these ids in their third column, so an id has to change in both places.
 */
export const koperasiMenuCategories = [
  category('ringkasan', 'Ringkasan & Layanan', LayoutGrid, 'Utama'),
  category('ritel', 'Toko & Ritel POS', Store, 'Toko'),
  category('keuangan', 'Simpan Pinjam & Keuangan', Coins, 'Keuangan'),
  category('organisasi', 'Keanggotaan & Tata Kelola', Users, 'Organisasi'),
]

/**
 * The rights come as rest arguments, so a row can join several lists, as the voucher row does with
 * those of the cashier and of the goods.
 */
const coopRow = (shortLabel: string, ...anyOfCapabilities: Capability[]): Extras => ({ shortLabel, anyOfCapabilities })

/**
 * `cooperativeDock` spells out the same two codes for its till entry; a change here has to be
 * repeated there, or the menu and the dock disagree about who sells.
 */
const cashier: Capability[] = ['cooperative.store.orders.manage', 'coop.pos.access']

const members: Capability[] = [
  'cooperative.members.view.list',
  'cooperative.members.create',
  'cooperative.members.update',
  'cooperative.members.activate',
  'cooperative.members.manage',
]

const savings: Capability[] = [
  'cooperative.savings.view.list',
  'cooperative.savings.deposit',
  'cooperative.savings.withdraw',
]

const credits: Capability[] = ['cooperative.loans.view.list', 'cooperative.loans.approve', 'cooperative.loans.repay']

/**
 * Shared by the rows for products, suppliers and vouchers, so a code added here opens all three.
 */
const goods: Capability[] = [
  'cooperative.store.products.view.list',
  'cooperative.store.view.catalog',
  'cooperative.store.inventory.manage',
]

const books: Capability[] = [
  'cooperative.accounting.manage',
  'cooperative.reports.view.financial',
  'cooperative.reports.view.daily',
  'cooperative.reports.view.monthly',
]

const profit: Capability[] = [
  'cooperative.shu.view.report',
  'cooperative.shu.calculate',
  'cooperative.shu.approve',
  'cooperative.shu.manage',
]

const assets: Capability[] = ['cooperative.assets.view.list', 'cooperative.assets.create', 'cooperative.assets.manage']

const meeting: Capability[] = ['cooperative.rat.view', 'cooperative.rat.manage', 'cooperative.rat.vote']

const tickets: Capability[] = [
  'cooperative.tickets.view.list',
  'cooperative.tickets.manage',
  'cooperative.tickets.reply',
]

/**
 * A row reads id, label, category, hue, icon and extras. The ids are more than names: the counters
 * and the dock's list of covered sections match on them. The rows 'ringkasan' and 'pengumuman' ask
 * for no right, and 'delegasi' depends on the chair's flag instead of a right.
 */
export const koperasiMenuCatalog = catalog('koperasi', [
  ['ringkasan', 'Ringkasan', 'ringkasan', 'slate', LayoutDashboard],
  ['pengumuman', 'Papan Pengumuman', 'ringkasan', 'indigo', Megaphone, short('Pengumuman')],
  ['pos', 'Kasir POS Toko', 'ritel', 'emerald', ShoppingCart, { ...coopRow('Kasir', ...cashier), dividerBefore: true }],
  ['produk', 'Katalog & Stok Produk', 'ritel', 'rose', Package, coopRow('Produk', ...goods)],
  ['supplier', 'Pemasok Barang', 'ritel', 'amber', Truck, coopRow('Pemasok', ...goods)],
  ['voucher', 'Poin & Voucher', 'ritel', 'violet', TicketCheck, coopRow('Voucher', ...cashier, ...goods)],
  [
    'simpanan',
    'Simpanan Anggota',
    'keuangan',
    'teal',
    PiggyBank,
    { ...coopRow('Simpanan', ...savings), dividerBefore: true },
  ],
  ['pinjaman', 'Pinjaman & Kredit', 'keuangan', 'amber', Banknote, coopRow('Pinjaman', ...credits)],
  ['akuntansi', 'Buku Akuntansi', 'keuangan', 'blue', Calculator, coopRow('Akuntansi', ...books)],
  ['shu', 'Sisa Hasil Usaha', 'keuangan', 'emerald', Coins, coopRow('SHU', ...profit)],
  [
    'anggota',
    'Data Anggota',
    'organisasi',
    'blue',
    BookUser,
    { ...coopRow('Anggota', ...members), dividerBefore: true },
  ],
  ['aset', 'Aset Koperasi', 'organisasi', 'cyan', Warehouse, coopRow('Aset', ...assets)],
  ['rat', 'Sidang RAT & Voting', 'organisasi', 'purple', Vote, coopRow('RAT', ...meeting)],
  ['tiket', 'Tiket & Aduan', 'organisasi', 'rose', LifeBuoy, coopRow('Tiket', ...tickets)],
  [
    'pengaturan',
    'Pengaturan Koperasi',
    'organisasi',
    'slate',
    Settings,
    coopRow('Pengaturan', 'coop.manage', 'cooperative.settings.manage', 'cooperative.shu.manage'),
  ],
  ['delegasi', 'Delegasi Wewenang', 'organisasi', 'violet', KeyRound, { shortLabel: 'Delegasi', chairmanOnly: true }],
])

/**
 * A missing context or flag counts as not being the chair, so rows marked `chairmanOnly` stay
 * hidden unless the flag is exactly true.
 */
type CooperativeContext = { isKoperasiHead?: boolean }

/** What is the chair's alone stays so, whatever rights others hold. */
export const passesKoperasiMenuRule = (item: WorkspaceMenuItem, can?: CapabilityCheck, context?: CooperativeContext) =>
  (!item.chairmanOnly || context?.isKoperasiHead === true) && passesMenuCapabilities(item, can)

/**
 * The keys are ids from the catalogue, and `of` names the field of the counts that belongs to the
 * row. `as const` keeps those names as literal types, from which `CountsOf` can work.
 */
const koperasiCounters = {
  pinjaman: { of: 'dueInstallments', colour: 'amber' },
  anggota: { of: 'pendingMembers', colour: 'blue' },
  produk: { of: 'criticalStock', colour: 'rose' },
  tiket: { of: 'openTickets', colour: 'orange' },
} as const

/**
 * Filters first, so that only rows the user may see are counted, and marks the dividers last.
 */
export function getKoperasiMenuItems(
  counts?: CountsOf<typeof koperasiCounters>,
  can?: CapabilityCheck,
  context?: CooperativeContext,
) {
  const items = koperasiMenuCatalog.filter((item) => passesKoperasiMenuRule(item, can, context))
  // The ids are noted before the items go through `counted` and the mark is set again afterwards,
  // so a divider doesn't depend on what `counted` carries over.
  const divided = new Set(items.filter(({ dividerBefore }) => dividerBefore).map(({ id }) => id))
  return counted(items, koperasiCounters, counts).map((entry) =>
    divided.has(entry.id) ? { ...entry, dividerBefore: true } : entry,
  )
}

/**
 * Applies the same rule as the menu items, but gives bare links without counts.
 */
export const getKoperasiMenuLinks = (can?: CapabilityCheck, context?: CooperativeContext) =>
  koperasiMenuCatalog.filter((item) => passesKoperasiMenuRule(item, can, context)).map(toLink)

export const getKoperasiPresentCategories = (entries?: MenuEntry[]) => present(koperasiMenuCategories, entries)

/** Members see their own savings and votes, the cooperative's staff what they work with. */
export const getKoperasiDockItems = (
  subtab?: Section,
  can?: CapabilityCheck,
  isMember = false,
  memberTab = 'koperasi-saya',
) => (isMember ? memberDock(subtab, memberTab) : cooperativeDock(subtab, can))

function memberDock(subtab: Section, memberTab: string) {
  // The id doubles as the subtab in the address, so it must be a section that the member's page
  // knows.
  const link = (id: string, label: string, hue: Hue, icon: LucideIcon) =>
    child(id, label, hue, icon, address(memberTab, id))
  // The links lead to the tab that was passed in, while the two fixed tab names are listed beside
  // it whichever that is.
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

/**
 * Somebody with 'cooperative.savings.deposit' and 'cooperative.members.view.list' gets the home
 * and the savings as entries. `enrols` is false for them because `saves` is true, so 'anggota'
 * isn't in `elsewhere` and stays in the menu.
 */
function cooperativeDock(subtab: Section, can?: CapabilityCheck) {
  // One right out of several is enough. Without a test every answer is yes, which gives the till
  // and the savings but, as savings come first, no members entry.
  const may = (...codes: Capability[]) => !can || codes.some(can)
  const sells = may('cooperative.store.orders.manage', 'coop.pos.access')
  const saves = may('cooperative.savings.view.list', 'cooperative.savings.deposit', 'cooperative.savings.withdraw')
  // Savings and members compete for one place, and savings win.
  const enrols =
    !saves && may('cooperative.members.view.list', 'cooperative.members.create', 'cooperative.members.manage')
  // A right that isn't held leaves `false` in the list; these gaps are filtered out before the
  // dock is built.
  const entries: (Entry | false)[] = [
    home('coop_ringkasan', 'Beranda Koperasi'),
    sells && ['coop_pos', 'Kasir POS Toko', 'Kasir', ShoppingCart, 'pos', '/cooperative/pos'],
    saves && ['coop_savings', 'Simpanan Anggota', 'Simpanan', PiggyBank, 'simpanan', '/cooperative/savings'],
    enrols && ['coop_members', 'Data Anggota', 'Anggota', Users, 'anggota', '/cooperative/members'],
  ]
  // A cashier's dock shows the members, too, and yet the menu keeps its entry.
  const elsewhere = ['ringkasan', sells && 'pos', saves && 'simpanan', enrols && !sells && 'anggota']
  // The `false` values in `elsewhere` do no harm, since an id is a string and never equals them.
  const links = getKoperasiMenuLinks(can).filter(({ id }) => !elsewhere.includes(id))
  // `||` rather than `??` lets an empty short label fall back to the full one as well.
  const children = links.map((link) => ({ ...link, label: link.shortLabel || link.label }))
  // This entry has no row in the catalogue, so it is added by hand behind the links.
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
