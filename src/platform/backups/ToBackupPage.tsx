import { Navigate } from 'react-router'

/** Stored menus still name the page's earlier addresses. */
export default function ToBackupPage() {
  return <Navigate to="/settings/backup" replace />
}
