/*
 * Names the demo scenes and maps each one to the path of its picture.
 */
import { demoPicture } from '../../core/demoPictures'

/**
 * Stories take their pictures by position, so the order matters.
 */
const scenes = ['oath', 'match', 'trees', 'class', 'rescue'] as const
export type Scene = (typeof scenes)[number]

/** Pictures of the mine's life. */
export const storeScenes = () =>
  Object.fromEntries(scenes.map(name => [name, demoPicture(`life-${name}`)])) as Record<Scene, string>
