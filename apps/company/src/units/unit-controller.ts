import {
  type LocationAssociation,
  organizationService,
  UNITS_CHANGED,
} from '@vandrel/company/organizations';
import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreedTo, showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { dateStatusOf } from '../charges/job-or-assignment-form';
import type { Key } from '../texts/en';
import { type UnitDrawerView, unitAnalytics } from './unit-analytics';
import { unitPeopleList } from './unit-people';
import { type OpenedUnit, placeNameLookup, unitOf } from './unit-service';

export interface UnitDrawerContext {
  id: string;
  name: string;
}

export interface UnitRecord extends OpenedUnit {
  places: readonly LocationAssociation[];
  /** The default pay rate for the people in the unit. */
  rateName: string | undefined;
}

async function recordOf(company: ClientSelectionItem, organizationId: string): Promise<UnitRecord> {
  const { caid } = company;
  const [unit, locations, payRates] = await Promise.all([
    unitOf(company, organizationId),
    organizationService.locations({ caid, organizationId, filter: 'CURRENT' }),
    organizationService.payRates({ caid }),
  ]);
  const unitPlaces = locations.filter(({ associated }) => associated !== false);
  const nameOf = await placeNameLookup(caid, unitPlaces);
  const places = unitPlaces.map((place) => ({ ...place, locationName: nameOf(place) }));
  const payRate = payRates.find(({ id }) => id === unit.detail.payRateId);
  return { ...unit, places, rateName: payRate?.name };
}

const hasPeopleMessage = {
  header: 'company.unit.hasPeople',
  text: 'company.unit.hasPeopleText',
} as const satisfies Record<string, Key>;
const endQuestion = {
  header: 'company.unit.endHeader',
  text: 'company.unit.endText',
} as const satisfies Record<string, Key>;

const reportEnd = (
  answer: 'ERROR_DISPLAY' | 'CANCEL_OK',
  { header, text }: typeof hasPeopleMessage | typeof endQuestion,
  name: string,
) => {
  const locale = inject(LocaleService);
  unitAnalytics.answerEnd(answer, locale.text(header), locale.text(text, [name]));
};
async function refuseToEnd(name: string): Promise<void> {
  const { header, text } = hasPeopleMessage;
  const okay = { actionId: 'Okay', actionName: 'qel.core.label.ok', isDefault: true };
  reportEnd('ERROR_DISPLAY', hasPeopleMessage, name);
  await showMessage(new VandrelMessage(undefined, text, 'ERROR', [okay], header, name), {
    showClose: false,
  });
  reportEnd('CANCEL_OK', hasPeopleMessage, name);
}
function askToEnd(name: string): Promise<boolean> {
  reportEnd('ERROR_DISPLAY', endQuestion, name);
  return agreedTo({ ...endQuestion, args: name, yes: 'company.unit.endConfirm', status: 'ERROR' });
}

export class UnitController {
  view: UnitDrawerView = 'overview';
  readonly drawer = new DrawerBase<UnitDrawerContext>({
    onLeave: ({ cause }) => cause && unitAnalytics.exit('VIEW_DRAWER', this.view),
  });
  readonly load = new Load(recordOf, { follows: UNITS_CHANGED });
  readonly people = unitPeopleList(() => this.unitIds);
  readonly ending = new Action(() => this.end(), 'company.unit');
  private company!: ClientSelectionItem;

  constructor() {
    observed(this);
  }

  connect({ id, company }: PlaceInCompany) {
    this.company = company;
    const init = () => {
      this.view = 'overview';
      void this.load.clearAndLoad(company, this.drawer.context!.id);
    };
    void this.drawer.register(this, { id, init });
    return this.load.end;
  }

  turnTo(view: UnitDrawerView): void {
    unitAnalytics.turnTo(view, this.view);
    this.view = view;
  }
  edit(): void {
    unitAnalytics.edit();
    void this.drawer.open('vandrel.app.company.drawers.organizations.organizationsAddDrawer', {
      id: this.drawer.context!.id,
    });
  }
  assign(name: string): void {
    const { id } = this.drawer.context!;
    void this.drawer.open(
      'vandrel.app.company.drawers.organizations.organizationsEmployeesAssignDrawer',
      { id, name },
    );
  }

  private get unitIds() {
    const { company, drawer } = this;
    return drawer.context && { caid: company.caid, organizationId: drawer.context.id };
  }
  private async end(): Promise<void> {
    unitAnalytics.end();
    const unitIds = this.unitIds!;
    const loadUnit = () => unitOf(this.company, unitIds.organizationId);
    // A colleague may have assigned people since the drawer was opened.
    const { path, detail } = await loadUnit();
    const { name } = detail;
    if (path.at(-1)?.unit.workerCount) return refuseToEnd(name);
    const isConfirmed = await askToEnd(name);
    if (!isConfirmed) return;
    const hasNotEnded = async () => {
      const now = await loadUnit();
      return dateStatusOf(now.detail) !== 'ended';
    };
    // A unit that has only just started is deleted completely. It must not be loaded again.
    this.load.end();
    await ensureDeleted(organizationService.remove(unitIds), hasNotEnded).catch((error) => {
      void this.load.clearAndLoad(this.company, unitIds.organizationId);
      throw error;
    });
    await this.drawer.goBack(undefined, 'saved');
    await toast('company.unit.ended');
  }
}
