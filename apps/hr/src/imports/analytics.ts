import { analytics } from '@vandrel/framework/analytics';
import { category, hrDimensions } from '../analytics/areas';
import type { ImportedReview, ImportFile } from '../data/assessments';
import { reviewersWord } from '../reviews/analytics/words';

const details = `${category}: Performance: Import Review Details`;
const upload = `${details}: Upload Data`;
const summary = `${upload}: Summary`;
const selections = 'Import Review Type: Selections';
const navigation = 'Import Review Type: Navigation';

const facts = ({ title, recurrence, reviewTypes }: ImportedReview) => ({
  subject: title,
  detail: reviewersWord(
    (['manager', 'self'] as const).filter(
      (type) => reviewTypes[type === 'manager' ? 'Manager' : 'Self'],
    ),
  ),
  frequency: recurrence,
});
const atUpload = (review: ImportedReview, count: 0 | 1) => ({
  ...facts(review),
  where: upload,
  shown: `${count} File(s)`,
  step: 'Import Performance Review Step 2: Upload Data',
});
const atSummary = (review: ImportedReview) => ({
  ...facts(review),
  where: summary,
  step: 'Import Performance Review Step 3: Summary',
});

export const importAnalytics = analytics(
  { ...hrDimensions, workflow: 'Import Performance Review' },
  {
    begin: {
      action: 'Import Review Type: Initiate',
      label: 'Launch Import Review Wizard',
      where: `${category}: Performance: Closed Reviews`,
      control: 'Button',
      leadsTo: details,
      controlText: 'Import',
    },
    downloadTemplate: (name: string, button: string) => ({
      action: selections,
      label: 'Download File(s)',
      where: `${upload}: Import Templates`,
      control: 'Button',
      chosen: 1,
      fileFormat: 'csv',
      detail: name,
      step: 'Import Performance Review Step 2: Upload Data',
      controlText: button,
    }),
    browse: (review: ImportedReview, count: 0 | 1, button: string) => ({
      action: selections,
      label: 'Browse for File',
      ...atUpload(review, count),
      control: 'Link',
      fileFormat: 'csv',
      controlText: button,
    }),
    pickFile: (review: ImportedReview, format: string) => ({
      action: selections,
      label: 'File Uploaded',
      ...atUpload(review, 1),
      fileFormat: format,
      inside: 'Files',
    }),
    removeFile: (review: ImportedReview, format: string) => ({
      action: selections,
      label: 'Remove Uploaded File',
      ...atUpload(review, 1),
      control: 'X',
      fileFormat: format,
      inside: 'Files',
    }),
    backToDetails: (review: ImportedReview, count: 0 | 1) => ({
      action: navigation,
      label: 'Go Back to Review Details',
      ...atUpload(review, count),
      control: 'Button',
      leadsTo: `${details}:`,
      controlText: 'Back',
    }),
    openSummary: (review: ImportedReview, count: 0 | 1) => ({
      action: navigation,
      label: 'Go to Summary',
      ...atUpload(review, count),
      control: 'Button',
      leadsTo: summary,
      controlText: 'Continue',
    }),
    editDetails: (review: ImportedReview) => ({
      action: navigation,
      label: 'Go Back to Review Details',
      ...atSummary(review),
      control: 'Button',
      leadsTo: details,
      inside: 'Review Details',
      controlText: 'Edit',
    }),
    addMore: (review: ImportedReview, button: string) => ({
      action: navigation,
      label: 'Go Back to Upload Data',
      ...atSummary(review),
      control: 'Button',
      leadsTo: upload,
      inside: 'Summary',
      controlText: button,
    }),
    removeImported: (review: ImportedReview, errors: number) => ({
      action: selections,
      label: 'Remove Uploaded File',
      ...atSummary(review),
      78: `${errors} Error(s)`,
      inside: 'Manage Data Flyout',
      controlText: 'Remove File',
    }),
    finish: (
      review: ImportedReview,
      { status, errorRecordCount: wrong, validRecordCount: right }: ImportFile,
    ) => {
      const isDone = status === 'PendingApproval';
      return {
        action: selections,
        label: isDone ? 'Import Success' : 'Import Fail',
        ...atSummary(review),
        metric16: wrong,
        outcome: isDone ? `Success${wrong > 0 ? ' with Errors' : ''}` : 'Fail',
        78: `${wrong} Error(s)`,
        89: wrong,
        inside: 'Summary',
        summary: `${right} Validated, ${wrong} With Errors ${right + wrong} Total`,
      };
    },
  },
);
