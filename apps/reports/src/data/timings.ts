import { measured } from '@vandrel/framework/measured';

const labels = {
  APPLY_MULTI_CLIENT_SELECTOR: 'Apply companies',
  NAVIGATE_TO_CREATE_REPORT: 'Open report options',
  CREATE_CUSTOM_REPORT: 'Run report',
  DOWNLOAD_REPORT: 'Download report',
} as const;

export const timed = <T>(name: keyof typeof labels, work: () => PromiseLike<T> | T): Promise<T> =>
  measured(name, { category: 'Reports', label: labels[name], tags: ['Reporting UI'] }, work);
