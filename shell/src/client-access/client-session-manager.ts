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
/** A refusal by its status leaves nothing done, while one within an answer may be about a part of what was sent. */
const refusalOf = (sent: Promise<DataResponse>): Promise<'all' | 'part' | undefined> =>
  sent.then(
    ({ data }) => (refusesIn(data) ? 'part' : undefined),
    ({ response }: Partial<DataError>) => {
      const status = response?.status ?? 0;
      return status >= 400 && status < 500 && ![401, 408].includes(status) ? 'all' : undefined;
    },
  );

/** The two are places of their own: whoever goes from one to the other leaves the first, and enters none. */
function moveOf(current: Mode | undefined, proposed: Mode | undefined): 'leaving' | 'staying' | 'entering' | undefined {
  if (administratorModes.includes(current)) return proposed === current ? 'staying' : 'leaving';
  return administratorModes.includes(proposed) ? 'entering' : undefined;
}

/** Clients of the platform "CA" take changes only within a session, which needs the client’s number. */
const hasAccessProducts = (client: ClientSelectionItem | undefined) =>
  Boolean(client?.displayId) && clientPlatform(client, 'CA') !== undefined;

/** What a running change does to the sessions, once it is decided. */
interface Plan {
  /** Left when the change has completed. */
  close?: string;
  /** Opened by the change, and closed again when it is cancelled. */
  opened?: string;
}

/**
 * Opens the session of the client that an administrator turns to, hands it to the application as `clientAccessData`, and closes
 * that of the client that was left. It never refuses or delays a change of the state: an application may have loaded when its
 * session opens. What changes something of the client waits for that.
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
   * The client's session has ended while the user goes on working: they have signed in anew, or stay on a page that they were about
   * to leave. Settles when it is open again, or could not be opened.
   */
  async resume(): Promise<void> {
    const clientId = this.clientInWork;
    if (clientId === undefined) return;
    this.sessions.forget(clientId);
    await this.open(clientId);
  }

  /** The client whose session the user needs, for as long as they administer it. */
  private get clientInWork(): string | undefined {
    const state = this.globalState.getState();
    const client = workingCompany(state);
    return administratorModes.includes(state.mode) && hasAccessProducts(client) ? client?.displayId : undefined;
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
    // Another request may have opened it anew meanwhile.
    if (!refused || (session() === own && (await this.isStillOpen(clientId)))) return sent;
    await take();
    return refused === 'all' ? send() : sent;
  }

  /** A colleague may have taken it over. Each service refuses that in its own words: only another opening tells. */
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
    this.plan = isLeft && previousClient !== undefined && this.sessions.isInUse(previousClient) ? { close: previousClient } : {};
    // Else the former client's would travel along with the state.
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

  /** Read when it is asked for, since the session opens while the application loads, and may be opened anew. */
  private handOver(proposed: GlobalState, clientId: string) {
    const get = () => this.sessions.getClientAccessData(clientId);
    Object.defineProperty(proposed, 'clientAccessData', { get, enumerable: true, configurable: true });
  }

  /** Never rejects: whoever cannot open it is refused by the service that takes the changes, with a reason for the user. */
  private open(clientId: string, shouldStealSession = false): Promise<void> {
    const { username } = userInfo();
    this.opening = this.sessions.openClient(clientId, username, shouldStealSession).then(() => undefined, Tracker.errors.log);
    return this.opening;
  }

  private async end(which: keyof Plan) {
    const clientId = this.plan?.[which];
    this.plan = undefined;
    if (clientId === undefined) return;
    // What somebody has left to itself while it was being saved still needs the session.
    const saving = inject(FormManager).whenOver;
    if (saving) await saving;
    if (saving && clientId === this.clientInWork) return;
    this.sessions.closeClient(clientId).catch((error) => Tracker.errors.log(error));
  }
}
