import { textMatcher } from '@vandrel/core/search-text';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { UserCancellationError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { ClientChooserOptions } from './client-chooser-controller';

/** Finds companies among known ones, by what the user sees of each. On paper a number may have no blank, or a dash. */
export const findAmong =
  (clients: readonly ClientSelectionItem[]): ClientChooserOptions['find'] =>
  async (input) => {
    const isFound = textMatcher(input.replaceAll('-', ' '));
    return clients.filter((client) => {
      const shown = `${client.getName()} ${client.getDisplayId()}`;
      return isFound(`${shown} ${shown.replace(/\D/g, '')}`);
    });
  };

const open = new Set<string>();

/** Lets the user choose a company, or several. Rejects when they close the dialog instead. */
export async function chooseClients(name: string, data: ClientChooserOptions): Promise<readonly ClientSelectionItem[]> {
  // The second press of a double click.
  if (open.has(name)) throw new UserCancellationError('The dialog is open already.');
  open.add(name);
  try {
    const { ClientChooser } = await import('./client-chooser');
    return await inject(IVandrelDialogService).show({ view: ClientChooser, data, name, width: 480, showClose: true, closeByEscape: true });
  } finally {
    open.delete(name);
  }
}
