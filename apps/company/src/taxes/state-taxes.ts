import { missingTaxpayerId } from '@vandrel/company/codes';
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

export const taxesIn = (group: StateTaxes, part: TaxPart): ClientTax[] => group[part]?.taxList ?? [];
/** Those that somebody gets to see. */
export const visible = (taxes: readonly ClientTax[]): ClientTax[] => taxes.filter(({ $hideTax }) => !$hideTax);

const lacksId = ({ taxpayerId }: ClientTax) => taxpayerId?.number === missingTaxpayerId;
export const lackIds = (taxes: readonly ClientTax[]): boolean => taxes.some(lacksId);
/** Of hidden ones nobody could tell them. */
export const hasMissingIds = (group: StateTaxes): boolean => lackIds(visible([...taxesIn(group, 'state'), ...taxesIn(group, 'local')]));

/** Of the company by now, or as it was on another day. */
export async function statesOf(caid: string, asOfDate: string | null = null): Promise<StateTaxes[]> {
  const { stateAndLocalTaxes = [] } = await taxService.loadClientTaxSummaryData({ caid }, { asOfDate });
  // Those that name no state can’t be opened, and take nothing away from the others.
  return stateAndLocalTaxes.filter(({ stateGeoAreaType }) => stateGeoAreaType);
}

async function groupOf(caid: string, pkList: string[]): Promise<TaxInfoGroup> {
  const group = await taxService.loadClientTaxDetailData({ caid }, { pkList });
  if (!group) throw new DataError('The service has said nothing of these taxes.');
  return group;
}

/** Those of the country have a summary, too, and belong to no state. */
export async function federalTaxesOf(caid: string): Promise<ClientTax[]> {
  const { stateAndLocalTaxes = [], taxSummaryGroupList = [] } = await taxService.loadClientTaxSummaryData({ caid }, { asOfDate: null });
  const states = stateAndLocalTaxes.map(({ stateGeoAreaType }) => stateGeoAreaType?.name);
  const groups = taxSummaryGroupList.filter(({ summaryName }) => !states.includes(summaryName));
  if (groups.some(({ pkList }) => !pkList)) throw new DataError('The service has not said which taxes these are.');
  const pkList = groups.flatMap(({ pkList }) => taxIdsIn(pkList));
  if (pkList.length === 0) return [];
  const { federalTaxInfoGroup = {} } = await groupOf(caid, pkList);
  return Object.entries(federalTaxInfoGroup).flatMap(([taxType, tax]) => (isPlainObject(tax) ? { ...tax, taxType } : []));
}

/** What the first state with taxes of its own says counts for all. Without one nobody can tell. */
export const isPeo = (groups: readonly StateTaxes[]): boolean | undefined => groups.find(({ state }) => state)?.state?.isPEO;

const isSurcharge = ({ isSurcharge, taxType }: ClientTax) => isSurcharge || taxType === 'stateSurcharge';

/** A state that is called so with all its taxes, of the others those that are. */
export function matchingStateTaxes(groups: readonly StateTaxes[], text: string): StateTaxes[] {
  const isLike = textMatcher(text);
  return groups.flatMap((group) => {
    const { stateGeoAreaType } = group;
    const isWhole = isLike(stateGeoAreaType.name);
    const look = (part: TaxPart) => {
      const taxes = visible(taxesIn(group, part));
      return isWhole ? taxes : taxes.filter((tax) => isLike(tax.taxName) && !(part === 'state' && isSurcharge(tax)));
    };
    const state = look('state');
    const local = look('local');
    if (state.length + local.length === 0) return [];
    return {
      stateGeoAreaType,
      ...(group.state && { state: { ...group.state, taxList: state } }),
      ...(group.local && { local: { taxList: local } }),
    };
  });
}

