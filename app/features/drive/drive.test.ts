// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { open, questions, record, startWholeApp, tap, told } from '../../../tests/wholeApp'
import { search } from '../../../tests/visits'
import { stack } from '../../platform/stack'
import { soon, top } from '../../testing'
import { kindOf, pictureOf, sizeText } from './kinds'

beforeAll(startWholeApp)

/**
 * The rows arrive as 制度, 安全, 2024, which is neither ascending by name nor by date or size other
 * than by chance of a single pair. The position serves as both ids.
 */
const files = [
  { fileName: '制度', isDir: 1, extendName: '', fileSize: 0, uploadTime: '2024-05-03 08:00:00' },
  { fileName: '安全', isDir: 0, extendName: 'pdf', fileSize: 300, uploadTime: '2024-05-02 08:00:00' },
  { fileName: '2024', isDir: 0, extendName: 'xlsx', fileSize: 20, uploadTime: '2024-05-01 08:00:00' },
].map((file, place) => ({ ...file, id: `${place}`, userFileId: `${place}`, filePath: '/党政工团', isCollection: 0 }))

test('folders open one within the other, and the way leads back', async () => {
  record('/panFile/getfilelist', { list: files })
  await open('/pagesD/panFile/index')
  await tap('制度')
  // The path asked for is the folder's own filePath joined with its name.
  await soon(() => expect(questions['/panFile/getfilelist']!.filePath).toBe('/党政工团/制度'))
  expect(stack.at(-1)!.page.path).toBe('/pagesD/panFile/detail')
  await soon(() => expect(top().querySelectorAll('.entry')).toHaveLength(3))
  const [folder] = top().querySelectorAll<HTMLElement>('.entry button')
  // The recorded reply is the same at each level, so this inner folder also has the filePath
  // /党政工团. Opening it leads to /党政工团/制度 once more, and the crumbs below still have two parts.
  folder!.click()
  await soon(() => expect(questions['/panFile/getfilelist']!.filePath).toBe('/党政工团/制度'))
  const crumbs = () => [...top().querySelectorAll('nav button')].map(({ textContent }) => textContent!.trim())
  expect(crumbs()).toEqual(['党政工团', '制度'])
  // The first crumb leaves the detail page for the index page.
  await tap('党政工团')
  expect(stack.at(-1)!.page.path).toBe('/pagesD/panFile/index')
})

test('files stand in the order that is chosen, a second tap turns it round', async () => {
  record('/panFile/getfilelist', { list: files })
  await open('/pagesD/panFile/index')
  // Two characters are enough to tell the names apart and cut off the ending, so 2024 reads as 20.
  const names = () =>
    [...top().querySelectorAll('.entry .name')].map(({ textContent }) => textContent!.trim().slice(0, 2))
  const found: Record<string, string> = {}
  await tap('显示方式')
  for (const order of ['名称', '修改日期', '文件大小'])
    for (const way of ['', ' back']) {
      // Each tap must change the sequence, or the wait below would never end. The fixture and the
      // sequence of orders see to that: 20,安全,制度 by date follows 制度,安全,20 by name backwards.
      const before = names().join()
      await tap(order)
      // Sorting is asynchronous, by name even with an import on the way, so the new sequence is
      // not there right after the tap.
      await soon(() => expect(names().join()).not.toBe(before))
      found[order + way] = names().join()
    }
  // By size the folder with 0 comes first, then 2024 with 20, then 安全 with 300.
  expect(found).toEqual({
    名称: '20,安全,制度',
    '名称 back': '制度,安全,20',
    修改日期: '20,安全,制度',
    '修改日期 back': '制度,安全,20',
    文件大小: '制度,20,安全',
    '文件大小 back': '安全,20,制度',
  })
})

// Endings count without regard to case, and an unknown one such as dwg still makes a document,
// with the fallback icon.
test.each([
  ['PDF', 'document', 'pdf'],
  ['JPG', 'picture', 'image'],
  ['webm', 'video', 'video'],
  ['dwg', 'document', 'file_unknown'],
])('a file that ends in %s is a %s', (extendName, kind, icon) => {
  const file = { ...files[1]!, extendName } as never
  expect([kindOf(file), pictureOf(file)]).toEqual([kind, `/static/images/file/${icon}.svg`])
})

// 1023 and 1024 stand on either side of a unit's limit. MB is told with one decimal and GB with
// two.
test.each([
  [0, '0B'],
  [1023, '1023B'],
  [1024, '1KB'],
  [1.5 * 1024 ** 2, '1.5MB'],
  [2.25 * 1024 ** 3, '2.25GB'],
])('%i bytes read %s', (bytes, text) => expect(sizeText(bytes)).toBe(text))

test('files are searched for below the folder, by some word', async () => {
  await open('/pagesD/panFile/search', { filePath: '/党政工团' })
  // A blank word must send no request, so the recorded question is still undefined and the user is
  // told to enter something. The next search shows that spaces around a word are cut off.
  await search(' ')
  expect([questions['/panFile/search'], told()]).toEqual([undefined, '请输入关键字进行搜索'])
  await search(' 安全 ')
  expect(questions['/panFile/search']).toMatchObject({ filePath: '/党政工团', fileName: '安全' })
})
