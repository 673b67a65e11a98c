import { db } from '../../core/database'
import { storeFile } from '../../core/demo'
import { newId } from '../../core/ids'
import { banners } from './tables'

const pictures = [
  {
    name: 'banner-safety',
    title: '安全生产 警钟长鸣',
    line: '不安全不生产，隐患不排除不生产',
    sky: '#3470FF',
    hill: '#2454C7',
    link: '/culture/index',
  },
  {
    name: 'banner-team',
    title: '班组建设 从我做起',
    line: '人人都是班组长，争创五型班组',
    sky: '#12875A',
    hill: '#0C6644',
    link: '/activity/index',
  },
  {
    name: 'banner-campaign',
    title: '安全生产专项行动',
    line: '查隐患 · 反三违 · 保平安',
    sky: '#4A5A8A',
    hill: '#33406B',
    link: '/culture/index',
  },
]

const draw = ({
  title,
  line,
  sky,
  hill,
}: (typeof pictures)[number]) => `<svg xmlns="http://www.w3.org/2000/svg" width="732" height="300" viewBox="0 0 732 300" font-family="sans-serif" fill="#fff">
  <path fill="${sky}" d="M0 0h732v300H0z"/><circle cx="610" cy="86" r="40" fill-opacity=".18"/>
  <path fill="${hill}" d="M0 300V238l120-44 130 52 118-70 150 74 96-46 118 52v44z"/>
  <path fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="6" d="M560 252l34-118 34 118M572 210h44M582 174h24M594 134l74 118"/><circle cx="594" cy="128" r="14" fill="none" stroke="#fff" stroke-width="6"/>
  <text x="44" y="112" font-size="42" font-weight="700">${title}</text><text x="46" y="160" font-size="24" fill-opacity=".9">${line}</text>
</svg>`

export function homeDemo(): void {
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
