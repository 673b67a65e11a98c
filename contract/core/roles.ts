/** What a user is, as `authType` in the session and `clientId` of the login reply. */
export const Role = { member: 1, leader: 2, district: 3 } as const
export type Role = (typeof Role)[keyof typeof Role]

/** Each role's tree of pages, and of learning pages. */
export const trees = {
  [Role.member]: { root: '/pagesA', folder: 'vpage', learning: '/pagesD/qualityImprovement/foreman' },
  [Role.leader]: { root: '/pagesC', folder: 'vpages', learning: '/pagesD/qualityImprovement/person' },
  [Role.district]: { root: '/pagesB', folder: 'vpage', learning: '/pagesD/qualityImprovement/group' },
} as const
