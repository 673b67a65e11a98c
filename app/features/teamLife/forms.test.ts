// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { footer, look, play, refuse, type Fault, type Form } from '../../../tests/forms'
import { afresh, answerWith, asked, open, questions, record, sent, startWholeApp, tap } from '../../../tests/wholeApp'
import { today } from '../../core/dates'
import { stack } from '../../platform/stack'
import { soon, top } from '../../testing'

beforeAll(() => {
  startWholeApp()
  // Assigning to localStorage stores the entry, so the pages find a user id from the first test
  // on.
  Object.assign(localStorage, { userId: 'me' })
})

// The dates are not among the texts, yet they are expected in the record: the form starts with
// today for both. The picture arrives as the path of its file.
test.each<Form>([
  {
    page: '/pagesC/vpagesA/activity/add',
    texts: { 主题名称: '篮球赛', 活动简介: '周六' },
    taps: ['添加图片'],
    send: ['确定'],
    sends: 'POST /ActivityPhotos/add',
    record: {
      title: '篮球赛',
      introduction: '周六',
      beginTime: today(),
      endTime: today(),
      mapUrl: '/files/photo.png',
    },
  },
])('a form sends all that was filled in, also after a refusal, and leads on: $sends', play)

// Each case gives the message, the page, the texts to write and the taps. The first has a picture
// but no title, so the title is what is asked for.
test.each<Fault>([
  ['请填写主题名称', '/pagesC/vpagesA/activity/add', {}, ['添加图片', '确定']],
  ['请填写活动简介', '/pagesC/vpagesA/activity/add', { 主题名称: '篮球赛' }, [footer('确定')]],
  ['请上传封面图', '/pagesC/vpagesA/activity/add', { 主题名称: '篮球赛' }, ['确定']],
])('%s: %s sends nothing', refuse)

test.each([
  ['上传照片', { images: [{ fileName: 'photo.png', filePath: '/files/photo.png', fileTypeName: 'IMAGE' }] }],
  ['上传视频', { videos: [{ fileName: 'film.mp4', filePath: '/files/film.mp4', fileTypeName: 'VIDEO' }] }],
])('%s puts a moment into the album, which is read anew', async (button, files) => {
  await open('/pagesC/vpagesA/activity/components/caseView', { id: 'album' })
  // Forgets the requests of opening the page. Otherwise the first reading of the album would pass
  // for the one after the upload.
  afresh()
  await tap(button)
  await soon(() => expect(asked).toContain('/ActivityPhotos/findById'))
  // The kind of file decides the field: pictures go into images and films into videos, and the
  // other field is not sent at all.
  expect(sent).toEqual([{ name: 'POST /SplendidMoment/add', body: { sourceId: 'album', ...files } }])
})

test('a second tap at a thumb takes the like back', async () => {
  record('/SplendidMoment/query', { id: 'moment', liked: false, likeNum: 3 })
  await open('/pagesC/vpagesA/activity/components/caseView', { id: 'album' })
  afresh()
  // Looked up anew each time, since the number may be drawn again after a tap.
  const thumb = () => top().querySelector<HTMLElement>('[aria-label=点赞]')!
  const counts = [thumb().textContent]
  for (let taps = 0; taps < 2; taps++) {
    await tap('点赞')
    counts.push(thumb().textContent)
  }
  // The count follows the taps from the 3 that was received: 4 with the own like, and 3 again
  // without it.
  expect(counts.map(Number)).toEqual([3, 4, 3])
  // The wish travels in the query of a GET request, so it is the text true or false and not a
  // boolean.
  expect(sent.map(({ name, body }) => [name, (body as { isOn: string }).isOn])).toEqual([
    ['GET /SplendidMoment/giveAlike', 'true'],
    ['GET /SplendidMoment/giveAlike', 'false'],
  ])
})

// The message only knows the check. With isChecked 0 the page is opened for the device, with 1 for
// the record of the check itself.
test.each([
  ['0', '/pagesD/deviceManagement/deviceCheck/details', { id: 'pump' }],
  ['1', '/pagesD/deviceManagement/checkRecord/details', { id: 'check' }],
])('a message about a check that is done (%s) leads to %s', async (isChecked, page, query) => {
  record('/StationMessage/pageQuery', { title: '点检提醒', keyExtend: 'check' })
  record('/DeviceCheckRecord/findDetailMergeCycle', { isChecked, deviceId: 'pump' })
  await open('/pagesC/vpagesA/message/detail', { type: '1' })
  await tap('去点检')
  await soon(() => expect(stack.at(-1)).toMatchObject({ page: { path: page }, query }))
})

test('a district reads what the team stands for that it has chosen', async () => {
  const team = record('/Org/query')
  // Id and label are the same, so the question shows directly which team was chosen. The first
  // team is taken on opening.
  answerWith(
    '/Org/query',
    ['早班', '夜班'].map(label => ({ ...team, id: label, label })),
  )
  await open('/pagesB/vpageA/culture/index')
  expect(questions['/TeamCulture/findByOrgId']).toEqual({ orgId: '早班' })
  // The first tap is on the name of the present team, the second on the other one.
  await tap('早班', '夜班')
  expect(questions['/TeamCulture/findByOrgId']).toEqual({ orgId: '夜班' })
})

// This pair of source and type has no view of its own, so a message has to stand in its place.
test('a manuscript that cannot be shown says so', () =>
  look(
    'of an unknown kind',
    '/pagesC/vpagesA/activity/components/advertiseView',
    '/PublicityManuscript/findById',
    { source: 0, type: 1 },
    ['当前版本不支持'],
  ))
