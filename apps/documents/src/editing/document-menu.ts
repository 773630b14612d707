import { openDrawer } from '@vandrel/framework/drawers';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { isLink } from '../actions/links';
import type { ActivityDrawerContext } from '../activity/reached-people';
import { editingAnalytics } from '../analytics';
import type { DocumentDrawerContext, ViewType } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';

export type DocumentDrawerName = 'Edit' | 'Share' | 'Activity' | 'Settings';

const drawers = {
  Share: 'vandrel.app.docmanagement.shareDocumentDrawer',
  Activity: 'vandrel.app.docmanagement.documentActivityDrawer',
  Settings: 'vandrel.app.docmanagement.drawers.settingsDrawer',
} as const;

/** The drawers for requests to many people. Other documents use different ones. */
const requestDrawers = {
  Edit: 'vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer',
  Activity: 'vandrel.app.docmanagement.drawers.companyDocumentRequestActivityDrawer',
} as const;

/** For analytics. */
interface OpenedFrom {
  /** Where the user clicked, if it wasn't in the document's row. */
  place?: string;
  /** The number of readers who still have to act, if known. */
  waitingCount?: number;
}

/** Opens a drawer for a document. */
export function openDocumentDrawer(
  name: DocumentDrawerName,
  context: ActivityDrawerContext,
  from: OpenedFrom = {},
): void {
  editingAnalytics.open(context.document, name, from);
  openDrawer(drawerIdOf(name, context.document), context);
}

function drawerIdOf(name: DocumentDrawerName, document: DocumentRecord) {
  if (document.companyDocumentRequest && (name === 'Edit' || name === 'Activity'))
    return requestDrawers[name];
  if (name === 'Edit')
    return isLink(document)
      ? 'vandrel.app.docmanagement.drawers.edit.weblink'
      : 'vandrel.app.docmanagement.drawers.edit.document';
  const signerCount = document.documentSigners?.length ?? 0;
  if (name === 'Activity' && signerCount > 1)
    return 'vandrel.app.docmanagement.dualSignDocumentActivityDrawer';
  return drawers[name];
}

/**
 * Returns the drawers that the user can open for a document. Users who may not change it can see
 * its settings instead.
 */
export function documentDrawerNamesFor(
  { document, shelf }: DocumentDrawerContext,
  mayChange: boolean,
): readonly DocumentDrawerName[] {
  const { externalReferences = [] } = document;
  // Documents of another system are changed there.
  if (externalReferences.length > 0) return [];
  // All clients see the library, so it has no readers to choose.
  if (shelf.view === 'LIBRARY') return mayChange ? ['Edit'] : [];
  if (shelf.view !== 'COMPANY') return [];
  return mayChange ? ['Edit', 'Share', 'Activity'] : ['Settings', 'Activity'];
}

export const documentDrawerTexts = {
  Edit: 'documents.edit',
  Share: 'documents.share',
  Activity: 'documents.activity.title',
  Settings: 'documents.settings',
} as const;

export const menuIdOf = (view: ViewType, option: string) =>
  `docmanagement.${view.toLowerCase()}.individualDocumentMenuFlyout.${option}`;

export const menuOf = (context: DocumentDrawerContext, mayChange: boolean): RowMenuOption[] =>
  documentDrawerNamesFor(context, mayChange).map((name) => ({
    text: documentDrawerTexts[name],
    autoId: menuIdOf(context.shelf.view, name.toLowerCase()),
    onClick: () => openDocumentDrawer(name, { ...context, mayRemind: mayChange }),
  }));
