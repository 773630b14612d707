import { type LazyScreen, page } from '@vandrel/framework/manifests';
import type { FileContext } from './file-drawer';
import type { NotesContext } from './list-controller';
import type { NoteContext } from './note-controller';
import type { PrintContext } from './print-drawer';
import type { RepliesContext } from './replies-drawer';

const file = page(() => import('./file-drawer'), 'FileDrawer');

/** The notes on talks, and what opens from them. */
export const noteDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.hlAdminNoteListDrawer': page(() => import('./list-drawer'), 'NoteListDrawer'),
  'vandrel.app.humanresources.drawers.hlEditLogDrawer': page(() => import('./note-drawer'), 'NoteDrawer'),
  'vandrel.app.humanresources.drawers.hlSingleLogDrawer': page(() => import('./replies-drawer'), 'RepliesDrawer'),
  'vandrel.app.humanresources.drawers.hlPrintMultipleConversationsDrawer': page(() => import('./print-drawer'), 'PrintDrawer'),
  'vandrel.app.humanresources.drawers.hlDocumentAttachmentsDrawer': file,
  /** The same for goals. */
  'vandrel.app.humanresources.drawers.gdGoalAttachmentsDrawer': file,
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.hlAdminNoteListDrawer': NotesContext;
    'vandrel.app.humanresources.drawers.hlEditLogDrawer': NoteContext;
    'vandrel.app.humanresources.drawers.hlSingleLogDrawer': RepliesContext;
    'vandrel.app.humanresources.drawers.hlPrintMultipleConversationsDrawer': PrintContext;
    /** Hands the file back to the drawer below. */
    'vandrel.app.humanresources.drawers.hlDocumentAttachmentsDrawer': FileContext;
    'vandrel.app.humanresources.drawers.gdGoalAttachmentsDrawer': FileContext;
  }
}
