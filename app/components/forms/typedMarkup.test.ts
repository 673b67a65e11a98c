// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { decoded, withoutTags } from './typedMarkup'

// In the first row 20% and 附录A do not begin with a Latin letter, so only their "<" is matched and
// escaped; abc has the shape of a tag, but no such element is known, so it is escaped too.
test.each([
  [
    '瓦斯<CH4上限\n氧气 <20%，见<附录A>、<Ⅲ级>与<abc>',
    '瓦斯&lt;CH4上限<br/>氧气 &lt;20%，见&lt;附录A>、&lt;Ⅲ级>与&lt;abc>',
  ],
  [
    '&lt;p class=&quot;a&quot;&gt;先<B>停机</B>&lt;/p&gt;再&amp;检查<br/>R&D',
    '<p class="a">先<B>停机</B></p>再&amp;检查<br/>R&amp;D',
  ],
  ['<img src="x.png"/>挂牌', '<img style="width:100%" src="x.png"/>挂牌'],
])('typed text keeps its words, and markup stays markup: %s', (text, markup) => expect(decoded(text)).toBe(markup))

test('only tags are taken out of a text, no limits', () => {
  expect(withoutTags('<p class="a">瓦斯<1%，<b>风速</b>>0.25m/s<br/></p>')).toBe('瓦斯<1%，风速>0.25m/s')
})
