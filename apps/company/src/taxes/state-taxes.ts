import { missingTaxpayerId } from '@vandrel/company/codes';
import { asContracts } from '@vandrel/company/sent-back';
import {
  type ClientTax,
  type StateTaxes,
  type TaxesByKind,
  type TaxGeoArea,
  type TaxInfoGroup,
  taxIdsIn,
  taxService,
} from '@vandrel/company/taxes';
import { textMatcher } from '@vandrel/core/search-text';
import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isPlainObject, mapValues } from 'es-toolkit';

export type TaxPart = 'state' | 'local';

export const taxesIn = (group: StateTaxes, part: TaxPart): ClientTax[] =>
  group[part]?.taxList ?? [];
export const visibleTaxes = (taxes: readonly ClientTax[]): ClientTax[] =>
  taxes.filter(({ $hideTax }) => !$hideTax);

const lacksId = ({ taxpayerId }: ClientTax) => taxpayerId?.number === missingTaxpayerId;
export const haveMissingIds = (taxes: readonly ClientTax[]): boolean => taxes.some(lacksId);
/** Hidden taxes don't count, because no one could enter their ids. */
export const hasMissingIds = (group: StateTaxes): boolean =>
  haveMissingIds(visibleTaxes([...taxesIn(group, 'state'), ...taxesIn(group, 'local')]));

/** Returns the states with the company's taxes, as they are now or on the given day. */
export async function statesOf(
  caid: string,
  asOfDate: string | null = null,
): Promise<StateTaxes[]> {
  const { stateAndLocalTaxes = [] } = await taxService.loadClientTaxSummaryData(
    { caid },
    { asOfDate },
  );
  // A group without a state can't be opened. The others still work without it.
  return stateAndLocalTaxes.filter(({ stateGeoAreaType }) => stateGeoAreaType);
}

async function loadTaxGroup(caid: string, pkList: string[]): Promise<TaxInfoGroup> {
  const group = await taxService.loadClientTaxDetailData({ caid }, { pkList });
  if (!group) throw new DataError('The service has said nothing of these taxes.');
  return group;
}

/**
 * Returns the federal taxes. They have a summary like those of the states, but belong to no state.
 */
export async function loadFederalTaxes(caid: string): Promise<ClientTax[]> {
  const { stateAndLocalTaxes = [], taxSummaryGroupList = [] } =
    await taxService.loadClientTaxSummaryData({ caid }, { asOfDate: null });
  const states = stateAndLocalTaxes.map(({ stateGeoAreaType }) => stateGeoAreaType?.name);
  const groups = taxSummaryGroupList.filter(({ summaryName }) => !states.includes(summaryName));
  if (groups.some(({ pkList }) => !pkList))
    throw new DataError('The service has not said which taxes these are.');
  const pkList = groups.flatMap(({ pkList }) => taxIdsIn(pkList));
  if (pkList.length === 0) return [];
  const { federalTaxInfoGroup = {} } = await loadTaxGroup(caid, pkList);
  return Object.entries(federalTaxInfoGroup).flatMap(([taxType, tax]) =>
    isPlainObject(tax) ? { ...tax, taxType } : [],
  );
}

/**
 * True if the firm is an employer of the company's people, too (PEO). The first state with its own
 * taxes decides for all. Undefined if there is none.
 */
export const isPeo = (groups: readonly StateTaxes[]): boolean | undefined =>
  groups.find(({ state }) => state)?.state?.isPEO;

const isSurcharge = (tax: ClientTax) => tax.isSurcharge || tax.taxType === 'stateSurcharge';

/**
 * Returns the matching taxes of each state. If the name of the state matches, all of its taxes are
 * included.
 */
export function matchingStateTaxes(groups: readonly StateTaxes[], text: string): StateTaxes[] {
  const matchesText = textMatcher(text);
  return groups.flatMap((group) => {
    const { stateGeoAreaType } = group;
    const stateTaxes = visibleTaxes(taxesIn(group, 'state'));
    const localTaxes = visibleTaxes(taxesIn(group, 'local'));
    const isStateFound = matchesText(stateGeoAreaType.name);
    const state = isStateFound
      ? stateTaxes
      : stateTaxes.filter((tax) => matchesText(tax.taxName) && !isSurcharge(tax));
    const local = isStateFound ? localTaxes : localTaxes.filter((tax) => matchesText(tax.taxName));
    if (state.length + local.length === 0) return [];
    return {
      stateGeoAreaType,
      ...(group.state && { state: { ...group.state, taxList: state } }),
      ...(group.local && { local: { taxList: local } }),
    };
  });
}

/**
 * Changes each tax, or removes it if `change` returns null. All other members are kept, because the
 * service expects them back.
 */
