import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

/** For somebody who is signed in and holds no membership. */
export default function NonMemberBanner({ className }: { className?: string }) {
  return (
    <AppAlert variant="info" className={className}>
      <AppAlertTitle>Anda belum terdaftar sebagai anggota koperasi</AppAlertTitle>
      Simpanan, pinjaman, SHU, dan hak suara dalam RAT hanya berlaku bagi anggota aktif. Hubungi pengurus koperasi untuk
      mendaftar.
    </AppAlert>
  )
}
