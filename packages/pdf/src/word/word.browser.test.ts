import { PDFDocument } from '@cantoo/pdf-lib';
import { base64In, bytesOf } from '@vandrel/core/base64';
import { range } from 'es-toolkit';
import { strToU8, zipSync } from 'fflate';
import { expect, onTestFinished, test } from 'vitest';
import { Pages } from '../pages/pages';
import { wordToPdf } from './word';

const office = 'http://schemas.openxmlformats.org';
const namespaces = [
  `xmlns:w="${office}/wordprocessingml/2006/main"`,
  `xmlns:r="${office}/officeDocument/2006/relationships"`,
  `xmlns:wp="${office}/drawingml/2006/wordprocessingDrawing"`,
  `xmlns:a="${office}/drawingml/2006/main"`,
  `xmlns:pic="${office}/drawingml/2006/picture"`,
].join(' ');
const relations = (...files: { id: string; type: string; target: string }[]) => {
  const typePrefix = `${office}/officeDocument/2006/relationships`;
  const entries = files.map(
    ({ id, type, target }) =>
      `<Relationship Id="${id}" Type="${typePrefix}/${type}" Target="${target}"/>`,
  );
  return `<Relationships xmlns="${office}/package/2006/relationships">${entries.join('')}</Relationships>`;
};

const run = (text: string, look = '') =>
  `<w:r><w:rPr>${look}</w:rPr><w:t xml:space="preserve">${text}</w:t></w:r>`;
const paragraph = (content: string, look = '') => `<w:p><w:pPr>${look}</w:pPr>${content}</w:p>`;
const item = (text: string, list: number) =>
  paragraph(run(text), `<w:numPr><w:ilvl w:val="0"/><w:numId w:val="${list}"/></w:numPr>`);
const cell = (text: string) =>
  `<w:tc><w:tcPr><w:tcW w:w="3000" w:type="dxa"/></w:tcPr>${paragraph(run(text))}</w:tc>`;
const borders = ['top', 'left', 'bottom', 'right', 'insideH', 'insideV'].map(
  (side) => `<w:${side} w:val="single" w:sz="8" w:color="000000"/>`,
);
const table = `<w:tbl><w:tblPr><w:tblBorders>${borders.join('')}</w:tblBorders></w:tblPr><w:tblGrid><w:gridCol w:w="3000"/><w:gridCol w:w="3000"/></w:tblGrid><w:tr>${cell('Day')}${cell('Hours')}</w:tr><w:tr>${cell('Monday')}${cell('7.5')}</w:tr></w:tbl>`;
const picture = `<w:r><w:drawing><wp:inline><wp:extent cx="914400" cy="457200"/><a:graphic><a:graphicData uri="${office}/drawingml/2006/picture"><pic:pic><pic:blipFill><a:blip r:embed="rId3"/></pic:blipFill><pic:spPr><a:xfrm><a:off x="0" y="0"/><a:ext cx="914400" cy="457200"/></a:xfrm></pic:spPr></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing></w:r>`;
/** Returns a Word field with the number that Word displayed last. */
const field = (name: string) => {
  const sign = (type: string) => `<w:r><w:fldChar w:fldCharType="${type}"/></w:r>`;
  return `${sign('begin')}<w:r><w:instrText> ${name} </w:instrText></w:r>${sign('separate')}${run('9')}${sign('end')}`;
};
const level = (format: string, text: string) =>
  `<w:lvl w:ilvl="0"><w:start w:val="1"/><w:numFmt w:val="${format}"/><w:lvlText w:val="${text}"/><w:pPr><w:ind w:left="720" w:hanging="360"/></w:pPr></w:lvl>`;
const lists = [
  level('decimal', '%1.'),
  level('bullet', '\uf0b7'),
  level('none', '%1'),
  level('bullet', '○'),
];
/** The numbers of this list start at 7. */
const listFromSeven =
  '<w:num w:numId="5"><w:abstractNumId w:val="0"/><w:lvlOverride w:ilvl="0"><w:startOverride w:val="7"/></w:lvlOverride></w:num>';

const letterSize =
  '<w:pgSz w:w="12240" w:h="15840"/><w:pgMar w:top="1440" w:right="1440" w:bottom="1440" w:left="1440" w:header="720" w:footer="720"/>';
