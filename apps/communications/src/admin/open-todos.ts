import { openAppWithTrail } from '@vandrel/framework/way-back';

/** The context with which other applications open the to-dos of a person. */
export interface TodosPageContext {
  weid: string;
  isClosedTodosListExpanded?: boolean;
  /**
   * The id of a to-do that was just assigned. The page opens the part of the list that contains it.
   */
  assigned?: string;
}

/** Opens the to-dos of a person. `from` is the label of the link that leads back. */
export const openTodosPage = (from: string, context: TodosPageContext) =>
  openAppWithTrail(from, { app: 'InAppCommAdminViewAllTodosApp' }, context);
