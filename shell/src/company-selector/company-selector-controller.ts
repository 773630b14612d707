import { isQuiet } from '@vandrel/framework/errors';
import { type ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { chooseClients, findAmong } from '../client-access/choose-clients';
import type { GlobalFrameController } from '../frame/global-frame-controller';
import { ShownState } from '../frame/shown-state';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { homeMode, isMultiSelect } from '../state/definitions';
import { sharedPrefixLength } from './shared-prefix-length';

/** Shows the current company in the header, and lets the user change it. */
export class CompanySelectorController {
  private readonly shownState = inject(ShownState);
  private readonly globalState = inject(GlobalStateService);
  private readonly stage = inject(StageApplicationManagerService);

  constructor(private readonly frame: GlobalFrameController) {
    observed(this);
  }

  /**
   * The companies to show. Staff without a selected client work for the firm itself, so nothing is
   * shown.
   */
  get companies(): readonly ClientSelectionItem[] {
    return this.frame.isExternal || this.shownState.isForSearchedClient
      ? this.shownState.clients
      : [];
  }
  /**
   * The name of the selected company in two parts: the start that it shares with the user's other
   * companies, and the rest.
   */
  get nameParts(): readonly [start: string, rest: string] {
    const name = this.companies[0]?.getName() ?? '';
    const others = this.frame.isExternal ? this.globalState.getAvailable('clients') : [];
    const start = sharedPrefixLength(
      name,
      others.map((other) => other.getName() ?? ''),
    );
    return [name.slice(0, start), name.slice(start)];
  }
  get isChanging() {
    return this.shownState.isChanging;
  }
  get canChoose() {
    const { app, isExternal, userAccessibleClientCount, displayClientSearchIcon } = this.frame;
    // Staff can only search for clients if the application has a code, because the search needs it.
    return isExternal
      ? userAccessibleClientCount > 1
      : displayClientSearchIcon && Boolean(app?.systemAppCode);
  }

  choose() {
    return this.frame.isExternal ? this.chooseCompany() : this.frame.clientSearchClicked();
  }

  /**
   * Opens the company dialog. The company doesn't change if the user closes it or stays with
   * unsaved changes.
   */
  private async chooseCompany() {
    const { app, clients } = this.globalState.getState();
    try {
      const chosenClients = await chooseClients('company-selector', {
        find: findAmong(this.globalState.getAvailable('clients')),
        multiple: isMultiSelect(app),
        initialSelection: clients,
        canAskForAnother: true,
      });
      this.stage.cancelOpening();
      const mode = homeMode({ ...this.globalState.getState(), clients: [...chosenClients] });
      await this.globalState.setState({ clients: chosenClients, mode });
    } catch (reason) {
      if (!isQuiet(reason)) Tracker.errors.log(reason);
    }
  }
}
