import type { Day } from '@vandrel/core/day';
import { DeviceProfile } from '@vandrel/framework/device';
import { logAndSwallow } from '@vandrel/framework/errors';
import { type ApplicationInfo, appContext, clientPlatform, GlobalStateService, type StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { observed } from '@vandrel/framework/observed';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { timeAccount } from '@vandrel/time/account';
import type { OwnTimePageContext } from '../punch-clock/open-time-card';
import { stageAnalytics } from './stage-analytics';

const classicIds = ['TLR_EMP', 'TLR_MOB_EMP'];
const chosenKey = 'HtmlDefaultSelected';
const dismissedKey = 'HtmlDefaultBannerDismissed';

/** These screens, or the classic application where somebody still has it: which of the two opens, and who may choose. */
export class ClassicTimeChoice {
  private readonly globalState = inject(GlobalStateService);
  private readonly storage = inject(LocalStorage);
  /** Nothing is drawn for somebody who is led on to the classic one. */
  showsNewScreens: boolean;
  isNewDefault = true;
  canChoose = false;
  /** The one that somebody has come to complete. */
  day: Day | undefined = undefined;
  private readonly classic: ApplicationInfo | undefined;

  constructor() {
    const id = classicIds[DeviceProfile.isPhone ? 1 : 0];
    this.classic = this.globalState.getAvailable('app', this.globalState.getComingState()).find((app) => app.id === id);
    this.showsNewScreens = !this.classic;
    observed(this);
  }

  connect({ id, company }: Place) {
    const load = async ({ current }: StateChange, context: unknown) => {
      this.day = appContext<OwnTimePageContext>(context)?.day;
      if (!this.classic || !clientPlatform(company, 'TLR')) return;
      const isHere = stillHereCheck();
      const features = await timeAccount(company).features().catch(logAndSwallow('The time features are not known.'));
      if (isHere()) this.choose(features?.has('DEFAULTTOQUONEXPERIENCE') ?? true, [id, ...classicIds].includes(current.app?.id ?? ''));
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

  /** Whoever comes back from the classic one wants to see these. */
  private choose(isDecided: boolean, isWanted: boolean) {
    this.isNewDefault = isDecided || this.storage.get(chosenKey) === true;
    this.canChoose = !isDecided && this.storage.get(dismissedKey) !== true;
    this.showsNewScreens = this.isNewDefault || isWanted || DeviceProfile.isPhone;
    if (this.isNewDefault || isWanted) return;
    // The change that has led here must end first, so nobody waits for this one.
    this.globalState.setState({ app: this.classic }).catch((reason) => {
      logAndSwallow('The classic time application did not open.')(reason);
      this.showsNewScreens = true;
    });
  }
}
