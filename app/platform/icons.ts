/**
 * The browser asks for a font only once. Had the signal failed just then, icons would stay boxes until the next start.
 */
export function keepIcons(): void {
  document.fonts.addEventListener('loadingerror', () => void load(), { once: true })
}

async function load(): Promise<void> {
  try {
    document.fonts.add(await new FontFace('vant-icon', `url(${import.meta.env.BASE_URL}assets/icons.woff2)`).load())
  } catch {
    setTimeout(load, 5000)
  }
}
