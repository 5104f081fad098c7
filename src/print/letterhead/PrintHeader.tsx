import { PrintHeaderPure, type PrintHeaderProps } from './PrintHeaderPure'
import { usePrintHeaderData } from './usePrintHeaderData'

/**
 * The school's letterhead. A complete record is drawn as it is, also into static markup outside the application;
 * whatever another lacks comes from the school's own records.
 */
export function PrintHeader(props: PrintHeaderProps) {
  const { name, logo_url, address } = props.tenantInfo ?? {}
  return name && (logo_url || address) ? <PrintHeaderPure {...props} /> : <ResolvedHeader {...props} />
}

function ResolvedHeader(props: PrintHeaderProps) {
  const { tenantInfo, logoDaerahBase64, logoSekolahBase64, isLoading } = usePrintHeaderData(props.tenantInfo)
  const logos = {
    logo_daerah_url: logoDaerahBase64 ?? tenantInfo.logo_daerah_url,
    logo_url: logoSekolahBase64 ?? tenantInfo.logo_url,
  }
  // Until the school's records are here, nobody reads or prints the letterhead of a school that doesn't exist.
  const style = isLoading ? { ...props.style, visibility: 'hidden' as const } : props.style
  return <PrintHeaderPure {...props} tenantInfo={{ ...tenantInfo, ...logos }} style={style} />
}
