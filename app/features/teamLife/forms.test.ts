// @vitest-environment happy-dom
import { beforeAll, test } from 'vitest'
import { play, type Form } from '../../../tests/forms'
import { startWholeApp } from '../../../tests/wholeApp'
import { today } from '../../core/dates'

beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me' })
})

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
