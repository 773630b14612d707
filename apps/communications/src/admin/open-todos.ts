import { openAppWithTrail } from '@vandrel/framework/way-back';

/** Another application may open somebody’s to-dos with this. */
export interface TodosPageContext {
  weid: string;
  isClosedTodosListExpanded?: boolean;
  /** The id of one that has just been assigned: it may stand on a later page. */
  assigned?: string;
}

/** `from`: what the way back is called. */
export const openTodosPage = (from: string, context: TodosPageContext) =>
  openAppWithTrail(from, { app: 'InAppCommAdminViewAllTodosApp' }, context);
