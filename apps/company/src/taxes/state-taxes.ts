import { missingId } from '@vandrel/company/codes';
import { type ClientTax, keysIn, type StateTaxes, type TaxInfoGroup, taxService } from '@vandrel/company/taxes';
import { folded } from '@vandrel/core/folded';
import { contentOf, listOf } from '@vandrel/framework/answers';
import { isPlainObject, mapValues } from 'es-toolkit';

export type TaxPart = 'state' | 'local';

export const taxesIn = (group: StateTaxes, part: TaxPart): ClientTax[] => listOf(group[part]?.taxList ?? []);
/** Those that somebody gets to see. */
export const visible = (taxes: readonly ClientTax[]): ClientTax[] => taxes.filter(({ $hideTax }) => !$hideTax);

const lacksId = ({ taxpayerId }: ClientTax) => taxpayerId?.number === missingId;
export const lackIds = (taxes: readonly ClientTax[]): boolean => taxes.some(lacksId);
/** Of hidden ones nobody could tell them. */
export const hasMissingIds = (group: StateTaxes): boolean => lackIds(visible([...taxesIn(group, 'state'), ...taxesIn(group, 'local')]));

/** Of the company by now, or as it was on another day. */
export async function statesOf(caid: string, asOfDate: string | null = null): Promise<StateTaxes[]> {
  const { stateAndLocalTaxes, taxSummaryGroupList } = await taxService.loadClientTaxSummaryData({ caid }, { asOfDate });
  // Those that name no state can’t be opened, and take nothing away from the others.
  return listOf(stateAndLocalTaxes ?? (taxSummaryGroupList && [])).filter(({ stateGeoAreaType }) => stateGeoAreaType);
}

/** Those of the country have a summary, too, and belong to no state. */
export async function federalTaxesOf(caid: string): Promise<ClientTax[]> {
  const { stateAndLocalTaxes, taxSummaryGroupList } = await taxService.loadClientTaxSummaryData({ caid }, { asOfDate: null });
  const states = listOf(stateAndLocalTaxes ?? (taxSummaryGroupList && [])).map(({ stateGeoAreaType }) => stateGeoAreaType?.name);
  const pkList = listOf(taxSummaryGroupList ?? [])
    .filter(({ summaryName }) => !states.includes(summaryName))
    .flatMap(({ pkList }) => keysIn(pkList));
  if (pkList.length === 0) return [];
  const { federalTaxInfoGroup = {} } = contentOf({
    content: (await taxService.loadClientTaxDetailData({ caid }, { pkList })).taxInfoGroup,
  });
  return Object.entries(federalTaxInfoGroup).flatMap(([taxType, tax]) => (isPlainObject(tax) ? { ...tax, taxType } : []));
}

/** What the first state with taxes of its own says counts for all. Without one nobody can tell. */
export const isPeo = (groups: readonly StateTaxes[]): boolean | undefined => groups.find(({ state }) => state)?.state?.isPEO;

const isSurcharge = ({ isSurcharge, taxType }: ClientTax) => isSurcharge || taxType === 'stateSurcharge';

/** A state that is called so with all its taxes, of the others those that are. */
export function found(groups: readonly StateTaxes[], text: string): StateTaxes[] {
  const words = folded(text.trim());
  const isLike = (name: string) => folded(name).includes(words);
  return groups.flatMap((group) => {
    const { stateGeoAreaType } = group;
    const isWhole = isLike(stateGeoAreaType.name);
    const look = (part: TaxPart) => {
      const taxes = visible(taxesIn(group, part));
      return isWhole ? taxes : taxes.filter((tax) => isLike(tax.taxName) && !(part === 'state' && isSurcharge(tax)));
    };
    const [state, local] = [look('state'), look('local')];
    if (state.length + local.length === 0) return [];
    return {
      stateGeoAreaType,
      ...(group.state && { state: { ...group.state, taxList: state } }),
      ...(group.local && { local: { taxList: local } }),
    };
  });
}

/** What a tax may leave out of itself, and its place says. */
export const addedMembers = ['taxType', 'systemTax'] as const;

/** All that is known of one state’s taxes, as it is saved. */
export async function detailOf(caid: string, state: StateTaxes): Promise<TaxInfoGroup> {
  const pkList = [...taxesIn(state, 'state'), ...taxesIn(state, 'local')].map(({ taxId }) => taxId);
  if (pkList.length === 0) return {};
  const { taxInfoGroup } = await taxService.loadClientTaxDetailData({ caid }, { pkList });
  const { stateTaxInfoGroup, localTaxInfoGroup, ...others } = contentOf({ content: taxInfoGroup });
  const { stateGeoAreaType } = state;
  const whole = (taxes: Record<string, ClientTax | null>, typeOf: (member: string) => string | undefined) => ({
    ...taxes,
    ...mapValues(taxes, (tax, member) => {
      const taxType = tax?.taxType ?? typeOf(member);
      return taxType && isPlainObject(tax) ? { ...tax, taxType, systemTax: { stateGeoAreaType, ...tax.systemTax } } : tax;
    }),
  });
  return {
    ...others,
    ...(stateTaxInfoGroup && {
      stateTaxInfoGroup: whole(stateTaxInfoGroup, (member) => (member.startsWith('state') ? member : undefined)),
    }),
    ...(localTaxInfoGroup && { localTaxInfoGroup: whole(localTaxInfoGroup, () => 'localTax') }),
  };
}

const members = { state: 'stateTaxInfoGroup', local: 'localTaxInfoGroup' } as const;
/** What else stands among them is no tax: it goes back as it came. */
export const taxesOf = (group: TaxInfoGroup, part: TaxPart): ClientTax[] =>
  Object.values(group[members[part]] ?? {}).flatMap((tax) => (tax?.taxType ? tax : []));
