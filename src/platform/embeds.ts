export { SettingsPage, TenantAttendanceForm, TenantSettingsView } from '@/platform/settings/embeds'
export { SupportConversation } from '@/platform/support/embeds'