export function mapTaxes(
  members: TaxesByKind,
  change: (tax: ClientTax, place: string) => ClientTax | null,
): TaxesByKind {
  const changed = mapValues(members, (held, member) => {
    if (Array.isArray(held))
      return held.flatMap((tax, index) => change(tax, `${member}.${index}`) ?? []);
    return isPlainObject(held) ? change(held, member) : held;
  });
  return { ...members, ...changed };
}

/** The members that the service may leave out, because the position of a tax implies them. */
const impliedTaxMembers = ['taxId', 'taxType', 'systemTax'] as const;

/** Converts loaded and edited taxes back to the format in which the service has sent them. */
export const asSentByService = (group: TaxInfoGroup): TaxInfoGroup =>
  asContracts(group, impliedTaxMembers) as TaxInfoGroup;

/**
 * Loads the current taxes of a state. Some may have been added or deleted since the list was
 * loaded.
 */
export async function loadStateTaxDetails(
  { caid }: Pick<ClientSelectionItem, 'caid'>,
  { name }: TaxGeoArea,
): Promise<TaxInfoGroup> {
  const { stateAndLocalTaxes = [], taxSummaryGroupList = [] } =
    await taxService.loadClientTaxSummaryData({ caid }, { asOfDate: null });
  const state = stateAndLocalTaxes.find(({ stateGeoAreaType }) => stateGeoAreaType?.name === name);
  if (!state) return {};
  const group = taxSummaryGroupList.find(({ summaryName }) => summaryName === name);
  return loadTaxDetails(caid, state, taxIdsIn(group?.pkList));
}

/**
 * Builds the taxes from the summary, if the details can't be loaded. Taxes without an id can't be
 * changed.
 */
function summarized(state: StateTaxes): TaxInfoGroup {
  const byIndex = (part: TaxPart, defaultType: string) => {
    const taxes = taxesIn(state, part).map((tax) => ({
      ...tax,
      taxType: tax.taxType ?? defaultType,
    }));
    return Object.fromEntries(taxes.entries());
  };
  return {
    stateTaxInfoGroup: byIndex('state', 'stateTax'),
    localTaxInfoGroup: byIndex('local', 'localTax'),
  };
}

/**
 * Loads all data about the taxes of one state, in the form in which it is saved. Without `taxIds`,
 * it loads the taxes that `state` contains.
 */
export async function loadTaxDetails(
  caid: string,
  state: StateTaxes,
  taxIds: readonly string[] = [],
): Promise<TaxInfoGroup> {
  const { stateGeoAreaType } = state;
  const knownTaxes = [...taxesIn(state, 'state'), ...taxesIn(state, 'local')];
  const knownIds = knownTaxes.flatMap(({ taxId }) => taxId ?? []);
  const pkList = taxIds.length > 0 ? [...taxIds] : knownIds;
  if (pkList.length === 0) return summarized(state);
  const { stateTaxInfoGroup, localTaxInfoGroup, ...others } = await loadTaxGroup(caid, pkList);

  /** Adds the members that the service leaves out because the tax's place implies them. */
  const withImpliedMembers = (
    taxes: TaxesByKind,
    typeAt: (place: string) => string | undefined,
  ): TaxesByKind =>
    mapTaxes(taxes, (tax, place) => {
      const taxType = tax.taxType ?? typeAt(place);
      if (!taxType) return tax;
      const systemTax = { stateGeoAreaType, ...tax.systemTax };
      return { ...tax, taxId: tax.taxId ?? place, taxType, systemTax };
    });
  const stateTypeAt = (place: string) => (place.startsWith('state') ? place : undefined);
  return {
    ...others,
    ...(stateTaxInfoGroup && {
      stateTaxInfoGroup: withImpliedMembers(stateTaxInfoGroup, stateTypeAt),
    }),
    ...(localTaxInfoGroup && {
      localTaxInfoGroup: withImpliedMembers(localTaxInfoGroup, () => 'localTax'),
    }),
  };
}

const groupMembers = { state: 'stateTaxInfoGroup', local: 'localTaxInfoGroup' } as const;
export const taxesOf = (group: TaxInfoGroup, part: TaxPart): ClientTax[] =>
  Object.values(group[groupMembers[part]] ?? {})
    .flat()
    .flatMap((tax) => (tax?.taxType ? tax : []));

export function withOnlyTaxes(taxes: readonly ClientTax[], group: TaxInfoGroup): TaxInfoGroup {
  const isOther = (tax: ClientTax) =>
    Boolean(tax.taxType) && !taxes.some(({ taxId }) => taxId === tax.taxId);
  const withoutOthers = (all: TaxesByKind) => mapTaxes(all, (tax) => (isOther(tax) ? null : tax));
  const { stateTaxInfoGroup: state, localTaxInfoGroup: local } = group;
  return {
    ...group,
    ...(state && { stateTaxInfoGroup: withoutOthers(state) }),
    ...(local && { localTaxInfoGroup: withoutOthers(local) }),
  };
}
