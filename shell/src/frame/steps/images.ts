import { TimeoutError, withTimeout } from '@vandrel/framework/errors';
import { EventingService, onEvent, sendEvent, topics } from '@vandrel/framework/eventing';
import { workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { AvatarChange } from '@vandrel/framework/kit/avatar';
import { ProgressService } from '@vandrel/framework/progress';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import type { UserInfo } from '@vandrel/framework/user';
import { CompanyImageGuidService, companyImageIds, UserImageGuidService } from '../../data/images';
import type { StartUpStep } from '../start-up-steps';

const imageLimit = 5000;

/** Returns undefined if loading fails, because the start-up must not stop for a missing picture. */
async function optional<T>(work: () => Promise<T>): Promise<T | undefined> {
  try {
    return await work();
  } catch (error) {
    Tracker.errors.log(error);
    return undefined;
  }
}

export const loadUserImageGuid: StartUpStep = {
  name: 'loadUserImageGuid',
  dependsOn: ['loadUserInfo'],
  async execute(_frame, { results }) {
    if (isStaff()) return undefined;
    const { guid }: UserInfo = results['loadUserInfo'];
    const load = inject(UserImageGuidService).getUserImageGuid(guid);
    const timeoutError = new TimeoutError('User Avatar icon failed to load in time.');
    return optional(() =>
      inject(ProgressService).loading.registerActivity(
        'vandrel.app.landing.userImageLoad',
        withTimeout(load, imageLimit, timeoutError),
      ),
    );
  },
};

/**
 * Sends the id of the user's picture to all views that show it, now and whenever they ask for it.
 */
export const setUserImageGuid: StartUpStep = {
  name: 'setUserImageGuid',
  dependsOn: ['loadUserImageGuid'],
  async execute(_frame, { results }) {
    const user: UserInfo = results['loadUserInfo'];
    let id: string | undefined = results['loadUserImageGuid'];
    const eventing = inject(EventingService);
    const namespace = 'setUserImageGuid';
    const sendId = () => eventing.announce(namespace, 'user-image-guid-set', { guid: id });
    if (id !== undefined && id !== 'error') {
      user.userImgGuid = id;
      sendEvent(namespace, topics.QEL_AVATAR_CHANGE, { key: user.guid, action: 'update', id });
    }
    onEvent<AvatarChange>(topics.QEL_AVATAR_CHANGE, (change) => {
      if (change.key === user.guid && change.id) id = change.id;
    });
    onEvent('user-image-guid-get', sendId);
    await sendId();
  },
};

export const getCompanyImageGuids: StartUpStep = {
  name: 'getCompanyImageGuids',
  dependsOn: ['loadUserInfo'],
  execute: (_frame, { results }) =>
    optional(async () => {
      const { clients }: UserInfo = results['loadUserInfo'];
      const caids = clients.flatMap(({ caid }) => caid || []);
      // Updates the company's picture in the header when it is changed anywhere in the portal.
      onEvent<AvatarChange>(topics.QEL_AVATAR_CHANGE, ({ key, action, id }) => {
        if (!caids.includes(key) && workingCompany()?.caid !== key) return;
        if (action === 'update' && id) companyImageIds.set(key, id);
        else companyImageIds.delete(key);
      });
      const imageIds = await inject(CompanyImageGuidService).loadImageGuids(caids);
      companyImageIds.merge(imageIds);
    }),
};
