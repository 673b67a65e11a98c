// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { answers, asked, here, refused, said, seen, show, startPlaces, tap, write } from '../../components/testing'
import { soon, top } from '../../testing'
import Folder from './Folder.vue'
import Root from './Root.vue'
import Search from './Search.vue'

/**
 * Defaults for each row below, which overrides what it needs. 2048 bytes is the 2KB that the sheet
 * of actions shows later.
 */
const entry = { isDir: 0, extendName: '', fileSize: 2048, uploadTime: '2024-05-06 07:08:09', isCollection: 0 }
/**
 * The userFileId runs from f0 for the folder to f3 for the video, and the tests pick rows by these
 * positions.
 */
const files = [
  { fileName: '制度', isDir: 1 },
  { fileName: '安全', extendName: 'pdf', isCollection: 1 },
  { fileName: '合影', extendName: 'jpg' },
  { fileName: '班会', extendName: 'mp4' },
].map((file, place) => ({ ...entry, ...file, id: `${place}`, userFileId: `f${place}`, filePath: '/党政工团/学习' }))

beforeAll(() => startPlaces('/pagesD/panFile/detail', '/pagesD/panFile/search'))
beforeEach(() => {
  // The shared objects are changed in place, which restores a list that an earlier test had
  // replaced. Since ptoken is set, a test that wants to see the login has to remove it first.
  Object.assign(answers, { '/user/login': { token: 'new' }, '/panFile/getfilelist': { list: files } })
  Object.assign(localStorage, { ptoken: 'key', authType: '2', apphost: 'https://mine.example' })
})

const time = '2024/05/06 07:08'
/**
 * The order of the parameters has to match addressOf, since the tests compare text.
 */
const keys = (file: string, isMin: boolean, token = 'key', batch = '') =>
  `userFileId=${file}&isMin=${isMin}&shareBatchNum=${batch}&extractionCode=&token=${token}`
/**
 * Pictures and videos show a reduced preview (isMin is true), the document shows an icon of its
 * kind. The folder has no button for more actions, so the first such button belongs to 安全.
 */
const rows = [
  `dir 制度 ${time}`,
  `PDF@2x 安全 .pdf ${time} 更多操作`,
  `preview?${keys('f2', true)} 合影 .jpg ${time} 更多操作`,
  `preview?${keys('f3', true)} 班会 .mp4 ${time} 更多操作`,
].join(' ')
/**
 * A folder asks for its rows in one page of 10000, whereas the first level reads 20 at a time.
 */
const listOf = (filePath: string) => `/panFile/getfilelist?currentPage=1&pageCount=10000&filePath=${filePath}`

test('each part of the way leads to its folder, and the first one out', async () => {
  // The path is given without a leading slash, and the requests below still have one.
  const way = { filePath: '党政工团/学习/一/二', label: '资料' }
  await show(Folder, {}, { query: way })
  expect(seen()).toBe(`返回 资料 显示方式 位置 党政工团 / 学习 / 一 / ✓ 二 ${rows}`)
  // Tapping the part that is already open sends nothing, so two requests are expected: the first
  // one and that for 学习.
  await tap('二', '学习')
  expect(asked).toEqual([listOf('/党政工团/学习/一/二'), listOf('/党政工团/学习')])
  expect(seen()).toBe(`返回 资料 显示方式 位置 党政工团 / ✓ 学习 ${rows}`)
  // The folder opens on the same screen, and its name is added to the path 党政工团/学习.
  await tap('制度')
  expect(asked.at(-1)).toBe(listOf('/党政工团/学习/制度'))
  await tap('党政工团')
  expect(here().path).toBe('/second')
})

test('the first level is read on, also after a failure, and leads to its folders and to the search', async () => {
  // Twenty rows fill a whole page, so there may be more to load. The four rows of the second page
  // fall short of 20 and end the list.
  const many = Array.from({ length: 20 }, (_, place) => ({ ...files[1]!, id: `more ${place}` }))
  // The first request fails, and the answer is exchanged before the retry, which has to start at
  // page 1 again.
  answers['/panFile/getfilelist'] = refused('繁忙')
  await show(Root, {}, { query: { label: '学习' } })
  answers['/panFile/getfilelist'] = ({ currentPage }: { currentPage: string }) => ({
    list: currentPage === '1' ? many : files,
  })
  await tap('重试', '加载更多')
  await soon(() => expect(seen()).toContain('没有更多'))
  // Page 1 is asked for twice, once in vain, and the set counts it once.
  expect([...new Set(asked)].filter(path => path.includes('list'))).toEqual(
    [1, 2].map(page => `/panFile/getfilelist?currentPage=${page}&pageCount=20&filePath=/学习`),
  )
  // 20 files of the first page and 3 of the second have the button; the folder has none.
  expect(seen().match(/更多操作/g)).toHaveLength(23)
  await tap('搜索')
  expect(here()).toMatchObject({ path: '/pagesD/panFile/search', query: { filePath: '/学习' } })
  answers['/panFile/getfilelist'] = { list: files }
  await show(Root, {}, { query: { label: '学习' } })
  await tap('制度')
  // The detail page gets its path without a leading slash, unlike the search page above.
  expect(here()).toMatchObject({ path: '/pagesD/panFile/detail', query: { filePath: '学习/制度', label: '学习' } })
})

