/*
 * Joins papers and daily questions; daily would win equal keys.
 */
import { daily } from './daily'
import { papers } from './papers'

export const exams = { ...papers, ...daily }
