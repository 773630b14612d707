import { EventingService } from '@vandrel/framework/eventing';
import { type GlobalState, GlobalStateService, type StateKey } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { appDefinition } from '../../state/app-definition';
import { clientsDefinition, internalClientDefinition, lastCompany, modeDefinition } from '../../state/definitions';
import type { StartUpStep } from '../start-up-steps';

const announced: readonly [StateKey, string][] = [
  ['mode', 'VANDREL_GLOBAL_MODE_CHANGE'],
  ['clients', 'VANDREL_GLOBAL_COMPANY_SELECTED'],
  ['app', 'VANDREL_GLOBAL_APPLICATION_SELECTED'],
];

/** Tells the page what is about to change. A listener may delay the change until it has answered, but never cancel it. */
export const announceStateChangeEvents: StartUpStep = {
  name: 'announceStateChangeEvents',
  after: ['login'],
  execute() {
    const eventing = inject(EventingService);
    for (const [key, topic] of announced) {
      const execute = (change: unknown) => eventing.announce('stepAnnounceStateChangeEvents', topic, change).catch(() => undefined);
      inject(GlobalStateService).registerStateChangeHandler(key, { execute }, 0);
    }
  },
};

/** What may stand in the global state, and who follows it: for client users the address and the title. */
export const setGlobalStateHandlers: StartUpStep = {
  name: 'setGlobalStateHandlers',
  after: ['setUserInfoHelper', 'doTranslations'],
  execute() {
    const globalState = inject(GlobalStateService);
    for (const definition of [internalClientDefinition, clientsDefinition(), modeDefinition(), appDefinition()]) {
      globalState.registerStateDefinition(definition);
    }
    globalState.subscribe(({ clients }) => inject(LocalStorage).set(lastCompany, clients[0]?.caid));
    if (inject(RuntimeConfigService).isExternalUser()) {
      globalState.subscribe(updateUrl);
      globalState.subscribe(updateTitle);
    }
    return updateUrl;
  },
};

/** Mirrors the state into the address. Another application, mode or company is a place that the back button returns from. */
export function updateUrl(state: GlobalState): void {
  const caids = state.clients.map((client) => client.caid);
  const before = hashQuery.read();
  const moved = before['app'] !== undefined && (before['app'] !== state.app?.id || String([before['clients']].flat()) !== String(caids));
  hashQuery.assign({ mode: state.mode, app: state.app?.id, clients: caids }, moved ? 'push' : 'replace');
}

function updateTitle({ app, clients }: GlobalState) {
  const companies = clients.map((client) => `${client.getName()} (${client.getDisplayId()})`).join(', ');
  document.title = app?.appShowCode === 'A' ? `Advisor Console, ${app.name}` : `${companies}, ${app?.name ?? ''}`;
}
