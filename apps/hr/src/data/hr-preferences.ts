import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { firstValueFrom } from 'rxjs';

/** Loads and saves what the user has chosen to see. Screens also work if this fails. */
export const hrPreferences = {
  read: async <T extends object>(name: string): Promise<Partial<T>> =>
    (await firstValueFrom(
      inject(UserPreferencesService).get<Partial<T>>(`vandrel.app.humanresources.${name}`, {}),
    ).catch(logAndSwallow('What the user has chosen is not known.'))) ?? {},
  write: <T extends object>(name: string, value: T): Promise<void> =>
    inject(UserPreferencesService)
      .set(`vandrel.app.humanresources.${name}`, value)
      .catch(logAndSwallow('What the user has chosen is not kept.')),
};
