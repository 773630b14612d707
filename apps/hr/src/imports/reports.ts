import { analytics } from '@vandrel/framework/analytics';
import { category, common } from '../analytics/areas';
import type { ImportedReview, ImportFile } from '../data/assessments';
import { reviewersWord } from '../reviews/reports/words';

const details = `${category}: Performance: Import Review Details`;
const upload = `${details}: Upload Data`;
const summary = `${upload}: Summary`;
const selections = 'Import Review Type: Selections';
const navigation = 'Import Review Type: Navigation';

const facts = ({ title, recurrence, reviewTypes }: ImportedReview) => ({
  75: title,
  127: reviewersWord((['manager', 'self'] as const).filter((type) => reviewTypes[type === 'manager' ? 'Manager' : 'Self'])),
  187: recurrence,
});
const atUpload = (review: ImportedReview, count: 0 | 1) => ({
  ...facts(review),
  32: upload,
  93: `${count} File(s)`,
  151: 'Import Performance Review Step 2: Upload Data',
});
const atSummary = (review: ImportedReview) => ({
  ...facts(review),
  32: summary,
  151: 'Import Performance Review Step 3: Summary',
});

/** What is done on the way of past reviews into the company. */
export const importReports = analytics(
  { ...common, 200: 'Import Performance Review' },
  {
    begin: {
      action: 'Import Review Type: Initiate',
      label: 'Launch Import Review Wizard',
      32: `${category}: Performance: Closed Reviews`,
      34: 'Button',
      92: details,
      170: 'Import',
    },
    downloadTemplate: (name: string, button: string) => ({
      action: selections,
      label: 'Download File(s)',
      32: `${upload}: Import Templates`,
      34: 'Button',
      35: 1,
      74: 'csv',
      127: name,
      151: 'Import Performance Review Step 2: Upload Data',
      170: button,
    }),
    browse: (review: ImportedReview, count: 0 | 1, button: string) => ({
      action: selections,
      label: 'Browse for File',
      ...atUpload(review, count),
      34: 'Link',
      74: 'csv',
      170: button,
    }),
    pickFile: (review: ImportedReview, format: string) => ({
      action: selections,
      label: 'File Uploaded',
      ...atUpload(review, 1),
      74: format,
      107: 'Files',
    }),
    removeFile: (review: ImportedReview, format: string) => ({
      action: selections,
      label: 'Remove Uploaded File',
      ...atUpload(review, 1),
      34: 'X',
      74: format,
      107: 'Files',
    }),
    backToDetails: (review: ImportedReview, count: 0 | 1) => ({
      action: navigation,
      label: 'Go Back to Review Details',
      ...atUpload(review, count),
      34: 'Button',
      92: `${details}:`,
      170: 'Back',
    }),
    openSummary: (review: ImportedReview, count: 0 | 1) => ({
      action: navigation,
      label: 'Go to Summary',
      ...atUpload(review, count),
      34: 'Button',
      92: summary,
      170: 'Continue',
    }),
    editDetails: (review: ImportedReview) => ({
      action: navigation,
      label: 'Go Back to Review Details',
      ...atSummary(review),
      34: 'Button',
      92: details,
      107: 'Review Details',
      170: 'Edit',
    }),
    addMore: (review: ImportedReview, button: string) => ({
      action: navigation,
      label: 'Go Back to Upload Data',
      ...atSummary(review),
      34: 'Button',
      92: upload,
      107: 'Summary',
      170: button,
    }),
    removeImported: (review: ImportedReview, errors: number) => ({
      action: selections,
      label: 'Remove Uploaded File',
      ...atSummary(review),
      78: `${errors} Error(s)`,
      107: 'Manage Data Flyout',
      170: 'Remove File',
    }),
    finish: (review: ImportedReview, { status, errorRecordCount: wrong, validRecordCount: right }: ImportFile) => {
      const isDone = status === 'PendingApproval';
      return {
        action: selections,
        label: isDone ? 'Import Success' : 'Import Fail',
        ...atSummary(review),
        metric16: wrong,
        33: isDone ? `Success${wrong > 0 ? ' with Errors' : ''}` : 'Fail',
        78: `${wrong} Error(s)`,
        89: wrong,
        107: 'Summary',
        154: `${right} Validated, ${wrong} With Errors ${right + wrong} Total`,
      };
    },
  },
);
