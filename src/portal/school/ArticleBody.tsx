import { useMemo } from 'react'

import { cleanHtml } from '@/core/html'

/** An article's text. It can neither run anything nor lay itself over the page around it. */
export default function ArticleBody({ html }: { html?: string | null }) {
  return (
    <div
      className="overflow-x-auto text-lg leading-relaxed wrap-break-word contain-paint [&_:is(h1,h2,h3)]:font-semibold [&_:is(ol,ul)]:pl-6 [&_a]:text-work-ink [&_a]:underline [&_blockquote]:border-l-4 [&_blockquote]:pl-4 [&_h2]:text-xl [&_ol]:list-decimal [&_ul]:list-disc [&>*]:mb-4"
      dangerouslySetInnerHTML={useMemo(() => ({ __html: cleanHtml(html) }), [html])}
    />
  )
}
