/** A flat picture in the app's blues, as wide as four to three. */
const picture = (subject: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="360" viewBox="0 0 240 180" fill="none" stroke-linecap="round" stroke-linejoin="round"><path fill="#E8EFFF" d="M0 0h240v180H0z"/><path fill="#C9DAFF" d="M0 146h240v34H0z"/>${subject}</svg>`

/**
 * Radii and places are in units of the 240 by 180 view box, which is shown at twice that size: a
 * radius of 20 is 40 pixels wide on the picture. Both circles name their fill because `picture`
 * sets none for what it holds. The white hub has to come second, as later shapes cover earlier
 * ones; for a radius of 9 it measures 3.75. `drum` relies on the same order: its picks reach from
 * 24 to 31 units off the centre, and the disc of 26, drawn after them, hides their inner ends.
 */
const wheel = (x: number, y: number, r: number) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="#4F7BE8"/><circle cx="${x}" cy="${y}" r="${r / 2.4}" fill="#fff"/>`
/**
 * Calls `draw` with 0 up to count - 1 and joins the pieces without a separator, since the commas
 * of a plain join would land in the markup. A count of 0 gives an empty string. The step sits in
 * the caller's drawing and has to fit the count: seven slats at 48 + at * 24 run from 48 to 192,
 * inside a body that spans 20 to 220. For parts around a centre, count times angle has to make
 * 360, as with ten picks at 36 degrees or five blades at 72; otherwise a gap or an overlap shows.
 */
const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, at) => draw(at)).join('')

/** A drum of a shearer, with its picks around it. */
const drum = (x: number, y: number) =>
  times(
    10,
    at => `<path stroke="#F0A53A" stroke-width="5" d="M${x} ${y - 24}v-7" transform="rotate(${at * 36} ${x} ${y})"/>`,
  ) + wheel(x, y, 26)

/** What stands in the mine, one picture for each kind of machine. */
export const machines = {
  CMJ: picture(`<path fill="#7A9FF5" d="M70 88h100v40H70z"/><path fill="#8FB2FF" d="M84 72h72v20H84z"/><path fill="#fff" d="M96 98h48v12H96z"/>
    <path stroke="#4F7BE8" stroke-width="14" d="M78 104L46 84M162 104l32 10"/>${drum(42, 80)}${drum(198, 116)}<path fill="#4F7BE8" d="M12 136h216v10H12z"/>`),
  GBJ: picture(`<path fill="#7A9FF5" d="M20 100h200v30H20z"/><path fill="#8FB2FF" d="M28 92h184v10H28z"/>
    ${times(7, at => `<path stroke="#fff" stroke-width="5" d="M${48 + at * 24} 104v22"/>`)}<path stroke="#F0A53A" stroke-width="4" d="M34 115h172"/>${wheel(28, 115, 20)}${wheel(212, 115, 20)}`),
  ZZJ: picture(`<path fill="#7A9FF5" d="M16 122h84l92-58h32v20h-26l-92 58H16z"/><path stroke="#fff" stroke-width="4" stroke-dasharray="2 12" d="M24 132h78l92-58h24"/>
    <path fill="#4F7BE8" d="M56 88h44v38H56z"/><path fill="#F0A53A" d="M64 96h28v8H64z"/><path stroke="#4F7BE8" stroke-width="8" d="M150 116v30M196 88v58"/>`),
  RHB: picture(`<path fill="#8FB2FF" d="M22 74h88v62H22z"/><path fill="#fff" d="M34 86h64v30H34z"/><path fill="#4F7BE8" d="M34 100h64v16H34z" opacity=".5"/>
    <path stroke="#4F7BE8" stroke-width="7" d="M110 122h28M176 92V64h34v60"/><path fill="#7A9FF5" d="M136 92h66v44h-66z"/>${wheel(169, 114, 16)}
    <circle cx="66" cy="56" r="16" fill="#fff" stroke="#4F7BE8" stroke-width="5"/><path stroke="#F0A53A" stroke-width="4" d="M66 56l7-7"/>`),
  PDJ: picture(`<path stroke="#4F7BE8" stroke-width="9" d="M34 92h172a16 16 0 0 1 0 32H34a16 16 0 0 1 0-32z"/>
    ${times(6, at => wheel(44 + at * 30, 108, 8))}<path fill="#3B4A68" d="M56 88l14-16 16 6 12-12 18 14 14-8 20 16z"/><path stroke="#7A9FF5" stroke-width="8" d="M60 128v18M180 128v18"/>`),
  YBD: picture(`<path fill="#7A9FF5" d="M34 62h172v66H34z"/>${times(6, at => `<path stroke="#4F7BE8" stroke-width="6" d="M${50 + at * 10} 74v42"/>`)}
    <path fill="#fff" d="M120 72h74v46h-74z"/><path fill="#F0A53A" d="M162 76l-18 22h12l-6 16 20-23h-12z"/><path fill="#4F7BE8" d="M26 128h188v8H26z"/>${wheel(62, 140, 11)}${wheel(178, 140, 11)}`),
  JDC: picture(`<path fill="#4F7BE8" d="M40 132h160v14H40z"/><path fill="#7A9FF5" d="M70 66h14v68H70zM150 66h14v68h-14z"/><path fill="#F0A53A" d="M84 80h66v40H84z"/>
    ${times(6, at => `<path stroke="#B9741B" stroke-width="3" d="M${92 + at * 10} 80v40"/>`)}<path stroke="#3B4A68" stroke-width="4" d="M140 82L232 58"/>
    <path fill="#8FB2FF" d="M164 88h34v28h-34z"/><path stroke="#4F7BE8" stroke-width="7" d="M56 130L38 78"/>`),
  TFJ: picture(`<path fill="#7A9FF5" d="M74 52h112v76H74z"/><path fill="#8FB2FF" d="M186 60l38-12v84l-38-12z"/><ellipse cx="74" cy="90" rx="30" ry="38" fill="#4F7BE8"/><ellipse cx="74" cy="90" rx="23" ry="31" fill="#fff"/>
    ${times(5, at => `<path fill="#4F7BE8" d="M74 90c-8-10-6-22 2-27 6 8 5 18-2 27z" transform="rotate(${at * 72} 74 90)"/>`)}<circle cx="74" cy="90" r="6" fill="#F0A53A"/><path stroke="#4F7BE8" stroke-width="8" d="M100 128v18M170 128v18"/>`),
}

