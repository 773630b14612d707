import { isQuiet } from '@vandrel/framework/errors';
import { type GlobalState, GlobalStateService, type StateProposal } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { StartUpStep } from '../start-up-steps';

/** Follows the address: at start, and whenever somebody goes back, forward or to another one. */
export const setUrlHandlers: StartUpStep = {
  name: 'setUrlHandlers',
  after: ['setGlobalStateHandlers', 'announceStateChangeEvents', 'setUnavailableApps'],
  async execute(_frame, { results }) {
    const updateUrl: (state: GlobalState) => void = results['setGlobalStateHandlers'];
    const follow = async () => {
      const globalState = inject(GlobalStateService);
      try {
        updateUrl(await globalState.setState(proposalOf(hashQuery.read())));
      } catch (reason) {
        // What was refused has not happened: the address says where we still are.
        if (globalState.getState().app) updateUrl(globalState.getState());
        if (!isQuiet(reason)) throw reason;
      }
    };
    hashQuery.watch(() => void follow().catch((error) => Tracker.errors.log(error)));
    await follow();
  },
};

/** Only what the user can reach; the rest keeps its default. */
function proposalOf(query: Record<string, string | string[]>): StateProposal {
  const { helper } = UserInfoHelper;
  const caids = [query['clients'] ?? []].flat().flatMap((value) => value.split(',').map((one) => one.trim()));
  const clients = helper.getAllClients().filter((client) => caids.includes(client.caid) || caids.includes(client.getUniqueIdentifier()));
  const app = helper.getAllApplications().find((one) => one.id === query['app'] || one.systemAppCode === query['app']);
  return { ...(clients.length > 0 && { clients }), ...(app && { app }) };
}
