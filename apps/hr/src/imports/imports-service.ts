import {
  asStrings,
  done,
  ensureDeleted,
  inLanguage,
  optionalRecord,
  record,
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
  { ...inLanguage, ...asStrings(new RegExp(`^(${Object.keys(importColumns).join('|')})$`)) },
);

/** Adds default values, because services leave out empty fields. */
const wholeFile = (file: Partial<ImportFile> & Pick<ImportFile, 'id' | 'status'>): ImportFile => ({
  name: '',
  validRecordCount: 0,
  errorRecordCount: 0,
  errorRecords: [],
  ...file,
});
const wholeOf =
  (caid: string) =>
  (review: Partial<ImportedReview>): ImportedReview => ({
    caid,
    title: '',
    recurrence: 'instance',
    reviewPeriod: {},
    reviewTypes: {},
    hasManagerAssessments: false,
    hasSelfAssessments: false,
    ...review,
    imports: review.imports?.map(wholeFile),
  });

export const imports = {
  create: async (review: ImportedReview): Promise<ImportedReview> =>
    wholeOf(review.caid)(await remote.create({ caid: review.caid }, review)),
  read: async (caid: string, reviewId: number | string): Promise<ImportedReview> =>
    wholeOf(caid)(await remote.read({ caid, reviewId })),
  async update(review: ImportedReview): Promise<ImportedReview> {
    const asked = { caid: review.caid, reviewId: review.reviewId! };
    return wholeOf(review.caid)((await remote.update(asked, review)) ?? (await remote.read(asked)));
  },
  async upload(caid: string, reviewId: number, file: File): Promise<ImportFile> {
    const form = new FormData();
    form.set('file', file);
    return wholeFile(await remote.upload({ caid, reviewId }, form));
  },
  status: async (caid: string, importId: number): Promise<ImportFile> =>
    wholeFile(await remote.status({ caid, importId })),
  post: async (caid: string, importId: number): Promise<ImportFile> =>
    wholeFile((await remote.post({ caid, importId })) ?? (await remote.status({ caid, importId }))),
  /** Deletes a file, and returns the review without it. */
  async remove(review: ImportedReview, importId: number): Promise<ImportedReview> {
    const { caid } = review;
    const read = () => imports.read(caid, review.reviewId!);
    await ensureDeleted(remote.remove({ caid, importId }), async () =>
      (await read()).imports?.some(({ id }) => id === importId),
    );
    const left = await read().catch(logAndSwallow('The file is removed all the same.'));
    return left ?? { ...review, imports: review.imports?.filter(({ id }) => id !== importId) };
  },
};
