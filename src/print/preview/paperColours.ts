import plugin from 'tailwindcss/plugin'

/** The school's own colours, and those of the workspace around the sheet. */
const ofThePage = ['primary', 'secondary', 'accent', 'work', 'work-hover', 'on-work', 'bar', 'dock-from', 'dock-to']

/** Gives a sheet of paper the light theme's colours, whatever the page around it wears. */
export default plugin((css) => {
  const colours = Object.entries(css.theme('colors') as Record<string, string>)
  css.addBase({
    '.print-sheet': Object.fromEntries(
      colours.filter(([name]) => !ofThePage.includes(name)).map(([name, value]) => [`--color-${name}`, value]),
    ),
  })
})
