/**
 * Fonts for files that bring none, and how some of them write Chinese, Japanese and Korean. Each is
 * fetched when a page needs it.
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

/** Finds them under the names that the build has given them. */
export class PdfReaderFiles {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const answer = await fetch(addresses.get(filename)!);
    if (!answer.ok) throw new Error(`${filename} answered ${answer.status}.`);
    return new Uint8Array(await answer.arrayBuffer());
  }
}
