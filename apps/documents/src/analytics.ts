import { analytics } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { uniq } from 'es-toolkit';
import { isLink } from './actions/links';
import { actionOf } from './data/asked-action';
import { CategoryService } from './data/categories';
import type { ViewType } from './data/documents-service';
import type { DocumentRecord } from './data/records';

const products: Record<ViewType, string> = { COMPANY: 'Company Documents', LIBRARY: 'Company Documents', MY_DOCS: 'My Documents' };
export const viewer = 'Document Viewer';

/** What they have in common, or that they differ. */
function common(values: readonly (string | undefined)[]): string | undefined {
  const [first, ...others] = uniq(values);
  return others.length > 0 ? 'Multiple' : first;
}

type Documents = readonly DocumentRecord[];

const categoryOf = (documents: Documents) =>
  common(documents.map(({ category }) => inject(CategoryService).nameOf(category) ?? 'Unknown category'));
const formatOf = (documents: Documents) => common(documents.map(({ fileExtension }) => fileExtension?.toUpperCase()));
const kindOf = (documents: Documents) => common(documents.map((document) => (isLink(document) ? 'URL' : 'Document')));
const statusOf = (documents: Documents) => `${common(documents.map(({ status }) => status))} Document`;
const workflowOf = (documents: Documents) =>
  common(documents.map((document) => (actionOf(document).startsWith('FILLABLE') ? 'Custom Form' : 'Document')));

/** 31 and 32: where; 34: by what control; 35: how many; 74, 75, 113: of what kind, in which category; 147: how they stand. */
const about = (view: ViewType, documents: Documents, place = 'Documents') => ({
  label: categoryOf(documents),
  31: products[view],
  32: place,
  34: place === viewer ? 'Button' : 'Sub-Menu Item',
  35: documents.length,
  74: formatOf(documents),
  75: categoryOf(documents),
  113: kindOf(documents),
  147: statusOf(documents),
  200: workflowOf(documents),
});

export const documentsAnalytics = analytics(
  { category: 'Documents' },
  {
    search: (view: ViewType) => ({ action: 'Search Documents', 31: products[view], 32: 'Documents', 34: 'Live Search' }),
    sort: (view: ViewType, column: string, direction: 'asc' | 'desc') => ({
      action: 'Sort Documents',
      label: `${column.includes('Name') ? 'Name' : column}: ${direction === 'asc' ? 'Ascending' : 'Descending'}`,
      31: products[view],
      32: 'Documents',
    }),
    filter: (view: ViewType, step: string) => ({ action: `Documents Filter: ${step}`, 31: products[view], 32: 'Documents: Filter' }),
    library: {
      action: 'Open Documents Library',
      label: 'Documents Library',
      31: products.COMPANY,
      32: 'Documents',
      34: 'Hyperlink',
      92: 'Documents: Documents Library',
    },
    /** For a collector that goes by names: "heap" says so. */
    view: (view: ViewType, document: DocumentRecord) => ({
      action: document.classification === 'I9' ? 'View Form I-9' : 'View Document',
      label: categoryOf([document]),
      heap: true,
      type: 'event',
      subProduct: products[view],
      appLocation: 'Documents',
      appLocationDetail: document.isNeedsAttn ? 'Needs Attention List' : 'Documents List',
      navDestination: isLink(document) ? 'External Link' : viewer,
      selectionCount: 1,
      fileFormat: formatOf([document]),
      reportType: kindOf([document]),
      objectStatus: statusOf([document]),
      workflow: workflowOf([document]),
    }),
    download: (view: ViewType, documents: Documents, place?: string) => ({
      action: 'Download Document',
      ...about(view, documents, place),
    }),
    deletion: (view: ViewType, documents: Documents, step: 'Initiate' | 'Confirm' | 'Cancel') => ({
      action: `Delete Document: ${step}`,
      ...about(view, documents),
    }),
    /** 33: what has come of it. */
    move: (view: ViewType, documents: Documents, step: 'Initiate' | 'Save' | 'Cancel', outcome?: 'Success' | 'Fail') => ({
      action: `Edit Document: ${step}`,
      33: outcome,
      ...about(view, documents),
    }),
    turn: (view: ViewType, document: DocumentRecord, page: number, former: number, pages: number) => ({
      ...about(view, [document], viewer),
      action: page > former ? 'Next Page' : 'Previous Page',
      label: `Page ${page} of ${pages}`,
    }),
    zoom: (view: ViewType, document: DocumentRecord, zoom: number, former: number) => ({
      ...about(view, [document], viewer),
      action: zoom > former ? 'Zoom In' : 'Zoom Out',
      label: `${zoom}%`,
    }),
    acknowledge: (view: ViewType, document: DocumentRecord) => ({
      ...about(view, [document], viewer),
      action: 'Acknowledge Document: Initiate',
      label: undefined,
      52: 'Needs Acknowledgement',
      92: `${viewer}: Acknowledge Window`,
    }),
  },
);
