/*
 * Makes a PDF from one source and lets it out by one of three routes: posted to chosen recipients
 * through the server, saved to the device with a WhatsApp chat opened beside it, or handed to the
 * device's share dialog. All of them run through withPdf, which shows progress, turns a thrown
 * error into a toast and clears the progress again. The server route keeps a set of receipts for
 * as long as the component lives, so a second try goes only to those still without the document.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { whatsappApi } from '@/communication/whatsapp/api'
import type { SenderMode } from '@/communication/whatsapp/rules'
import { openWaitingTab, saveFile } from '@/core/files'
import { buildWaChatLink, toWaLinkDigits } from '@/core/links'
import { logger } from '@/core/logger'
import { errorText } from '@/core/request'

import { preparePdf, type PreparedPdf } from './preparePdf'
import { attachmentNote, formatPdfSize, type DocumentToSend, type Recipient } from './rules'

/** The three ways in which a document leaves. Each makes the PDF once, and tells in a toast how it went. */
export function useDocumentSending(source: DocumentToSend, typedName: string, caption: string) {
  /** Empty while nothing runs. */
  const [progress, setProgress] = useState('')
  const [opened, setOpened] = useState<string[]>([])
  const [savedAs, setSavedAs] = useState<string>()
  /** Who has the document from an earlier try, which failed for others. */
  const [received] = useState(() => new Set<string>())
  // The updater form builds on the latest list, so marks that fall into the same render do not
  // overwrite each other.
  const markOpened = ({ key }: Recipient) => setOpened((before) => [...before, key])

  /** Whether the work has succeeded. */
  async function withPdf(failed: string, work: (pdf: PreparedPdf) => Promise<boolean | void>) {
    setProgress('Menyiapkan dokumen PDF True WYSIWYG...')
    try {
      // Only an explicit false counts as failure. Work that returns nothing, as in the link and
      // share routes, counts as success.
      return (await work(await preparePdf(source, typedName))) !== false
    } catch (error) {
      logger.error('Sending a document failed:', error)
      toast.error(errorText(error, failed), { duration: 5000 })
      return false
    } finally {
      setProgress('')
    }
  }

  const sendByServer = (chosen: Recipient[], senderMode: SenderMode, sender: string) =>
    withPdf('Gagal mengirim dokumen ke WhatsApp.', async ({ base64, fileName, sizeBytes }) => {
      const size = formatPdfSize(sizeBytes)
      // The receipt joins target, file name and caption, so the same person gets the document
      // again once the caption or the name has changed. JSON keeps the three parts apart, where a
      // plain join could make different ones look alike.
      const receiptOf = ({ target }: Recipient) => JSON.stringify([target, fileName, caption])
      const recipients = chosen.filter((one) => !received.has(receiptOf(one)))
      const count = recipients.length
      const body = { fileBase64: base64, fileName, mimetype: 'application/pdf', caption: caption.trim(), senderMode }
      const failures: string[] = []
      // One after another, so that the progress text can name the recipient in turn, such as
      // (2/3).
      for (const [index, recipient] of recipients.entries()) {
        const { label, target } = recipient
        setProgress(
          count > 1
            ? `Mengirim (${index + 1}/${count}) ke ${label} (${size})...`
            : `Mengirim ${fileName} (${size}) ke ${label}...`,
        )
        // A refusal is collected here instead of thrown; otherwise the first one would end the
        // loop and leave the rest unsent.
        await whatsappApi.sendWhatsappDocument({ to: target, ...body }).then(
          () => received.add(receiptOf(recipient)),
          (error: unknown) => failures.push(`${label} (${errorText(error, 'Gagal')})`),
        )
      }
      const [first] = failures
      // With 5 chosen, 2 served earlier and 1 refusal now, count is 3 and sent is 2. The toast
      // then speaks of 2 sent and 1 failed, and quotes the first failure only.
      const sent = count - failures.length
      const whom = count > 1 ? `${count} penerima` : recipients[0]?.label
      if (!count) toast.success('Semua penerima sudah menerima dokumen ini.')
      else if (!first) toast.success(`Terkirim atas nama ${sender} ke ${whom} (${size}).`)
      else if (!sent) toast.error(first, { duration: 5000 })
      else toast.error(`Terkirim ke ${sent} penerima, gagal ke ${failures.length}: ${first}`, { duration: 6000 })
      return !first
    })

  /** To be called within the click: browsers block a tab that is opened once the PDF is ready. */
  async function sendByLink(recipients: Recipient[]) {
    // Targets that give no digits for a link drop out without a word as long as another recipient
    // remains; the toast comes only when none does.
    const [first, ...others] = recipients.filter(({ target }) => toWaLinkDigits(target))
    if (!first) return void toast.error('Link WA hanya mendukung nomor WhatsApp tujuan (bukan grup @g.us).')
    const { tab, keep } = openWaitingTab()
    if (tab) tab.opener = null
    const isDone = await withPdf('Gagal menyiapkan dokumen PDF & Link WA.', async ({ blob, fileName, sizeBytes }) => {
      // If saving throws, no chat is opened, nobody is marked, and the waiting tab is closed at
      // the end.
      await saveFile(blob, fileName)
      setSavedAs(fileName)
      keep()
      openChat(buildWaChatLink(first.target, attachmentNote(caption, fileName)), tab)
      markOpened(first)
      const saved = `PDF (${formatPdfSize(sizeBytes)}) terunduh`
      if (others.length) {
        const next = `Klik tombol "Buka WA" pada ${others.length} penerima lainnya di bawah.`
        toast.success(`${saved} & Link WA pertama dibuka. ${next}`, { duration: 7000 })
      } else {
        const next = `Tinggal lampirkan ${fileName} di chat WA Web / WA HP Anda.`
        toast.success(`${saved} & Link WA dibuka. ${next}`, { duration: 6000 })
      }
    })
    if (!isDone) tab?.close()
  }

  const share = () =>
    withPdf('Gagal menyiapkan dokumen PDF.', async ({ blob, fileName }) => {
      const files = [new File([blob], fileName, { type: 'application/pdf' })]
      // A browser without canShare, or one that refuses PDF files, goes straight to the download
      // below.
      if (navigator.canShare?.({ files })) {
        try {
          await navigator.share({ files, title: fileName, text: caption.trim() || fileName })
          return void toast.success(`Dokumen ${fileName} siap dibagikan ke WhatsApp Anda.`)
        } catch (error) {
          // AbortError means that the user dismissed the share dialog, which ends the attempt
          // without a download. Other errors, such as a click too long past, fall through to the
          // download.
          if ((error as Error).name === 'AbortError') return
        }
      }
      await saveFile(blob, fileName)
      toast.success(`PDF ${fileName} terunduh ke perangkat Anda.`)
    })

  return { progress, opened, markOpened, savedAs, sendByServer, sendByLink, share }
}

/** WhatsApp learns neither which page has opened it nor how to reach that page. */
function openChat(href: string, tab: Window | null) {
  if (!tab || tab.closed) return void window.open(href, '_blank', 'noopener,noreferrer')
  // The link is made in the waiting tab's own document, so the click navigates that tab and not
  // this page.
  Object.assign(tab.document.createElement('a'), { href, rel: 'noreferrer' }).click()
}
