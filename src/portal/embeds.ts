export { Footer, Navbar } from '@/portal/landing/embeds'
