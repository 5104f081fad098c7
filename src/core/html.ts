import DOMPurify from 'dompurify'

/** Leaves the text and its looks, and nothing that runs, asks for input or styles the page around it. Comments go, too. */
export const cleanHtml = (html: string | null | undefined) =>
  DOMPurify.sanitize(html ?? '', {
    USE_PROFILES: { html: true },
    // A letterhead is locked by it.
    ADD_ATTR: ['contenteditable'],
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'dialog'],
  })

/** A record's value as text inside HTML, or inside a quoted attribute. */
export const escapeHtml = (value: string | number | null | undefined) =>
  String(value ?? '').replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
