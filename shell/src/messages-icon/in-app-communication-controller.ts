import { recordOf } from '@vandrel/framework/answer-content';
import { COMMUNICATIONS_CHANGED, inboxAppOf } from '@vandrel/framework/application-constants';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { onChanges, timesChanged } from '@vandrel/framework/eventing';
import {
  type ClientSelectionItem,
  clientPlatform,
  type GlobalState,
  GlobalStateService,
  type StateNotice,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { runInAction } from 'mobx';
import { ShownState } from '../frame/shown-state';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { type UnreadStatus, unreadStatusOperation } from './unread-status';

const logger = Logger.get('vandrel.app.landing.shared.inappcommunicationIcon');

const refreshPeriod = 300_000;
const unreadMessagesEvent = 'vandrel.app.inappcomm.has_unread_messages.event';
/**
 * How often to repeat an event that nobody has handled, in milliseconds. The messages component may
 * load long after the header.
 */
const retryInterval = 2000;
const maxRetries = 5;
const accountantRole = 'ACCOUNTANT';
const tracking = { category: 'Custom Tasks', tags: ['inappcommunication', 'load'] };
const TRACKING_LABEL = 'Load Global Header Unread Status';

type CompanyAndMode = Pick<GlobalState, 'mode'> & { clients: readonly ClientSelectionItem[] };
const platformOf = ({ clients: [client] }: CompanyAndMode) => clientPlatform(client, 'QEL-SSO');
/** Returns a key for the company and the mode. Requests with the same key share a response. */
const keyOf = (state: CompanyAndMode) => `${state.mode} ${platformOf(state)?.caid}`;

/** The inbox button in the header. It shows whether there are unread messages. */
export class InAppCommunicationController {
  private readonly globalState = inject(GlobalStateService);
  private readonly shownState = inject(ShownState);
  hasUnreadNotifications = false;
  badgeIsLoading = false;
  currentGlobalState: GlobalState | null = null;
  private loadedKey = '';
  private messagesHasInitialised = false;
  private updateMessagesRetryCount = 0;
  private communicationsPromise: Promise<
    OperationResponse<UnreadStatus> | Record<string, never>
  > | null = null;

  constructor(private readonly read = unreadStatusOperation()) {
    observed(this);
  }

  connect() {
    const unsubscribe = this.globalState.subscribe(this.onStateChange);
    const timer = setInterval(() => {
      logger.debug('Auto-refreshing communications (5-minute interval)');
      this.refresh();
    }, refreshPeriod);
    const stopListening = onChanges(COMMUNICATIONS_CHANGED, this.refresh);
    logger.debug('Communications refresh timer started (5 minutes interval)');
    return () => {
      clearInterval(timer);
      stopListening();
      unsubscribe();
      runInAction(() => {
        this.currentGlobalState = null;
        this.communicationsPromise = null;
      });
    };
  }

  get isVisible(): boolean {
    const state = this.currentGlobalState;
    return shouldButtonBeVisible(
      state,
      state !== null && getHasAppInstanceInClientPlatform(state, inboxAppOf(state)),
    );
  }
  get isInInbox(): boolean {
    return this.shownState.app?.id === inboxAppOf(this.shownState);
  }
  /**
   * True if there are unread messages. Ignores the response for another company, and is always
   * false while the inbox is open.
   */
  get hasBadge(): boolean {
    return (
      this.hasUnreadNotifications && this.loadedKey === keyOf(this.shownState) && !this.isInInbox
    );
  }

  async openApp(): Promise<void> {
    const state = this.globalState.getState();
    inject(StageApplicationManagerService).cancelOpening();
    await quon.api.loadApplication(inboxAppOf(state)).catch((error) => quon.tracker.error(error));
  }

  private onStateChange(state: StateNotice) {
    const previousState = this.currentGlobalState;
    this.currentGlobalState = state;
    // The user may have read messages in the inbox, so the count is loaded again.
    const hasLeftInbox =
      state.isChangedApp &&
      previousState !== null &&
      previousState.app?.id === inboxAppOf(previousState);
    if (this.isVisible && (state.isChangedClients || state.isChangedMode || hasLeftInbox))
      void this.getCommunications(state);
  }

  /** Loads the count again. The badge doesn't change until the response arrives. */
  private refresh() {
    if (this.isVisible && this.currentGlobalState)
      void this.getCommunications(this.currentGlobalState, true);
  }

  /**
   * Loads the number of unread messages. It never rejects, and parallel calls share one request.
   */
  getCommunications(state: GlobalState, isAutoRefresh = false) {
    if (this.communicationsPromise) {
      logger.debug('UPDATE: Returning existing in-flight request');
      return this.communicationsPromise;
    }
    logger.debug('UPDATE: Requesting Communication Counts');
    this.messagesHasInitialised = false;
    if (!isAutoRefresh) this.hasUnreadNotifications = false;
    this.badgeIsLoading = true;
    const changes = timesChanged(COMMUNICATIONS_CHANGED);
    if (!isAutoRefresh) Tracker.marks.start(TRACKING_LABEL, tracking);
    const request = this.requestStatus(state).finally(() => {
      if (!isAutoRefresh) Tracker.marks.stop(TRACKING_LABEL, tracking);
      this.finishRequest(state, changes);
    });
    this.communicationsPromise = request;
    return request;
  }

  private async requestStatus(
    state: GlobalState,
  ): Promise<OperationResponse<UnreadStatus> | Record<string, never>> {
    try {
      const mode = state.mode === 'employee' ? 'PERSONAL' : 'ADMIN';
      const response = await this.read({
        commTypes: ['MESSAGE'],
        mode,
        caid: platformOf(state)?.caid,
      });
      logger.debug('UPDATE: Requesting Communication Counts completed successfully.');
      const { hasUnreadNotifications = false, hasUnreadMessages = false } =
        recordOf<UnreadStatus>(response.data) ?? {};
      runInAction(() => {
        this.hasUnreadNotifications = hasUnreadNotifications;
        this.loadedKey = keyOf(state);
        this.updateMessagesRetryCount = 0;
      });
      void this.synchronizeMessagesIcon(hasUnreadMessages);
      return response;
    } catch (error) {
      logger.info('UPDATE: Requesting Communication Counts failed.', error);
      return {};
    }
  }

  /**
   * Sends another request if the company or the messages have changed while the last one was
   * running.
   */
  private finishRequest(state: GlobalState, changes: number) {
    this.communicationsPromise = null;
    this.badgeIsLoading = false;
    const currentState = this.currentGlobalState;
    if (!currentState || !this.isVisible) return;
    if (keyOf(currentState) !== keyOf(state)) void this.getCommunications(currentState);
    else if (changes !== timesChanged(COMMUNICATIONS_CHANGED)) this.refresh();
  }

  /** Sends the state to the messages component, and retries until it has received it. */
  private async synchronizeMessagesIcon(hasUnread: boolean): Promise<void> {
    if (this.messagesHasInitialised || !this.currentGlobalState) return;
    if (this.updateMessagesRetryCount >= maxRetries) {
      logger.warn(
        'synchronizeMessagesIcon: Max retries reached, messages icon may not be synchronized.',
      );
      return;
    }
    const responses = await Promise.resolve(quon.bus.fire(unreadMessagesEvent, hasUnread)).catch(
      () => [],
    );
    this.messagesHasInitialised = Array.isArray(responses) && responses.length > 0;
    if (this.messagesHasInitialised) return;
    setTimeout(() => {
      this.updateMessagesRetryCount += 1;
      void this.synchronizeMessagesIcon(hasUnread);
    }, retryInterval);
  }
}

const getHasAppInstanceInClientPlatform = (state: GlobalState, appId: string): boolean =>
  platformOf(state)?.applicationInfoInstances?.some(({ id }) => id === appId) ?? false;

const hasRole = (client: ClientSelectionItem | undefined, role: string) =>
  client
    ?.getClientPlatformGroup()
    .securityRoles?.some(({ securityRoleID }) => securityRoleID === role) ?? false;

/**
 * Returns whether the inbox button is shown. Staff, accountants and companies that are still being
 * set up have no inbox.
 */
function shouldButtonBeVisible(state: GlobalState | null, isEligible: boolean): boolean {
  if (state?.mode !== 'admin' && state?.mode !== 'employee') {
    logger.debug(
      'Global state mode is neither admin nor employee, hiding in-app communication icon.',
    );
    return false;
  }
  const { helper } = UserInfoHelper;
  const [client] = state.clients;
  return (
    isEligible &&
    !hasRole(client, accountantRole) &&
    !helper.getUserInfo().financialAdvisor &&
    !isStaff() &&
    !helper.clientHasProduct(client?.displayId ?? '', 'ONBOARDING')
  );
}
