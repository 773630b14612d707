import { isQuiet, UserCancellationError } from '@vandrel/framework/errors';
import { type GlobalState, GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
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
 * Takes people where an address says: to its application and companies first, as one change, then to what is to open there.
 * What they cannot reach is replaced or left out, and said once. A later link overtakes one that is still being followed.
 */
export class DeepLinkUrlHandler {
  static readonly registeredName = 'DeepLinkUrlHandler';
  private readonly globalState = inject(GlobalStateService);
  private readonly address = inject(AddressWriter);
  private readonly stage = inject(StageApplicationManagerService);
  private readonly openings = inject(LinkOpener);
  private readonly notices = inject(LinkNotices);
  private latest?: FollowedLink;
  private choice = 0;

  /** Rejects only when the user is left with nothing on the stage. */
  async follow(): Promise<void> {
    const link = new FollowedLink(hashQuery.read());
    this.latest = link;
    if (link.leadsElsewhere) this.stage.giveWay();
    this.choice = this.stage.choice;
    try {
      const state = await this.reach(link);
      if (!state || link !== this.latest) return;
      this.address.updateUrl(state);
      hashQuery.assign(Object.fromEntries(link.oneTimeKeys.map((key) => [key, undefined])));
      if (!link.isRefused) await this.open(link);
    } finally {
      if (link.isInvalid) this.notices.sayInvalid();
    }
  }

  /** Nobody has asked for anything else since. */
  private isWanted(link: FollowedLink): boolean {
    return link === this.latest && this.choice === this.stage.choice;
  }

  private async reach(link: FollowedLink): Promise<GlobalState | undefined> {
    const current = this.globalState.getState();
    try {
      const { proposal, context, isRecoveryApp, isRecoveryClients } = await resolveLink(link, current);
      const state = await this.globalState.setState(proposal, context);
      if (isRecoveryApp) link.isInvalid = true;
      else if (isRecoveryClients) this.sayClient(link, state);
      return state;
    } catch (reason) {
      // Then it is not the link's fault.
      if (!link.leadsElsewhere) throw reason;
      link.isRefused = true;
      report(link, reason);
      if (!current.app) return this.start(reason);
      if (link !== this.latest) return undefined;
      const state = this.globalState.getState();
      if (this.isWanted(link)) this.address.returnToCurrentState(state);
      // What the user has chosen instead becomes a step from here.
      else this.address.updateUrl(state);
      return undefined;
    }
  }

  /** Staff choose a company themselves: it may be the very one that the link names. Without one they work for the firm itself. */
  private sayClient(link: FollowedLink, state: GlobalState) {
    if (isStaff() && !state.selectedInternalClient) return;
    const company = workingCompany(state)!;
    if (!link.clients.some((name) => isIdentifiedBy(company, name))) this.notices.sayClient(clientDisplayValue(company));
  }

  /** The page has just begun and the link leads nowhere: people start as they would without one. */
  private async start(reason: unknown): Promise<GlobalState | undefined> {
    // An application that did not load says so on the stage, with another try.
    if (isQuiet(reason) && !(reason instanceof UserCancellationError)) return undefined;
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

/** Whoever refused quietly has told the user, or was told by them. */
function report(link: FollowedLink, reason: unknown) {
  if (isQuiet(reason)) return;
  link.isInvalid = true;
  Tracker.errors.log(reason);
}
