/*
 * Gives fixed answers about approvals and messages: nothing may be read through an approval, no
 * application is found, and submitting goes straight to refuse.
 */
import { refuse } from '../../core/refusal'
import type { Me } from '../../core/session'

/** Stands in for approvals and messages until they are there. */
export const mayRead = (_sourceId: string, _me: Me) => false
export const applicationOf = (_sourceId: string): { id: string } | undefined => undefined
/**
 * Unlike its neighbours, which return undefined, this one calls refuse, so a submission is
 * answered with a message.
 */
export const submitForApproval = (_kind: string, _sourceId: string, _me: Me, _steps?: string[][]): void => refuse('审批功能尚未开通')
export const registerFamily = (_kind: string, _family: { summary(id: string): string, mirror(id: string, state: number): void }): void => undefined
export const sendMessage = (_message: { type: number, title: string, context: string, receiveIds: string[], keyExtend?: string }): void => undefined
/**
 * Takes the data and keeps nothing.
 */
export const demoApplication = (_application: {
  kind: string, sourceId: string, by: string, createdTime: string, steps?: string[][]
  decisions: { by: string, result: '同意' | '不同意', message: string, time: string }[]
}): void => undefined
