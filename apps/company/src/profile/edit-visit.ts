import { settingsApp } from '@vandrel/company/open-settings';
import { logAndSwallow } from '@vandrel/framework/errors';
import { appContext, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type Place, whileHere } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { goBack, openFrom, trailTo } from '@vandrel/framework/way-back';
import type { Key } from '../texts/en';

/** Whoever opens one of the applications that edit may say to which other one that leads back. */
interface EditContext {
  appId?: string;
}
type EditId = 'CompanyProfileEdit' | 'ClientInfoEdit';

const state = () => inject(GlobalStateService);

export const mayOpen = (app: EditId): boolean => state().isAppAvailable(app);
export function openEdit(app: EditId): void {
  const context: EditContext = { appId: state().getState().app?.id };
  openFrom('company.settings.title' satisfies Key, { app }, context).catch(logAndSwallow('The user stays.'));
}

/** One stay in such an application. */
export class EditVisit {
  private place: Place | undefined = undefined;
  private appId: string | undefined = undefined;
  private isHere = () => true;

  connect(place: Place) {
    this.place = place;
    this.isHere = whileHere();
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
    const app = appId && state().isAppAvailable(appId) ? appId : settingsApp();
    const left = trail ? goBack(trail) : state().setState({ app }, { tab: 'profile' });
    left.catch(logAndSwallow('The user stays.'));
  };
}
