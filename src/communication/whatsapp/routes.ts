/*
 * Ties each WhatsApp path to a page that is imported only when its `screen` function is called,
 * and to the capability, or list of capabilities, that goes with it; the chat log names posts as
 * well.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/settings/whatsapp', screen: () => import('./WhatsappSettingsPage'), capability: 'whatsapp.manage.config' },
  {
    path: '/notifications/wa-health',
    screen: () => import('./WhatsAppHealthPage'),
    capability: ['whatsapp.manage.config', 'notify.send.test.whatsapp'],
  },
  {
    path: '/notifications/wa-onboarding',
    screen: () => import('./WhatsAppOnboardingPage'),
    capability: 'whatsapp.manage.config',
  },
  {
    path: '/notifications/wa-chat-logs',
    screen: () => import('./WhatsAppChatLogPage'),
    capability: ['whatsapp.manage.config', 'curriculum.manage', 'dashboard.view.kepsek'],
    posts: ['isKurikulum', 'isKepsek'],
  },
]
