import type { ComponentType } from 'react'

/** Above and below the public site's pages. Until the site exists, its pages stand alone. */
export const Navbar: ComponentType = () => null
export const Footer: ComponentType = () => null
