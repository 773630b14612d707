import { settingsAppId } from '@vandrel/company/open-settings';
import { appContext, GlobalStateService, isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { goBack, openAppWithTrail, trailTo } from '@vandrel/framework/way-back';

/** Whoever opens one of the applications that edit may say to which other one that leads back. */
interface EditContext {
  appId?: string;
}
type EditId = 'CompanyProfileEdit' | 'ClientInfoEdit';

export function openEdit(app: EditId): void {
  const context: EditContext = { appId: inject(GlobalStateService).getState().app?.id };
  openAppWithTrail('company.settings.title', { app }, context);
}

/** One stay in such an application. */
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

  /** To where somebody has come from, else to the profile. */
  readonly leave = (): void => {
    // Whoever has gone elsewhere while it was saved stays there.
    if (!this.isHere()) return;
    const trail = trailTo(this.place!);
    const { appId } = this;
    const app = appId && isAppAvailable(appId) ? appId : settingsAppId();
    if (trail) goBack(trail);
    else openApp(app, { tab: 'profile' });
  };
}
