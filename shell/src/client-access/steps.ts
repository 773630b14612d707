import { inject } from '@vandrel/framework/injector';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { StartUpStep } from '../frame/start-up-steps';
import { ClientAccessHandlers } from './client-access-handlers';
import { registerClientSearchHooks } from './client-search-hooks';

export const addClientAccessGlobalStateHandlers: StartUpStep = {
  name: 'addClientAccessGlobalStateHandlers',
  after: ['setUserInfoHelper'],
  execute() {
    inject(ClientAccessHandlers).register();
  },
};

export const addInternalClientSearchHooks: StartUpStep = {
  name: 'addInternalClientSearchHooks',
  after: ['login'],
  execute() {
    if (isStaff()) registerClientSearchHooks();
  },
};
