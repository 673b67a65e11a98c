const files = import.meta.glob<string>('../../../node_modules/pdfjs-dist/cmaps/*.bcmap', {
  query: '?url&no-inline',
  import: 'default',
  eager: true,
  exhaustive: true,
})

/** How documents that do not bring their own font write Chinese, Japanese and Korean letters. */
export class PdfLetters {
  async fetch({ name }: { name: string }) {
    const reply = await fetch(files[`../../../node_modules/pdfjs-dist/cmaps/${name}.bcmap`]!)
    return { cMapData: new Uint8Array(await reply.arrayBuffer()), isCompressed: true }
  }
}
