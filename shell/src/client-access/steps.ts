import { inject } from '@vandrel/framework/injector';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { StartUpStep } from '../frame/start-up-steps';
import { registerClientSearchHooks } from './client-search-hooks';
import { ClientSessionManager } from './client-session-manager';

export const addClientAccessGlobalStateHandlers: StartUpStep = {
  name: 'addClientAccessGlobalStateHandlers',
  dependsOn: ['setUserInfoHelper'],
  execute() {
    inject(ClientSessionManager).register();
  },
};

export const addInternalClientSearchHooks: StartUpStep = {
  name: 'addInternalClientSearchHooks',
  dependsOn: ['login'],
  execute() {
    if (isStaff()) registerClientSearchHooks();
  },
};
