import { recordOf } from '@vandrel/framework/answer-content';
import { type DataOperation, dataOperationFactory } from '@vandrel/framework/data-operations';
import { DataError, IllegalArgumentError } from '@vandrel/framework/errors';
import { onEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { ProgressService } from '@vandrel/framework/progress';
import { Tracker } from '@vandrel/framework/tracking';
import { type ClientAccessResponse, closeClientDod, openClientDod } from './client-access-remote';

const namespace = 'vandrel.app.landing.shared.clientAccess.ClientAccessService';
const logger = Logger.get(namespace);

/** One open session. Applications need it to save for clients of that platform. */
export class ClientAccessData {
  clientId?: string;
  /** The user's name on the client's platform. */
  userId?: string;
  userSessionId?: string;
  isSessionOpen?: boolean;
  userAccessSameClient?: boolean;
}

/**
 * Some clients accept saves only while they are open for the user. This service opens and closes them, one session for each.
 * What is asked for one client happens in the order asked: a close waits for the opening before it, and so finds its session.
 */
export class ClientAccessService {
  static readonly registeredName = 'ClientAccessService';
  private readonly progress = inject(ProgressService);
  private readonly sessions = new Map<string, ClientAccessData>();
  private readonly queues = new Map<string, Promise<unknown>>();

  constructor(
    private readonly open: DataOperation<ClientAccessResponse> = dataOperationFactory(openClientDod()),
    private readonly close: DataOperation = dataOperationFactory(closeClientDod()),
  ) {
    this.subscribeToGlobalEvents();
  }

  static createClientAccessDataFromClientAccessResponse(response: ClientAccessResponse): ClientAccessData {
    const { QELCaid, userData, accessSessionOpen, userAccessSameClient } = response;
    return Object.assign(
      new ClientAccessData(),
      QELCaid && { clientId: QELCaid.client },
      userData && {
        userId: userData.userLoginName,
        userSessionId: userData.userSessionId,
        isSessionOpen: accessSessionOpen,
        userAccessSameClient,
      },
    );
  }

  /** `sessionStealing` takes the client over from whoever has it open. */
  openClient(clientId: string, userName: string, sessionStealing = true): Promise<ClientAccessData> {
    mustBeText('openClient', clientId);
    return this.inTurn(clientId, async () => {
      const known = this.sessions.get(clientId);
      if (known) {
        logger.warn(`ClientAccessService told to open a client that was already opened, clientID: ${clientId}`);
        return known;
      }
      const answer = this.open({}, { clientId, sessionStealing, userId: userName });
      const { data } = await this.progress.processing.registerActivity(`${namespace}.openClient.${clientId}`, answer);
      const opened = recordOf<ClientAccessResponse>(data);
      if (!opened) throw new DataError('The service has not said whether the client is open.');
      const session = ClientAccessService.createClientAccessDataFromClientAccessResponse(opened);
      // Without a session it has stayed with a colleague, who has it open.
      if (session.userSessionId) this.sessions.set(clientId, session);
      return session;
    });
  }

  /** True once it is closed; nothing when it was not open. After a failure the session is still known, for the next try. */
  closeClient(clientId: string): Promise<true | undefined> {
    mustBeText('closeClient', clientId);
    return this.end(clientId, () => logger.warn(`ClientAccessService told to close a client that was not opened, clientID: ${clientId}`));
  }

  /** The server has ended its session: the next opening asks for another. */
  forget(clientId: string): void {
    this.sessions.delete(clientId);
  }

  getClientAccessData(clientId: string): ClientAccessData | undefined {
    return this.sessions.get(clientId);
  }

  /** Also true of a client that is just being opened. */
  isInUse(clientId: string): boolean {
    return this.sessions.has(clientId) || this.queues.has(clientId);
  }

  /** Tries every session, also those that are still opening; fails with the first failure. */
  async closeAllClients(): Promise<void> {
    const clients = new Set([...this.sessions.keys(), ...this.queues.keys()]);
    const results = await Promise.allSettled(Array.from(clients, (clientId) => this.end(clientId)));
    const failed = results.find((result) => result.status === 'rejected');
    if (failed) throw failed.reason;
  }

  subscribeToGlobalEvents(): void {
    for (const topic of ['VANDREL_GLOBAL_LOGOUT_REQUESTED', 'VANDREL_GLOBAL_NAVIGATION_REQUESTED']) {
      onEvent(topic, () => {
        // Not returned: nobody waits for it.
        this.closeAllClients().catch((error) => Tracker.errors.log(error));
      });
    }
  }

  private end(clientId: string, warn?: () => void): Promise<true | undefined> {
    return this.inTurn(clientId, async () => {
      const session = this.sessions.get(clientId);
      if (!session) {
        warn?.();
        return undefined;
      }
      const answer = this.close({}, { clientId, userId: session.userId, userSessionId: session.userSessionId });
      await this.progress.processing.registerActivity(`${namespace}.closeClient.${clientId}`, answer);
      this.sessions.delete(clientId);
      return true;
    });
  }

  private inTurn<T>(clientId: string, work: () => Promise<T>): Promise<T> {
    const turn = (this.queues.get(clientId) ?? Promise.resolve()).then(work);
    const over = () => {
      if (this.queues.get(clientId) === settled) this.queues.delete(clientId);
    };
    const settled = turn.then(over, over);
    this.queues.set(clientId, settled);
    return turn;
  }
}

function mustBeText(operation: string, clientId: unknown) {
  if (typeof clientId === 'string') return;
  const type = typeof clientId;
  throw new IllegalArgumentError(`ClientAccessService.${operation} expects a String, received: `, { type });
}