const section = `<w:sectPr><w:headerReference w:type="default" r:id="rId2"/>${letterSize}</w:sectPr>`;

/** A header such as "Sunrise Bakery, 1 of 2". */
const headerWithNumbers = paragraph(
  `${run('Sunrise Bakery, ')}${field('PAGE')}${run(' of ')}${field('NUMPAGES')}`,
);

async function wordFile(body: string, header = headerWithNumbers): Promise<Blob> {
  const red = Object.assign(document.createElement('canvas'), { width: 20, height: 10 });
  const pen = red.getContext('2d')!;
  pen.fillStyle = 'red';
  pen.fillRect(0, 0, 20, 10);
  const png = bytesOf(base64In(red.toDataURL()));
  const kinds = lists.map(
    (list, index) => `<w:abstractNum w:abstractNumId="${index}">${list}</w:abstractNum>`,
  );
  const numberedLists = lists.map(
    (_, index) => `<w:num w:numId="${index + 1}"><w:abstractNumId w:val="${index}"/></w:num>`,
  );
  const parts: Record<string, string | Uint8Array> = {
    '_rels/.rels': relations({
      id: 'rId1',
      type: 'officeDocument',
      target: 'word/document.xml',
    }),
    'word/_rels/document.xml.rels': relations(
      { id: 'rId1', type: 'numbering', target: 'numbering.xml' },
      { id: 'rId2', type: 'header', target: 'header1.xml' },
      { id: 'rId3', type: 'image', target: 'media/a.png' },
      { id: 'rId4', type: 'header', target: 'header2.xml' },
    ),
    'word/document.xml': `<w:document ${namespaces}><w:body>${body}</w:body></w:document>`,
    'word/header1.xml': `<w:hdr ${namespaces}>${header}</w:hdr>`,
    'word/_rels/header1.xml.rels': relations({
      id: 'rId3',
      type: 'image',
      target: 'media/a.png',
    }),
    'word/header2.xml': `<w:hdr ${namespaces}>${paragraph(run('Letterhead'))}</w:hdr>`,
    'word/numbering.xml': `<w:numbering ${namespaces}>${kinds.join('')}${numberedLists.join('')}${listFromSeven}</w:numbering>`,
    'word/media/a.png': png,
  };
  const files = Object.entries(parts).map(([name, content]) => [
    name,
    typeof content === 'string' ? strToU8(content) : content,
  ]);
  return new Blob([zipSync(Object.fromEntries(files)) as BlobPart]);
}

/** Converts a Word file, and opens the PDF file. */
async function convert(body: string, header?: string) {
  const { file, ...outcome } = await wordToPdf(await wordFile(body, header));
  const pages = await Pages.open(new Blob([file as BlobPart], { type: 'application/pdf' }));
  onTestFinished(() => pages.end());
  const texts = () => Promise.all(range(pages.count).map((index) => pages.textOf(index + 1)));
  /** Draws the first page with this width, and returns its pixels. */
  const pixels = async (width = 612): Promise<ImageData> => {
    const { canvas } = (await pages.draw(1, width))!;
    return canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
  };
  return { file, pages, texts, pixels, ...outcome };
}

/** Counts the pixels whose red and green values match. */
function countPixels({ data }: ImageData, matches: (red: number, green: number) => boolean) {
  const isRedValue = (index: number) => index % 4 === 0;
  return data.filter((red, index) => isRedValue(index) && matches(red, data[index + 1]!)).length;
}
const isRed = (red: number, green: number) => red > 200 && green < 50;
const isInk = (red: number) => red < 200;

