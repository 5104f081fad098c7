import { createElement, lazy, Suspense, type ComponentProps } from 'react'

const Trigger = lazy(() => import('./FieldDocumentTrigger'))

/** Uploads, shows and replaces one document beside the field that it proves. The form around it does not wait for it. */
export const FieldDocumentTrigger = (props: ComponentProps<typeof Trigger>) =>
  createElement(Suspense, null, createElement(Trigger, props))
