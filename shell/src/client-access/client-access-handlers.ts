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
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { ClientAccessService } from './client-access';

const logger = Logger.get('vandrel.app.landing.bootstrap.AddClientAccessHandlers');

const priority = 40;
const administratorModes: readonly (Mode | undefined)[] = ['admin', 'applications'];

/** The two are places of their own: whoever goes from one to the other leaves the first, and enters none. */
function moveOf(current: Mode | undefined, proposed: Mode | undefined): 'leaving' | 'staying' | 'entering' | undefined {
  if (administratorModes.includes(current)) return proposed === current ? 'staying' : 'leaving';
  return administratorModes.includes(proposed) ? 'entering' : undefined;
}

/** Clients of the platform "CA" take changes only within a session. */
const hasAccessProducts = (client: ClientSelectionItem | undefined) => clientPlatform(client, 'CA') !== undefined;

/** What a running change does to the sessions, once it is decided. */
interface Plan {
  /** Left when the change has completed. */
  close?: string;
  /** Opened by the change, and closed again when it is cancelled. */
  opened?: string;
}

/**
 * Opens the session of the client that an administrator turns to, hands it to the application as `clientAccessData`, and closes
 * that of the client that was left. It never refuses or delays a change: an application may have loaded when its session opens.
 */
export class ClientAccessHandlers {
  static readonly registeredName = 'ClientAccessHandlers';
  private plan?: Plan;
  /** Could not be opened: the next change tries again, since nothing can be saved for it. */
  private unopened?: string;

  constructor(
    private readonly sessions = inject(ClientAccessService),
    private readonly globalState = inject(GlobalStateService),
  ) {}

  register() {
    return this.globalState.registerStateChangeHandler(
      stateKeys,
      {
        execute: (change) => this.execute(change),
        success: () => this.end('close'),
        rollback: () => this.end('opened'),
      },
      priority,
    );
  }

  /** Somebody has refused to leave the page after the sessions were closed for it: the user goes on working. */
  resume(): void {
    const state = this.globalState.getState();
    const client = workingCompany(state);
    if (client && administratorModes.includes(state.mode) && hasAccessProducts(client)) this.open(client.displayId);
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
    if (isTurnedTo || (move === 'staying' && displayId === this.unopened)) {
      this.open(displayId);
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

  private open(clientId: string) {
    const { username } = UserInfoHelper.helper.getUserInfo();
    this.unopened = undefined;
    this.sessions.openClient(clientId, username).catch((error) => {
      this.unopened = clientId;
      Tracker.errors.log(error);
    });
  }

  private end(which: keyof Plan) {
    const clientId = this.plan?.[which];
    this.plan = undefined;
    if (clientId !== undefined) this.sessions.closeClient(clientId).catch((error) => Tracker.errors.log(error));
  }
}
