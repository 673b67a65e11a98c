/*
 * Seeds a district's knowledge base with demo course types, courses and chapters, and stores the
 * files to which they point. addCourses inserts the types first, then the courses, then the
 * chapters, since later rows carry ids made for earlier ones. Lessons and chapters both pass
 * through contentOf, which gives them the same content columns. The `course-` prefix under which
 * storeCourseFiles stores a file must stay the same as the one in addressOf, or the addresses lead
 * nowhere.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { db } from '../../core/database'
import { storeFile, storeWebsite, timeAgo } from '../../core/demo'
import { covers } from './demoCovers'
import { lessons, types, type Part } from './demoLessons'
import { chapters, courses, courseTypes } from './tables'

const files = new URL('./demoFiles/', import.meta.url)
const routes = `<h1>避灾路线</h1><p>火灾、瓦斯事故：迎着新鲜风流撤离。</p><ol><li>工作面 → 运输巷 → 进风大巷 → 副井 → 地面</li>
<li>工作面 → 回风巷 → 联络巷 → 进风大巷 → 主斜井 → 地面</li></ol><p>水害：向高处撤离，不得进入独头巷道。</p>`

/** Puts pictures, videos and documents where the addresses of the courses lead. */
export function storeCourseFiles(): void {
  // Reads whatever lies in the folder as a file, so a subfolder there would make readFileSync
  // throw.
  for (const name of readdirSync(files)) storeFile(`course-${name}`, readFileSync(new URL(name, files)))
  for (const { name, picture } of covers) storeFile(`course-${name}`, picture)
  storeWebsite('course-routes', '避灾路线', routes)
}

const addressOf = (name: string | undefined) => (name ? `/files/course-${name}` : '')

/**
 * A link goes before a document and a document before a video. A part with ventilation.pdf gets
 * fileType 1, source 2 and the url /files/course-ventilation.pdf; a part with none of the three
 * gets an empty url.
 */
function contentOf({ name, points = [], cover, video, document, isLink }: Part) {
  const picture = cover && `<p><img src="${addressOf(cover)}" alt=""></p>`
  return {
    name,
    cover: addressOf(cover),
    fileType: video ? 0 : 1,
    source: isLink ? 1 : document ? 2 : 0,
    url: addressOf(isLink ? 'routes.html' : (document ?? video)),
    body: `<h3>${name}</h3>${points.map(point => `<p>${point}</p>`).join(picture ?? '')}`,
  }
}

/** Fills the knowledge base of a district, and answers the ids of its courses. */
export function addCourses(orgId: string): string[] {
  // Ids count from 1 but `sort` from 0. A lesson's `type` is a position in this array, so type 2
  // leads to the id that ends in 3.
  const typeIds = types.map((_, sort) => `course-type-${orgId}-${sort + 1}`)
  db.insert(courseTypes)
    .values(types.map((name, sort) => ({ id: typeIds[sort]!, orgId, name, sort })))
    .run()
  // The first lesson is dated with 60 days and the tenth with 15. A fourteenth would get a
  // negative number.
  const rows = lessons.map((lesson, index) => ({
    id: `course-${orgId}-${index + 1}`,
    orgId,
    knowledgeBaseTypeId: typeIds[lesson.type]!,
    author: lesson.author,
    introduction: lesson.points[0]!,
    type: Number(!!lesson.chapters),
    createdTime: timeAgo(60 - index * 5, '10:00'),
    publishedSince: timeAgo(60 - index * 5, '10:00'),
    ...contentOf(lesson),
  }))
  db.insert(courses).values(rows).run()
  // Without a video the last chapter stays unpublished: of four, places 0 to 2 are published. The
  // minute is one digit after `10:0`, which holds for up to nine chapters.
  const parts = lessons.flatMap(({ chapters = [], video }, index) =>
    chapters.map((chapter, place) => ({
      id: `chapter-${orgId}-${index + 1}-${place + 1}`,
      knowledgeBaseId: rows[index]!.id,
      isPublish: Number(!!video || place < chapters.length - 1),
      createdTime: timeAgo(60 - index * 5, `10:0${place + 1}`),
      publishedSince: timeAgo(60 - index * 5, `10:0${place + 1}`),
      ...contentOf(chapter),
    })),
  )
  db.insert(chapters).values(parts).run()
  return rows.map(({ id }) => id)
}