test('Converts a Word file into pages with text, lists, tables, pictures and headers', async () => {
  const rules = range(60).map((index) =>
    paragraph(run(`Rule ${index + 1} holds for everybody who works here, on every day.`)),
  );
  const { pixels, texts, missing } = await convert(
    [
      paragraph(run('Welcome, Nguyễn', '<w:b/><w:sz w:val="36"/>')),
      item('Come in time', 1),
      item('Wash your hands', 1),
      item('Bring an apron', 2),
      table,
      paragraph(picture),
      paragraph(run('☐ I agree, 李', '<w:u w:val="single"/>')),
      ...rules,
      section,
    ].join(''),
  );
  expect(missing).toBe('李');
  const [first, second, ...others] = await texts();
  expect(others).toEqual([]);
  expect(first).toMatch(
    /^Sunrise Bakery, 1 of 2\nWelcome, Nguyễn\n1. Come in time\n2. Wash your hands\n• Bring an apron\nDay Hours\nMonday 7.5\n\s*I agree, *\nRule 1 holds/,
  );
  expect(second).toMatch(
    /^Sunrise Bakery, 2 of 2\nRule \d+ holds[\s\S]*\nRule 60 holds for everybody who works here, on every day.$/,
  );
  const image = await pixels(1224);
  expect(countPixels(image, isRed)).toBeGreaterThan(144 * 72 * 0.9);
  const { data, width, height } = image;
  const isDark = (pixel: number) => data[pixel * 4]! < 150 && data[pixel * 4 + 1]! < 150;
  const hasTableLine = (y: number) => range(580).every((x) => isDark(y * width + 152 + x));
  expect(range(height).filter(hasTableLine).length).toBeGreaterThanOrEqual(3);
});

test('Keeps the text of fields, content controls and tracked changes', async () => {
  const control = (content: string) =>
    `<w:sdt><w:sdtPr/><w:sdtContent>${content}</w:sdtContent></w:sdt>`;
  const grid = '<w:tblPr/><w:tblGrid><w:gridCol w:w="3000"/></w:tblGrid>';
  const { texts } = await convert(
    [
      item('Wages', 3),
      item('Paid', 5),
      item('in time', 1),
      paragraph(
        `${run('by ')}<w:fldSimple w:instr=" DOCPROPERTY Company ">${run('Sunrise Bakery')}</w:fldSimple>`,
      ),
      paragraph(
        `<w:moveTo w:id="1">${run('within ')}</w:moveTo><w:r><w:t>10</w:t><w:noBreakHyphen/><w:t>15 days,</w:t></w:r>`,
      ),
      paragraph(
        `<w:hyperlink w:anchor="x"><w:ins w:id="2">${run('not')}</w:ins></w:hyperlink><w:del w:id="3">${run('or')}</w:del>`,
      ),
      `<w:tbl>${grid}<w:tr>${control(cell('later'))}</w:tr>${control(`<w:tr>${cell('than')}</w:tr>`)}</w:tbl>`,
      control(paragraph(control(run('agreed')))),
      section.replace(/<w:headerReference[^>]*>/, ''),
    ].join(''),
  );
  expect((await texts()).join('').split(/\s+/).join(' ')).toBe(
    'Wages 7. Paid 8. in time by Sunrise Bakery within 10-15 days, not later than agreed',
  );
});

test('A landscape section gets its own page, with the header of the section before', async () => {
  const across = '<w:sectPr><w:pgSz w:w="15840" w:h="12240" w:orient="landscape"/></w:sectPr>';
  const { file, texts } = await convert(
    [
      paragraph(run('Upright')),
      `<w:p><w:pPr>${section}</w:pPr></w:p>`,
      paragraph(run('Across')),
      across,
    ].join(''),
  );
  expect(await texts()).toEqual([
    'Sunrise Bakery, 1 of 2\nUpright',
    'Sunrise Bakery, 2 of 2\nAcross',
  ]);
  const sizes = (await PDFDocument.load(file)).getPages().map((page) => page.getWidth());
  expect(sizes).toEqual([612, 792]);
});

test('The first page can have its own header', async () => {
  const rules = range(60).map((index) => paragraph(run(`Rule ${index + 1}`)));
  const ownFirst = section.replace(
    '<w:sectPr>',
    '<w:sectPr><w:titlePg/><w:headerReference w:type="first" r:id="rId4"/>',
  );
  const { texts } = await convert([...rules, ownFirst].join(''));
  expect(await texts()).toEqual([
    expect.stringMatching(/^Letterhead\nRule 1\n/),
    expect.stringMatching(/^Sunrise Bakery, 2 of 2\nRule/),
  ]);
});

