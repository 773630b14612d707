import {
  concatTransformationMatrix,
  degrees,
  drawObject,
  PDFDocument,
  type PDFField,
  PDFHexString,
  PDFName,
  popGraphicsState,
  pushGraphicsState,
} from '@cantoo/pdf-lib';
import { bytesOf } from '@vandrel/core/base64';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import {
  type Bytes,
  paperHeight,
  paperMargin,
  paperWidth,
  writePdfText,
} from '@vandrel/sandbox/pdf';
import { extensionOf, extensionToMimeTypes } from '@vandrel/zarnet/file-types';
import { range } from 'es-toolkit';
import { strToU8, zipSync } from 'fflate';
import { sampleForms } from './sample-forms';

const paragraphs = [
  'This document explains the rules for everyone who works here.',
  'Ask your manager if anything is unclear or doesn’t apply to your location.',
  'We announce changes at least two weeks ahead.',
];

async function pdf(draw: (document: PDFDocument) => unknown): Promise<Bytes> {
  const document = await PDFDocument.create();
  await draw(document);
  return document.save();
}

const chapters = [
  'Welcome',
  'Working hours',
  'Pay and payday',
  'Time off',
  'Health and safety',
  'Dress and hygiene',
  'Phones and privacy',
  'Training',
  'Leaving us',
  'Your signature',
];

const handbook = (title: string) =>
  pdf((document) => {
    for (const [index, chapter] of chapters.entries())
      writePdfText(document.addPage([paperWidth, paperHeight]), {
        title: `${index + 1}. ${chapter}`,
        lines: [title, '', ...paragraphs, ...paragraphs],
      });
  });

/**
 * A scanned page that lies on its side. It is only upright if the viewer applies the page's
 * rotation.
 */
const scan = (title: string) =>
  pdf((document) => {
    const page = document.addPage([paperHeight, paperWidth]);
    page.setRotation(degrees(90));
    const text = [
      title,
      ...range(1, 13).map((number) => `${number}.  Done by ______________   at ________`),
    ];
    for (const [index, line] of text.entries())
      page.drawText(line, {
        x: paperMargin + index * 30,
        y: paperMargin,
        size: index === 0 ? 20 : 12,
        rotate: degrees(90),
      });
  });

const form = (title: string) =>
  pdf((document) => {
    const page = document.addPage([paperWidth, paperHeight]);
    writePdfText(page, {
      title,
      lines: ['Whom shall we call?', '', '', '', 'They may be told about my health.'],
    });
    const fields = document.getForm();
    const withLabel = <F extends PDFField>(field: F, label: string): F => {
      field.acroField.dict.set(PDFName.of('TU'), PDFHexString.fromText(label));
      return field;
    };
    withLabel(fields.createTextField('contact'), 'Whom we call').addToPage(page, {
      x: paperMargin,
      y: 610,
      width: 300,
      height: 22,
    });
    withLabel(fields.createCheckBox('health'), 'They may be told about my health').addToPage(page, {
      x: paperMargin + 200,
      y: 586,
      width: 14,
      height: 14,
    });
  });

/**
 * A file with 400 photographed pages of 56 KB each, as some scanners save them without compression.
 */
const album = (title: string) =>
  pdf((document) => {
    const columns = 204;
    const rows = 274;
    const grays = Uint8Array.from(
      { length: columns * rows },
      (_, place) => 225 + ((place * 7) % 31),
    );
    for (const number of range(1, 401)) {
      const page = document.addPage([paperWidth, paperHeight]);
      const picture = document.context.stream(grays, {
        Type: 'XObject',
        Subtype: 'Image',
        Width: columns,
        Height: rows,
        ColorSpace: 'DeviceGray',
        BitsPerComponent: 8,
      });
      const name = page.node.newXObject('Photo', document.context.register(picture));
      page.pushOperators(
        pushGraphicsState(),
        concatTransformationMatrix(paperWidth, 0, 0, paperHeight, 0, 0),
        drawObject(name),
        popGraphicsState(),
      );
      writePdfText(page, { title: `${title}, page ${number}`, lines: paragraphs });
    }
  });

const letter = (title: string) =>
  pdf((document) =>
    writePdfText(document.addPage([paperWidth, paperHeight]), { title, lines: paragraphs }),
  );

