/*
 * Fills the banner table with demo pictures. Each entry is drawn as SVG text and stored as a file,
 * and what `storeFile` returns goes into the `banner` column. The position in the list becomes
 * `sort`, so reordering the entries reorders the home page.
 */
import { db } from '../../core/database'
import { storeFile } from '../../core/demo'
import { newId } from '../../core/ids'
import { banners } from './tables'

/**
 * Scenes are SVG fragments in the coordinates of a canvas of 732 by 300. In the second one a body
 * is 88 wide and the centres lie 90 apart: the first ends at 514 and the next starts at 516, so
 * their strokes of 6 overlap.
 */
const pictures = [
  {
    name: 'banner-safety',
    title: '安全生产 警钟长鸣',
    line: '不安全不生产，隐患不排除不生产',
    sky: '#2F66E8',
    // The winding tower of the mine.
    scene:
      '<path stroke="none" fill="#2454C7" d="M0 300V238l120-44 130 52 118-70 150 74 96-46 118 52v44z"/><path d="M560 252l34-118 34 118M572 210h44M582 174h24M594 134l74 118"/><circle cx="594" cy="128" r="14"/>',
    link: '/culture/index',
  },
  {
    name: 'banner-team',
    title: '班组建设 从我做起',
    line: '人人都是班组长，争创五型班组',
    sky: '#12875A',
    // People of a team, arm in arm.
    scene: [470, 560, 650]
      .map(
        x =>
          `<path fill="#0C6644" d="M${x - 44} 300v-38a44 44 0 0 1 88 0v38z"/><circle cx="${x}" cy="186" r="26"/><path fill="#fff" d="M${x - 34} 180a34 34 0 0 1 68 0z"/>`,
      )
      .join(''),
    link: '/activity/index',
  },
  {
    name: 'banner-campaign',
    title: '安全生产专项行动',
    line: '查隐患 · 反三违 · 保平安',
    sky: '#4A5A8A',
    // A list that is ticked off under a magnifier.
    scene:
      '<rect x="470" y="66" width="150" height="190" rx="12" fill="#33406B"/><path d="M494 112l12 12 20-24M546 112h50M494 162l12 12 20-24M546 162h50M494 212l12 12 20-24"/><circle cx="622" cy="206" r="40" fill="#4A5A8A"/><path stroke-width="14" d="M652 236l34 34"/>',
    link: '/culture/index',
  },
]

/**
 * Shapes inherit a white outline without a fill unless they set their own. The texts go in
 * unescaped, so they must be valid inside XML.
 */
const draw = ({
  title,
  line,
  sky,
  scene,
}: (typeof pictures)[number]) => `<svg xmlns="http://www.w3.org/2000/svg" width="732" height="300" viewBox="0 0 732 300" font-family="sans-serif" fill="#fff">
  <path fill="${sky}" d="M0 0h732v300H0z"/>
  <g fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-linejoin="round">${scene}</g>
  <text x="44" y="112" font-size="42" font-weight="700">${title}</text><text x="46" y="160" font-size="24">${line}</text>
</svg>`

export function homeDemo(): void {
  // `isDisable` is left to its default of 1, which is not hidden.
  db.insert(banners)
    .values(
      pictures.map((picture, sort) => ({
        id: newId(),
        banner: storeFile(`${picture.name}.svg`, draw(picture)),
        link: picture.link,
        sort,
      })),
    )
    .run()
}
