import { answers, contentOf } from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import type { ImportedReview, ImportFile } from '../data/assessments';
import type { Answer } from '../data/records';

const base = '/rest_performancemanagement/companies/:caid';
const remote = restService(
  'quon.humanresources.remote.url',
  {
    create: post<Answer<ImportedReview>, ImportedReview>()(`${base}/imports`),
    read: get<Answer<ImportedReview>>()(`${base}/imports/:reviewId`),
    update: put<Answer<ImportedReview>, ImportedReview>()(`${base}/imports/:reviewId`),
    upload: post<Answer<ImportFile>, FormData>()(`${base}/imports/:reviewId/files`),
    // One question that is not answered says nothing of the import.
    status: get<Answer<ImportFile>>()(`${base}/import-files/:importId`, { retryCount: 3 }),
    post: put<Answer<ImportFile>>()(`${base}/import-files/:importId/post`),
    remove: del<Answer<ImportedReview>>()(`${base}/import-files/:importId`),
  },
  answers,
);

/** Services leave out what there isn’t. */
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

/** Reviews of past years, brought in from files. */
export const imports = {
  create: async (review: ImportedReview): Promise<ImportedReview> =>
    wholeOf(review.caid)(contentOf(await remote.create({ caid: review.caid }, review))),
  read: async (caid: string, reviewId: number | string): Promise<ImportedReview> =>
    wholeOf(caid)(contentOf(await remote.read({ caid, reviewId }))),
  update: async (review: ImportedReview): Promise<ImportedReview> =>
    wholeOf(review.caid)(contentOf(await remote.update({ caid: review.caid, reviewId: review.reviewId! }, review))),
  async upload(caid: string, reviewId: number, file: File): Promise<ImportFile> {
    const form = new FormData();
    form.set('file', file);
    return wholeFile(contentOf(await remote.upload({ caid, reviewId }, form)));
  },
  status: async (caid: string, importId: number): Promise<ImportFile> => wholeFile(contentOf(await remote.status({ caid, importId }))),
  post: async (caid: string, importId: number): Promise<ImportFile> => wholeFile(contentOf(await remote.post({ caid, importId }))),
  remove: async (caid: string, importId: number): Promise<ImportedReview> =>
    wholeOf(caid)(contentOf(await remote.remove({ caid, importId }))),
};
