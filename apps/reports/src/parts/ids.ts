import type { QelListProps } from '@vandrel/framework/kit/list';
import type { ReportArtifact } from '../data/records';

const idsIn = (list: string): QelListProps<never>['ids'] => ({
  head: (column) => `${list}.header.${column}`,
  row: (index) => `${list}.row.${index}`,
  cell: (index, column) => `${list}.row.${index}.${column}`,
});
export const listIds = {
  reports: idsIn('reporting.reports'),
  runs: idsIn('reporting.details'),
  set: idsIn('reporting.set'),
};

export const rowTestIds = {
  open: 'reporting.row.open',
  run: 'reporting.row.run',
  addFavorite: 'reporting.row.addFavorite',
  removeFavorite: 'reporting.row.removeFavorite',
  latest: 'reporting.row.latest',
  addToSet: 'reporting.row.addToSet',
  addToSetWithOptions: 'reporting.row.addToSetWithOptions',
  removeFromSet: 'reporting.row.removeFromSet',
  view: 'reporting.row.view',
  download: 'reporting.row.download',
  transactions: 'reporting.row.transactions',
  delete: 'reporting.row.delete',
  rename: 'reporting.row.rename',
} as const;

export const dialogTestIds = {
  createSet: 'reporting.set.create',
  addToSet: 'reporting.set.add',
  failedRuns: 'reporting.failedRuns',
  deleteRuns: 'reporting.deleteRuns',
  merge: 'reporting.merge',
  transactions: 'reporting.transactions',
  days: 'reporting.details.dateFilter.days',
  renameSet: 'reporting.set.rename',
  deleteSet: 'reporting.set.delete',
  takeOut: 'reporting.set.remove',
  renameView: 'reporting.view.rename',
  deleteView: 'reporting.view.delete',
} as const;

/** Returns the attributes of a report's title, for analytics. */
export const dataAttributesOf = ({ name, artifactType }: ReportArtifact) => ({
  'data-report-name': name,
  'data-artifact-type': artifactType,
});

interface MarkedView {
  id: string;
  name?: string;
  templateType?: string;
  reportType?: string;
  artifactType?: string;
  customizable?: boolean;
  reportTopics?: readonly string[];
  liveReport?: unknown;
}
/** Returns the attributes of a live report's view, for analytics. */
export const viewDataAttributesOf = (view: MarkedView) => ({
  'data-artifact-type': view.artifactType,
  'data-customizable': view.customizable?.toString(),
  'data-report-topics': view.reportTopics?.join(),
  'data-templatetype': view.templateType,
  'data-templateid': view.id,
  'data-reporttype': view.reportType,
  'data-livereport': view.liveReport?.toString(),
  'data-templatename': view.name,
  'data-file-format': 'unknown',
});
