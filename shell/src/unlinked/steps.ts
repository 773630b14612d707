import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { bilingual, LocaleService } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { StartUpStep } from '../frame/start-up-steps';

const texts = bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') });

/** The key in the local storage that is set while the user has no company. */
export const unlinkedState = 'user.unlinked.state';

/**
 * Shows a page for users without a company, or without permissions in it. They can request access
 * there.
 */
export const showUnlinkedUser: StartUpStep = {
  name: 'showUnlinkedUser',
  dependsOn: ['setUserInfoHelper', 'doTranslations'],
  async execute(frame) {
    const { helper } = UserInfoHelper;
    if (isStaff() || helper.getOpenClients().length > 0) return;
    const locale = inject(LocaleService);
    locale.addTranslationPath(texts);
    const [{ UnlinkedUserComponent }] = await Promise.all([
      import('./unlinked-user'),
      locale.ready(),
    ]);
    frame.set('unlinkedPage', { view: UnlinkedUserComponent });
    // Marks the user first, because other errors during the start-up don't matter for them.
    inject(LocalStorage).set(unlinkedState, true);
  },
};
