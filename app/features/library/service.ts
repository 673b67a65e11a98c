export { useStudyTime, visitSaved } from './useStudyTime'
