import type { Day } from '@vandrel/core/day';
import { DeviceProfile } from '@vandrel/framework/device';
import { logAndSwallow } from '@vandrel/framework/errors';
import {
  type ApplicationInfo,
  appContext,
  clientPlatform,
  GlobalStateService,
  type StateChange,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { observed } from '@vandrel/framework/observed';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { timeAccount } from '@vandrel/time/account';
import type { OwnTimePageContext } from '../punch-clock/open-time-card';
import { stageAnalytics } from './stage-analytics';

const classicId = 'TLR_EMP';
const classicPhoneId = 'TLR_MOB_EMP';
const chosenKey = 'HtmlDefaultSelected';
const dismissedKey = 'HtmlDefaultBannerDismissed';

/**
 * Decides whether the new screens or the classic time application open, and whether the user can
 * choose.
 */
export class ClassicTimeChoice {
  private readonly globalState = inject(GlobalStateService);
  private readonly storage = inject(LocalStorage);
  /** False while the user is sent to the classic application. Nothing is drawn then. */
  showsNewScreens: boolean;
  isNewDefault = true;
  canChoose = false;
  /** The day that the user wants to complete. */
  day: Day | undefined = undefined;
  private readonly classicApp: ApplicationInfo | undefined;

  constructor() {
    const id = DeviceProfile.isPhone ? classicPhoneId : classicId;
    this.classicApp = this.globalState
      .getAvailable('app', this.globalState.getComingState())
      .find((app) => app.id === id);
    this.showsNewScreens = !this.classicApp;
    observed(this);
  }

  connect({ id, company }: Place) {
    const load = async ({ current }: StateChange, context: unknown) => {
      this.day = appContext<OwnTimePageContext>(context)?.day;
      if (!this.classicApp || !clientPlatform(company, 'TLR')) return;
      const isHere = stillHereCheck();
      const features = await timeAccount(company)
        .features()
        .catch(logAndSwallow('The time features are not known.'));
      if (!isHere()) return;
      this.choose({
        isDecided: features?.has('DEFAULTTOQUONEXPERIENCE') ?? true,
        isWanted: [id, classicId, classicPhoneId].includes(current.app?.id ?? ''),
      });
    };
    return inject(SubappManager).registerSubapp(this, { id, load });
  }

  makeDefault(isNew: boolean) {
    this.isNewDefault = isNew;
    this.storage.set(chosenKey, isNew);
    stageAnalytics.chooseDefault(isNew);
  }
  dismiss() {
    this.canChoose = false;
    this.storage.set(dismissedKey, true);
    stageAnalytics.dismiss(this.isNewDefault);
  }

  /**
   * `isDecided` is true if the company has chosen the new screens for everyone. `isWanted` is true
   * if the user comes back from the classic application to see the new screens.
   */
  private choose({ isDecided, isWanted }: { isDecided: boolean; isWanted: boolean }) {
    this.isNewDefault = isDecided || this.storage.get(chosenKey) === true;
    this.canChoose = !isDecided && this.storage.get(dismissedKey) !== true;
    this.showsNewScreens = this.isNewDefault || isWanted || DeviceProfile.isPhone;
    if (this.isNewDefault || isWanted) return;
    // The navigation to this screen has to end first. Waiting for the next one here would block
    // both.
    this.globalState.setState({ app: this.classicApp }).catch((reason) => {
      logAndSwallow('The classic time application did not open.')(reason);
      this.showsNewScreens = true;
    });
  }
}
