export { identifySession, sessionIdOf } from './sessions'
