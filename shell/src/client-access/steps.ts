import { inject, register } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import type { StartUpStep } from '../frame/start-up-steps';
import { ClientAccessHandlers } from './client-access-handlers';
import { registerClientSearchHooks } from './client-search-hooks';
import { InternalClientService } from './internal-client';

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
    register(InternalClientService);
    if (inject(RuntimeConfigService).isInternalUser()) registerClientSearchHooks();
  },
};
