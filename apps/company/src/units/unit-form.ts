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
import {
  dateStatusOf,
  hiddenAmount,
  lastDayOf,
  startDateToday,
} from '../charges/job-or-assignment-form';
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

async function placeIdsOf(
  { caid }: ClientSelectionItem,
  organizationId: string,
): Promise<string[]> {
  unitAnalytics.loadPlaces();
  const places = await organizationService
    .locations({ caid, organizationId, filter: 'CURRENT' })
    .finally(unitAnalytics.placesLoaded);
  const unitPlaces = places.filter(({ associated }) => associated !== false);
  return unitPlaces.flatMap(({ locationId }) => locationId?.entityKey ?? []);
}

/**
 * Returns the units to which this one can belong. It has to stay on its level, so these are its
 * parent and the units next to the parent.
 */
function parentsOf({ path }: OpenedUnit): readonly UnitNode[] {
  const grandparent = path.at(-3);
  const parent = path.at(-2);
  const parents = grandparent?.children ?? (parent ? [parent] : []);
  return parents.map((one) => ({ ...one, children: [] }));
}

/** Loads the units to which the unit can belong. `id` is missing for a new unit. */
async function loadParents(
  company: ClientSelectionItem,
  id: string | undefined,
): Promise<{ unit?: OpenedUnit; parents: readonly UnitNode[] }> {
  if (id !== undefined) {
    const unit = await unitOf(company, id);
    return { unit, parents: parentsOf(unit) };
  }
  const { root, types } = await unitsOf(company);
  return { parents: root ? possibleParents(root, types, today()) : [] };
}

export class UnitEditor {
  choices: UnitChoices | undefined = undefined;
  private presentDetail: OrganizationDetail = { name: '' };
  private presentPlaceIds: readonly string[] = [];
  private readonly creation = new IdempotentSave<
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
    const [{ unit, parents }, allPlaces, payRates, placeIds] = await Promise.all([
      loadParents(company, id),
      placeService.places({ caid }),
      organizationService.payRates({ caid }),
      id === undefined ? ([] as string[]) : placeIdsOf(company, id),
    ]);
    const isOffered = (one: CompanyPlace) =>
      one.primaryId &&
      (placeIds.includes(one.primaryId.entityKey) || dateStatusOf(one) === 'current');
    const places = sortBy(allPlaces.filter(isOffered), ['locationName']);
    this.choices = { parents, places, payRates };
    this.presentDetail = unit?.detail ?? { name: '', ...startDateToday() };
    this.presentPlaceIds = placeIds;
    const parentId = unit?.detail.parent?.entityKey;
    const parent = withDescendants(parents).find((one) => one.id === parentId) ?? parents[0];
    return formOf(this.presentDetail, parent?.id ?? '', placeIds);
  }

  /** Resolves to the unit's id. */
  async save(form: UnitForm): Promise<string> {
    const isExisting = this.presentDetail.primaryId !== undefined;
    const detail = detailIn(form, this.choices!, this.presentDetail);
    const saved = await (isExisting
      ? this.change({ ...this.presentDetail, ...detail })
      : this.creation.save(detail));
    const organizationId = saved.primaryId!.entityKey;
    try {
      await this.savePlaces(
        organizationId,
        form.places,
        isExisting ? this.presentPlaceIds : undefined,
      );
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
    if (stored) return stored;
    const { detail } = await unitOf(this.company, organizationId);
    return detail;
  }
  /**
   * Sends only the differences. A new unit may already have locations that the user hasn't chosen.
   */
  private async savePlaces(
    organizationId: string,
    chosenIds: readonly string[],
    storedIds?: readonly string[],
  ): Promise<void> {
    const presentIds = storedIds ?? (await placeIdsOf(this.company, organizationId));
    const association = (entityKey: string, associated: boolean) => ({
      locationId: { entityKey },
      associated,
    });
    const orgLocationAssociations = [
      ...difference(chosenIds, presentIds).map((id) => association(id, true)),
      ...difference(presentIds, chosenIds).map((id) => association(id, false)),
    ];
    if (orgLocationAssociations.length === 0) return;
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

function customAmountIn({ payRateId, customPayRateAmount: amount }: OrganizationDetail): string {
  if (payRateId !== customPayRateId) return '';
  return isNil(amount) ? hiddenAmount : figureText(new BigDecimal(amount));
}

function formOf(detail: OrganizationDetail, parent: string, places: readonly string[]): UnitForm {
  const { name, number = '', startDate, payRateId = '' } = detail;
  return {
    name,
    number,
    parent,
    startDate: startDate?.day ?? '',
    endDate: lastDayOf(detail) ?? '',
    places,
    payRateId,
    customPayRateAmount: customAmountIn(detail),
  };
}

function detailIn(
  form: UnitForm,
  { parents }: UnitChoices,
  present: OrganizationDetail,
): OrganizationDetail {
  const parent = withDescendants(parents).find(({ id }) => id === form.parent);
  const { payRateId, customPayRateAmount: amount } = form;
  const customAmount = amount === hiddenAmount ? present.customPayRateAmount : typedFigure(amount);
  return {
    name: form.name.trim(),
    number: form.number.trim() || undefined,
    ...(parent && { parent: pick(parent.unit.primaryId, ['entityKey']) }),
    startDate: form.startDate ? CalendarDate.of(form.startDate) : undefined,
    endDate: form.endDate ? CalendarDate.of(form.endDate) : undefined,
    payRateId: payRateId || undefined,
    customPayRateAmount: payRateId === customPayRateId ? customAmount : undefined,
  };
}
