/*
 * Maps the paths of the task pages to titles, bar options and screens. Each screen is a function
 * around a dynamic import, so its code is fetched when that function is called. Many pages exist
 * twice: paths under /pagesA lead to the components in samples, those under /pagesC to others, so
 * a change to one entry leaves its counterpart as it was. Where several paths share a component,
 * settings tell it which page it serves.
 */
import type { PageRecord } from '../../platform/pages'

const categories = () => import('../../components/choosers/OperationCategories.vue')
const operations = () => import('../../components/choosers/OperationChooser.vue')
/**
 * Serves both adding and editing a task; the edit page differs by the setting edits.
 */
const form = () => import('./TaskForm.vue')
/**
 * Three pages use this component and tell it by kind whether they are custom, standard or waiting.
 */
const split = () => import('./Split.vue')
/**
 * Shows both steps of the sample, categories and operations; what differs are the buttons passed
 * in settings.
 */
const sampleSteps = () => import('./samples/Steps.vue')
const sampleSplit = () => import('./samples/Split.vue')

/**
 * Paths must stay as they are spelled, with vpageA under /pagesA and /pagesB but vpagesA under
 * /pagesC.
 */
export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/task/index', title: '任务下发', screen: () => import('./samples/TaskList.vue') },
  {
    path: '/pagesC/vpagesA/task/index',
    title: '任务列表',
    button: { text: '历史记录' },
    // Not the component of the same name in samples, which the entry above loads.
    screen: () => import('./TaskList.vue'),
  },
  { path: '/pagesA/vpageA/task/add', title: '新建任务', screen: () => import('./samples/TaskForm.vue') },
  { path: '/pagesC/vpagesA/task/add', title: '新建任务', screen: form },
  {
    path: '/pagesA/vpageA/task/scate',
    title: '选择分类',
    screen: sampleSteps,
    settings: { buttons: [{ text: '下一步' }] },
  },
  {
    path: '/pagesC/vpagesA/task/scate',
    title: '选择分类',
    screen: categories,
    settings: { next: 'vpageA/task/soperations' },
  },
  {
    path: '/pagesA/vpageA/task/soperations',
    title: '选择工序',
    screen: sampleSteps,
    settings: {
      buttons: [
        { text: '上一步', levels: 1 },
        { text: '确定', levels: 3 },
      ],
    },
  },
  { path: '/pagesC/vpagesA/task/soperations', title: '选择工序', screen: operations },
  { path: '/pagesA/vpageA/task/custom', title: '自定义内容', screen: sampleSplit, settings: { isCustom: true } },
  {
    path: '/pagesC/vpagesA/task/custom',
    title: '自定义内容',
    barColor: '#377DFF',
    barText: 'white',
    screen: split,
    settings: { kind: 'custom' },
  },
  { path: '/pagesA/vpageA/task/editTask', title: '任务编辑', screen: sampleSplit },
  {
    path: '/pagesC/vpagesA/task/editTask',
    title: '任务分派',
    barColor: '#377DFF',
    barText: 'white',
    screen: split,
    settings: { kind: 'standard' },
  },
  {
    path: '/pagesA/vpageA/task/detail',
    title: '当前计划',
    ownBar: true,
    screen: () => import('./samples/Operations.vue'),
  },
  {
    path: '/pagesC/vpagesA/task/detail',
    title: '选择任务',
    barColor: '#377DFF',
    barText: 'white',
    screen: () => import('./TaskOperations.vue'),
  },
  { path: '/pagesC/vpagesA/task/records', title: '历史记录', screen: () => import('./History.vue') },
  { path: '/pagesC/vpagesA/task/edit', title: '编辑任务', screen: form, settings: { edits: true } },
  {
    path: '/pagesC/vpagesA/task/customTaskDetail',
    title: '自定义任务标准',
    // Comes from the shared components rather than from the task feature, so a change to it can
    // reach other users.
    screen: () => import('../../components/records/CustomStandard.vue'),
  },

  {
    path: '/pagesA/vpageA/task/assigned/index',
    title: '今日已分配任务',
    screen: () => import('./samples/Assigned.vue'),
  },
  { path: '/pagesC/vpagesA/task/assigned/index', title: '今日已下发任务', screen: () => import('./Issued.vue') },
  { path: '/pagesA/vpageA/task/assigned/detail', title: '详情', screen: () => import('./samples/AssignedDetail.vue') },
  { path: '/pagesC/vpagesA/task/assigned/detail', title: '详情', screen: () => import('./IssuedDetail.vue') },

  { path: '/pagesC/vpagesA/task/wait/index', title: '待下发', screen: () => import('./Waiting.vue') },
  { path: '/pagesC/vpagesA/task/wait/detail', title: '详情', screen: () => import('./WaitingDetail.vue') },
  {
    path: '/pagesC/vpagesA/task/wait/edit',
    title: '编辑任务',
    barColor: '#377DFF',
    barText: 'white',
    screen: split,
    settings: { kind: 'waiting' },
  },

  { path: '/pagesC/vpagesA/renwu/index', title: '班组任务', screen: () => import('./TaskOverview.vue') },
  {
    path: '/pagesB/vpageA/renwu/index',
    title: '',
    ownBar: true,
    shrinks: true,
    // The one page here under /pagesB and the only one with shrinks; its title is empty and it
    // sets ownBar.
    screen: () => import('./TeamDays.vue'),
  },
]
