/**
 * Types the CommonJS build, whose `icons` maps names to components.
 */
declare module 'lucide-react/dist/cjs/lucide-react.js' {
  export const icons: Record<string, import('lucide-react').LucideIcon>
}
