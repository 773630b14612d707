import {
  decodePDFRawStream,
  degrees,
  PDFDocument,
  PDFHexString,
  PDFName,
  type PDFPage,
  PDFRawStream,
} from '@cantoo/pdf-lib';
import typeface from '@expo-google-fonts/noto-sans/400Regular/NotoSans_400Regular.ttf?url';
import { expect, test } from 'vitest';
import { Pages } from '../pages/pages';
import { formEngine, missingLetters, type PageBox, type PlacedField } from './write';

const { read, change, fill, stamp } = formEngine;

async function sheet(
  prepare?: (page: PDFPage, document: PDFDocument) => unknown,
): Promise<Uint8Array> {
  const document = await PDFDocument.create();
  await prepare?.(document.addPage([612, 792]), document);
  return document.save();
}
const text = (box: Omit<PageBox, 'page'>, name = 'Full name'): PlacedField => ({
  id: '',
  box: { page: 1, ...box },
  data: {
    type: 'Tx',
    name,
    elementId: name.toLowerCase().replace(' ', '-'),
    textSize: '12',
    hexColor: '#222222',
    isRequired: 'true',
  },
});

/**
 * Returns how dark each part of a picture is, within the smallest frame around its ink. The result
 * doesn't depend on the size, but it shows letters that are cut off.
 */
function shapeOf(picture: HTMLCanvasElement, { x, y, width, height }: Omit<PageBox, 'page'>) {
  const { data } = picture.getContext('2d')!.getImageData(x, y, width, height);
  const dark: [x: number, y: number, ink: number][] = [];
  for (let at = 0; at < data.length; at += 4) {
    const ink = ((255 - data[at]!) * data[at + 3]!) / 255 ** 2;
    if (ink > 0.3) dark.push([(at / 4) % width, Math.floor(at / 4 / width), ink]);
  }
  const left = Math.min(...dark.map(([x]) => x));
  const right = Math.max(...dark.map(([x]) => x)) + 1;
  const top = Math.min(...dark.map(([, y]) => y));
  const bottom = Math.max(...dark.map(([, y]) => y)) + 1;
  const columns = 60;
  const rows = 12;
  const parts = Array<number>(columns * rows).fill(0);
  const share = (columns * rows) / ((right - left) * (bottom - top));
  for (const [x, y, ink] of dark)
    parts[
      Math.floor(((y - top) / (bottom - top)) * rows) * columns +
        Math.floor(((x - left) / (right - left)) * columns)
    ]! += ink * share;
  return { parts, ratio: (right - left) / (bottom - top), height: bottom - top };
}

const scale = 5;
async function drawn(file: Uint8Array, { page, x, y, width, height }: PageBox) {
  const pages = await Pages.open(new Blob([file as BlobPart], { type: 'application/pdf' }));
  const { canvas } = (await pages.draw(page, (await read(file)).pages[page - 1]!.width * scale))!;
  pages.end();
  const [left, top, across, high] = [x, y, width, height].map((one) => Math.round(one * scale)) as [
    number,
    number,
    number,
    number,
  ];
  return shapeOf(canvas, { x: left, y: top, width: across, height: high });
}
async function family(): Promise<string> {
  document.fonts.add(await new FontFace('Written', `url(${typeface})`).load());
  return 'Written';
}
async function written(letters: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 8000, height: 200 });
  const pen = canvas.getContext('2d')!;
  pen.font = `96px ${await family()}`;
  pen.fillText(letters, 10, 130);
  return shapeOf(canvas, { x: 0, y: 0, width: 8000, height: 200 });
}
async function expectWritten(file: Uint8Array, box: PageBox, letters: string): Promise<void> {
  const seen = await drawn(file, box);
  const meant = await written(letters);
  expect(seen.ratio / meant.ratio).toBeCloseTo(1, 1);
  const difference =
    seen.parts.reduce((sum, part, index) => sum + Math.abs(part - meant.parts[index]!), 0) /
    seen.parts.length;
  expect(difference).toBeLessThan(0.1);
}

