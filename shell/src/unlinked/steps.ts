import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { bilingual, LocaleService } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { StartUpStep } from '../frame/start-up-steps';

const texts = bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') });

/** In local storage: set while the user belongs to no company. */
export const unlinkedState = 'user.unlinked.state';

/**
 * A user who belongs to no company, or has lost all rights there, has nothing to open: the stage gives way to a page that asks for access
 * to one.
 */
export const showUnlinkedUser: StartUpStep = {
  name: 'showUnlinkedUser',
  after: ['setUserInfoHelper', 'doTranslations'],
  async execute(frame) {
    const { helper } = UserInfoHelper;
    if (isStaff() || helper.getOpenClients().length > 0) return;
    const locale = inject(LocaleService);
    locale.addTranslationPath(texts);
    const [{ UnlinkedUserComponent }] = await Promise.all([import('./unlinked-user'), locale.ready()]);
    frame.set('unlinkedPage', { view: UnlinkedUserComponent });
    // Whatever else fails in this start does not matter to such a user.
    inject(LocalStorage).set(unlinkedState, true);
  },
};
