/**
 * Puts together SVG pictures of people at work and at leisure, as strings by name. Each drawing is
 * a sky colour, a ground colour and the markup in front of them, and the last step lays these in
 * that order in a view box of 640 by 360. People come from `row`, which takes these suits in turn
 * and starts again with the fifth person.
 */
const suits = ['#F28C28', '#2F6FDE', '#E2572B', '#3B8C6E']

/** Somebody in a helmet, standing at x. */
const worker = (x: number, y: number, suit: string, arm = '') => `<g transform="translate(${x} ${y})">
  <path d="M-20 78v-44a20 20 0 0 1 40 0v44z" fill="${suit}"/><path d="M-20 50h40v8h-40z" fill="#F4F0C0"/>
  <path d="M-14 78h11v34h-11zM3 78h11v34H3z" fill="#2C3A55"/>${arm && `<path d="${arm}" stroke="${suit}" stroke-width="11" stroke-linecap="round" fill="none"/>`}
  <circle r="15" fill="#F3C9A5"/><path d="M-19 -3a19 19 0 0 1 38 0z" fill="#F6C445"/><circle cy="-10" r="4" fill="#fff"/></g>`

/**
 * Centres the row on 320, half the width, with 84 between neighbours: five people stand at 152,
 * 236, 320, 404 and 488. Every second one stands 8 lower. `arm` is a path measured from the middle
 * of the head, and without it no arm is drawn.
 */
const row = (people: number, arm = '') =>
  Array.from({ length: people }, (_, index) =>
    worker(320 + (index - (people - 1) / 2) * 84, 210 + (index % 2) * 8, suits[index % suits.length]!, arm),
  ).join('')

/**
 * Has to come before the banner, which then covers the wheel's right edge beyond x = 120.
 */
const headframe =
  '<path d="M70 250l34-150h16l34 150M84 190h56M78 220h68" stroke="#5B6B88" stroke-width="7" fill="none"/><circle cx="112" cy="92" r="20" fill="none" stroke="#5B6B88" stroke-width="6"/>'
/**
 * The words go into the markup as they are, so they must not contain < or &.
 */
const banner = (words: string) =>
  `<path d="M120 60h400v56H120z" fill="#D0312D"/><text x="320" y="98" font-size="28" fill="#fff" text-anchor="middle" font-family="sans-serif">${words}</text>`

/** What happens in a scene, before its sky and over its ground. */
const drawings = {
  oath: ['#CFE3FB', '#A9B7CC', headframe + banner('安全生产 从我做起') + row(5, 'M16 36L30 4')],
  match: [
    '#FBE3C4',
    '#C98B52',
    '<path d="M520 240V90h60M530 120h44" stroke="#6B4A2B" stroke-width="8" fill="none"/><circle cx="470" cy="110" r="17" fill="#E2572B"/>' +
      row(3, 'M14 36L34 -8'),
  ],
  trees: [
    '#D8F0DD',
    '#8AB27A',
    '<g fill="#3E8E55"><circle cx="90" cy="170" r="44"/><circle cx="560" cy="180" r="36"/></g><path d="M84 200h12v70H84zM555 205h10v60h-10z" fill="#7A5536"/>' +
      row(3),
  ],
  class: [
    '#E9E6F7',
    '#B9B2D6',
    '<path d="M190 50h260v120H190z" fill="#2D5B48"/><path d="M214 84h150M214 112h200M214 140h110" stroke="#E9F3EC" stroke-width="6"/>' +
      row(4),
  ],
  rescue: [
    '#3A4660',
    '#28324A',
    '<path d="M60 320V150a260 130 0 0 1 520 0v170" fill="none" stroke="#74819C" stroke-width="12"/><path d="M200 300h240" stroke="#F6C445" stroke-width="9"/>' +
      row(4),
  ],
}

/** Pictures of the mine's life. */
export const scenes = Object.fromEntries(
  Object.entries(drawings).map(([name, [sky, ground, people]]) => [
    name,
    `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="540" viewBox="0 0 640 360"><path fill="${sky}" d="M0 0h640v360H0z"/><path fill="${ground}" d="M0 270h640v90H0z"/>${people}</svg>`,
  ]),
)
