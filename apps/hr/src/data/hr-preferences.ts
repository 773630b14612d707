import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { firstValueFrom } from 'rxjs';

const preferenceKey = (name: string) => `vandrel.app.humanresources.${name}`;

/** Loads and saves what the user has chosen to see. Screens also work if this fails. */
export const hrPreferences = {
  async read<T extends object>(name: string): Promise<Partial<T>> {
    const request = inject(UserPreferencesService).get<Partial<T>>(preferenceKey(name), {});
    const stored = await firstValueFrom(request).catch(
      logAndSwallow('What the user has chosen is not known.'),
    );
    return stored ?? {};
  },
  write: <T extends object>(name: string, value: T): Promise<void> =>
    inject(UserPreferencesService)
      .set(preferenceKey(name), value)
      .catch(logAndSwallow('What the user has chosen is not kept.')),
};
