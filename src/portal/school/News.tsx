/*
 * Shows a school's news with a search box and category buttons, followed by its student
 * achievements. Both controls are local state, and the visible articles are worked out from them
 * on each render, so nothing is fetched again while typing. The PRESTASI choice swaps the article
 * grid for the achievements, while ALL shows the two together. Cards link to the article page
 * through articlePath.
 */
import { Newspaper } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { formatTanggalIndonesia } from '@/core/dates'
import { resolveMediaUrl } from '@/core/request'
import { mentions } from '@/core/search'
import { portalPictures } from '@/portal/installation'
import { AppInput } from '@/ui/controls/AppInput'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import { Cards, CategoryBadge, Choices, Muted, publishedOn, Section, Tile } from './parts'
import { articlePath, type PortalAchievement, type PortalArticle, type PortalProfile } from './rules'

/**
 * The keys do two jobs: they are the button values and, apart from ALL, they are compared with an
 * article's category. A key renamed here must still equal the category in the data. The object's
 * order is the order handed to Choices.
 */
const filters = {
  ALL: 'Semua Warta',
  BERITA: 'Berita Kegiatan',
  PENGUMUMAN: 'Pengumuman Resmi',
  PRESTASI: 'Prestasi Siswa',
}

/**
 * HallOfFame borrows its achievements type from here, so the two stay in step.
 */
type Props = { slug: string; school: PortalProfile; articles: PortalArticle[]; achievements: PortalAchievement[] }

/**
 * The notice for an empty result depends on the articles alone. With ALL chosen and a search that
 * finds none, the notice appears and the achievements still follow it, since they don't pass
 * through the search. An article without a usable cover gets portalPictures.cover instead.
 */
export function News({ slug, school, articles, achievements }: Props) {
  const [search, setSearch] = useState('')
  // Starts on ALL, which no category has to match; the test below lets it through by name.
  const [filter, setFilter] = useState('ALL')
  // An article must pass both tests: with BERITA chosen, a PENGUMUMAN article is dropped before
  // its text is looked at. The search covers title and excerpt, not the article's body.
  const matches = articles.filter(
    ({ category, title, excerpt }) => (filter === 'ALL' || category === filter) && mentions(search, title, excerpt),
  )
  return (
    <Section
      id="berita"
      label="Warta & Informasi Terkini"
      title="Kabar Sekolah & Prestasi Siswa"
      text="Dokumentasi kegiatan resmi, pengumuman penting, dan kabar capaian prestasi peserta didik"
    >
      <div className="grid items-center gap-3 md:grid-cols-[22rem_1fr]">
        <AppInput
          type="search"
          aria-label="Cari warta"
          placeholder="Cari berita atau pengumuman..."
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
        <Choices labels={filters} value={filter} onChange={setFilter} />
      </div>
      {filter !== 'PRESTASI' && !matches.length && (
        <Notice
          icon={Newspaper}
          title="Belum Ada Warta yang Ditayangkan"
          text="Warta akan segera dipublikasikan melalui redaksi Humas sekolah."
        />
      )}
      {filter !== 'PRESTASI' && (
        <Cards>
          {matches.map((article) => (
            <Link key={article.id} to={articlePath(slug, article)} className="flex card flex-col hover:shadow-pop">
              <img
                src={resolveMediaUrl(article.cover_image) || portalPictures.cover}
                alt=""
                loading="lazy"
                className="h-36 w-full object-cover"
              />
              <div className="flex grow flex-col items-start gap-1.5 p-4">
                <CategoryBadge category={article.category} />
                <Muted>
                  {publishedOn(school, article.published_at, 'medium')} • {article.views_count} dibaca
                </Muted>
                <h3 className="text-lg font-semibold">{article.title}</h3>
                <p className="text-sm">{article.excerpt}</p>
                <p className="mt-auto pt-2 text-sm font-medium text-work-ink">Baca Selengkapnya</p>
              </div>
            </Link>
          ))}
        </Cards>
      )}
      {['ALL', 'PRESTASI'].includes(filter) && achievements.length > 0 && <HallOfFame achievements={achievements} />}
    </Section>
  )
}

/**
 * The caller checks that there is at least one achievement, because the heading here would
 * otherwise stand above an empty grid. The category badge and the class in brackets are left out
 * when their values are empty, so a student without nama_kelas is shown by name alone.
 */
const HallOfFame = ({ achievements }: Pick<Props, 'achievements'>) => (
  <>
    <div className="mt-2">
      <h3 className="text-lg font-semibold">Hall of Fame: Prestasi Siswa Terbaru</h3>
      <Muted>Kesiswaan & Talenta Siswa</Muted>
    </div>
    <Cards>
      {achievements.map(({ id, kategori, tanggal, nama_prestasi, nama_siswa, nama_kelas, keterangan }) => (
        <Tile key={id}>
          <p className="flex w-full justify-between text-sm text-muted">
            {kategori && <Badge variant="amber">{kategori}</Badge>} {formatTanggalIndonesia(tanggal)}
          </p>
          <h4 className="font-semibold">{nama_prestasi}</h4>
          <p>
            {nama_siswa} {nama_kelas && `(${nama_kelas})`}
          </p>
          <Muted>{keterangan}</Muted>
        </Tile>
      ))}
    </Cards>
  </>
)
