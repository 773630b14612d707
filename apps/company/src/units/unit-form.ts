import {
  customPayRateId,
  type OrganizationDetail,
  organizationService,
} from '@vandrel/company/organizations';
import { type Place as CompanyPlace, placeService } from '@vandrel/company/places';
import { type Day, today } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { DataError, isQuiet, objection, ValidationError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { markAsPartlySaved } from '@vandrel/framework/known-record';
import { figureText, typedFigure } from '@vandrel/framework/money';
import { difference, isEqual, isNil, pick, sortBy } from 'es-toolkit';
import { dateStatusOf, hiddenAmount, lastDayOf, startDateToday } from '../charges/charge-form';
import { unitAnalytics } from './unit-analytics';
import { detailOf, type OpenedUnit, unitOf, unitsOf } from './unit-service';
import { possibleParents, type UnitNode, withDescendants } from './unit-tree';

export interface UnitForm {
  name: string;
  number: string;
  /** The id of the unit above. */
  parent: string;
  startDate: Day;
  endDate: Day;
  /** The ids of the unit's locations. */
  places: readonly string[];
  payRateId: string;
  customPayRateAmount: string;
}

export interface UnitChoices {
  parents: readonly UnitNode[];
  places: readonly CompanyPlace[];
  payRates: readonly { id: string; name: string }[];
}

async function placesAt({ caid }: ClientSelectionItem, organizationId: string): Promise<string[]> {
  unitAnalytics.loadPlaces();
  const places = await organizationService
    .locations({ caid, organizationId, filter: 'CURRENT' })
    .finally(unitAnalytics.placesLoaded);
  return places
    .filter(({ associated }) => associated !== false)
    .flatMap(({ locationId }) => locationId?.entityKey ?? []);
}

/**
 * Returns the units to which this one can belong. It has to stay on its level, so these are its
 * parent and the units next to the parent.
 */
const parentsOf = ({ way }: OpenedUnit): readonly UnitNode[] => {
  const above = way.at(-3);
  const parent = way.at(-2);
  if (above) return above.children.map((one) => ({ ...one, children: [] }));
  return parent ? [{ ...parent, children: [] }] : [];
};

export class UnitEditor {
  choices: UnitChoices | undefined = undefined;
  private present: OrganizationDetail = { name: '' };
  private presentPlaces: readonly string[] = [];
  private readonly added = new IdempotentSave<
    OrganizationDetail,
    OrganizationDetail & { requestId?: string }
  >({
    create: (detail) => this.add(detail),
    find: async () => {
      const { root } = await unitsOf(this.company);
      return root ? withDescendants(root.children).map(({ unit }) => detailOf(unit)) : [];
    },
    isIt: (one, detail) => isSame(one, detail),
    change: (stored, detail) => this.change({ ...stored, ...detail }),
  });

  constructor(private readonly company: ClientSelectionItem) {}

  async open(id?: string): Promise<UnitForm> {
    const { company } = this;
    const { caid } = company;
    const isNew = id === undefined;
    const [unit, units, all, payRates, own] = await Promise.all([
      isNew ? undefined : unitOf(company, id),
      isNew ? unitsOf(company) : undefined,
      placeService.places({ caid }),
      organizationService.payRates({ caid }),
      isNew ? ([] as string[]) : placesAt(company, id),
    ]);
    const parents = unit
      ? parentsOf(unit)
      : units?.root
        ? possibleParents(units.root, units.types, today())
        : [];
    const isOffered = (one: CompanyPlace) =>
      one.primaryId && (own.includes(one.primaryId.entityKey) || dateStatusOf(one) === 'current');
    this.choices = { parents, places: sortBy(all.filter(isOffered), ['locationName']), payRates };
    this.present = unit?.detail ?? { name: '', ...startDateToday() };
    this.presentPlaces = own;
    const parent = withDescendants(parents).find(
      ({ id: one }) => one === unit?.detail.parent?.entityKey,
    );
    return formOf(this.present, (parent ?? parents[0])?.id ?? '', own);
  }

  /** Resolves to the unit's id. */
  async save(form: UnitForm): Promise<string> {
    const isThere = this.present.primaryId !== undefined;
    const detail = detailIn(form, this.choices!, this.present);
    const saved = await (isThere
      ? this.change({ ...this.present, ...detail })
      : this.added.save(detail));
    const organizationId = saved.primaryId!.entityKey;
    try {
      await this.savePlaces(organizationId, form.places, isThere ? this.presentPlaces : undefined);
    } catch (error) {
      if (isQuiet(error)) throw error;
      throw markAsPartlySaved(
        error instanceof ValidationError ? error : objection('company.unit.placesNotSaved'),
      );
    }
    return organizationId;
  }

  private async add(organizationDetail: OrganizationDetail): Promise<OrganizationDetail> {
    const stored = await organizationService.add(
      { caid: this.company.caid },
      { organizationDetail },
    );
    // After this error, `IdempotentSave` looks for the new unit.
    if (!stored?.primaryId)
      throw new DataError('The service has not answered with the organization.');
    return stored;
  }
  private async change(organizationDetail: OrganizationDetail): Promise<OrganizationDetail> {
    const organizationId = organizationDetail.primaryId!.entityKey;
    const stored = await organizationService.save(
      { caid: this.company.caid, organizationId },
      { organizationDetail },
    );
    return stored ?? (await unitOf(this.company, organizationId)).detail;
  }
  /**
   * Sends only the differences. A new unit may already have locations that the user hasn't chosen.
   */
  private async savePlaces(
    organizationId: string,
    chosen: readonly string[],
    known?: readonly string[],
  ): Promise<void> {
    const present = known ?? (await placesAt(this.company, organizationId));
    const changes = [
      ...difference(chosen, present).map((id) => ({ id, associated: true })),
      ...difference(present, chosen).map((id) => ({ id, associated: false })),
    ];
    if (changes.length === 0) return;
    const orgLocationAssociations = changes.map(({ id, associated }) => ({
      locationId: { entityKey: id },
      associated,
    }));
    await organizationService.saveLocations(
      { caid: this.company.caid, organizationId },
      { orgLocationAssociations },
    );
  }
}

const factsOf = ({ name, number, parent }: OrganizationDetail) => ({
  name,
  number: number ?? '',
  parent: parent?.entityKey,
});
/** Two units are the same if they have the same name, number and parent. */
const isSame = (one: OrganizationDetail, other: OrganizationDetail) =>
  isEqual(factsOf(one), factsOf(other));

const formOf = (
  detail: OrganizationDetail,
  parent: string,
  places: readonly string[],
): UnitForm => {
  const { name, number = '', startDate, payRateId = '', customPayRateAmount: amount } = detail;
  return {
    name,
    number,
    parent,
    startDate: startDate?.day ?? '',
    endDate: lastDayOf(detail) ?? '',
    places,
    payRateId,
    customPayRateAmount:
      payRateId !== customPayRateId
        ? ''
        : isNil(amount)
          ? hiddenAmount
          : figureText(new BigDecimal(amount)),
  };
};

function detailIn(
  form: UnitForm,
  { parents }: UnitChoices,
  present: OrganizationDetail,
): OrganizationDetail {
  const parent = withDescendants(parents).find(({ id }) => id === form.parent);
  const { payRateId, customPayRateAmount: amount } = form;
  const custom = amount === hiddenAmount ? present.customPayRateAmount : typedFigure(amount);
  return {
    name: form.name.trim(),
    number: form.number.trim() || undefined,
    ...(parent && { parent: pick(parent.unit.primaryId, ['entityKey']) }),
    startDate: form.startDate ? CalendarDate.of(form.startDate) : undefined,
    endDate: form.endDate ? CalendarDate.of(form.endDate) : undefined,
    payRateId: payRateId || undefined,
    customPayRateAmount: payRateId === customPayRateId ? custom : undefined,
  };
}
