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
import { mean, range } from 'es-toolkit';
import { expect, test } from 'vitest';
import { Pages } from '../pages/pages';
import { formEngine, missingLetters, type PageBox, type PlacedField } from './write';

const { read, change, fill, stamp } = formEngine;

/** Creates a PDF file with one US Letter page. */
async function newFile(
  prepare?: (page: PDFPage, document: PDFDocument) => unknown,
): Promise<Uint8Array> {
  const document = await PDFDocument.create();
  await prepare?.(document.addPage([612, 792]), document);
  return document.save();
}
const textField = (box: Omit<PageBox, 'page'>, name = 'Full name'): PlacedField => ({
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
  const darkPixels: { x: number; y: number; ink: number }[] = [];
  for (let index = 0; index < data.length; index += 4) {
    const ink = ((255 - data[index]!) * data[index + 3]!) / 255 ** 2;
    const pixel = index / 4;
    if (ink > 0.3) darkPixels.push({ x: pixel % width, y: Math.floor(pixel / width), ink });
  }
  const left = Math.min(...darkPixels.map((pixel) => pixel.x));
  const right = Math.max(...darkPixels.map((pixel) => pixel.x)) + 1;
  const top = Math.min(...darkPixels.map((pixel) => pixel.y));
  const bottom = Math.max(...darkPixels.map((pixel) => pixel.y)) + 1;
  const columns = 60;
  const rows = 12;
  const parts = Array<number>(columns * rows).fill(0);
  const partsPerPixel = (columns * rows) / ((right - left) * (bottom - top));
  for (const pixel of darkPixels) {
    const column = Math.floor(((pixel.x - left) / (right - left)) * columns);
    const row = Math.floor(((pixel.y - top) / (bottom - top)) * rows);
    parts[row * columns + column]! += pixel.ink * partsPerPixel;
  }
  return { parts, ratio: (right - left) / (bottom - top), height: bottom - top };
}

/** The resolution in which pages are drawn here, in pixels per PDF unit. */
const scale = 5;
/** Returns the shape of what a page shows in this place. */
async function shapeOnPage(file: Uint8Array, { page, x, y, width, height }: PageBox) {
  const form = await read(file);
  const pages = await Pages.open(new Blob([file as BlobPart], { type: 'application/pdf' }));
  const drawing = await pages.draw(page, form.pages[page - 1]!.width * scale);
  pages.end();
  return shapeOf(drawing!.canvas, {
    x: Math.round(x * scale),
    y: Math.round(y * scale),
    width: Math.round(width * scale),
    height: Math.round(height * scale),
  });
}
async function loadFontFamily(): Promise<string> {
  const font = new FontFace('Written', `url(${typeface})`);
  document.fonts.add(await font.load());
  return 'Written';
}
/** Returns the shape of a text as the browser draws it. */
async function shapeOfText(text: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 8000, height: 200 });
  const pen = canvas.getContext('2d')!;
  pen.font = `96px ${await loadFontFamily()}`;
  pen.fillText(text, 10, 130);
  return shapeOf(canvas, { x: 0, y: 0, width: 8000, height: 200 });
}
async function expectText(file: Uint8Array, box: PageBox, text: string): Promise<void> {
  const shown = await shapeOnPage(file, box);
  const expected = await shapeOfText(text);
  expect(shown.ratio / expected.ratio).toBeCloseTo(1, 1);
  const differences = shown.parts.map((part, index) => Math.abs(part - expected.parts[index]!));
  expect(mean(differences)).toBeLessThan(0.1);
}

const box = { x: 100, y: 150, width: 200, height: 22 };
test.each([
  ['accents', 'Nguyễn Thị Łucja'],
  ['accents that are separate characters', 'Nguyễn'.normalize('NFD')],
  ['a name that is longer than the field', 'Maria-Magdalena von Hohenstaufen-Wittgenstein zu Sayn'],
])('The page shows the text exactly as the user typed it: %s', async (_what, name) => {
  const form = await change(await newFile(), { add: [textField(box)] });
  const filled = await fill(form, { 'full-name': name });
  await expectText(filled, { page: 1, ...box }, name.normalize('NFC'));
});

test('A long answer in a small field wraps instead of becoming too small to read', async () => {
  const form = await change(await newFile(), { add: [textField(box)] });
  const contacts =
    'María Núñez, sister, (614) 555-0142; Tomás Núñez, father, (614) 555-0177; Dr. Ines Okafor, (614) 555-0190, after 6 PM';
  const filled = await fill(form, { 'full-name': contacts });
  const { height } = await shapeOnPage(filled, { page: 1, ...box });
  expect(height).toBeGreaterThan((box.height * scale) / 2);
});

