import type { DataError, DataResponse } from '@vandrel/core/data';
import { refusesIn, wrapClientChanges } from '@vandrel/framework/data-operations';
import { FormManager } from '@vandrel/framework/forms';
import {
  type ClientSelectionItem,
  clientPlatform,
  type GlobalState,
  GlobalStateService,
  type Mode,
  type StateChange,
  stateKeys,
  workingCompany,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { type Remover, remover } from '@vandrel/framework/remover';
import { Tracker } from '@vandrel/framework/tracking';
import { userInfo } from '@vandrel/framework/user';
import { ClientAccessService } from './client-access';

const logger = Logger.get('vandrel.app.landing.bootstrap.AddClientAccessHandlers');

const priority = 40;
const administratorModes: readonly (Mode | undefined)[] = ['admin', 'applications'];

/** Errors that don't mean a refusal: the user isn't signed in, or the request took too long. */
const undecidedStatuses = [401, 408];

/**
 * Tells how much of a request was rejected. An HTTP error means that nothing was saved. An error
 * inside a successful response may concern only a part.
 */
const refusalOf = (request: Promise<DataResponse>): Promise<'all' | 'part' | undefined> =>
  request.then(
    ({ data }) => (refusesIn(data) ? 'part' : undefined),
    ({ response }: Partial<DataError>) => {
      const status = response?.status ?? 0;
      const isRefused = status >= 400 && status < 500 && !undecidedStatuses.includes(status);
      return isRefused ? 'all' : undefined;
    },
  );

/**
 * Tells whether the user enters, leaves or stays in an administrator mode. Changing from one of
 * these modes to another counts as leaving.
 */
function modeChangeOf(
  current: Mode | undefined,
  proposed: Mode | undefined,
): 'leaving' | 'staying' | 'entering' | undefined {
  if (administratorModes.includes(current)) return proposed === current ? 'staying' : 'leaving';
  return administratorModes.includes(proposed) ? 'entering' : undefined;
}

/**
 * Returns whether the client needs a session for changes. This is so for the platform "CA", and
 * only if the client has a number.
 */
const hasAccessProducts = (client: ClientSelectionItem | undefined) =>
  Boolean(client?.displayId) && clientPlatform(client, 'CA') !== undefined;

/** The sessions that the current change of state affects. */
interface AffectedClients {
  /** Is closed when the change is complete. */
  previousClientId?: string;
  /** Was opened for this change. It is closed again if the change is cancelled. */
  openedClientId?: string;
}

/**
 * Opens a session for the client that an administrator works on, and closes that of the previous
 * client. Applications find the session in `clientAccessData`. They may load before it is open.
 * Only requests that change data of the client wait for it.
 *
 * A colleague may have the client open. Only saving a change takes the session over from them.
 */
export class ClientSessionManager {
  static readonly registeredName = 'ClientAccessHandlers';
  private readonly sessions = inject(ClientAccessService);
  private readonly globalState = inject(GlobalStateService);
  private affectedClients?: AffectedClients;
  private opening: Promise<void> = Promise.resolve();

  register(): Remover {
    const ends = [
      wrapClientChanges((send) => this.sendWhenOpen(send)),
      this.globalState.registerStateChangeHandler(
        stateKeys,
        {
          execute: (change) => this.execute(change),
          success: () => void this.endChange(this.affectedClients?.previousClientId),
          rollback: () => void this.endChange(this.affectedClients?.openedClientId),
        },
        priority,
      ),
    ];
    return remover(() => {
      for (const end of ends) end();
    });
  }

  /**
   * Opens the client again if its session has ended while the user continues to work, for example
   * after a new sign-in. Resolves even if that fails.
   */
  async resume(): Promise<void> {
    const clientId = this.clientInWork;
    if (clientId === undefined) return;
    this.sessions.forget(clientId);
    await this.open(clientId);
  }

  /** The number of the client that the user administers now, if it needs a session. */
  private get clientInWork(): string | undefined {
    const state = this.globalState.getState();
    const client = workingCompany(state);
    return administratorModes.includes(state.mode) && hasAccessProducts(client)
      ? client?.displayId
      : undefined;
  }

  /** Waits until no client is being opened. Another one may be opened in the meantime. */
  private async waitUntilOpened() {
    let awaited: Promise<void> | undefined;
    while (awaited !== this.opening) {
      awaited = this.opening;
      await awaited;
    }
  }

  private async sendWhenOpen(send: () => Promise<DataResponse>): Promise<DataResponse> {
    await this.waitUntilOpened();
    const clientId = this.clientInWork;
    if (clientId === undefined) return send();
    const session = () => this.sessions.getClientAccessData(clientId);
    const takeOver = async () => {
      if (!session()) await this.open(clientId, { takesOver: true });
    };
    await takeOver();
    const usedSession = session();
    const response = send();
    const refusal = await refusalOf(response);
    if (!refusal) return response;
    // If the session is still valid, the request was refused for another reason. Another request
    // may already have opened a new session.
    const isValid = session() === usedSession && (await this.isStillOpen(clientId));
    if (isValid) return response;
    await takeOver();
    return refusal === 'all' ? send() : response;
  }

  /**
   * Returns whether the user still has the session, or a colleague has taken it over. Each service
   * reports this differently, so the only reliable check is to open the client again.
   */
  private async isStillOpen(clientId: string): Promise<boolean> {
    this.sessions.forget(clientId);
    await this.open(clientId);
    return this.sessions.getClientAccessData(clientId) !== undefined;
  }

  private execute({ current, proposed }: StateChange): void {
    const previousClient = workingCompany(current)?.displayId;
    const client = workingCompany(proposed);
    const modeChange = modeChangeOf(current.mode, proposed.mode);
    const isChangingClients = client?.displayId !== previousClient;
    const isLeavingClient = isChangingClients || modeChange === 'leaving';
    const isPreviousOpen = previousClient !== undefined && this.sessions.isInUse(previousClient);
    this.affectedClients =
      isLeavingClient && isPreviousOpen ? { previousClientId: previousClient } : {};
    // Removes the session of the previous client.
    delete proposed.clientAccessData;

    if (!client || !hasAccessProducts(client)) {
      logger.debug(`Client ${client?.displayId} does not have products which require access data.`);
      return;
    }
    const { displayId } = client;
    const isNewClient =
      modeChange === 'entering' || (modeChange === 'staying' && isChangingClients);
    if (isNewClient) this.affectedClients.openedClientId = displayId;
    const isOpen = this.sessions.isInUse(displayId);
    if (isNewClient || (modeChange === 'staying' && !isOpen)) {
      void this.open(displayId);
    } else if (!isLeavingClient && isOpen) {
      logger.debug(`Client ${displayId} is already open, passing along access data`);
    } else {
      return;
    }
    this.addSession(proposed, displayId);
  }

  /**
   * Adds the session to the state as a getter. The session may open while the application is
   * loading, and can change later.
   */
  private addSession(proposed: GlobalState, clientId: string) {
    const get = () => this.sessions.getClientAccessData(clientId);
    Object.defineProperty(proposed, 'clientAccessData', {
      get,
      enumerable: true,
      configurable: true,
    });
  }

  /**
   * Opens a client. It never rejects: if opening fails, the services reject changes with a message
   * for the user.
   */
  private open(clientId: string, { takesOver = false } = {}): Promise<void> {
    const { username } = userInfo();
    this.opening = this.sessions
      .openClient(clientId, username, takesOver)
      .then(() => undefined, Tracker.errors.log);
    return this.opening;
  }

  private async endChange(clientToClose: string | undefined) {
    this.affectedClients = undefined;
    if (clientToClose === undefined) return;
    // Keeps the session open while changes are still being saved, even if the user has left the
    // page.
    const saving = inject(FormManager).ongoingWorkEnd;
    if (saving) await saving;
    if (saving && clientToClose === this.clientInWork) return;
    this.sessions.closeClient(clientToClose).catch((error) => Tracker.errors.log(error));
  }
}