test('A letterhead covers the whole page behind the text', async () => {
  const atCorner = ['H', 'V'].map(
    (way) =>
      `<wp:position${way} relativeFrom="page"><wp:posOffset>0</wp:posOffset></wp:position${way}>`,
  );
  const letterhead = picture
    .replace('<wp:inline>', `<wp:anchor behindDoc="1">${atCorner.join('')}<wp:wrapNone/>`)
    .replace('</wp:inline>', '</wp:anchor>')
    .replaceAll('cx="914400" cy="457200"', 'cx="7772400" cy="10058400"');
  const rules = range(45)
    .map((index) => paragraph(run(`Rule ${index + 1}`)))
    .join('');
  const { pages, pixels } = await convert(rules + section, paragraph(letterhead));
  expect(pages.count).toBe(2);
  const { data, width } = await pixels();
  const isRedAt = (x: number, y: number) => {
    const index = (y * width + x) * 4;
    return isRed(data[index]!, data[index + 1]!);
  };
  expect(isRedAt(2, 2)).toBe(true);
  expect(isRedAt(609, 789)).toBe(true);

  const cover = await convert(
    paragraph(run('Handbook')) + paragraph(letterhead + run('2027')) + section,
  );
  expect(cover.pages.count).toBe(1);

  const narrow = section
    .replace('w:top="1440"', 'w:top="9000"')
    .replace('w:bottom="1440"', 'w:bottom="9000"');
  const other = await convert(paragraph(run('Welcome')) + narrow);
  expect(other.pages.count).toBe(1);
});

test('A URL that is longer than a line continues on the next line', async () => {
  const address = `https://example.com/${'handbook'.repeat(30)}`;
  const { texts } = await convert(paragraph(run(`See ${address} for more`)) + section, '');
  expect((await texts()).join('').replaceAll(/\s/g, '')).toBe(`See${address}formore`);
});

test('The first page can have no header, and text before a page break stays on its page', async () => {
  const broken = paragraph('<w:r><w:t>Cover</w:t><w:br w:type="page"/><w:t>Rules</w:t></w:r>');
  const { texts } = await convert(broken + section.replace('<w:sectPr>', '<w:sectPr><w:titlePg/>'));
  expect(await texts()).toEqual(['Cover', 'Sunrise Bakery, 2 of 2\nRules']);
});

test('A tab draws a signature line up to its tab stop', async () => {
  const tabs = '<w:tabs><w:tab w:val="right" w:pos="7200" w:leader="underscore"/></w:tabs>';
  const { pixels } = await convert(paragraph(`${run('Name:')}<w:r><w:tab/></w:r>`, tabs));
  const { data, width } = await pixels();
  const firstLine = range(72, 102);
  const columnsWithInk = range(width).filter((x) =>
    firstLine.some((y) => isInk(data[(y * width + x) * 4]!)),
  );
  // The tab stop is five inches from the margin.
  expect(Math.abs(columnsWithInk.at(-1)! - (72 + 360))).toBeLessThan(4);
  expect(columnsWithInk.length).toBeGreaterThan(320);
});

test('Keeps text boxes and the pictures of older Word versions', async () => {
  const drawn = (content: string) =>
    `<w:r><w:pict xmlns:v="urn:schemas-microsoft-com:vml">${content}</w:pict></w:r>`;
  const style = 'style="width:96pt;height:48pt"';
  const placed = 'style="position:absolute;margin-top:0;width:96pt;height:48pt"';
  const box = (shape: string) =>
    `<v:${shape} ${placed}><v:textbox><w:txbxContent>${paragraph(run(`In a ${shape}`))}</w:txbxContent></v:textbox></v:${shape}>`;
  const { pixels, texts } = await convert(
    [
      paragraph(drawn(`<v:shape ${style}><v:imagedata r:id="rId3"/></v:shape>`)),
      ...['rect', 'roundrect'].map((shape) => paragraph(drawn(box(shape)) + run('Beside it'))),
      paragraph(drawn(`<v:group coordsize="4588,254">${box('shape')}</v:group>`)),
      paragraph(
        `<w:r><w:drawing><wp:anchor><w:txbxContent>${paragraph(run('In a newer one'))}</w:txbxContent></wp:anchor></w:drawing></w:r>`,
      ),
      section.replace(/<w:headerReference[^>]*>/, ''),
    ].join(''),
  );
  expect((await texts()).join('').split(/\s*\n/)).toEqual([
    'In a rect',
    'Beside it',
    'In a roundrect',
    'Beside it',
    'In a shape',
    'In a newer one',
  ]);
  expect(countPixels(await pixels(), isRed)).toBeGreaterThan(96 * 48 * 0.9);
});

