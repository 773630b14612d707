import {
  asStrings,
  done,
  ensureDeleted,
  optionalRecord,
  record,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { importColumns } from '../data/assessment-codes';
import type { ImportedReview, ImportFile } from '../data/assessments';

const base = '/rest_performancemanagement/companies/:caid';
const remote = restService(
  'quon.humanresources.remote.url',
  {
    // If the response is lost, the new import is looked up.
    create: record(post<ImportedReview, ImportedReview>()(`${base}/imports`)),
    /**
     * The service then checks the rows, whose columns are `importColumns`. Call `followImport` to
     * wait for the result.
     */
    upload: record(post<ImportFile, FormData>()(`${base}/imports/:reviewId/files`)),
    read: record(get<ImportedReview>()(`${base}/imports/:reviewId`)),
    update: optionalRecord(put<ImportedReview, ImportedReview>()(`${base}/imports/:reviewId`)),
    // Retries, because a failed request tells nothing about the import itself.
    status: record(get<ImportFile>()(`${base}/import-files/:importId`, { retryCount: 3 })),
    /** Posts the valid rows. Call `followImport` again to wait for the result. */
    post: optionalRecord(put<ImportFile>()(`${base}/import-files/:importId/post`)),
    remove: done(del()(`${base}/import-files/:importId`)),
  },
  // Cells stay text, even if they contain a number.
  {
    ...textsInUserLanguage,
    ...asStrings(new RegExp(`^(${Object.keys(importColumns).join('|')})$`)),
  },
);

// Add default values, because services leave out empty fields.
const fileWithDefaults = (
  file: Partial<ImportFile> & Pick<ImportFile, 'id' | 'status'>,
): ImportFile => ({
  name: '',
  validRecordCount: 0,
  errorRecordCount: 0,
  errorRecords: [],
  ...file,
});
const importWithDefaults = (caid: string, review: Partial<ImportedReview>): ImportedReview => ({
  caid,
  title: '',
  recurrence: 'instance',
  reviewPeriod: {},
  reviewTypes: {},
  hasManagerAssessments: false,
  hasSelfAssessments: false,
  ...review,
  imports: review.imports?.map(fileWithDefaults),
});

export const imports = {
  async create(review: ImportedReview): Promise<ImportedReview> {
    const { caid } = review;
    const created = await remote.create({ caid }, review);
    return importWithDefaults(caid, created);
  },
  async read(caid: string, reviewId: number | string): Promise<ImportedReview> {
    const stored = await remote.read({ caid, reviewId });
    return importWithDefaults(caid, stored);
  },
  async update(review: ImportedReview): Promise<ImportedReview> {
    const { caid } = review;
    const reviewId = review.reviewId!;
    const updated = await remote.update({ caid, reviewId }, review);
    return updated ? importWithDefaults(caid, updated) : imports.read(caid, reviewId);
  },
  async upload(caid: string, reviewId: number, file: File): Promise<ImportFile> {
    const form = new FormData();
    form.set('file', file);
    const started = await remote.upload({ caid, reviewId }, form);
    return fileWithDefaults(started);
  },
  async status(caid: string, importId: number): Promise<ImportFile> {
    const file = await remote.status({ caid, importId });
    return fileWithDefaults(file);
  },
  async post(caid: string, importId: number): Promise<ImportFile> {
    const file = await remote.post({ caid, importId });
    return file ? fileWithDefaults(file) : imports.status(caid, importId);
  },
  /** Deletes a file, and returns the review without it. */
  async remove(review: ImportedReview, importId: number): Promise<ImportedReview> {
    const { caid } = review;
    const read = () => imports.read(caid, review.reviewId!);
    const isStillThere = async () => {
      const current = await read();
      return current.imports?.some(({ id }) => id === importId);
    };
    await ensureDeleted(remote.remove({ caid, importId }), isStillThere);
    const current = await read().catch(logAndSwallow('The file is removed all the same.'));
    const remainingFiles = review.imports?.filter(({ id }) => id !== importId);
    return current ?? { ...review, imports: remainingFiles };
  },
};
