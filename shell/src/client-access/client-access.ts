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

/**
 * An open session of a client. Applications need it to save changes for clients of the platform
 * "CA".
 */
export class ClientAccessData {
  clientId?: string;
  /** The user's name on the client's platform. */
  userId?: string;
  userSessionId?: string;
  isSessionOpen?: boolean;
  userAccessSameClient?: boolean;
}

/**
 * Some clients only accept changes while they are open for the user. This service opens and closes
 * them, with one session for each client. Calls for the same client run one after the other, so
 * `closeClient` waits for an `openClient` before it.
 */
export class ClientAccessService {
  static readonly registeredName = 'ClientAccessService';
  private readonly progress = inject(ProgressService);
  private readonly sessions = new Map<string, ClientAccessData>();
  private readonly queues = new Map<string, Promise<unknown>>();

  constructor(
    private readonly open: DataOperation<ClientAccessResponse> = dataOperationFactory(
      openClientDod(),
    ),
    private readonly close: DataOperation = dataOperationFactory(closeClientDod()),
  ) {
    this.subscribeToGlobalEvents();
  }

  static createClientAccessDataFromClientAccessResponse(
    response: ClientAccessResponse,
  ): ClientAccessData {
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

  /** Opens a client. With `sessionStealing`, the user takes over the session of a colleague. */
  openClient(
    clientId: string,
    userName: string,
    sessionStealing = true,
  ): Promise<ClientAccessData> {
    mustBeText('openClient', clientId);
    return this.inTurn(clientId, async () => {
      const openSession = this.sessions.get(clientId);
      if (openSession) {
        logger.warn(
          `ClientAccessService told to open a client that was already opened, clientID: ${clientId}`,
        );
        return openSession;
      }
      const answer = this.open({}, { clientId, sessionStealing, userId: userName });
      const { data } = await this.progress.processing.registerActivity(
        `${namespace}.openClient.${clientId}`,
        answer,
      );
      const accessResponse = recordOf<ClientAccessResponse>(data);
      if (!accessResponse)
        throw new DataError('The service has not said whether the client is open.');
      const session =
        ClientAccessService.createClientAccessDataFromClientAccessResponse(accessResponse);
      // Without a session id, a colleague has the client open and keeps the session.
      if (session.userSessionId) this.sessions.set(clientId, session);
      return session;
    });
  }

  /**
   * Closes a client. Resolves with true, or with undefined if the client wasn't open. If it fails,
   * the session is kept, so that it can be closed later.
   */
  closeClient(clientId: string): Promise<true | undefined> {
    mustBeText('closeClient', clientId);
    const onNotOpen = () =>
      logger.warn(
        `ClientAccessService told to close a client that was not opened, clientID: ${clientId}`,
      );
    return this.closeInTurn(clientId, onNotOpen);
  }

  /** Forgets a session that the server has ended. The next `openClient` creates a new one. */
  forget(clientId: string): void {
    this.sessions.delete(clientId);
  }

  getClientAccessData(clientId: string): ClientAccessData | undefined {
    return this.sessions.get(clientId);
  }

  /** Returns whether the client is open or is being opened. */
  isInUse(clientId: string): boolean {
    return this.sessions.has(clientId) || this.queues.has(clientId);
  }

  /**
   * Closes all sessions, including those that are being opened. Rejects with the first error, after
   * all others are done.
   */
  async closeAllClients(): Promise<void> {
    const clients = new Set([...this.sessions.keys(), ...this.queues.keys()]);
    const closing = Array.from(clients, (clientId) => this.closeInTurn(clientId));
    const results = await Promise.allSettled(closing);
    const failed = results.find((result) => result.status === 'rejected');
    if (failed) throw failed.reason;
  }

  subscribeToGlobalEvents(): void {
    for (const topic of [
      'VANDREL_GLOBAL_LOGOUT_REQUESTED',
      'VANDREL_GLOBAL_NAVIGATION_REQUESTED',
    ]) {
      onEvent(topic, () => {
        // Doesn't return the promise, so that signing out doesn't wait for it.
        this.closeAllClients().catch((error) => Tracker.errors.log(error));
      });
    }
  }

  private closeInTurn(clientId: string, onNotOpen?: () => void): Promise<true | undefined> {
    return this.inTurn(clientId, async () => {
      const session = this.sessions.get(clientId);
      if (!session) {
        onNotOpen?.();
        return undefined;
      }
      const answer = this.close(
        {},
        { clientId, userId: session.userId, userSessionId: session.userSessionId },
      );
      await this.progress.processing.registerActivity(
        `${namespace}.closeClient.${clientId}`,
        answer,
      );
      this.sessions.delete(clientId);
      return true;
    });
  }

  /** Runs the work after all earlier calls for this client. */
  private inTurn<T>(clientId: string, work: () => Promise<T>): Promise<T> {
    const previousCall = this.queues.get(clientId) ?? Promise.resolve();
    const result = previousCall.then(work);
    const removeEmptyQueue = () => {
      if (this.queues.get(clientId) === currentCall) this.queues.delete(clientId);
    };
    const currentCall = result.then(removeEmptyQueue, removeEmptyQueue);
    this.queues.set(clientId, currentCall);
    return result;
  }
}

function mustBeText(operation: string, clientId: unknown) {
  if (typeof clientId === 'string') return;
  const type = typeof clientId;
  throw new IllegalArgumentError(`ClientAccessService.${operation} expects a String, received: `, {
    type,
  });
}
