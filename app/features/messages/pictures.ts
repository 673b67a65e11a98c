/** The pictures of the message types, by their number. */
const pictures = [
  'msg-icon1',
  'msg-icon2',
  'msg-icon3',
  'msg-icon5',
  'msg-icon6',
  'msg-icon7',
  'msg-icon8',
  'msg-icon8',
]

export const pictureOf = (type: number) => pictures[type] && `/static/images/common/${pictures[type]}.svg`
