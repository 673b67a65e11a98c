export { readShifts } from './useSystem'
