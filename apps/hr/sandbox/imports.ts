import { markSandboxOnly, type Routes, refuse } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { createRefuseWith, refusalTranslator } from '@vandrel/sandbox/refusals';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import { remove } from 'es-toolkit';
import { importColumns, importStatuses } from '../src/data/assessment-codes';
import type { ImportedReview, ImportFile } from '../src/data/assessments';
import type { Answer } from '../src/data/records';
import { assessmentStatuses } from '../src/data/review-codes';
import type { Review } from '../src/data/review-records';
import { type CheckedImportRows, checkImportRows, rowsIn } from './imports-rows';
import { type AreaRequest, unlessEmployee } from './reviews/answers';
import { dayIn } from './reviews/periods';
import type { Assessment, KeptReview } from './reviews/review-book';

interface KeptFile {
  id: number;
  name: string;
  text: string;
  sentAt: Date;
  checked: CheckedImportRows;
  postedAt?: Date;
  /** The assessments that were posted from the file. */
  assessments: Assessment[];
}
interface Imported {
  input: ImportedReview;
  files: KeptFile[];
}

const message = refusalTranslator(
  {
    IMPORT101:
      'Give the review a title, and choose its period, who answered, and the highest score.',
    IMPORT102: 'This file doesn’t have the columns of the template.',
  },
  {
    IMPORT101:
      'Ponga un título a la evaluación y elija su período, quién evaluó y la puntuación más alta.',
    IMPORT102: 'Este archivo no tiene las columnas de la plantilla.',
  },
);
const refuseWith = createRefuseWith(message);

/** How long checking a file takes, and posting it again as long. */
const secondsOfChecking = 4;
const isFinished = ({ world }: AreaRequest, since: Date) =>
  world.now().getTime() - since.getTime() >= secondsOfChecking * 1000;

const importsOf = ({ world }: AreaRequest) =>
  world.sharedBook('review imports', () => new WeakMap<KeptReview, Imported>());

/**
 * The import of a review. The sample review has one with a second file that isn't posted yet and
 * has four wrong cells.
 */
function importedOf(asked: AreaRequest, kept: KeptReview): Imported | undefined {
  const known = importsOf(asked).get(kept);
  if (known || !kept.isImported) return known;
  const { book, company, world } = asked;
  const { title, reviewPeriod } = kept.record;
  const input: ImportedReview = {
    caid: company.caid,
    title,
    recurrence: 'instance',
    reviewPeriod,
    reviewTypes: { Manager: 5 },
    hasManagerAssessments: true,
    hasSelfAssessments: false,
  };
  const sentAt = new Date(world.now().getTime() - 86_400_000);
  const day = dayIn(reviewPeriod.startDate);
  const text = [
    Object.values(importColumns),
    ['103', day, 'Manager', '4', '102'],
    ['999', day, 'Boss', '', '102'],
    ['104', day, 'Manager', '9', ''],
  ]
    .map((cells) => cells.join())
    .join('\n');
  const posted = {
    id: book.nextId(),
    name: 'reviews.csv',
    text: '',
    sentAt,
    postedAt: sentAt,
    checked: { validRows: [], errorRows: [] },
  };
  const late = {
    id: book.nextId(),
    name: 'late-reviews.csv',
    text,
    sentAt,
    checked: checkedRowsOf(asked, text, input),
  };
  const files: KeptFile[] = [
    { ...posted, assessments: [...kept.assessments] },
    { ...late, assessments: [] },
  ];
  const imported = { input, files };
  importsOf(asked).set(kept, imported);
  return imported;
}
const checkedRowsOf = ({ book }: AreaRequest, text: string, input: ImportedReview) =>
  checkImportRows(rowsIn(text) ?? [], input, book.people.everybody, book.today);

function statusOf(
  asked: AreaRequest,
  { sentAt, postedAt, checked }: KeptFile,
): ImportFile['status'] {
  if (postedAt)
    return isFinished(asked, postedAt) ? importStatuses.completed : importStatuses.posting;
  if (!isFinished(asked, sentAt)) return importStatuses.validating;
  return checked.validRows.length > 0
    ? importStatuses.pendingApproval
    : importStatuses.errorValidating;
}

function fileRecord(asked: AreaRequest, file: KeptFile): ImportFile {
  const status = statusOf(asked, file);
  const { validRows, errorRows } =
    status === importStatuses.validating ? { validRows: [], errorRows: [] } : file.checked;
  const record: ImportFile = {
    id: file.id,
    name: file.name,
    status,
    validRecordCount: file.postedAt ? file.assessments.length : validRows.length,
    errorRecordCount: errorRows.length,
    errorRecords: errorRows,
  };
  return markSandboxOnly(record, 'name');
}

function importRecord(
  asked: AreaRequest,
  review: KeptReview,
  { input, files }: Imported,
): Answer<ImportedReview> {
  const has = (type: Assessment['type']) => review.assessments.some((one) => one.type === type);
  const record: ImportedReview = {
    ...input,
    reviewId: review.reviewId,
    caid: asked.company.caid,
    imports: files.map((file) => fileRecord(asked, file)),
    hasManagerAssessments: has('manager'),
    hasSelfAssessments: has('self'),
  };
  return { content: markSandboxOnly(record, 'requestId') };
}

/**
 * The imported review as the list of reviews shows it. It keeps the reviewer types of assessments
 * that are already posted.
 */