test.each([0, 90, 180, 270])(
  'On a cropped page that is turned by %i°, fields stay in their places, and their contents are upright',
  async (turn) => {
    const file = await newFile((page) => {
      page.setRotation(degrees(turn));
      page.setCropBox(50, 80, 400, 500);
    });
    const { pages } = await read(file);
    expect(pages).toEqual([turn % 180 ? { width: 500, height: 400 } : { width: 400, height: 500 }]);
    const place = { page: 1, x: 20, y: 300, width: 150, height: 22 };
    const signaturePlace = { page: 1, x: 200, y: 10, width: 160, height: 40 };
    const signature: PlacedField = {
      id: '',
      box: signaturePlace,
      data: { type: 'Sig', elementId: 'signature-1' },
    };
    const form = await change(file, { add: [textField(place), signature] });
    const { fields } = await read(form);
    expect(fields).toMatchObject([
      { name: 'full-name', kind: 'Tx', places: [{ box: place }] },
      { name: 'signature-1', kind: 'Sig', places: [{ box: signaturePlace }] },
    ]);
    const filled = await fill(form, { 'full-name': 'Ana Ruiz' });
    await expectText(filled, place, 'Ana Ruiz');
    const picture = Object.assign(document.createElement('canvas'), { width: 400, height: 60 });
    const pen = picture.getContext('2d')!;
    pen.font = `40px ${await loadFontFamily()}`;
    pen.fillText('Ana Ruiz', 5, 45);
    const signed = await stamp(form, 'signature-1', picture.toDataURL('image/png'));
    await expectText(signed, { ...signaturePlace, height: 35 }, 'Ana Ruiz');
    const line = await shapeOnPage(signed, {
      ...signaturePlace,
      y: signaturePlace.y + 35,
      height: 5,
    });
    expect(line.ratio * line.height).toBeCloseTo(signaturePlace.width * scale, -1);
  },
);

/**
 * A form like those of other programs: a field name with a dot, a field in two places, and options
 * whose stored value differs from their text.
 */
const formOfOtherProgram = () =>
  newFile((page, document) => {
    const form = document.getForm();
    const town = form.createTextField('home.town');
    town.addToPage(page, { x: 50, y: 700, width: 120, height: 20, borderWidth: 0 });
    town.addToPage(page, { x: 50, y: 650, width: 60, height: 20 });
    town.setText('Reno');
    const state = form.createDropdown('state');
    state.acroField.setOptions([
      { value: PDFHexString.fromText('NV'), display: PDFHexString.fromText('Nevada') },
      { value: PDFHexString.fromText('OR'), display: PDFHexString.fromText('Oregon') },
    ]);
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
  const file = await formOfOtherProgram();
  const formBefore = await read(file);
  const described = formBefore.fields.map(({ name, kind, options, places }) => ({
    name,
    kind,
    options,
    placeCount: places.length,
  }));
  expect(described).toEqual([
    { name: 'home.town', kind: 'Tx', options: [], placeCount: 2 },
    { name: 'state', kind: 'choice', options: ['Nevada', 'Oregon'], placeCount: 1 },
    { name: 'days', kind: 'choice', options: ['Monday', 'Tuesday', 'Friday'], placeCount: 1 },
    { name: 'shift', kind: 'choice', options: ['early', 'late'], placeCount: 2 },
    { name: 'parking', kind: 'Btn', options: [], placeCount: 1 },
    { name: 'print', kind: 'other', options: [], placeCount: 1 },
  ]);
  const fieldNamed = (name: string) => formBefore.fields.find((field) => field.name === name)!;
  const [firstTown, secondTown] = fieldNamed('home.town').places;
  const movedTown = { ...firstTown!, box: { ...firstTown!.box, x: 300, width: 90 } };
  const changedFile = await change(file, {
    add: [textField(box, 'Home')],
    edit: [movedTown],
    remove: [secondTown!.id],
  });
  const values = {
    'home.town': 'Łódź',
    state: 'Oregon',
    days: 'Monday\nFriday',
    shift: 'late',
    parking: 'true',
    'home-2': 'A',
  };
  const filled = await fill(changedFile, values, { isFinal: true });
  const after = await read(filled);
  const valuesAfter = Object.fromEntries(after.fields.map(({ name, value }) => [name, value]));
  expect(valuesAfter).toEqual({ ...values, print: '' });
  // Other programs can't change the form any more. In the portal, the sender can still correct it.
  const form = (await PDFDocument.load(filled)).getForm();
  expect(form.getFields().every((field) => field.isReadOnly())).toBe(true);
  expect(after.fields.some(({ isReadOnly }) => isReadOnly)).toBe(false);
  await expectText(filled, movedTown.box, 'Łódź');
  await expectText(filled, fieldNamed('state').places[0]!.box, 'Oregon');
  const storedValues = form.getDropdown('state').acroField.getValues();
  expect(storedValues.map((value) => value.decodeText())).toEqual(['OR']);
});

