/**
 * The standard fonts for files that contain none, and the character maps for some Chinese, Japanese
 * and Korean files. Each is loaded when a page needs it.
 */
const fonts = import.meta.glob<string>(
  '../../../../node_modules/pdfjs-dist/standard_fonts/*.{pfb,ttf}',
  {
    query: '?url&no-inline',
    import: 'default',
    eager: true,
  },
);
const characterMaps = import.meta.glob<string>(
  '../../../../node_modules/pdfjs-dist/cmaps/*.bcmap',
  {
    query: '?url&no-inline',
    import: 'default',
    eager: true,
  },
);
const addresses = new Map(
  Object.entries({ ...fonts, ...characterMaps }).map(([path, address]) => [
    path.split('/').at(-1)!,
    address,
  ]),
);

/** Loads these files for the PDF library, which knows only their original names. */
export class PdfReaderFiles {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const answer = await fetch(addresses.get(filename)!);
    if (!answer.ok) throw new Error(`${filename} answered ${answer.status}.`);
    return new Uint8Array(await answer.arrayBuffer());
  }
}
