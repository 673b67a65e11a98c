export { default as SampleChooser } from './samples/Chooser.vue'
export { sampleLines } from './samples/rows'
