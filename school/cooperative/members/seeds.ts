/*
 * Makes the cooperative's starting data relative to today, so that loans and savings look current
 * whenever it is built. The seeds build on each other: accounts come from the categories and
 * members, movements and loans from the members, tied together by ids such as `anggota-guru` and
 * `anggota-guru-pokok`. Variety comes from a row's place in its list, so adding or moving people
 * changes the figures of those after them. The school cakrawala gets the full set, samudra only
 * three savings categories.
 */
import { LEAVING_MEMO } from '../../../src/cooperative/savings/rules.ts'
import { addMonths } from '../../../src/core/days.ts'
import { addDays, momentOf, today } from '../../engine/clock.ts'
import type { Row, Seed, Seeds } from '../../engine/store.ts'
import { pick, scatter } from '../../seed/names.ts'
import { ACCOUNTS } from '../chart.ts'
import { planInstallments } from '../loans/schedule.ts'
import { newAccount, type Member, type Movement } from './accounts.ts'

const at = (day: string, time = '09:30') => new Date(momentOf(day, time)).toISOString()
/**
 * Gives the first day of a month: on 15 March, monthStart(2) is 1 January. Starting from day 1
 * avoids months that are too short for today's date.
 */
const monthStart = (monthsAgo: number) => addMonths(`${today().slice(0, 7)}-01`, -monthsAgo)

/** How many months ago the books were opened: on 1 January of last year. */
const bookMonths = () => 11 + Number(today().slice(5, 7))

/** Documents and the journal show the first eight characters of an id. */
const idOf = (n: number) => `${(Math.imul(n + 1, 2654435761) >>> 0).toString(16).padStart(8, '0')}-${n}`

/**
 * A category's place in the list becomes its `order`. The principal and compulsory kinds are not
 * withdrawable, and the last one is inactive, so it shows an account that takes no more deposits.
 */
const categories: Seed<'cooperative/saving-categories'> = () => {
  const usual = { isMandatory: false, isWithdrawable: false, isIncludedInShu: true, isActive: true }
  const equity = { ...usual, withdrawRule: 'Saat berhenti menjadi anggota' }
  const free = { ...usual, accountCode: ACCOUNTS.voluntarySavings, isWithdrawable: true, isIncludedInShu: false }
  return [
    {
      ...equity,
      id: 'pokok',
      code: 'POKOK',
      name: 'Simpanan Pokok',
      color: '#3B82F6',
      accountCode: ACCOUNTS.principalSavings,
      defaultAmount: 50_000,
    },
    {
      ...equity,
      id: 'wajib',
      code: 'WAJIB',
      name: 'Simpanan Wajib',
      color: '#10B981',
      accountCode: ACCOUNTS.compulsorySavings,
      defaultAmount: 20_000,
      isMandatory: true,
    },
    { ...free, id: 'sukarela', code: 'SUKARELA', name: 'Simpanan Sukarela', color: '#8B5CF6' },
    {
      ...free,
      id: 'hari-raya',
      code: 'HARI_RAYA',
      name: 'Simpanan Hari Raya',
      color: '#F59E0B',
      defaultAmount: 50_000,
      withdrawRule: 'Menjelang hari raya',
    },
    { ...free, id: 'wisata', code: 'WISATA', name: 'Tabungan Wisata', color: '#6B7280', isActive: false },
  ].map((category, place) => ({ ...category, order: place + 1 }))
}
/**
 * Relies on the principal, compulsory and voluntary categories being the first three of the list.
 */
const builtInCategories: typeof categories = (school) => categories(school).slice(0, 3)