const box = { x: 100, y: 150, width: 200, height: 22 };
test.each([
  ['accents', 'Nguyễn Thị Łucja'],
  ['accents that come as letters of their own', 'Nguyễn'.normalize('NFD')],
  ['a name that is longer than its place', 'Maria-Magdalena von Hohenstaufen-Wittgenstein zu Sayn'],
])('The page shows the text exactly as the user typed it: %s', async (_what, name) => {
  const form = await change(await sheet(), { add: [text(box)] });
  const filled = await fill(form, { 'full-name': name });
  await expectWritten(filled, { page: 1, ...box }, name.normalize('NFC'));
});

test('A long answer in a small field wraps instead of becoming too small to read', async () => {
  const form = await change(await sheet(), { add: [text(box)] });
  const contacts =
    'María Núñez, sister, (614) 555-0142; Tomás Núñez, father, (614) 555-0177; Dr. Ines Okafor, (614) 555-0190, after 6 PM';
  const { height } = await drawn(await fill(form, { 'full-name': contacts }), { page: 1, ...box });
  expect(height).toBeGreaterThan((box.height * scale) / 2);
});

test.each([0, 90, 180, 270])(
  'on a page that is turned by %i°, cropped too, fields stand where they were put, and what is in them is upright',
  async (turn) => {
    const file = await sheet((page) => {
      page.setRotation(degrees(turn));
      page.setCropBox(50, 80, 400, 500);
    });
    const { pages } = await read(file);
    expect(pages).toEqual([turn % 180 ? { width: 500, height: 400 } : { width: 400, height: 500 }]);
    const place = { page: 1, x: 20, y: 300, width: 150, height: 22 };
    const sign = { page: 1, x: 200, y: 10, width: 160, height: 40 };
    const form = await change(file, {
      add: [text(place), { id: '', box: sign, data: { type: 'Sig', elementId: 'signature-1' } }],
    });
    const { fields } = await read(form);
    expect(fields.map((field) => [field.name, field.kind, field.places[0]!.box])).toEqual([
      ['full-name', 'Tx', expect.objectContaining(place)],
      ['signature-1', 'Sig', expect.objectContaining(sign)],
    ]);
    await expectWritten(await fill(form, { 'full-name': 'Ana Ruiz' }), place, 'Ana Ruiz');
    const picture = Object.assign(document.createElement('canvas'), { width: 400, height: 60 });
    const pen = picture.getContext('2d')!;
    pen.font = `40px ${await family()}`;
    pen.fillText('Ana Ruiz', 5, 45);
    const signed = await stamp(form, 'signature-1', picture.toDataURL('image/png'));
    await expectWritten(signed, { ...sign, height: 35 }, 'Ana Ruiz');
    const line = await drawn(signed, { ...sign, y: sign.y + 35, height: 5 });
    expect(line.ratio * line.height).toBeCloseTo(sign.width * scale, -1);
  },
);

/**
 * A form like those of other programs: a field name with a dot, a field in two places, and options
 * whose stored value differs from their text.
 */
const elsewhere = () =>
  sheet((page, document) => {
    const form = document.getForm();
    const town = form.createTextField('home.town');
    town.addToPage(page, { x: 50, y: 700, width: 120, height: 20, borderWidth: 0 });
    town.addToPage(page, { x: 50, y: 650, width: 60, height: 20 });
    town.setText('Reno');
    const state = form.createDropdown('state');
    state.acroField.setOptions(
      [
        ['NV', 'Nevada'],
        ['OR', 'Oregon'],
      ].map(([value, display]) => ({
        value: PDFHexString.fromText(value!),
        display: PDFHexString.fromText(display!),
      })),
    );
    state.addToPage(page, { x: 50, y: 600, width: 120, height: 20, borderWidth: 0 });
    const days = form.createOptionList('days');
    days.setOptions(['Monday', 'Tuesday', 'Friday']);
    days.enableMultiselect();
    days.addToPage(page, { x: 50, y: 500, width: 120, height: 60 });
    const shift = form.createRadioGroup('shift');
    shift.addOptionToPage('early', page, { x: 50, y: 450, width: 20, height: 20 });
    shift.addOptionToPage('late', page, { x: 100, y: 450, width: 20, height: 20 });
    form.createCheckBox('parking').addToPage(page, { x: 50, y: 400, width: 20, height: 20 });
    form.createButton('print').addToPage('Print', page, { x: 50, y: 350, width: 60, height: 20 });
  });

