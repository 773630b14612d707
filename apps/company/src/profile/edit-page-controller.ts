import { settingsAppId } from '@vandrel/company/open-settings';
import {
  appContext,
  GlobalStateService,
  isAppAvailable,
  openApp,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { goBack, openAppWithTrail, trailTo } from '@vandrel/framework/way-back';

/**
 * The context with which an editing application is opened. `appId` is the application to return to.
 */
interface EditContext {
  appId?: string;
}
type EditId = 'CompanyProfileEdit' | 'ClientInfoEdit';

export function openEdit(app: EditId): void {
  const context: EditContext = { appId: inject(GlobalStateService).getState().app?.id };
  openAppWithTrail('company.settings.title', { app }, context);
}

/** Controls an editing application from its opening until the user leaves it. */
export class EditPageController {
  private place: Place | undefined = undefined;
  private appId: string | undefined = undefined;
  private isHere = () => true;

  connect(place: Place) {
    this.place = place;
    this.isHere = stillHereCheck();
    const load = async (_change: unknown, context: unknown) => {
      this.appId = appContext<EditContext>(context)?.appId;
    };
    return inject(SubappManager).registerSubapp(this, { id: place.id, load });
  }

  /** Returns to the previous application, or to the company's profile if there is none. */
  readonly leave = (): void => {
    // If the user has gone to another page during the save, they stay there.
    if (!this.isHere()) return;
    const trail = trailTo(this.place!);
    if (trail) {
      goBack(trail);
      return;
    }
    const { appId } = this;
    const app = appId && isAppAvailable(appId) ? appId : settingsAppId();
    openApp(app, { tab: 'profile' });
  };
}
