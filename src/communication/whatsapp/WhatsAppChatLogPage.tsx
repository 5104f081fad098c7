/*
 * Hands the search and phone of the address to the chat log, keyed by the whole query, so that
 * another link mounts the log afresh.
 */
import { useSearchParams } from 'react-router'

import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import WhatsAppChatLogView from './WhatsAppChatLogView'

export default function WhatsAppChatLogPage() {
  const [query] = useSearchParams()
  return (
    <AcademicPageLayout title="Log Chatbot WhatsApp" hardeningModuleKey="notifications_whatsapp_chatlog">
      <WhatsAppChatLogView key={query.toString()} search={query.get('search') ?? ''} phone={query.get('phone') ?? ''} />
    </AcademicPageLayout>
  )
}