function reviewFrom(
  { title, reviewPeriod, reviewTypes }: ImportedReview,
  caId: string,
  posted: readonly Assessment[] = [],
): Review {
  const types = new Set(posted.map(({ type }) => type));
  if (reviewTypes.Manager) types.add('manager');
  if (reviewTypes.Self) types.add('self');
  const { startDate } = reviewPeriod;
  return {
    caId,
    title: title.trim(),
    description: '',
    isNew: false,
    status: 'imported',
    reviewPeriod,
    reviewees: { isAllEmployees: false, WEIds: [], positionEntIds: [] },
    schedules: {
      scheduleType: 'instance',
      ...Object.fromEntries(
        [...types].map((type) => [type, { startDate, duration: '0.23:59:59' }]),
      ),
    },
    definitions: Object.fromEntries([...types].map((type) => [type, { sections: [] }])),
    reviewAdditionalReminders: [],
  };
}

function readSentImport(asked: AreaRequest): ImportedReview {
  const {
    title = '',
    recurrence = 'instance',
    reviewPeriod = {},
    reviewTypes = {},
    requestId,
  }: Partial<ImportedReview> = asked.body ?? {};
  const scales = Object.values(reviewTypes);
  const isWhole =
    title.trim() &&
    reviewPeriod.startDate &&
    scales.length > 0 &&
    scales.every((scale) => Number(scale) > 0);
  if (!isWhole) return refuseWith('IMPORT101', asked);
  const { caid } = asked.company;
  return {
    caid,
    title,
    recurrence,
    reviewPeriod,
    reviewTypes,
    requestId,
    hasManagerAssessments: false,
    hasSelfAssessments: false,
  };
}

const withImport = (work: (asked: AreaRequest, kept: KeptReview, imported: Imported) => unknown) =>
  unlessEmployee((asked) => {
    const review = asked.book.find(asked.parameters['reviewId']);
    const imported = review && importedOf(asked, review);
    return imported ? work(asked, review, imported) : refuse(404);
  });
const withImportFile = (
  work: (asked: AreaRequest, file: KeptFile, kept: KeptReview, imported: Imported) => unknown,
) =>
  unlessEmployee((asked) => {
    for (const review of asked.book.reviews) {
      const imported = importedOf(asked, review);
      const file = imported?.files.find(({ id }) => `${id}` === asked.parameters['importId']);
      if (imported && file) return work(asked, file, review, imported);
    }
    return refuse(404);
  });

async function upload(
  asked: AreaRequest,
  _: KeptReview,
  { input, files }: Imported,
): Promise<Answer<ImportFile>> {
  const { book, request, world } = asked;
  const content = (await request.formData()).get('file');
  if (!(content instanceof File)) return refuse(400);
  refuseInfectedFile(content);
  const text = await content.text();
  if (!rowsIn(text)) {
    const told = {
      description: '400 Bad Request',
      messages: [message({ id: 'IMPORT102' }, asked.language)],
    };
    throw Response.json(told, { status: 400 });
  }
  const checked = checkedRowsOf(asked, text, input);
  const file: KeptFile = {
    id: book.nextId(),
    name: content.name,
    text,
    sentAt: world.now(),
    checked,
    assessments: [],
  };
  files.push(file);
  return { content: fileRecord(asked, file) };
}

function post(asked: AreaRequest, file: KeptFile, kept: KeptReview): Answer<ImportFile> {
  file.postedAt = asked.world.now();
  file.assessments = file.checked.validRows.map(({ day, score, ...row }) => ({
    ...row,
    assessmentId: asked.book.nextId(),
    range: { from: day, to: day },
    status: assessmentStatuses.migrated,
    content: { answers: [], completedOn: day, score },
  }));
  kept.assessments.push(...file.assessments);
  return { content: fileRecord(asked, file) };
}

const base = '/rest_performancemanagement/companies/:caid';

export const importRoutes: Routes<'performance reviews'> = {
  [`POST ${base}/imports`]: unlessEmployee((asked) => {
    const { book, company, body } = asked;
    const known = findByRequestId(
      asked,
      body?.requestId,
      book.reviews,
      (kept) => importsOf(asked).get(kept)?.input.requestId,
    );
    if (known) return importRecord(asked, known, importedOf(asked, known)!);
    const input = readSentImport(asked);
    const kept = book.add(reviewFrom(input, company.caid), { isImported: true });
    const imported: Imported = { input, files: [] };
    importsOf(asked).set(kept, imported);
    return importRecord(asked, kept, imported);
  }),
  [`GET ${base}/imports/:reviewId`]: withImport(importRecord),
  [`PUT ${base}/imports/:reviewId`]: withImport((asked, kept, imported) => {
    const input = readSentImport(asked);
    imported.input = { ...input, requestId: imported.input.requestId };
    kept.record = reviewFrom(input, asked.company.caid, kept.assessments);
    // Checks files that aren't posted again, because the new input may remove their errors.
    for (const file of imported.files)
      if (!file.postedAt) file.checked = checkedRowsOf(asked, file.text, input);
    return importRecord(asked, kept, imported);
  }),
  [`POST ${base}/imports/:reviewId/files`]: withImport(upload),
  [`GET ${base}/import-files/:importId`]: withImportFile((asked, file) => ({
    content: fileRecord(asked, file),
  })),
  [`PUT ${base}/import-files/:importId/post`]: withImportFile(post),
  [`DELETE ${base}/import-files/:importId`]: withImportFile((asked, file, kept, imported) => {
    remove(imported.files, (one) => one === file);
    remove(kept.assessments, (one) => file.assessments.includes(one));
    return importRecord(asked, kept, imported);
  }),
};
