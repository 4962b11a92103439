export type Level = { value: number; name: string; face: string; chosenFace: string; saying: string; tags: string[] }

/** The levels from good to bad, with the texts of a ride's rating. */
export const LEVELS: Level[] = [
  {
    value: 1,
    name: 'verySatisfied',
    face: '/static/images/henhao.svg',
    chosenFace: '/static/images/henshaos.svg',
    saying: 'greatExperience',
    tags: [
      'intimateAndEnthusiastic',
      'considerateService',
      'reasonableRoute',
      'vehicleHygiene',
      'smooth',
      'largeInteriorSpace',
    ],
  },
  {
    value: 2,
    name: 'general',
    face: '/static/images/yiban.svg',
    chosenFace: '/static/images/yibans.svg',
    saying: 'relativelyComfortable',
    tags: ['relativelyClean', 'reasonablePrice', 'reasonableRoute', 'noDetourBehavior', 'arriveOnTime', 'noTurbulence'],
  },
  {
    value: 3,
    name: 'dissatisfied',
    face: '/static/images/zaogao.svg',
    chosenFace: '/static/images/zaogaos.svg',
    saying: 'terrible',
    tags: [
      'notClean',
      'unreasonablePrice',
      'unreasonableRoute',
      'detourBehavior',
      'notOnTime',
      'significantTurbulence',
    ],
  },
]