test('Shows a value from another program, even if the file doesn’t contain its drawing', async () => {
  const file = await newFile((page, document) => {
    const field = document.getForm().createTextField('name');
    field.addToPage(page, { ...box, y: 792 - box.y - box.height, borderWidth: 0 });
    field.setText('Harriet');
    field.acroField.getWidgets()[0]!.dict.delete(PDFName.of('AP'));
    document.getForm().acroForm.dict.delete(PDFName.of('NeedAppearances'));
    const { save } = document;
    document.save = () => save.call(document, { updateFieldAppearances: false });
  });
  const shown = await shapeOnPage(file, { page: 1, ...box });
  expect(shown.height).toBeGreaterThan(5 * scale);
  // Filling in the form here also adds the missing drawing, so other PDF viewers show the value.
  const filled = await PDFDocument.load(await fill(file, {}));
  const [widget] = filled.getForm().getTextField('name').acroField.getWidgets();
  expect(widget!.dict.has(PDFName.of('AP'))).toBe(true);
});

test('A cleared value is removed completely from the file', async () => {
  const file = await newFile((page, document) => {
    const field = document.getForm().createTextField('number');
    field.addToPage(page, box);
    field.setText('123-45-6789');
    field.acroField.dict.set(PDFName.of('DV'), PDFHexString.of('3132332D34352D36373839'));
  });
  /** Returns everything that the file contains as text. */
  const contentOf = async (bytes: Uint8Array) => {
    const { context } = await PDFDocument.load(bytes);
    const texts = context.enumerateIndirectObjects().map(([, object]) => {
      if (!(object instanceof PDFRawStream)) return `${object}`;
      return new TextDecoder().decode(decodePDFRawStream(object).decode());
    });
    return texts.join('');
  };
  // The number as it is stored in the drawing, in the character codes of the font.
  const number = PDFHexString.of('3132332D34352D36373839').toString();
  expect(await contentOf(file)).toContain(number);
  const cleared = await formEngine.clear(file);
  expect(await contentOf(cleared)).not.toContain(number);
  expect((await read(cleared)).fields).toMatchObject([{ name: 'number', value: '' }]);
});

test('Reads accents in a field’s name, even if another program has encoded them', async () => {
  const file = await newFile((page, document) =>
    document.getForm().createTextField('Tel#C3#A9fono #12').addToPage(page),
  );
  expect((await read(file)).fields).toMatchObject([
    { name: 'Tel#C3#A9fono #12', label: 'Teléfono #12' },
  ]);
});

test('Changing a form repeatedly doesn’t make the file grow', async () => {
  const fieldsInFiveColumns = range(200).map((index) => {
    const x = 20 + (index % 5) * 110;
    const y = 10 + Math.floor(index / 5) * 19;
    return textField({ x, y, width: 100, height: 16 });
  });
  let form = await change(await newFile(), { add: fieldsInFiveColumns });
  const size = form.length;
  for (const _change of range(3)) {
    const { fields } = await read(form);
    const places = fields.flatMap((field) => field.places);
    expect(places).toHaveLength(200);
    form = await change(form, {
      edit: places.map((place) => ({ ...place, box: { ...place.box, x: place.box.x + 1 } })),
    });
  }
  expect(form.length).toBeLessThan(size * 1.02);
});

test('Changing a signed file keeps the signed content unchanged', async () => {
  const file = await newFile((page, document) => {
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
  const form = await change(file, { add: [textField(box)] });
  const filled = await fill(form, { 'full-name': 'Ana Ruiz' });
  expect(filled.subarray(0, file.length)).toEqual(file);
  await expectText(filled, { page: 1, ...box }, 'Ana Ruiz');
});

test('Reports unsupported letters and unreadable files before anything is saved', async () => {
  expect(await missingLetters(['Nguyễn', '李 Łucja 李 🙂', 'e\u0301'])).toBe('李🙂');
  await expect(read(new TextEncoder().encode('%PDF-1.7 half of it'))).rejects.toMatchObject({
    fault: 'damaged',
  });
  const protectedFile = (passwords: { userPassword: string; ownerPassword: string }) =>
    newFile((_page, document) => document.encrypt(passwords));
  const unreadable = await protectedFile({ userPassword: 'flour', ownerPassword: 'salt' });
  await expect(read(unreadable)).rejects.toMatchObject({ fault: 'protected' });
  const readable = await protectedFile({ userPassword: '', ownerPassword: 'salt' });
  expect(await read(readable)).toMatchObject({ isProtected: true });
  // A protected file can still be opened after it was changed and saved several times.
  const form = await change(readable, {
    add: [textField({ x: 100, y: 100, width: 200, height: 20 })],
  });
  const filled = await fill(form, { 'full-name': 'Ana Ruiz' });
  expect((await read(filled)).fields).toMatchObject([{ value: 'Ana Ruiz' }]);
});