test('Fields that another program created can be filled in, moved and removed', async () => {
  const file = await elsewhere();
  const before = await read(file);
  expect(
    before.fields.map(({ name, kind, options, places }) => [name, kind, options, places.length]),
  ).toEqual([
    ['home.town', 'Tx', [], 2],
    ['state', 'choice', ['Nevada', 'Oregon'], 1],
    ['days', 'choice', ['Monday', 'Tuesday', 'Friday'], 1],
    ['shift', 'choice', ['early', 'late'], 2],
    ['parking', 'Btn', [], 1],
    ['print', 'other', [], 1],
  ]);
  const [town, state] = before.fields as [(typeof before.fields)[0], (typeof before.fields)[0]];
  const moved = { ...town.places[0]!, box: { ...town.places[0]!.box, x: 300, width: 90 } };
  const changed = await change(file, {
    add: [text(box, 'Home')],
    edit: [moved],
    remove: [town.places[1]!.id],
  });
  const values = {
    'home.town': 'Łódź',
    state: 'Oregon',
    days: 'Monday\nFriday',
    shift: 'late',
    parking: 'true',
    'home-2': 'A',
  };
  const filled = await fill(changed, values, { isFinal: true });
  const after = await read(filled);
  expect(Object.fromEntries(after.fields.map(({ name, value }) => [name, value]))).toEqual({
    ...values,
    print: '',
  });
  // Other programs can't change the form any more. In the portal, the sender can still correct it.
  const fields = (await PDFDocument.load(filled)).getForm().getFields();
  expect(fields.every((field) => field.isReadOnly())).toBe(true);
  expect(after.fields.some(({ isReadOnly }) => isReadOnly)).toBe(false);
  await expectWritten(filled, moved.box, 'Łódź');
  await expectWritten(filled, state.places[0]!.box, 'Oregon');
  const kept = (await PDFDocument.load(filled))
    .getForm()
    .getDropdown('state')
    .acroField.getValues();
  expect(kept.map((value) => value.decodeText())).toEqual(['OR']);
});

test('Shows a value from another program, even if the file doesn’t contain its drawing', async () => {
  const file = await sheet((page, document) => {
    const field = document.getForm().createTextField('name');
    field.addToPage(page, { ...box, y: 792 - box.y - box.height, borderWidth: 0 });
    field.setText('Harriet');
    field.acroField.getWidgets()[0]!.dict.delete(PDFName.of('AP'));
    document.getForm().acroForm.dict.delete(PDFName.of('NeedAppearances'));
    const { save } = document;
    document.save = () => save.call(document, { updateFieldAppearances: false });
  });
  expect((await drawn(file, { page: 1, ...box })).height).toBeGreaterThan(5 * scale);
  // Filling in the form here also adds the missing drawing, so other PDF viewers show the value.
  const filled = await PDFDocument.load(await fill(file, {}));
  expect(
    filled.getForm().getTextField('name').acroField.getWidgets()[0]!.dict.has(PDFName.of('AP')),
  ).toBe(true);
});

