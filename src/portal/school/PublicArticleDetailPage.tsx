/*
 * Shows a single school news article at its own address, with a way back to the school's portal
 * and buttons to share it. The two slugs from the route go to useArticle, and the page then moves
 * from a spinner to either the article or a notice that it can't be found. Sharing works from the
 * browser's current address, so it needs nothing from the query but the title and school name.
 */
import { ArrowLeft, Newspaper } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'
import { Link, useNavigate, useParams } from 'react-router'

import { copyText } from '@/core/clipboard'
import { errorText, resolveMediaUrl } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import ArticleBody from './ArticleBody'
import { CategoryBadge, Muted, publishedOn } from './parts'
import { useArticle } from './queries'

export default function PublicArticleDetailPage() {
  const navigate = useNavigate()
  // Route parameters may be undefined by type; the empty defaults give useArticle and
  // encodeURIComponent plain strings.
  const { tenantSlug = '', articleSlug = '' } = useParams()
  const { data, isPending } = useArticle(tenantSlug, articleSlug)
  // The router hands parameters over decoded, so the slug is encoded again before it goes into a
  // path.
  const home = `/portal/${encodeURIComponent(tenantSlug)}`
  if (isPending) return <Spinner text="Memuat Warta Sekolah..." />
  // A failed request and a reply without an article both end here, since data or its article is
  // then missing. The pending check must come first, or the notice would flash up while loading.
  if (!data?.article) {
    return (
      <Notice
        icon={Newspaper}
        title="Warta Tidak Ditemukan"
        text="Artikel atau pengumuman yang Anda cari mungkin telah diarsipkan atau belum dipublikasikan."
      >
        <AppButton variant="primary" onClick={() => void navigate(home)}>
          Kembali ke Beranda Sekolah
        </AppButton>
      </Notice>
    )
  }
  // school may be absent even when the article exists, hence the optional reads and fallback names
  // below.
  const { article, school } = data
  return (
    <div className="min-h-dvh bg-surface">
      <title>{`${article.title} - ${school?.nama || 'Portal Sekolah'}`}</title>
      <header className="flex h-14 items-center justify-between gap-4 border-b px-gutter">
        <Link to={home} className="flex shrink-0 items-center gap-2 font-medium text-work-ink">
          <ArrowLeft className="size-4" aria-hidden /> Kembali ke Beranda
        </Link>
        <p className="truncate text-sm text-muted">{school?.nama}</p>
      </header>
      <main className="mx-auto grid max-w-3xl grid-cols-1 gap-4 px-gutter py-8">
        <p className="text-sm text-muted">
          <CategoryBadge category={article.category} /> {publishedOn(school, article.published_at, 'full')} •{' '}
          {article.views_count} dibaca
        </p>
        <h1 className="text-2xl font-semibold text-balance sm:text-3xl">{article.title}</h1>
        <Muted>Ditulis oleh: {article.author_name}</Muted>
        <Sharing title={article.title} school={school?.nama || 'sekolah'} />
        {article.cover_image && <img src={resolveMediaUrl(article.cover_image)} alt="" className="w-full rounded-lg" />}
        <ArticleBody html={article.content} />
      </main>
    </div>
  )
}

/**
 * Offers the article through WhatsApp or the clipboard, and confirms a copy by changing the
 * button's text for two seconds.
 */
function Sharing({ title, school }: { title: string; school: string }) {
  const [isCopied, setCopied] = useState(false)
  // Runs when isCopied changes. A second copy while the text still reads "Tersalin" changes no
  // state, so it doesn't extend the time: copies at 0 and 1.5 seconds still revert at about 2.
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), 2000)
    // Cancels the timer if the visitor leaves the page before it fires.
    return () => clearTimeout(timer)
  }, [isCopied])
  // The asterisks make the title bold in WhatsApp. The whole text is encoded so that line breaks
  // and signs such as & stay inside the text parameter: "A & B" becomes "A%20%26%20B".
  function share() {
    const text = `*${title}*\n\nBaca warta selengkapnya di portal resmi ${school}:\n${location.href}`
    window.open(`https://wa.me/?text=${encodeURIComponent(text)}`, '_blank', 'noopener')
  }
  // The failure handler is the second argument of then, so a refused clipboard shows a toast and
  // the promise returned to the button doesn't reject for that reason.
  const copy = () =>
    copyText(location.href).then(
      () => setCopied(true),
      (error: unknown) => void toast.error(errorText(error)),
    )
  return (
    <div className="flex gap-2 border-b pb-4">
      <AppButton variant="outline" onClick={share}>
        Bagikan WhatsApp
      </AppButton>
      <AppButton variant="outline" onClick={() => void copy()}>
        {isCopied ? 'Tersalin' : 'Salin Tautan'}
      </AppButton>
    </div>
  )
}
