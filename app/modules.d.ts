declare module '@vant/touch-emulator'
declare module 'virtual:catalogue' {
  const components: import('../scripts/catalogue').Described[]
  export default components
}
