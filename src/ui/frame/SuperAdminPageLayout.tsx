/*
 * Frames a page in two steps. The outer component fills in defaults and lets the guard choose
 * between loading, refusal and content; the inner one stacks standards, breadcrumbs, description,
 * figures and tools above the page's own children. Breadcrumbs are worked out from the address
 * unless the page brings its own.
 */
import { ChevronRight, House } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import { Link, useLocation } from 'react-router'

import { useAuthStore } from '@/core/session'

import { InfraErrorBoundary } from './InfraErrorBoundary'
import { PageStandards } from './PageHeader'
import { GuardedPage, PageFigures, type PageFigure } from './PageParts'
import type { InstructionData } from './pageState'

/**
 * Without a path it is plain text.
 */
type Crumb = { label: string; path?: string }

type Props = {
  title?: string
  description?: string
  /** By default they follow the address; an empty list hides them. */
  breadcrumbs?: Crumb[]
  stats?: PageFigure[]
  isLoadingStats?: boolean
  instruction?: InstructionData
  toolbar?: ReactNode
  isLoading?: boolean
  canView?: boolean
  permissionMessage?: string
  /** The page's key among the quality standards. */
  hardeningModuleKey?: string
  children?: ReactNode
}

/** The frame of the platform staff's pages. */
export function SuperAdminPageLayout(props: Props) {
  // A page that leaves `canView` out refuses nobody here; the message below matters only to pages
  // that pass false.
  const { title = 'Superadmin', instruction, isLoading, canView = true } = props
  const { permissionMessage = 'Anda tidak memiliki izin akses Superadmin untuk melihat halaman ini.' } = props
  const isSuperAdmin = useAuthStore(({ user }) => user?.role.name === 'SUPERADMIN')
  // The role 'SUPERADMIN' gets in even where the page passes false.
  const guard = { title, instruction, isLoading, canView: isSuperAdmin || canView, permissionMessage }
  return (
    <GuardedPage {...guard}>
      <Content {...props} title={title} />
    </GuardedPage>
  )
}

/**
 * A component of its own, so nothing in it runs until the guard shows it. The error boundary
 * surrounds the children alone: when they fail, breadcrumbs, figures and toolbar stay, but a
 * toolbar that fails is not caught here. The boundary gets no `place`, so while it stays mounted,
 * only its retry button brings the children back.
 */
function Content(props: Props) {
  const { title, description, breadcrumbs, stats = [], isLoadingStats = false, toolbar } = props
  return (
    <div className="flex flex-col gap-2 lg:gap-3">
      <PageStandards moduleKey={props.hardeningModuleKey} />
      <div className="empty:hidden max-lg:px-gutter max-lg:pt-2">
        <SuperAdminBreadcrumbs items={breadcrumbs} />
        {description && <p className="text-base text-muted max-lg:hidden">{description}</p>}
      </div>
      <PageFigures stats={stats} isLoading={isLoadingStats} />
      {toolbar}
      <InfraErrorBoundary fallbackTitle={`Gagal memuat halaman ${title}`}>{props.children}</InfraErrorBoundary>
    </div>
  )
}

/**
 * Looked up by a single segment, not by the whole path, so a segment reads the same wherever it
 * stands in an address.
 */
const BREADCRUMB_LABELS: Record<string, string> = {
  academic: 'Akademik',
  'tahun-pelajaran': 'Tahun Pelajaran',
  semester: 'Semester',
  jurusan: 'Jurusan',
  mapel: 'Mata Pelajaran',
  guru: 'Data Guru',
  kelas: 'Data Kelas',
  siswa: 'Data Siswa',
  'wali-kelas': 'Wali Kelas',
  'guru-mapel': 'Guru Mapel',
  'registrasi-siswa': 'Registrasi Siswa',
  mutation: 'Mutasi Siswa',
  'jenis-kegiatan': 'Jenis Kegiatan',
  'student-card': 'Cetak Kartu Siswa',
  'struktur-organisasi': 'Struktur Organisasi',
  transition: 'Transisi Akademik',
  backup: 'Backup & Seed Data',
  superadmin: 'Superadmin Console',
  monitoring: 'Live Monitoring',
  infra: 'Infrastruktur',
  'control-center': 'Worker Control',
  tenants: 'Manajemen Tenant',
  intelligence: 'Platform Intelligence',
  management: 'Pengaturan Sistem',
  role: 'Hak Akses',
  menu: 'Menu Navigasi',
}

/**
 * '/superadmin/tenants/new' gives 'Superadmin Console' to '/superadmin', 'Manajemen Tenant' to
 * '/superadmin/tenants' and 'New' to the full path. A segment without a label just gets a capital
 * first letter. The filter drops the empty pieces that slashes leave, so '/' gives no crumbs at
 * all.
 */
const crumbsOf = (pathname: string): Crumb[] =>
  pathname
    .split('/')
    .filter(Boolean)
    .map((segment, i, segments) => ({
      label: BREADCRUMB_LABELS[segment] ?? segment.charAt(0).toUpperCase() + segment.slice(1),
      path: `/${segments.slice(0, i + 1).join('/')}`,
    }))

function SuperAdminBreadcrumbs({ items }: { items?: Crumb[] }) {
  const { pathname } = useLocation()
  const crumbs = items ?? crumbsOf(pathname)
  // Drawing nothing, not even the house, lets the wrapper around it hide along with its padding
  // when there is no description either.
  if (!crumbs.length) return null
  // The last crumb is the page on screen: it is marked as current and is no link, even when it has
  // a path. The keys join path and label, so that crumbs without a path still differ.
  return (
    <nav
      aria-label="Lokasi halaman"
      className="flex items-center gap-1 text-sm whitespace-nowrap text-muted max-lg:overflow-x-auto lg:flex-wrap"
    >
      <Link to="/" className="flex items-center gap-1 hover:text-ink" aria-label="Beranda">
        <House className="size-4 shrink-0" aria-hidden /> <span className="max-lg:hidden">Beranda</span>
      </Link>
      {crumbs.map(({ label, path }, i) => (
        <Fragment key={`${path}${label}`}>
          <ChevronRight className="size-3.5 shrink-0 text-faint" aria-hidden />
          {path && i < crumbs.length - 1 ? (
            <Link to={path} className="hover:text-ink">
              {label}
            </Link>
          ) : (
            <span aria-current={i === crumbs.length - 1 ? 'page' : undefined}>{label}</span>
          )}
        </Fragment>
      ))}
    </nav>
  )
}