test('the drive is opened once, and anew after it has refused', async () => {
  localStorage.removeItem('ptoken')
  await show(Root)
  // With no token stored, the login has to come before the list.
  expect([asked[0], localStorage.ptoken]).toEqual(['/user/login', 'new'])
  // The second visit still has the token "new", so its first request goes to the drive itself and
  // not to the login. The refusal then removes the token.
  answers['/panFile/getfilelist'] = refused('已过期')
  await show(Root)
  expect([asked[0], 'ptoken' in localStorage]).toEqual([expect.stringContaining('/panFile/'), false])
})

test('each kind of file opens as it can be looked at', async () => {
  // A document opens in a window of its own, so window.open is replaced to record the address.
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  await show(Folder, {}, { query: { filePath: '党政工团/学习' } })
  const look = (place: number) => top().querySelectorAll<HTMLElement>('.entry .open')[place]!.click()
  look(1)
  expect(opened.mock.calls[0]![0]).toContain(`/filetransfer/preview?${keys('f1', false, '')}`)
  // A video plays from the download address, while the picture below uses the preview address in
  // full size, with isMin false.
  look(3)
  await soon(() =>
    expect(document.querySelector('video')!.src).toContain(`/filetransfer/downloadfile?${keys('f3', false)}`),
  )
  look(2)
  await soon(() =>
    expect(document.querySelector<HTMLImageElement>('.van-image-preview img')!.src).toContain(keys('f2', false)),
  )
})

test('a file is marked, unmarked and shared, and a district could do more with it', async () => {
  const share = vi.fn()
  // navigator gets a share function that merely records, so the title and address handed over can
  // be compared.
  Object.assign(navigator, { share })
  answers['/panFile/share'] = { shareBatchNum: 'batch' }
  await show(Folder, {}, { query: { filePath: '党政工团/学习' } })
  await tap('更多操作')
  // What follows the heading of the sheet is compared, since the list behind it is part of the
  // seen text too.
  const sheet = () => seen().split('文件操作 关闭 文件操作 ')[1]
  // 安全 starts out marked (isCollection is 1), which is why the first tap on 收藏 takes the mark away
  // and the second sets it again.
  expect(sheet()).toBe(`PDF@2x 安全.pdf ${time} 2KB icon_fenxiang 分享 icon-sc-ac 收藏`)
  await tap('收藏')
  expect([said(), sheet()]).toEqual(['取消收藏成功', expect.stringContaining('icon-sc 收藏')])
  await tap('收藏')
  expect([said(), sheet()]).toEqual(['收藏成功', expect.stringContaining('icon-sc-ac 收藏')])
  await tap('分享')
  // The batch number comes from the reply to the share request and has to turn up in the shared
  // address.
  expect(share.mock.calls).toEqual([[{ title: '安全', url: expect.stringContaining(keys('f1', false, '', 'batch')) }]])
  // The sheet depends on authType: with 3 it also offers renaming and deleting. The screen is
  // shown anew so that it reads the changed value.
  localStorage.authType = '3'
  await show(Folder, {}, { query: { filePath: '党政工团/学习' } })
  await tap('更多操作')
  expect(sheet()).toMatch(/重命名 删除$/)
})

test('what is found stands by kind, the first three of each until all are asked for', async () => {
  const found = (file: (typeof files)[number], id: string, name: string) => {
    return { ...file, id, highLight: { fileName: [name] } }
  }
  // Four documents are one more than a group shows at first. The folder comes last in the reply,
  // yet its group is expected first.
  answers['/panFile/search'] = [
    ...[0, 1, 2, 3].map(place => found(files[1]!, `${place}`, `<em>安</em>全${place}`)),
    found(files[0]!, 'folder', '制度'),
  ]
  await show(Search, {}, { query: { filePath: '/党政工团' } })
  await write('安')
  await tap('搜索')
  // The search counts its pages from 0, the lists count from 1.
  expect(asked).toEqual(['/panFile/search?currentPage=0&pageCount=1000&filePath=/党政工团&fileName=安'])
  // 视频 is the last of the kinds to choose from, so the results begin after it.
  const groups = () => seen().split('视频 ')[1]
  const place = `${time} 位置：党政工团/学习`
  // The marked part of a name is an element of its own, so 安 and 全0 are read with a space between
  // them.
  const documents = [0, 1, 2, 3].map(number => `PDF@2x 安 全${number} .pdf ${place}`)
  const folders = `文件夹 dir 制度 ${place}`
  // The folders' group has a single entry and therefore no line that offers all of them.
  expect(groups()).toBe([folders, '文件', ...documents.slice(0, 3), '全部4项'].join(' '))
  await tap('全部4项')
  expect(groups()).toBe([folders, '文件', ...documents, '全部4项'].join(' '))
  await tap('图片')
  expect(groups()).toBe('empty-bg 暂未搜索到更多结果')
  await tap('全部', '制度')
  // The found folder's filePath loses its leading slash and gains the folder's name.
  expect(here()).toMatchObject({ path: '/pagesD/panFile/detail', query: { filePath: '党政工团/学习/制度' } })
})
