import { isQuiet, UserCancellationError } from '@vandrel/framework/errors';
import {
  type GlobalState,
  GlobalStateService,
  workingCompany,
} from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { AddressWriter } from './address';
import { FollowedLink, isIdentifiedBy } from './followed-link';
import { LinkOpener } from './link-opener';
import { LinkNotices } from './notices';
import { clientDisplayValue, resolveLink } from './resolve-link';

/**
 * Opens what a URL asks for: first the application and the companies in one change, then chat,
 * help, panel and drawer. What the user can't open is replaced or left out, and one message says
 * so. A newer link cancels the previous one.
 */
export class DeepLinkUrlHandler {
  static readonly registeredName = 'DeepLinkUrlHandler';
  private readonly globalState = inject(GlobalStateService);
  private readonly address = inject(AddressWriter);
  private readonly stage = inject(StageApplicationManagerService);
  private readonly openings = inject(LinkOpener);
  private readonly notices = inject(LinkNotices);
  private latestLink?: FollowedLink;
  private choiceCount = 0;

  /** Rejects only if no application is open afterwards. */
  async follow(): Promise<void> {
    const link = new FollowedLink(hashQuery.read());
    this.latestLink = link;
    if (link.leadsElsewhere) this.stage.cancelOpening();
    this.choiceCount = this.stage.choiceCount;
    try {
      const state = await this.changeState(link);
      if (!state || link !== this.latestLink) return;
      this.address.updateUrl(state);
      const removedParameters = link.oneTimeKeys.map((key) => [key, undefined]);
      hashQuery.assign(Object.fromEntries(removedParameters));
      if (!link.isRefused) await this.open(link);
    } finally {
      if (link.isInvalid) this.notices.sayInvalid();
    }
  }

  /** Returns whether the user hasn't opened anything else since. */
  private isWanted(link: FollowedLink): boolean {
    return link === this.latestLink && this.choiceCount === this.stage.choiceCount;
  }

  /** Opens the application and companies of the link. Returns undefined if that isn't possible. */
  private async changeState(link: FollowedLink): Promise<GlobalState | undefined> {
    const current = this.globalState.getState();
    try {
      const { proposal, context, isRecoveryApp, isRecoveryClients } = await resolveLink(
        link,
        current,
      );
      const state = await this.globalState.setState(proposal, context);
      if (isRecoveryApp) link.isInvalid = true;
      else if (isRecoveryClients) this.sayClient(link, state);
      return state;
    } catch (reason) {
      // The link only names the current state, so it isn't the cause of the error.
      if (!link.leadsElsewhere) throw reason;
      link.isRefused = true;
      report(link, reason);
      if (!current.app) return this.openDefaultApp(reason);
      if (link !== this.latestLink) return undefined;
      const state = this.globalState.getState();
      if (this.isWanted(link)) this.address.returnToCurrentState(state);
      // The user has opened something else, so that is added to the history.
      else this.address.updateUrl(state);
      return undefined;
    }
  }

  /**
   * Tells the user which company was opened instead of the one in the link. Staff without a client
   * get no message, because they work for the firm itself.
   */
  private sayClient(link: FollowedLink, state: GlobalState) {
    if (isStaff() && !state.selectedInternalClient) return;
    const company = workingCompany(state)!;
    const isNamedInLink = link.clients.some((name) => isIdentifiedBy(company, name));
    if (!isNamedInLink) this.notices.sayClient(clientDisplayValue(company));
  }

  /** Opens the default application if the first link can't be opened. */
  private async openDefaultApp(reason: unknown): Promise<GlobalState | undefined> {
    // If an application failed to load, it shows the error itself with a retry button.
    const isShown = isQuiet(reason) && !(reason instanceof UserCancellationError);
    if (isShown) return undefined;
    return this.globalState.setState({});
  }

  private async open(link: FollowedLink) {
    try {
      for (const open of this.openings.openers) {
        if (!this.isWanted(link)) return;
        await open(link);
      }
    } catch (reason) {
      report(link, reason);
    }
  }
}

/**
 * Logs an error, and marks the link as invalid. Ignores quiet errors: the user already knows about
 * them.
 */
function report(link: FollowedLink, reason: unknown) {
  if (isQuiet(reason)) return;
  link.isInvalid = true;
  Tracker.errors.log(reason);
}