/** Most of the staff and every third student; `bpbk` and `petugas` are among those who have not joined. */
const members: Seed<'cooperative/members'> = (school) => {
  // `since` counts the months since joining and is turned into createdAt at the end; a missing
  // status becomes ACTIVE there.
  type Joining = Omit<Member, 'memberNo' | 'status' | 'createdAt'> & { since: number; status?: Member['status'] }
  const idFor = (userId: unknown) => `anggota-${String(userId)}`
  // The first 20 teachers join, then those whose place is not a multiple of six, so places 24 and
  // 30 stay out.
  const staff = school
    .find('academic/guru')
    .filter(({ user_id }, n) => user_id !== 'bpbk' && (n < 20 || n % 6))
    .map(({ id, user_id, nama_guru, nip, no_hp, alamat, jenis_ptk }): Joining => {
      const type = jenis_ptk === 'TENAGA_KEPENDIDIKAN' ? 'STAFF' : 'TEACHER'
      const person = { name: nama_guru, identityNo: nip, phone: no_hp, address: alamat }
      return { id: idFor(user_id), type, guruId: id, email: `${user_id}@sekolah.test`, ...person, since: bookMonths() }
    })
  const students = school
    .find('academic/siswa', { status: 'AKTIF' })
    .filter(({ user_id }, n) => user_id === 'siswa' || (n % 3 === 1 && user_id !== 'petugas'))
    .map(({ id, user_id, nama_siswa, nis, no_hp, alamat }): Joining => {
      const person = { name: nama_siswa, identityNo: nis, phone: no_hp, address: alamat }
      return { id: idFor(user_id), type: 'STUDENT', siswaId: id, ...person, since: 4 }
    })
  const withLogin = (userId: string) => ({
    id: idFor(userId),
    userId,
    email: `${userId}@sekolah.test`,
    since: bookMonths(),
  })
  const others: Joining[] = [
    { ...withLogin('koperasi'), type: 'STAFF', name: 'Nining Suryaningsih, A.Md.', phone: '081322110044' },
    {
      ...withLogin('anggota'),
      type: 'GENERAL',
      name: 'Joko Widianto',
      phone: '085722110055',
      address: 'Kantin Sekolah, Kios 2',
    },
    { id: 'anggota-berhenti', type: 'GENERAL', name: 'Eman Sulaeman', status: 'INACTIVE', since: bookMonths() },
  ]
  const chairman: Joining = { ...withLogin('ketuakoperasi'), type: 'STAFF', name: 'Drs. Wahyu Nugroho' }
  const registrant: Joining = {
    id: 'anggota-baru',
    type: 'GENERAL',
    name: 'Lilis Karlina',
    status: 'PENDING',
    since: 0,
  }
  // Member numbers follow this order, starting at KOP-0001. Someone added near the front renumbers
  // everyone behind.
  return [...others, ...staff, ...students, chairman, registrant].map(({ since, status = 'ACTIVE', ...member }, n) => {
    // Zero months means yesterday, not the start of this month, so the pending registrant looks
    // newly arrived.
    const createdAt = at(since ? monthStart(since) : addDays(today(), -1), '08:00')
    return { ...member, memberNo: `KOP-${String(n + 1).padStart(4, '0')}`, status, createdAt }
  })
}

const accounts: Seed<'cooperative/savings'> = (school) => {
  // Inactive categories give accounts to one member only, anggota-guru, whose old travel savings
  // are booked below.
  const all = school.find('cooperative/saving-categories')
  return school
    .find('cooperative/members')
    .flatMap((member) =>
      all.filter(({ isActive }) => isActive || member.id === 'anggota-guru').map((one) => newAccount(member, one)),
    )
}

/** The demo accounts still owe this month's compulsory deposit, so that there is something to do at the counter. */
const owing = ['anggota-siswa', 'anggota-guru', 'anggota-anggota']

const movements: Seed<'cooperative/saving-transactions'> = (school) => {
  const made: Movement[] = []
  const now = today()
  // Runs from the oldest month to the present one. In March bookMonths() is 14, which gives 15
  // entries from 1 January of last year to 1 March.
  const months = Array.from({ length: bookMonths() + 1 }, (_, n) => monthStart(bookMonths() - n))
  school.find('cooperative/members').forEach(({ id: memberId, type: kind, status, createdAt }, n) => {
    const add = (
      category: string,
      day: string,
      amount: number,
      description: string,
      type: Movement['type'] = 'DEPOSIT',
    ) => {
      // Minutes run from 10 to 59, so they have two digits without padding.
      const date = at(day, `${pick(['08', '09', '10', '12'], n)}:${10 + (made.length % 50)}`)
      const savingId = `${memberId}-${category}`
      // Planned days that have not passed yet are dropped, so no movement lies in the future or on
      // today.
      if (day < now)
        made.push({ id: idOf(made.length + 10_000), savingId, type, amount, date, description, isCash: true })
    }
    const own = months.filter((month) => month >= createdAt.slice(0, 10))
    // Must come before own[0] is read: the registrant joined yesterday, so there is usually no
    // month start since then and the list is empty.
    if (status === 'PENDING') return
    add('pokok', own[0]!, 50_000, 'Setoran Simpanan Pokok Keanggotaan')
    // The member who left put in 50,000 and took it out in the tenth month, which leaves a balance
    // of zero. The books always reach back at least 12 months, so own[9] exists.
    if (status === 'INACTIVE') return add('pokok', own[9]!, 50_000, LEAVING_MEMO, 'WITHDRAWAL')

    const unit = kind === 'STUDENT' ? 25_000 : 200_000
    own.forEach((month, place) => {
      const day = addDays(month, scatter(n + place) % 20)
      // Only the newest month can be owed, by the demo accounts and by every fourth member, at
      // places 3, 7, 11 and so on.
      const isOwed = place === own.length - 1 && (owing.includes(memberId) || n % 4 === 3)
      if (!isOwed) add('wajib', day, 20_000, 'Setoran Simpanan Wajib')
      if (place % 4 === 0)
        add('sukarela', day, unit * (2 + (scatter(n * 3 + place) % 4)), 'Setoran Tambahan Simpanan Sukarela')
      // The first withdrawal, at place 10, takes one unit after the deposits at places 0, 4 and 8.
      // Students joined four months ago and don't get that far.
      if (place % 12 === 10) add('sukarela', day, unit, 'Tarik Tunai Simpanan Sukarela Loket Kasir', 'WITHDRAWAL')
      if (place > 8 && n % 5 === 4) add('hari-raya', day, 50_000, 'Setoran Simpanan Hari Raya')
    })
    if (memberId !== 'anggota-guru') return
    add('wisata', own[2]!, 150_000, 'Tabungan wisata guru')
    // A wrong deposit and its correction cancel each other out and carry the same markers that a
    // reversal at the counter writes.
    add('sukarela', addDays(now, -3), 500_000, 'Setoran tunai [DIBATALKAN]')
    add('sukarela', addDays(now, -2), 500_000, '[KOREKSI/REVERSAL] Salah rekening', 'WITHDRAWAL')
  })
  return made
}

