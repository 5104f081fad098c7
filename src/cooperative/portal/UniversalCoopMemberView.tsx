/*
 * The member's desk: one frame with a menu and a page for each section. The member query and the
 * section list give the menu, the menu gives the categories, and useDesk turns both into the state
 * that DeskFrame draws. A `subtab` in the address can override which section is shown. Pages are
 * joined to the menu by id alone, so a new section needs the same id in both places.
 */
import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'
import { Link, useSearchParams } from 'react-router'

import { Loans } from '@/cooperative/loans/embeds'
import { RatMeetingPage } from '@/cooperative/meeting/embeds'
import { memberQueries } from '@/cooperative/members/queries'
import { Products } from '@/cooperative/products/embeds'
import { Savings } from '@/cooperative/savings/embeds'
import { SHU } from '@/cooperative/shu/embeds'
import { Vouchers } from '@/cooperative/vouchers/embeds'
import { useRoleFlags } from '@/core/rights'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { CoopMemberSection } from './CoopMemberSection'
import { Announcements, Tickets } from './embeds'
import { COOP_MEMBER_CATEGORIES, COOP_MEMBER_SECTIONS, dockNames, openToEverybody } from './sections'

export default function UniversalCoopMemberView() {
  const { isExternalMember } = useRoleFlags()
  // Only null marks an outsider. While the query loads the data is undefined, and the full menu is
  // kept.
  const isOutsider = useQuery(memberQueries.me()).data === null
  const menu = COOP_MEMBER_SECTIONS.filter(({ id }) => !isOutsider || openToEverybody.includes(id))
  // Drops categories left without a section. An outsider keeps "ringkasan" and "produk", so only
  // the categories "ringkasan" and "ritel" remain.
  const categories = COOP_MEMBER_CATEGORIES.filter(({ id }) => menu.some(({ category }) => category === id))
  const desk = useDesk({ ecosystem: 'koperasi', menu, categories })
  // A missing or unknown subtab gives undefined, and the desk then keeps its own section; "voting"
  // gives "rat".
  const named = dockNames.get(useSearchParams()[0].get('subtab') ?? '')
  const pages = {
    ringkasan: <CoopMemberSection onOpen={desk.open} />,
    simpanan: <Savings own />,
    pinjaman: <Loans own />,
    shu: <SHU own />,
    produk: <Products hideLayout />,
    voucher: <Vouchers own hideLayout />,
    rat: <RatMeetingPage own />,
    pengumuman: <Announcements own />,
    tiket: <Tickets own />,
  }
  // Each page has its own Suspense, so one that is still loading shows the placeholder without
  // blanking the frame or the other pages.
  const sections = Object.entries(pages).map(([id, page]) => [
    id,
    <Suspense key={id} fallback={<Placeholder />}>
      {page}
    </Suspense>,
  ])
  // The named section is used only if the desk has a title for it. The copy changes `section`
  // alone; the rest of the desk's state stays in charge.
  return (
    <DeskFrame
      desk={named && desk.titles.has(named) ? { ...desk, section: named } : desk}
      title="Portal Anggota Koperasi"
      badge="ANGGOTA"
      identity={
        <>
          <p className="font-semibold">Portal Anggota Koperasi</p>
          {!isExternalMember && (
            <Link to="/dashboard" className="text-sm text-work-ink hover:underline">
              Kembali ke beranda
            </Link>
          )}
        </>
      }
      sections={Object.fromEntries(sections)}
    />
  )
}

const Placeholder = () => (
  <div aria-busy className="grid grid-cols-3 gap-3">
    <Skeleton className="col-span-3 h-10" />
    <Skeleton className="h-24" />
    <Skeleton className="h-24" />
    <Skeleton className="h-24" />
    <Skeleton className="col-span-3 h-72" />
  </div>
)