test('A cleared value is removed completely from the file', async () => {
  const file = await sheet((page, document) => {
    const field = document.getForm().createTextField('number');
    field.addToPage(page, box);
    field.setText('123-45-6789');
    field.acroField.dict.set(PDFName.of('DV'), PDFHexString.of('3132332D34352D36373839'));
  });
  const written = async (bytes: Uint8Array) => {
    const { context } = await PDFDocument.load(bytes);
    const streams = context
      .enumerateIndirectObjects()
      .map(([, one]) => (one instanceof PDFRawStream ? decodePDFRawStream(one).decode() : one));
    return streams
      .map((one) => (one instanceof Uint8Array ? new TextDecoder().decode(one) : `${one}`))
      .join('');
  };
  // The number as it is stored in the drawing, in the character codes of the font.
  const number = PDFHexString.of('3132332D34352D36373839').toString();
  expect(await written(file)).toContain(number);
  const cleared = await formEngine.clear(file);
  expect(await written(cleared)).not.toContain(number);
  expect((await read(cleared)).fields).toMatchObject([{ name: 'number', value: '' }]);
});

test('Reads accents in a field’s name, even if another program has encoded them', async () => {
  const file = await sheet((page, document) =>
    document.getForm().createTextField('Tel#C3#A9fono #12').addToPage(page),
  );
  expect((await read(file)).fields).toMatchObject([
    { name: 'Tel#C3#A9fono #12', label: 'Teléfono #12' },
  ]);
});

test('Changing a form repeatedly doesn’t make the file grow', async () => {
  const many = Array.from({ length: 200 }, (_, index) =>
    text({ x: 20 + (index % 5) * 110, y: 10 + Math.floor(index / 5) * 19, width: 100, height: 16 }),
  );
  let form = await change(await sheet(), { add: many });
  const size = form.length;
  for (let time = 0; time < 3; time += 1) {
    const places = (await read(form)).fields.flatMap((field) => field.places);
    expect(places).toHaveLength(200);
    form = await change(form, {
      edit: places.map((place) => ({ ...place, box: { ...place.box, x: place.box.x + 1 } })),
    });
  }
  expect(form.length).toBeLessThan(size * 1.02);
});

test('Changing a signed file keeps the signed content unchanged', async () => {
  const file = await sheet((page, document) => {
    const signature = document.context.obj({
      Type: 'Sig',
      Filter: 'Adobe.PPKLite',
      Contents: PDFHexString.of('00ff'),
    });
    const field = document.context.obj({
      Type: 'Annot',
      Subtype: 'Widget',
      FT: 'Sig',
      Rect: [0, 0, 50, 50],
      V: signature,
    });
    field.set(PDFName.of('T'), PDFHexString.fromText('Seal'));
    const ref = document.context.register(field);
    document.getForm().acroForm.addField(ref);
    page.node.addAnnot(ref);
  });
  const form = await fill(await change(file, { add: [text(box)] }), { 'full-name': 'Ana Ruiz' });
  expect(form.subarray(0, file.length)).toEqual(file);
  await expectWritten(form, { page: 1, ...box }, 'Ana Ruiz');
});

test('Reports unsupported letters and unreadable files before anything is saved', async () => {
  expect(await missingLetters(['Nguyễn', '李 Łucja 李 🙂', 'e\u0301'])).toBe('李🙂');
  await expect(read(new TextEncoder().encode('%PDF-1.7 half of it'))).rejects.toMatchObject({
    fault: 'damaged',
  });
  const locked = (passwords: { userPassword: string; ownerPassword: string }) =>
    sheet((_page, document) => document.encrypt(passwords));
  await expect(
    read(await locked({ userPassword: 'flour', ownerPassword: 'salt' })),
  ).rejects.toMatchObject({ fault: 'protected' });
  const readable = await locked({ userPassword: '', ownerPassword: 'salt' });
  expect(await read(readable)).toMatchObject({ isProtected: true });
  // A protected file can still be opened after it was changed and saved several times.
  const form = await change(readable, { add: [text({ x: 100, y: 100, width: 200, height: 20 })] });
  expect((await read(await fill(form, { 'full-name': 'Ana Ruiz' }))).fields).toMatchObject([
    { value: 'Ana Ruiz' },
  ]);
});
