import { expect, test } from 'vitest'
import { logIn, top } from './browser'

test('a district makes a plan of weighted tasks and gives one of them to a team', async () => {
  const { page, faults } = await logIn('B1001')
  const screen = top(page)
  const tap = (name: string) => screen.getByRole('button', { name }).click()
  const task = (number: number) => screen.getByRole('region', { name: `任务${number}` })

  await screen.getByText('计划下发').click()
  await screen.getByText('未开始').first().waitFor()
  await tap('新建计划')
  await screen.getByPlaceholder('请输入计划编码').fill('计划-1')
  await screen.getByPlaceholder('请输入计划名称').fill('皮带机头硐室整修')
  await screen.getByText('请选择人员').click()
  await screen.getByRole('checkbox').first().click()
  await tap('确认(已选1人)')

  // One by the enterprise's standard …
  await tap('新增任务')
  await screen.getByRole('button', { name: '综采作业' }).click()
  await screen.getByRole('radio').nth(1).click()
  await tap('下一步')
  await screen.getByRole('checkbox').first().click()
  await tap('确定')
  const fill = async (number: number, weight: string) => {
    await task(number).getByPlaceholder('请输入任务数量').fill('10')
    await task(number).getByText('请选择计量单位').click()
    await screen.getByRole('radio').first().click()
    await tap('确定')
    await task(number).getByPlaceholder('请输入权重').fill(weight)
  }
  await fill(1, '10.34')

  // … and three in the district's own words.
  await tap('新增任务')
  await tap('自定义任务')
  for (const [index, name] of ['清理浮煤', '更换托辊', '刷白巷帮'].entries()) {
    if (index) await tap('新增任务')
    await task(index + 1).locator('textarea').first().fill(name)
  }
  await tap('确定')
  await fill(2, '31.46')
  await fill(3, '51.46')
  await fill(4, '6.7')
  await screen.getByText('还差 0.04%').waitFor()
  await tap('确定')
  await screen.getByText('计划编码不能包含汉字').waitFor()
  await screen.getByPlaceholder('请输入计划编码').fill('ZX-1')
  await tap('确定')
  await page.getByText('权重之和必须为100').waitFor()
  await task(4).getByPlaceholder('请输入权重').fill('6.74')
  await screen.getByText('权重合计 100.00%').waitFor()
  await tap('确定')

  await screen.getByText('皮带机头硐室整修').click()
  await expect.poll(() => screen.getByRole('radio').count()).toBe(4)
  await screen.getByRole('radio', { name: '更换托辊' }).click()
  await tap('确定')
  await screen.getByText('责任班组').click()
  await screen.getByRole('radio', { name: '综采一队生产一班' }).click()
  await tap('确认')
  await screen.getByLabel('分派数量').fill('10.01')
  await tap('分派')
  await page.getByText('分派数量不能大于待分配数量').waitFor()
  await screen.getByLabel('分派数量').fill('10')
  await tap('分派')
  await tap('是')
  await screen.getByRole('radio', { name: /更换托辊.*进行中/ }).waitFor()

  await screen.getByText('历史记录').click()
  await screen.getByText('综采一队生产一班').waitFor()
  expect(faults).toEqual([])
})