const word = (title: string): Bytes => {
  const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
  const types = 'application/vnd.openxmlformats';
  const schemas = 'http://schemas.openxmlformats.org';
  const escaped = (text: string) => text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  const body = [title, ...paragraphs]
    .map((text) => `<w:p><w:r><w:t>${escaped(text)}</w:t></w:r></w:p>`)
    .join('');
  return zipSync({
    '[Content_Types].xml': strToU8(
      `${head}<Types xmlns="${schemas}/package/2006/content-types"><Default Extension="rels" ContentType="${types}-package.relationships+xml"/><Override PartName="/word/document.xml" ContentType="${types}-officedocument.wordprocessingml.document.main+xml"/></Types>`,
    ),
    '_rels/.rels': strToU8(
      `${head}<Relationships xmlns="${schemas}/package/2006/relationships"><Relationship Id="rId1" Type="${schemas}/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/></Relationships>`,
    ),
    'word/document.xml': strToU8(
      `${head}<w:document xmlns:w="${schemas}/wordprocessingml/2006/main"><w:body>${body}</w:body></w:document>`,
    ),
  });
};

/** A picture of a shop front in six colors. */
const picture =
  'iVBORw0KGgoAAAANSUhEUgAAAPAAAACgBAMAAADA9fxWAAAAElBMVEX17+LESjr///9cQDOWxNbWsngSJHNEAAAAg0lEQVR42u3YwQmAMAxA0a7gCq6QFVzB/VfxVhREKpaWyPvHBPLuKUWSJEmSpIeW2lrrPQODwWAwGAwGg8Hg7PA+IDAYDAaDwW3w1tD5WNwGBoOzwdctGAwGg8FgMBgMBoPBYPA/Ye8mMBgMBoP7wtEQGJwLfhsYDAaDweCvcEwKPKwDJhiy5fIkLqMAAAAASUVORK5CYII=';

/** The functions that create the sample files, by name. */
const makers = {
  letter,
  handbook,
  scan,
  form,
  album,
  /** A file whose end is missing, as after an interrupted transfer. */
  damaged: async (title: string) => {
    const file = await letter(title);
    return file.slice(0, 300);
  },
  protected: (title: string) =>
    pdf((document) => {
      writePdfText(document.addPage([paperWidth, paperHeight]), { title, lines: paragraphs });
      document.encrypt({
        userPassword: 'flour',
        ownerPassword: 'flour and water',
        permissions: {},
      });
    }),
  word,
  text: (title: string) => strToU8([title, ...paragraphs].join('\n')),
  ...sampleForms,
  picture: () => bytesOf(picture),
} satisfies Record<string, (title: string) => Bytes | Promise<Bytes>>;
type SampleFile = keyof typeof makers;

/**
 * The files that were already created. All sample worlds share them, and each is created at its
 * first use.
 */
const createdFiles = new Map<string, Bytes | Promise<Bytes>>();

/** A file's content, or the way to create it. */
export type FileSource = SampleFile | Bytes | (() => Promise<Bytes>);

export async function fileOf(kind: FileSource, title: string): Promise<Bytes> {
  if (typeof kind === 'function') return kind();
  if (typeof kind !== 'string') return kind;
  const key = `${kind} ${title}`;
  if (!createdFiles.has(key)) createdFiles.set(key, makers[kind](title));
  return createdFiles.get(key)!;
}

/**
 * Packs files into a ZIP archive. Files of the same name get a number, and no name can contain a
 * path that leads out of the folder where they are unpacked.
 */
export function archive(files: readonly { name: string; content: Uint8Array }[]): Bytes {
  const all: Record<string, Uint8Array> = {};
  for (const { name, content } of files) {
    const safeName = name.replace(/[\\/:*?"<>|]/g, '-');
    const [, base, extension = ''] = /^(.*?)(\.[^.]*)?$/s.exec(safeName)!;
    let uniqueName = safeName;
    for (let number = 2; Object.hasOwn(all, uniqueName); number += 1)
      uniqueName = `${base} (${number})${extension}`;
    all[uniqueName] = content;
  }
  // The files are compressed already, so the archive only stores them.
  return zipSync(all, { level: 0 });
}

/**
 * Returns the file as a response. The browser only displays PDF files and images; it downloads
 * everything else, as HTML could run scripts.
 */
export function answerWith(content: Bytes, name: string): Response {
  const type = extensionToMimeTypes[extensionOf(name)] ?? 'application/octet-stream';
  const canDisplay = /^(application\/pdf|image\/)/.test(type);
  return fileAnswer(content, type, canDisplay ? 'inline' : 'attachment', name);
}
