import { DrawerManager } from '@vandrel/framework/drawers';
import { EventingService, onEvent, sendEvent } from '@vandrel/framework/eventing';
import {
  clientPlatform,
  type GlobalState,
  GlobalStateService,
  type StateChange,
  type StateKey,
  workingCompany,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { ListPanelManager } from '@vandrel/framework/panels';
import { isStaff } from '@vandrel/framework/runtime-config';
import { trackState, trackUser } from '../../analytics/dimensions';
import { ClientProductBundleService } from '../../data/product-bundle';
import { AddressWriter } from '../../links/address';
import { appDefinition } from '../../state/app-definition';
import {
  clientsDefinition,
  internalClientDefinition,
  lastCompanyKey,
  modeDefinition,
} from '../../state/definitions';
import { appName } from '../app-name';
import type { StartUpStep } from '../start-up-steps';

const changeEvents: readonly { key: StateKey; topic: string }[] = [
  { key: 'mode', topic: 'VANDREL_GLOBAL_MODE_CHANGE' },
  { key: 'clients', topic: 'VANDREL_GLOBAL_COMPANY_SELECTED' },
  { key: 'app', topic: 'VANDREL_GLOBAL_APPLICATION_SELECTED' },
];

/**
 * Announces changes of the global state before they happen. Listeners can delay a change, but not
 * cancel it.
 */
export const announceStateChangeEvents: StartUpStep = {
  name: 'announceStateChangeEvents',
  dependsOn: ['login'],
  execute() {
    const eventing = inject(EventingService);
    for (const { key, topic } of changeEvents) {
      const execute = (change: unknown) =>
        eventing.announce('stepAnnounceStateChangeEvents', topic, change).catch(() => undefined);
      inject(GlobalStateService).registerStateChangeHandler(key, { execute }, 0);
    }
  },
};

/**
 * Defines the members of the global state. Connects analytics, and for client users also the URL
 * and the page title.
 */
export const setGlobalStateHandlers: StartUpStep = {
  name: 'setGlobalStateHandlers',
  dependsOn: ['setUserInfoHelper', 'doTranslations'],
  execute() {
    const globalState = inject(GlobalStateService);
    for (const definition of [
      internalClientDefinition,
      clientsDefinition(),
      modeDefinition(),
      appDefinition(),
    ]) {
      globalState.registerStateKeyDefinition(definition);
    }
    trackUser();
    const execute = ({ proposed }: StateChange) => trackState(proposed);
    // If a change is refused, analytics continues with the previous state.
    const rollback = () => trackState(globalState.getState());
    globalState.registerStateChangeHandler(['app', 'mode', 'clients'], { execute, rollback }, 1);
    globalState.subscribe((state) => {
      // Uses the final state, because handlers may have changed the proposed one. For example,
      // staff search for a client during the change.
      trackState(state);
      const clientId = clientPlatform(workingCompany(state), 'QEL-SSO')?.clientId;
      if (clientId) void inject(ClientProductBundleService).getClientProductBundle(clientId);
      inject(LocalStorage).set(lastCompanyKey, state.clients[0]?.caid);
    });

    if (isStaff()) return;
    const address = inject(AddressWriter);
    globalState.subscribe((state) => address.writeSettledState(state));
    globalState.subscribe(updateTitle);
  },
};

function updateTitle({ app, clients }: GlobalState): void {
  if (!app) return;
  const companies = clients.map((client) => `${client.getName()} (${client.getDisplayId()})`);
  const isForAdvisors = app.appShowCode === 'A';
  const subjects = isForAdvisors ? ['Advisor Console'] : companies;
  document.title = [...subjects, appName(app)].join(', ');
}

/**
 * Closes all panels and drawers, so that the application is visible. Those with unsaved changes may
 * stay open.
 */
export const closePanelForApp: StartUpStep = {
  name: 'closePanelForApp',
  dependsOn: ['login'],
  execute() {
    const drawers = inject(DrawerManager);
    onEvent('VANDREL_CLOSE_ALL_PANELS', async () => {
      const namespace = 'vandrel.app.landing.desktop.GlobalFrameController';
      sendEvent(namespace, 'VANDREL_GLOBAL_LISTPANEL_CLOSE_REQUESTED', { slideoutId: 'leftNav' });
      await inject(ListPanelManager)
        .closeListPanel()
        .catch(() => undefined);
      for (const target of [drawers.APP_DRAWER, drawers.LIST_PANEL_DRAWER])
        await drawers.closeDrawer(target).catch(() => undefined);
    });
  },
};
