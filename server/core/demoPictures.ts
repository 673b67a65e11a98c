import { storeFile } from './demo'

/** Stores a sheet of paper as somebody would photograph it, with a heading and what is written on it. */
export function demoSheet(name: string, heading: string, lines: string[]): { name: string; url: string }[] {
  const written = lines
    .map(
      (line, index) => `<text x="64" y="${170 + index * 44}" font-size="20" fill="#333">${line}</text>
    <path stroke="#B8C2CC" d="M64 ${180 + index * 44}h352"/>`,
    )
    .join('')
  const url = storeFile(
    `${name}.svg`,
    `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="1200" viewBox="0 0 480 600" font-family="sans-serif">
    <path fill="#8B6F55" d="M0 0h480v600H0z"/><path fill="#FDFDFB" d="M30 34l416-8 6 542-424 4z"/>
    <text x="240" y="104" font-size="30" text-anchor="middle" fill="#111">${heading}</text>${written}
    <g transform="rotate(-12 350 480)" fill="none" stroke="#D0312D"><circle cx="350" cy="480" r="52" stroke-width="5"/><path stroke-width="3" d="M350 446l10 24 26 2-20 17 6 25-22-14-22 14 6-25-20-17 26-2z"/></g>
  </svg>`,
  )
  return [{ name: `${heading}.svg`, url }]
}
