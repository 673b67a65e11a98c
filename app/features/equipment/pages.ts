/*
 * Registers the routes for abnormal devices, maintenance and spot checks. Where roles share a
 * page, inTrees spreads one record over their trees; where the screen or settings differ, a path
 * is written out. Through copies, teams get the working screen and districts a sample under the
 * same page name. Several routes share a screen, and their settings tell it which variant to show.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * These are the roles that copies gives the working screens to, so a change here moves many routes
 * at once.
 */
const teams = [Role.member, Role.leader]
/**
 * The import functions used by more than one record have names; the others stand directly in their
 * record.
 */
const deviceList = () => import('./DeviceList.vue')
const abnormalDevices = () => import('./AbnormalDevices.vue')
const checkRecord = () => import('./CheckRecord.vue')
/**
 * The value of settings.of matches a key of lists in samples/data.ts, such as checkRecords, so the
 * two have to be renamed together.
 */
const sampleList = () => import('./samples/SampleList.vue')
/**
 * Here settings.of matches a key of records in the sample data: maintained, passed or faulty.
 */
const sampleRecord = () => import('./samples/SampleRecord.vue')

/**
 * Shared by the working device list and the sample list, so that both have the same title and
 * button.
 */
const maintenance = { title: '设备保养', button: { text: '保养记录' }, ofUnit: true } as const
/**
 * Spread into three records that differ in screen or settings, one for each tree.
 */
const checks = { title: '设备点检', button: { text: '点检记录' }, ofUnit: true } as const

/** Pages that work for teams, and show districts how they look. */
const copies = (page: string, record: Omit<PageRecord, 'path'>, sample: Pick<PageRecord, 'screen' | 'settings'>) => [
  ...inTrees(page, record, teams),
  ...inTrees(page, { ...record, ...sample }, [Role.district]),
]

/**
 * Each path should be registered by one entry, which is why maintenance is split: /pagesA has the
 * working list, while leaders and districts get samples. In copies the sample is spread last, so
 * its settings replace those of the record as a whole: the faulty check has faulty: true for teams
 * and of: 'faulty' for districts.
 */
export const pages: PageRecord[] = [
  ...inTrees('vpageA/secondaryPage/equipmentAbnormality/index', { title: '设备异常', screen: abnormalDevices }, teams),
  {
    path: '/pagesB/vpageA/secondaryPage/equipmentAbnormality/index',
    title: '设备异常',
    screen: abnormalDevices,
    settings: { ofDistrict: true },
  },
  ...inTrees('vpageA/secondaryPage/equipmentAbnormality/erroMaindetails', {
    title: '详情',
    // No roles are passed here, so the default of inTrees decides which trees get this page,
    // unlike the list above it.
    screen: () => import('./AbnormalDevice.vue'),
  }),

  {
    path: '/pagesA/vpageA/equipmenTmaint/index',
    ...maintenance,
    screen: deviceList,
    settings: { folder: 'equipmenTmaint' },
  },
  ...inTrees('vpageA/equipmenTmaint/index', { ...maintenance, screen: sampleList, settings: { of: 'maintenance' } }, [
    Role.leader,
    Role.district,
  ]),
  ...copies(
    'vpageA/equipmenTmaint/indexChoose',
    { title: '设备保养', screen: () => import('./MaintenanceForm.vue') },
    { screen: () => import('./samples/SampleMaintenance.vue') },
  ),
  ...copies(
    'vpageA/equipmenTmaint/maintenanceRecord',
    { title: '保养记录', screen: () => import('./MaintenanceRecords.vue') },
    { screen: sampleList, settings: { of: 'maintenanceRecords' } },
  ),
  ...copies(
    'vpageA/equipmenTmaint/maindetails',
    { title: '详情', screen: () => import('./MaintenanceRecord.vue') },
    { screen: sampleRecord, settings: { of: 'maintained' } },
  ),
  ...inTrees(
    'vpageA/equipmenTmaint/orgChoose',
    { title: '组织机构选择', screen: () => import('./UnitChooser.vue') },
    teams,
  ),

  {
    path: '/pagesA/vpageA/equipmentSpotcheck/index',
    ...checks,
    screen: deviceList,
    settings: { folder: 'equipmentSpotcheck' },
  },
  {
    path: '/pagesC/vpagesA/equipmentSpotcheck/index',
    ...checks,
    screen: deviceList,
    settings: { folder: 'equipmentSpotcheck', isCheck: 1 },
  },
  {
    path: '/pagesB/vpageA/equipmentSpotcheck/index',
    ...checks,
    screen: sampleList,
    settings: { of: 'checks' },
  },
  ...copies(
    'vpageA/equipmentSpotcheck/indexChoose',
    { title: '', ownBar: true, screen: () => import('./CheckForm.vue') },
    { screen: () => import('./samples/SampleCheck.vue') },
  ),
  ...copies(
    'vpageA/equipmentSpotcheck/maintenanceRecord',
    { title: '点检记录', screen: () => import('./CheckRecords.vue') },
    { screen: sampleList, settings: { of: 'checkRecords' } },
  ),
  ...copies(
    'vpageA/equipmentSpotcheck/maindetails',
    { title: '详情', screen: checkRecord },
    { screen: sampleRecord, settings: { of: 'passed' } },
  ),
  ...copies(
    'vpageA/equipmentSpotcheck/erroMaindetails',
    { title: '详情', screen: checkRecord, settings: { faulty: true } },
    { screen: sampleRecord, settings: { of: 'faulty' } },
  ),
  ...copies(
    'vpageA/equipmentSpotcheck/routinecheckdetails',
    { title: '点检项明细', screen: () => import('./CheckItems.vue') },
    { screen: () => import('./samples/SampleItems.vue') },
  ),
]
