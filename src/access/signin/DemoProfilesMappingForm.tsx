export default function DemoProfilesMappingForm() {
  return null
}
