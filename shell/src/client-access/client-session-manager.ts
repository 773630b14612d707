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
/**
 * Tells how much of a request was rejected. An HTTP error means that nothing was saved. An error
 * inside a successful response may concern only a part.
 */
const refusalOf = (sent: Promise<DataResponse>): Promise<'all' | 'part' | undefined> =>
  sent.then(
    ({ data }) => (refusesIn(data) ? 'part' : undefined),
    ({ response }: Partial<DataError>) => {
      const status = response?.status ?? 0;
      return status >= 400 && status < 500 && ![401, 408].includes(status) ? 'all' : undefined;
    },
  );

/**
 * Tells whether the user enters, leaves or stays in an administrator mode. Changing from one of
 * these modes to another counts as leaving.
 */
function moveOf(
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
interface Plan {
  /** The client to close when the change is complete. */
  close?: string;
  /** The client that was opened for this change. It is closed again if the change is cancelled. */
  opened?: string;
}

/**
 * Opens the session of the client that an administrator turns to, hands it to the application as
 * `clientAccessData`, and closes that of the client that was left. It never refuses or delays a
 * change of the state: an application may have loaded when its session opens. What changes
 * something of the client waits for that.
 *
 * Turning to a client takes it from nobody; whoever changes something takes it over.
 */
export class ClientSessionManager {
  static readonly registeredName = 'ClientAccessHandlers';
  private readonly sessions = inject(ClientAccessService);
  private readonly globalState = inject(GlobalStateService);
  private plan?: Plan;
  private opening: Promise<void> = Promise.resolve();

  register(): Remover {
    const ends = [
      wrapClientChanges((send) => this.whenOpen(send)),
      this.globalState.registerStateChangeHandler(
        stateKeys,
        {
          execute: (change) => this.execute(change),
          success: () => void this.end('close'),
          rollback: () => void this.end('opened'),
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

  private async whenOpen(send: () => Promise<DataResponse>): Promise<DataResponse> {
    for (let awaited: Promise<void> | undefined; awaited !== this.opening; ) {
      awaited = this.opening;
      await awaited;
    }
    const clientId = this.clientInWork;
    if (clientId === undefined) return send();
    const session = () => this.sessions.getClientAccessData(clientId);
    const take = async () => {
      if (!session()) await this.open(clientId, true);
    };
    await take();
    const own = session();
    const sent = send();
    const refused = await refusalOf(sent);
    // Returns the response if it was accepted, or if the session is still valid. Another request
    // may already have opened a new one.
    if (!refused || (session() === own && (await this.isStillOpen(clientId)))) return sent;
    await take();
    return refused === 'all' ? send() : sent;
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
    const move = moveOf(current.mode, proposed.mode);
    const isChangingClients = client?.displayId !== previousClient;
    const isLeft = isChangingClients || move === 'leaving';
    this.plan =
      isLeft && previousClient !== undefined && this.sessions.isInUse(previousClient)
        ? { close: previousClient }
        : {};
    // Removes the session of the previous client.
    delete proposed.clientAccessData;

    if (!client || !hasAccessProducts(client)) {
      logger.debug(`Client ${client?.displayId} does not have products which require access data.`);
      return;
    }
    const { displayId } = client;
    const isTurnedTo = move === 'entering' || (move === 'staying' && isChangingClients);
    if (isTurnedTo) this.plan.opened = displayId;
    if (isTurnedTo || (move === 'staying' && !this.sessions.isInUse(displayId))) {
      void this.open(displayId);
    } else if (!isLeft && this.sessions.isInUse(displayId)) {
      logger.debug(`Client ${displayId} is already open, passing along access data`);
    } else {
      return;
    }
    this.handOver(proposed, displayId);
  }

  /**
   * Adds the session to the state as a getter. The session may open while the application is
   * loading, and can change later.
   */
  private handOver(proposed: GlobalState, clientId: string) {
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
  private open(clientId: string, shouldStealSession = false): Promise<void> {
    const { username } = userInfo();
    this.opening = this.sessions
      .openClient(clientId, username, shouldStealSession)
      .then(() => undefined, Tracker.errors.log);
    return this.opening;
  }

  private async end(which: keyof Plan) {
    const clientId = this.plan?.[which];
    this.plan = undefined;
    if (clientId === undefined) return;
    // Keeps the session open while changes are still being saved, even if the user has left the
    // page.
    const saving = inject(FormManager).whenOver;
    if (saving) await saving;
    if (saving && clientId === this.clientInWork) return;
    this.sessions.closeClient(clientId).catch((error) => Tracker.errors.log(error));
  }
}
