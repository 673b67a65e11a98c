/** Pictures for courses without a video: what they are about, drawn on a plain ground. */
const drawings = {
  roof: [
    '#E6EDFB',
    '<path d="M80 300V130h480v170" fill="none" stroke="#465A80" stroke-width="26"/><path d="M60 118l60-34 70 26 80-36 90 34 80-30 70 30 70-20v34H60z" fill="#22314F"/><path d="M200 300V146M440 300V146" stroke="#3C7BE0" stroke-width="20"/>',
  ],
  shearer: [
    '#DDF3E8',
    '<rect x="170" y="170" width="300" height="80" rx="14" fill="#F08A24"/><path d="M190 190h90M190 210h90" stroke="#FFF3B0" stroke-width="8"/><g fill="#22314F"><circle cx="120" cy="180" r="62"/><circle cx="520" cy="180" r="62"/></g><g fill="none" stroke="#F6D23A" stroke-width="12" stroke-dasharray="14 18"><circle cx="120" cy="180" r="48"/><circle cx="520" cy="180" r="48"/></g><path d="M90 270h460" stroke="#465A80" stroke-width="16"/>',
  ],
  fire: [
    '#FFEDE0',
    '<path d="M320 60c20 60 90 90 90 160a90 90 0 0 1-180 0c0-40 26-60 36-96 14 12 22 24 26 40 20-30 30-62 28-104z" fill="#F0503C"/><path d="M320 190c10 26 40 36 40 66a40 40 0 0 1-80 0c0-26 30-36 40-66z" fill="#F6D23A"/>',
  ],
  air: [
    '#E3F1FB',
    '<circle cx="320" cy="180" r="112" fill="none" stroke="#465A80" stroke-width="20"/><g fill="#3C7BE0"><path d="M320 180c-20-50 0-84 36-90 20 40 0 74-36 90z"/><path d="M320 180c-20-50 0-84 36-90 20 40 0 74-36 90z" transform="rotate(120 320 180)"/><path d="M320 180c-20-50 0-84 36-90 20 40 0 74-36 90z" transform="rotate(240 320 180)"/></g><circle cx="320" cy="180" r="16" fill="#22314F"/>',
  ],
  list: [
    '#EEF0F7',
    '<rect x="220" y="60" width="200" height="240" rx="14" fill="#fff" stroke="#465A80" stroke-width="10"/><rect x="276" y="44" width="88" height="34" rx="10" fill="#3C7BE0"/><path d="M250 130l12 12 22-24M250 190l12 12 22-24M250 250l12 12 22-24" fill="none" stroke="#12A06A" stroke-width="10"/><path d="M304 134h90M304 194h90M304 254h60" stroke="#B8C2CC" stroke-width="10"/>',
  ],
  route: [
    '#E4F6EC',
    '<path d="M120 270h140V180h150V96h110" fill="none" stroke="#2FC28C" stroke-width="22" stroke-linejoin="round"/><path d="M500 56l60 40-60 40z" fill="#2FC28C"/><circle cx="120" cy="270" r="24" fill="#F08A24"/>',
  ],
}

/**
 * Each drawing becomes a whole SVG picture of 640 by 360, the frame for which the coordinates
 * above are meant. The ground is a path over that frame and comes first, because SVG paints in
 * document order and it would otherwise hide the drawing. The key gives the file name: `roof`
 * becomes roof.svg, which storeCourseFiles stores as course-roof.svg and a lesson names as its
 * cover. A cover is a plain string, so the compiler does not notice when a renamed key leaves a
 * lesson without its picture. Fragments go in unescaped and must be well-formed on their own.
 */
export const covers = Object.entries(drawings).map(([name, [ground, drawing]]) => ({
  name: `${name}.svg`,
  picture: `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="360" viewBox="0 0 640 360"><path fill="${ground}" d="M0 0h640v360H0z"/>${drawing}</svg>`,
}))
