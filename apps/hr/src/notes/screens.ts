import { type LazyScreen, lazyScreen } from '@vandrel/framework/manifests';
import type { FileDrawerContext } from './file-drawer';
import type { NoteListDrawerContext } from './list-controller';
import type { NoteDrawerContext } from './note-controller';
import type { PrintDrawerContext } from './print-drawer';
import type { RepliesDrawerContext } from './replies-drawer';

const file = lazyScreen(() => import('./file-drawer'), 'FileDrawer');

export const noteDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.hlAdminNoteListDrawer': lazyScreen(
    () => import('./list-drawer'),
    'NoteListDrawer',
  ),
  'vandrel.app.humanresources.drawers.hlEditLogDrawer': lazyScreen(
    () => import('./note-drawer'),
    'NoteDrawer',
  ),
  'vandrel.app.humanresources.drawers.hlSingleLogDrawer': lazyScreen(
    () => import('./replies-drawer'),
    'RepliesDrawer',
  ),
  'vandrel.app.humanresources.drawers.hlPrintMultipleConversationsDrawer': lazyScreen(
    () => import('./print-drawer'),
    'PrintDrawer',
  ),
  'vandrel.app.humanresources.drawers.hlDocumentAttachmentsDrawer': file,
  /** The same drawer for goals. */
  'vandrel.app.humanresources.drawers.gdGoalAttachmentsDrawer': file,
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.hlAdminNoteListDrawer': NoteListDrawerContext;
    'vandrel.app.humanresources.drawers.hlEditLogDrawer': NoteDrawerContext;
    'vandrel.app.humanresources.drawers.hlSingleLogDrawer': RepliesDrawerContext;
    'vandrel.app.humanresources.drawers.hlPrintMultipleConversationsDrawer': PrintDrawerContext;
    /** Returns the file to the drawer below. */
    'vandrel.app.humanresources.drawers.hlDocumentAttachmentsDrawer': FileDrawerContext;
    'vandrel.app.humanresources.drawers.gdGoalAttachmentsDrawer': FileDrawerContext;
  }
}
