// A neutral crest: no region's own arms, so that it may head any region's letters.
const crest = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="240" viewBox="0 0 200 240">
<clipPath id="field"><path d="M100 25 169 46v78c0 44-28 73-69 90-41-17-69-46-69-90V46z"/></clipPath>
<path d="M100 6 186 32v92c0 54-36 90-86 110C50 214 14 178 14 124V32z" fill="#1f5c3a" stroke="#c9992e" stroke-width="8"/>
<path d="m100 44 9.4 21.8 23.6 2.1-17.8 15.6 5.3 23.1L100 94.5l-20.5 12.1 5.3-23.1L67 67.9l23.6-2.1z" fill="#f0c64a"/>
<g clip-path="url(#field)">
<path d="m10 190 62-72 28 32 28-32 62 72z" fill="#f4e6bd"/>
<path d="M10 166q15-9 30 0t30 0 30 0 30 0 30 0 30 0v60H10z" fill="#1d4f86"/>
<path d="M10 183q15-9 30 0t30 0 30 0 30 0 30 0 30 0" fill="none" stroke="#f4e6bd" stroke-width="4"/>
</g>
<path d="M100 25 169 46v78c0 44-28 73-69 90-41-17-69-46-69-90V46z" fill="none" stroke="#f4e6bd" stroke-width="3"/>
</svg>`

/** Heads a letter on the left where the school has set no regional logo. */
export const DEFAULT_PROVINCE_LOGO_DATA_URL = `data:image/svg+xml;utf8,${encodeURIComponent(crest)}`
