/*
 * Compares the pictures of all tiles with the files in the public folder.
 */
import { expect, test } from 'vitest'
import { homeTiles, workbenches } from './tiles'

test('every tile has its picture', () => {
  const pictures = Object.keys(import.meta.glob('../../public/static/images/tiles/*')).map(path =>
    path.replace('../../public', ''),
  )
  const groups = Object.values(workbenches).flat()
  const tiles = [...groups.flatMap(({ navs }) => navs), ...Object.values(homeTiles).flat()]
  // What remains are the missing pictures, so a failure names them.
  expect(tiles.map(({ picture }) => picture).filter(picture => !pictures.includes(picture))).toEqual([])
})
