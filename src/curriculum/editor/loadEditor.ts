import { indonesian } from './indonesian'

/** The editor with everything it would otherwise fetch by itself. Its parts register with it, so it comes first. */
export async function loadEditor() {
  const { default: hugerte } = await import('hugerte')
  await Promise.all([
    import('hugerte/models/dom/model.js'),
    import('hugerte/icons/default/icons.js'),
    import('hugerte/themes/silver/theme.js'),
    import('hugerte/skins/ui/oxide/skin.js'),
    import('hugerte/skins/ui/oxide/content.js'),
    import('hugerte/plugins/lists/plugin.js'),
    import('hugerte/plugins/table/plugin.js'),
  ])
  hugerte.addI18n('id', indonesian)
  return hugerte
}