/** What articles are about. */
export const covers = {
  support: picture(`<path fill="#7A9FF5" d="M30 44h180v16H30z"/><path fill="#4F7BE8" d="M40 134h160v12H40z"/>
    ${times(3, at => `<path stroke="#8FB2FF" stroke-width="16" d="M${70 + at * 50} 128V96"/><path stroke="#fff" stroke-width="8" d="M${70 + at * 50} 94V64"/>`)}`),
  face: picture(`<path fill="#3B4A68" d="M150 30h90v116h-90z"/><path fill="#5B6B88" d="M150 30l20 24-14 30 18 26-24 36z"/>
    ${times(4, at => `<path stroke="#7A9FF5" stroke-width="9" d="M${26 + at * 30} 142V52"/>`)}<path fill="#4F7BE8" d="M10 40h132v12H10z"/><path stroke="#F0A53A" stroke-width="5" stroke-dasharray="10 10" d="M10 160h220"/>`),
  gas: picture(`<rect x="78" y="36" width="84" height="112" rx="12" fill="#4F7BE8"/><rect x="90" y="52" width="60" height="38" rx="4" fill="#fff"/>
    <text x="120" y="79" font-family="sans-serif" font-size="22" font-weight="700" fill="#0B6E48" text-anchor="middle">0.32</text>${wheel(104, 116, 9)}<circle cx="136" cy="116" r="9" fill="#F0A53A"/><path stroke="#4F7BE8" stroke-width="8" d="M120 36V20"/>`),
  route:
    picture(`<rect x="36" y="44" width="168" height="86" rx="8" fill="#0B6E48"/><circle cx="96" cy="66" r="9" fill="#fff"/>
    <path stroke="#fff" stroke-width="9" d="M92 80l-8 20-16 12M92 80l16 10 12-6M84 100l18 6 2 16"/><path fill="#fff" d="M140 80h26V68l24 20-24 20V96h-26z"/>`),
}
