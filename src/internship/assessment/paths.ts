/** An address below `/hubin`, with the ids in it encoded. */
export const hubin = (parts: TemplateStringsArray, ...ids: (string | number)[]) =>
  `/hubin/${String.raw(parts, ...ids.map(encodeURIComponent))}`
