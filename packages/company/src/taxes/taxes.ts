import type { Day } from '@vandrel/core/day';
import { done, inLanguage, mapAnswer, optionalRecord, record, rows, storedRecord } from '@vandrel/framework/answers';
import { plain, type SentContract } from '@vandrel/framework/contracts';
import { post, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';
import type { Figure } from '../records/records';

/** Whoever shows a company’s taxes follows this. */
export const TAXES = 'vandrel.app.company.taxes.changed';
const change = { changesClient: true, tells: TAXES };

export interface TaxGeoArea {
  value: string;
  name: string;
}
export interface FilingSchedule {
  id: string;
  name: string;
}
/** One tax that a company pays, or withholds. */
export interface ClientTax {
  /** By which the service knows it. */
  taxId: string;
  /** One of `taxTypes`, or "localTax". */
  taxType: string;
  taxName: string;
  systemTax?: { stateGeoAreaType?: TaxGeoArea; filingRequirements?: { filingSchedules?: FilingSchedule[] }[] };
  /** `number` "Missing": the company still has to tell it. */
  taxpayerId?: { number?: string };
  rate?: string;
  /** Why the company doesn’t pay it. */
  exemptReasonDescription?: string;
  seasonalClient?: boolean;
  isSeasonalEmployer?: boolean;
  depositFilingRequirement?: { filingSchedule?: FilingSchedule; filingScheduleChangeReason?: string };
  /** The latest first. */
  scheduleHistory?: { date: Day; source?: string; filingSchedule: FilingSchedule; reason?: string }[];
  companyHealthInsurance?: boolean;
  employeeHealthPlanDeduction?: Figure | null;
  hasTaxDiscount?: boolean;
  taxDiscount?: { selected?: boolean; name?: string };
  isSurcharge?: boolean;
  /** Not shown to users; it goes with those it is linked to. */
  $hideTax?: boolean;
}
export interface StateTaxes {
  stateGeoAreaType: TaxGeoArea;
  state?: { taxList?: ClientTax[]; isPEO?: boolean };
  local?: { taxList?: ClientTax[] };
}
export interface TaxSummary {
  stateAndLocalTaxes?: StateTaxes[];
  taxSummaryGroupList?: { summaryName: string; pkList: string[] | string }[];
}
/** A local tax that a company doesn’t have yet. */
export interface AvailableLocalTax {
  /** What it is registered as. */
  regIds: string[];
  regulationJurisdiction: { stateName?: string; countyName?: string; jurisdictionName?: string; taxName: string };
}
/** Some services have them by county, and there by town. */
interface OfferedPlace extends Partial<AvailableLocalTax & AvailableLocalTax['regulationJurisdiction']> {
  localTaxesData?: OfferedPlace[];
  localTaxes?: OfferedPlace[];
}
function offeredIn(place: OfferedPlace): AvailableLocalTax[] {
  const { localTaxesData = [], localTaxes = [], regIds, taxName, countyName, jurisdictionName } = place;
  const below = [...localTaxesData, ...localTaxes].flatMap((one) => offeredIn({ countyName, jurisdictionName, ...one }));
  const jurisdiction = place.regulationJurisdiction ?? (taxName && { countyName, jurisdictionName, taxName });
  return regIds && jurisdiction ? [{ regIds, regulationJurisdiction: jurisdiction }, ...below] : below;
}
/** By kind. Of local ones there may be several. */
export type TaxesByKind = Record<string, ClientTax | ClientTax[] | null>;
/** A state with its taxes: the members whose names begin with "state" hold one each, or null. */
export interface TaxInfoGroup {
  federalTaxInfoGroup?: Record<string, ClientTax | null>;
  stateTaxInfoGroup?: TaxesByKind;
  localTaxInfoGroup?: TaxesByKind;
  taxCategory?: string;
}

const dto = 'com.vandrel.company.withholdingsAndTaxes.dto';
const contractOf = (name: string, members: object): SentContract => ({
  ns: `${dto}.${name}`,
  attrs: Object.entries(members).map(([name, value]) => ({ name, value, changed: true })),
});
/** The attributes of a group that has these taxes and no others. */
export const newTaxAttributes = (taxes: readonly AvailableLocalTax[]): SentContract['attrs'] => {
  const localTax = taxes.map(({ regIds, regulationJurisdiction: { taxName } }) => contractOf('AvailableLocalTax', { taxName, regIds }));
  return contractOf('TaxInfoGroup', { localTaxInfoGroup: contractOf('LocalTaxInfoGroup', { localTax }), taxCategory: 'LOCAL' }).attrs;
};

/** The `taxId`s of a summary. The service writes them one way or the other. */
export const taxIdsIn = (keys: string | readonly string[] = []): string[] =>
  [keys]
    .flat()
    .flatMap((some) => some.split(','))
    .map((key) => key.trim())
    .filter(Boolean);

const tax = '/client-tax';
export const taxService = restService(
  companyBase,
  {
    loadClientTaxSummaryData: record(post<TaxSummary, { asOfDate: string | null }>()(`${tax}/loadClientTaxSummaryData?caid=:caid`)),
    loadClientTaxDetailData: optionalRecord(
      post<TaxInfoGroup, { pkList: string[] | string; asOfDate?: string | null }>()(`${tax}/loadClientTaxDetailData?caid=:caid`),
      'taxInfoGroup',
    ),
    /** The whole group of a state, with what was changed. 422 with messages names a field by its `entityKey`, after the `taxId`: "KY-1.taxpayerId.number". */
    saveClientTaxes: storedRecord(
      post<unknown, { taxInfoGroup: TaxInfoGroup; asOfDate?: string | null }>()(`${tax}/saveClientTaxes?caid=:caid`, change),
    ),
    /** All taxes that the group has. */
    deleteClientTaxes: done(
      post<unknown, { taxInfoGroup: TaxInfoGroup; asOfDate: string | null }>()(`${tax}/deleteClientTaxes?caid=:caid`, change),
    ),
    availableLocalTaxes: mapAnswer(
      rows(
        post<OfferedPlace, { stateGeoAreaType: TaxGeoArea; asOfDate: string | null }>()(`${tax}/loadAvailableLocalTaxes?caid=:caid`),
        'availableLocalTaxes',
      ),
      (found) => found.flatMap(offeredIn),
    ),
    /** See `newTaxAttributes`. */
    addLocalTaxes: done(post<unknown, SentContract['attrs']>()(`${tax}/addLocalTaxes?caid=:caid`, change)),
  },
  // What is changed goes back in the form in which it came.
  { ...inLanguage, records: plain },
);