test('A ticked checkbox looks different from an empty one', async () => {
  const inkOf = async (box: string) => {
    const { pixels } = await convert(paragraph(run(box, '<w:sz w:val="72"/>')));
    return countPixels(await pixels(), isInk);
  };
  expect(await inkOf('☒')).toBeGreaterThan(await inkOf('☐'));
});

/** Converts a paragraph, and returns its text and the number of pixels with ink. */
async function convertParagraph(content: string) {
  const { pages, texts, pixels, missing, hasGaps } = await convert(
    paragraph(content) + section,
    '',
  );
  const ink = countPixels(await pixels(), isInk);
  const text = (await texts()).join('').trim();
  // Closes the file now, because some tests open many.
  pages.end();
  return { text, ink, missing, hasGaps };
}

test('Keeps the choices of old form fields', async () => {
  const oldField = (data: string) => {
    const begin = `<w:fldChar w:fldCharType="begin"><w:ffData>${data}</w:ffData></w:fldChar>`;
    return `<w:r>${begin}</w:r><w:r><w:fldChar w:fldCharType="end"/></w:r>`;
  };
  const entries = ['Weekly', 'Biweekly'].map((name) => `<w:listEntry w:val="${name}"/>`).join('');
  const list = (result: string) => oldField(`<w:ddList>${result}${entries}</w:ddList>`);
  expect(await convertParagraph(list('<w:result w:val="1"/>'))).toMatchObject({ text: 'Biweekly' });
  expect(await convertParagraph(list(''))).toMatchObject({ text: 'Weekly' });

  const checkBox = (state: string) => oldField(`<w:checkBox>${state}</w:checkBox>`);
  const empty = await convertParagraph(checkBox('<w:default w:val="0"/>'));
  const ticked = await convertParagraph(checkBox('<w:default w:val="0"/><w:checked/>'));
  const unticked = await convertParagraph(checkBox('<w:default w:val="1"/><w:checked w:val="0"/>'));
  expect(empty.ink).toBeGreaterThan(0);
  expect(ticked.ink).toBeGreaterThan(empty.ink);
  expect(unticked.ink).toBe(empty.ink);
});

const symbol = (typeface: string, code: string) =>
  `<w:r><w:sym w:font="${typeface}" w:char="${code}"/></w:r>`;

test.each([
  ['Wingdings', 'F0FD'],
  ['Wingdings', 'F0FB'],
  ['Symbol', 'F0B3'],
  ['Wingdings 2', 'F052'],
])('Keeps the symbol of the font %s with the code %s', async (typeface, code) => {
  const { ink, ...others } = await convertParagraph(symbol(typeface, code));
  expect(ink).toBeGreaterThan(0);
  expect(others).toMatchObject({ missing: '', hasGaps: false });
});

test('Reports unknown symbols, but replaces all kinds of bullets', async () => {
  const unknown = await convertParagraph(symbol('Wingdings', 'F04A'));
  expect(unknown.missing).toBe('\uf04a');
  const bullet = await convertParagraph(run('● Yes'));
  expect(bullet).toMatchObject({ text: '• Yes', missing: '' });
  const listItem = await convert(item('Aprons', 4) + section);
  expect(listItem.missing).toBe('');
});

test('Reports a missing chart', async () => {
  const chart =
    '<w:r><w:drawing><wp:inline><a:graphic><a:graphicData><c:chart xmlns:c="c"/></a:graphicData></a:graphic></wp:inline></w:drawing></w:r>';
  const converted = await convertParagraph(chart + run('Above'));
  expect(converted).toMatchObject({ text: 'Above', hasGaps: true });
});

test('A Word file without a page size gets US Letter pages', async () => {
  const { file } = await convert(paragraph(run('Welcome')));
  const [page] = (await PDFDocument.load(file)).getPages();
  expect(page!.getSize()).toEqual({ width: 612, height: 792 });
});

test('Rejects a file that isn’t really a Word file', async () => {
  await expect(wordToPdf(new Blob(['Hello']))).rejects.toMatchObject({ fault: 'damaged' });
});
