import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { initials, standardFormatName } from '@vandrel/core/person-name';
import { sessionStore } from '@vandrel/core/stores';
import { namedError } from '@vandrel/framework/errors';
import { sendEvent, topics } from '@vandrel/framework/eventing';
import { type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { observed } from '@vandrel/framework/observed';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import type { UserInfo } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { type PrimaryWorker, UserPrimaryWorkerService } from '../data/user-primary-worker';
import { ShownState } from '../frame/shown-state';

interface Names {
  preferredFirstName?: string;
  preferredLastName?: string;
}
/** The names are stored for each company. The dashboard's greeting also uses them. */
type CachedNames = Names & { useCache: boolean };
const cacheKey = (caid: string) => `${caid}UserPreferredName`;

/** The parts of a saved employee record that concern the user's own name. */
interface SavedPerson {
  source?: string;
  data?: {
    userInfo?: { ssoGuid?: string };
    workerInfo?: {
      personal: { demographic: { partyName: { preferred?: string; preferredLastName?: string } } };
    };
  };
}

/** The user's preferred name, which can be different in each company. */
export class PreferredName {
  private readonly globalState = inject(GlobalStateService);
  private readonly shownState = inject(ShownState);
  private readonly service = inject(UserPrimaryWorkerService);
  private readonly storage = inject(LocalStorage);
  userHasLinksToValidate = false;
  private names: Names = {};
  private currentCaid = '';
  private readonly requests = latestCallGuard();

  constructor(private readonly user: UserInfo) {
    observed(this);
  }

  connect() {
    return [
      this.globalState.subscribe(this.updatePreferredName),
      quon.bus.on('legacy-partyItem-event-bus-messages', this.updateGlobalHeaderOnNameChange),
      this.requests.end,
    ];
  }

  get displayFirstName(): string {
    return this.currentNames.preferredFirstName || this.user.firstName;
  }
  get displayLastName(): string {
    return this.currentNames.preferredLastName || this.user.lastName;
  }
  get name(): string {
    return standardFormatName(this.displayFirstName, this.displayLastName);
  }
  get initials(): string {
    return initials(this.displayFirstName, this.displayLastName);
  }

  /** While the user changes the company, the name in the new one isn't known yet. */
  private get currentNames(): Names {
    return this.shownState.company?.caid === this.currentCaid ? this.names : {};
  }

  private async updatePreferredName({ clients: [client] }: GlobalState) {
    const caid = client?.caid;
    if (isStaff() || !caid || caid === this.currentCaid) return;
    this.currentCaid = caid;
    const cached = this.storage.get<CachedNames>(cacheKey(caid));
    this.show(cached?.useCache ? cached : {});
    this.userHasLinksToValidate = false;
    try {
      const worker = await this.requests.take(this.load(caid, cached));
      if (worker === OVERTAKEN) return;
      this.show(worker.demographic ?? {});
      this.userHasLinksToValidate = worker.hasLinksToValidate === true;
      await sessionStore().set(`${this.user.guid}UserLinks`, this.userHasLinksToValidate);
    } catch {
      // Keeps the known names.
    }
  }

  /**
   * Loads the names and stores them for this company, even if the user has opened another one in
   * the meantime.
   */
  private async load(caid: string, cached: CachedNames | undefined): Promise<PrimaryWorker> {
    try {
      const worker = await this.service.getUserPrimaryWorker(caid);
      const { preferredFirstName, preferredLastName } = worker.demographic ?? {};
      this.remember(caid, { useCache: true, preferredFirstName, preferredLastName });
      return worker;
    } catch (error) {
      if (!cached) this.remember(caid, { useCache: false });
      throw error;
    }
  }

  private updateGlobalHeaderOnNameChange({ source = '', data }: SavedPerson) {
    try {
      const isOwn =
        source.startsWith('vandrel.app.party.views.personal.savePersonal') &&
        data?.userInfo?.ssoGuid === this.user.guid;
      if (!isOwn || !data?.workerInfo) return;
      const { preferred, preferredLastName } = data.workerInfo.personal.demographic.partyName;
      const names = { preferredFirstName: preferred, preferredLastName };
      const hasPreferredName = Boolean(preferred || preferredLastName);
      this.remember(
        this.currentCaid,
        hasPreferredName ? { useCache: true, ...names } : { useCache: false },
      );
      this.show(names);
    } catch (cause) {
      Tracker.errors.log(
        namedError('NameChangeError', 'Failed to update global header.', {
          cause,
          severity: 'NONE',
        }),
      );
    }
  }

  private remember(caid: string, names: CachedNames) {
    this.storage.set(cacheKey(caid), names);
  }

  /**
   * Shows the names. Missing names clear the previous ones. The event updates the initials in
   * pictures on the page.
   */
  private show({ preferredFirstName, preferredLastName }: Names) {
    this.names = { preferredFirstName, preferredLastName };
    const change = { key: this.user.guid, action: 'update', initials: this.initials };
    sendEvent('setWorkerPreferredName', topics.QEL_AVATAR_CHANGE, change);
  }
}
