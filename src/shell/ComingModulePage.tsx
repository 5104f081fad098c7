import { MissingModule } from '@/ui/frame/MissingModule'
import { Card, Page } from '@/ui/frame/Page'

/** Menus already lead to pages that are still to come. */
export default function ComingModulePage() {
  return (
    <Page title="Modul">
      <Card>
        <MissingModule />
      </Card>
    </Page>
  )
}
