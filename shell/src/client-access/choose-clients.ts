import { textMatcher } from '@vandrel/core/search-text';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { UserCancellationError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { ClientChooserOptions } from './client-chooser-controller';

/**
 * Returns a search function for known companies. It searches names and numbers, and accepts numbers
 * with dashes or without spaces.
 */
export const findAmong =
  (clients: readonly ClientSelectionItem[]): ClientChooserOptions['find'] =>
  async (input) => {
    const isFound = textMatcher(input.replaceAll('-', ' '));
    return clients.filter((client) => {
      const clientText = `${client.getName()} ${client.getDisplayId()}`;
      return isFound(`${clientText} ${clientText.replace(/\D/g, '')}`);
    });
  };

const openDialogs = new Set<string>();

/**
 * Opens a dialog in which the user selects one or several companies. Rejects if the user closes it.
 */
export async function chooseClients(
  name: string,
  data: ClientChooserOptions,
): Promise<readonly ClientSelectionItem[]> {
  // Ignores the second click of a double click.
  if (openDialogs.has(name)) throw new UserCancellationError('The dialog is open already.');
  openDialogs.add(name);
  try {
    const { ClientChooser } = await import('./client-chooser');
    return await inject(IVandrelDialogService).show({
      view: ClientChooser,
      data,
      name,
      width: 480,
      showClose: true,
      closeByEscape: true,
    });
  } finally {
    openDialogs.delete(name);
  }
}
