import { lazy } from 'react'

/** Above and below the product's public pages. */
export const Navbar = lazy(() => import('@/portal/landing/Navbar'))
export const Footer = lazy(() => import('@/portal/landing/Footer'))