/** The same members with each tax changed, or without it. What else stands among them is no tax: it goes back as it came. */
export function mapTaxes(members: TaxesByKind, change: (tax: ClientTax, place: string) => ClientTax | null): TaxesByKind {
  const changed = mapValues(members, (held, member) => {
    if (Array.isArray(held)) return held.flatMap((tax, at) => change(tax, `${member}.${at}`) ?? []);
    return isPlainObject(held) ? change(held, member) : held;
  });
  return { ...members, ...changed };
}

/** What a tax may leave out of itself, and its place says. */
export const impliedTaxMembers = ['taxId', 'taxType', 'systemTax'] as const;

/** As they are by now: some may have come or gone since a list was read. */
export async function stateTaxDetailsOf({ caid }: Pick<ClientSelectionItem, 'caid'>, { name }: TaxGeoArea): Promise<TaxInfoGroup> {
  const { stateAndLocalTaxes = [], taxSummaryGroupList = [] } = await taxService.loadClientTaxSummaryData({ caid }, { asOfDate: null });
  const state = stateAndLocalTaxes.find(({ stateGeoAreaType }) => stateGeoAreaType?.name === name);
  if (!state) return {};
  const keys = taxSummaryGroupList.find(({ summaryName }) => summaryName === name)?.pkList;
  return detailOf(caid, state, taxIdsIn(keys));
}

/** What a summary says of them, for whoever can’t ask for more. Without their ids they can’t be changed. */
function summarized(state: StateTaxes): TaxInfoGroup {
  const all = (part: TaxPart, kind: string) =>
    Object.fromEntries(taxesIn(state, part).map((tax, at) => [at, { ...tax, taxType: tax.taxType ?? kind }]));
  return { stateTaxInfoGroup: all('state', 'stateTax'), localTaxInfoGroup: all('local', 'localTax') };
}

/** All that is known of one state’s taxes, as it is saved. */
export async function detailOf(caid: string, state: StateTaxes, keys: readonly string[] = []): Promise<TaxInfoGroup> {
  const taxIds = [...taxesIn(state, 'state'), ...taxesIn(state, 'local')].flatMap(({ taxId }) => taxId ?? []);
  const pkList = keys.length > 0 ? [...keys] : taxIds;
  if (pkList.length === 0) return summarized(state);
  const { stateTaxInfoGroup, localTaxInfoGroup, ...others } = await groupOf(caid, pkList);
  const { stateGeoAreaType } = state;
  const whole = (taxes: TaxesByKind, typeOf: (place: string) => string | undefined) =>
    mapTaxes(taxes, (tax, place) => {
      const taxType = tax.taxType ?? typeOf(place);
      return taxType ? { ...tax, taxId: tax.taxId ?? place, taxType, systemTax: { stateGeoAreaType, ...tax.systemTax } } : tax;
    });
  return {
    ...others,
    ...(stateTaxInfoGroup && {
      stateTaxInfoGroup: whole(stateTaxInfoGroup, (place) => (place.startsWith('state') ? place : undefined)),
    }),
    ...(localTaxInfoGroup && { localTaxInfoGroup: whole(localTaxInfoGroup, () => 'localTax') }),
  };
}

const members = { state: 'stateTaxInfoGroup', local: 'localTaxInfoGroup' } as const;
export const taxesOf = (group: TaxInfoGroup, part: TaxPart): ClientTax[] =>
  Object.values(group[members[part]] ?? {})
    .flat()
    .flatMap((tax) => (tax?.taxType ? tax : []));

/** The same group without any other tax. */
export function withOnlyTaxes(taxes: readonly ClientTax[], group: TaxInfoGroup): TaxInfoGroup {
  const isOther = (tax: ClientTax) => Boolean(tax.taxType) && !taxes.some(({ taxId }) => taxId === tax.taxId);
  const narrowed = (all: TaxesByKind) => mapTaxes(all, (tax) => (isOther(tax) ? null : tax));
  const { stateTaxInfoGroup: state, localTaxInfoGroup: local } = group;
  return { ...group, ...(state && { stateTaxInfoGroup: narrowed(state) }), ...(local && { localTaxInfoGroup: narrowed(local) }) };
}