type Loan = Row<'cooperative/loans'>

const loans: Seed<'cooperative/loans'> = (school) => {
  // `paid` is how many instalments, counted from the first, are marked as paid.
  type Plan = [login: string, status: Loan['status'], amount: number, duration: number, monthsAgo: number, paid: number]
  const others = school.find('cooperative/members', { type: 'TEACHER' }).slice(14, 26)
  const plans: Plan[] = [
    ['guru', 'APPROVED', 6_000_000, 12, 3, 3],
    ['anggota', 'APPROVED', 2_400_000, 6, 4, 2], // two instalments are overdue
    ['walikelas', 'PENDING', 5_000_000, 10, 0, 0],
    ['toolman', 'PENDING', 12_000_000, 24, 0, 0],
    ['kaprog', 'REJECTED', 25_000_000, 24, 2, 0],
    ['piket', 'PAID', 3_000_000, 6, 9, 6],
    ['guru', 'PAID', 1_500_000, 3, 10, 3],
    ...others.map(({ id }, n): Plan => {
      const [duration, monthsAgo] = [pick([6, 12, 24], n), 1 + (n % 10)]
      // A loan whose term has run out is fully paid, the others are paid up to the month. Over 6
      // months and begun 7 months ago it is PAID with 6 instalments; over 12 and begun 2 months
      // ago it is APPROVED with 2.
      const [status, paid] = monthsAgo >= duration ? (['PAID', duration] as const) : (['APPROVED', monthsAgo] as const)
      // The prefix is taken off because memberId below puts it back on.
      return [id.replace('anggota-', ''), status, (2 + (scatter(n) % 6)) * 1_200_000, duration, monthsAgo, paid]
    }),
  ]
  return plans.map(([login, status, amount, duration, monthsAgo, paid], n) => {
    const day = addMonths(addDays(today(), -4), -monthsAgo)
    const terms = { amount, duration, interestRate: 1 }
    // Each loan has a block of a hundred numbers for its instalments: number 3 of loan 2 is 303.
    // Loans themselves stay below 100 and movements begin at 10,000, so ids don't meet as long as
    // terms stay under 100 months.
    const { totalAmount, installments } = planInstallments(terms, day, (no) => idOf(100 + n * 100 + no))
    return {
      id: idOf(n),
      memberId: `anggota-${login}`,
      ...terms,
      totalAmount,
      status,
      createdAt: at(addDays(day, status === 'PENDING' ? 0 : -2)),
      decidedAt: status === 'PENDING' ? null : at(day),
      rejectionReason: status === 'REJECTED' ? 'Saldo Simpanan Tidak Mencukupi' : null,
      installments: installments.map((one, place) =>
        place < paid ? { ...one, status: 'PAID', paidDate: at(addDays(one.dueDate, -1)) } : one,
      ),
    }
  })
}

export const memberSeeds: Seeds = {
  cakrawala: {
    'cooperative/saving-categories': categories,
    'cooperative/members': members,
    'cooperative/savings': accounts,
    'cooperative/saving-transactions': movements,
    'cooperative/loans': loans,
  },
  samudra: { 'cooperative/saving-categories': builtInCategories },
}
