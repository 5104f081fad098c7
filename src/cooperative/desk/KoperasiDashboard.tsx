/*
 * Assembles the officers' desk. It turns role flags into rights and a profile, reads the figures
 * and critical stock, and from these builds the menu with its counts. The menu drives `useDesk`,
 * whose state `DeskFrame` uses to show one of the sections below. The chosen fiscal year is held
 * here because the selector sits in `BoardHome` while the figures are queried in this component.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { Accounting } from '@/cooperative/accounting/embeds'
import { CooperativeAssetsPage } from '@/cooperative/assets/embeds'
import { Loans } from '@/cooperative/loans/embeds'
import { RatMeetingPage } from '@/cooperative/meeting/embeds'
import { Members } from '@/cooperative/members/embeds'
import { Announcements, Tickets } from '@/cooperative/portal/embeds'
import { Products } from '@/cooperative/products/embeds'
import { Suppliers } from '@/cooperative/purchases/embeds'
import { Savings } from '@/cooperative/savings/embeds'
import { ChairmanDelegationSetting, Settings } from '@/cooperative/settings/embeds'
import { SHU } from '@/cooperative/shu/embeds'
import { shuQueries } from '@/cooperative/shu/queries'
import { POS } from '@/cooperative/till/embeds'
import { Vouchers } from '@/cooperative/vouchers/embeds'
import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'

import { BoardHome } from './BoardHome'
import { getKoperasiMenuItems, getKoperasiPresentCategories } from './menu'
import { boardQueries, refreshCoopDashboard } from './queries'
import { boardAccess, resolveCoopOfficerProfile } from './rules'

/** The till announces every sale. */
const pace = { shortestPause: 10_000 }

export default function KoperasiDashboard() {
  const flags = useRoleFlags()
  const access = boardAccess(flags.can)
  const profile = resolveCoopOfficerProfile(flags, flags.isAdmin)
  // An id, undefined until the officer picks a fiscal year.
  const [yearId, setYearId] = useState<string>()
  // The figures are asked for by year, the selector gives an id. The result is undefined while
  // nothing is chosen, the periods are still loading or no period has that id;
  // `boardQueries.stats` then gets no year.
  const year = useQuery(shuQueries.periods()).data?.find(({ id }) => id === yearId)?.year
  const stats = useLiveQuery(boardQueries.stats(year), pace)
  // Without the catalogue right no request is made, so an officer isn't met with a failed read for
  // stock that isn't theirs.
  const stock = useQuery({ ...boardQueries.criticalStock(), enabled: access.catalogue })
  // Counts for the menu, undefined until the matching query has answered, so an unknown count
  // isn't passed as 0.
  const counts = {
    dueInstallments: stats.data?.dueInstallments,
    pendingMembers: stats.data?.pendingMembers?.count,
    criticalStock: stock.data?.length,
    openTickets: stats.data?.openTickets,
  }
  const menu = getKoperasiMenuItems(counts, flags.can, flags)
  // Needs the finished menu, from which the categories are derived as well.
  const desk = useDesk({ ecosystem: 'koperasi', menu, categories: getKoperasiPresentCategories(menu) })
  // Refreshing is offered on the home section alone, since `refreshCoopDashboard` is about its
  // data. The keys of `sections` are the ids given to `desk.open`: the stock card on the home
  // section passes `produk`, which must exist here. Renaming a key therefore means changing the
  // menu and those callers too.
  return (
    <DeskFrame
      desk={desk}
      counted={[stats, stock]}
      title={profile.sidebarTitle}
      badge={profile.sidebarCode}
      onRefresh={desk.section === desk.home ? refreshCoopDashboard : undefined}
      refreshedText="Data Koperasi berhasil diperbarui"
      sections={{
        ringkasan: (
          <BoardHome {...{ profile, stats, stock, yearId }} onSelectYearId={setYearId} onTabSelect={desk.open} />
        ),
        pengumuman: <Announcements hideLayout />,
        pos: <POS />,
        produk: <Products hideLayout />,
        supplier: <Suppliers hideLayout />,
        voucher: <Vouchers hideLayout />,
        simpanan: <Savings />,
        pinjaman: <Loans />,
        akuntansi: <Accounting hideLayout />,
        shu: <SHU hideLayout />,
        anggota: <Members />,
        aset: <CooperativeAssetsPage hideLayout />,
        rat: <RatMeetingPage hideLayout />,
        tiket: <Tickets hideLayout />,
        pengaturan: <Settings hideLayout />,
        delegasi: <ChairmanDelegationSetting />,
      }}
    />
  )
}
