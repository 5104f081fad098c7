import { Link } from 'react-router'

/** Until the platform has a front page of its own, its address leads on to the schools' entrance. */
export default function HomePlaceholder() {
  return (
    <main className="mx-auto grid max-w-md justify-items-center gap-2 px-gutter pt-[15vh]">
      <img src="/logo.png" alt="" className="size-16" />
      <h1 className="text-2xl font-semibold">Kelvora</h1>
      <p className="mb-6 text-base text-muted">Sistem Informasi Sekolah</p>
      <Link to="/login" className="flex h-control items-center rounded-md bg-work px-6 font-semibold text-on-work">
        Masuk ke sekolah Anda
      </Link>
      <Link to="/register-tenant" className="flex h-control items-center text-work-ink">
        Daftarkan sekolah
      </Link>
    </main>
  )
}
