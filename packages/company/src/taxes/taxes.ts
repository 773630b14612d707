import type { Day } from '@vandrel/core/day';
import {
  done,
  mapAnswer,
  optionalRecord,
  record,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { plain, type SentContract } from '@vandrel/framework/contracts';
import { post, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';
import type { Figure } from '../records/records';

/** Reported when a company's taxes have changed. */
export const TAXES_CHANGED = 'vandrel.app.company.taxes.changed';
const change = { changesClient: true, tells: TAXES_CHANGED };

export interface TaxGeoArea {
  value: string;
  name: string;
}
export interface FilingSchedule {
  id: string;
  name: string;
}
/** A tax that a company pays or withholds. */
export interface ClientTax {
  /** The id of the tax in the service. */
  taxId: string;
  /** A `TaxType`, or "localTax". */
  taxType: string;
  taxName: string;
  systemTax?: {
    stateGeoAreaType?: TaxGeoArea;
    filingRequirements?: { filingSchedules?: FilingSchedule[] }[];
  };
  /** The `number` is "Missing" if the company still has to enter it. */
  taxpayerId?: { number?: string };
  rate?: string;
  /** Why the company doesn't have to pay the tax. */
  exemptReasonDescription?: string;
  seasonalClient?: boolean;
  isSeasonalEmployer?: boolean;
  depositFilingRequirement?: {
    filingSchedule?: FilingSchedule;
    filingScheduleChangeReason?: string;
  };
  /** The latest first. */
  scheduleHistory?: {
    date: Day;
    source?: string;
    filingSchedule: FilingSchedule;
    reason?: string;
  }[];
  companyHealthInsurance?: boolean;
  employeeHealthPlanDeduction?: Figure | null;
  hasTaxDiscount?: boolean;
  taxDiscount?: { selected?: boolean; name?: string };
  isSurcharge?: boolean;
  /** True if users don't see the tax. It is deleted together with its linked taxes. */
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
/** A local tax that the company doesn't pay yet. */
export interface AvailableLocalTax {
  /** The ids with which the tax can be added. */
  regIds: string[];
  regulationJurisdiction: {
    stateName?: string;
    countyName?: string;
    jurisdictionName?: string;
    taxName: string;
  };
}
/** A local tax, or several of the same county or town. Some services group them. */
interface LocalTaxGroup
  extends Partial<AvailableLocalTax & AvailableLocalTax['regulationJurisdiction']> {
  localTaxesData?: LocalTaxGroup[];
  localTaxes?: LocalTaxGroup[];
}
function availableTaxesIn(group: LocalTaxGroup): AvailableLocalTax[] {
  const {
    localTaxesData = [],
    localTaxes = [],
    regIds,
    taxName,
    countyName,
    jurisdictionName,
  } = group;
  const taxesBelow = [...localTaxesData, ...localTaxes].flatMap((below) =>
    availableTaxesIn({ countyName, jurisdictionName, ...below }),
  );
  const regulationJurisdiction =
    group.regulationJurisdiction ?? (taxName && { countyName, jurisdictionName, taxName });
  if (!regIds || !regulationJurisdiction) return taxesBelow;
  return [{ regIds, regulationJurisdiction }, ...taxesBelow];
}
/** Taxes by kind. There may be several local taxes. */
export type TaxesByKind = Record<string, ClientTax | ClientTax[] | null>;
/** The taxes of a state. Each member whose name begins with "state" contains one tax or null. */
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
/** Returns the attributes of a new group that contains only these taxes. */
export const newTaxAttributes = (taxes: readonly AvailableLocalTax[]): SentContract['attrs'] => {
  const localTax = taxes.map(({ regIds, regulationJurisdiction: { taxName } }) =>
    contractOf('AvailableLocalTax', { taxName, regIds }),
  );
  return contractOf('TaxInfoGroup', {
    localTaxInfoGroup: contractOf('LocalTaxInfoGroup', { localTax }),
    taxCategory: 'LOCAL',
  }).attrs;
};

/**
 * Returns the `taxId`s in a summary. The service sends them as a list, or as one string with
 * commas.
 */
export const taxIdsIn = (keys: string | readonly string[] = []): string[] =>
  [keys]
    .flat()
    .flatMap((list) => list.split(','))
    .map((key) => key.trim())
    .filter(Boolean);

const tax = '/client-tax';
export const taxService = restService(
  companyBase,
  {
    loadClientTaxSummaryData: record(
      post<TaxSummary, { asOfDate: string | null }>()(`${tax}/loadClientTaxSummaryData?caid=:caid`),
    ),
    loadClientTaxDetailData: optionalRecord(
      post<TaxInfoGroup, { pkList: string[] | string; asOfDate?: string | null }>()(
        `${tax}/loadClientTaxDetailData?caid=:caid`,
      ),
      'taxInfoGroup',
    ),
    /**
     * Saves the whole group of a state with its changes. For invalid values the service sends the
     * status 422. The `entityKey` of a message then contains the `taxId` and the field, such as
     * "KY-1.taxpayerId.number".
     */
    saveClientTaxes: storedRecord(
      post<unknown, { taxInfoGroup: TaxInfoGroup; asOfDate?: string | null }>()(
        `${tax}/saveClientTaxes?caid=:caid`,
        change,
      ),
    ),
    /** Deletes all taxes in the group. */
    deleteClientTaxes: done(
      post<unknown, { taxInfoGroup: TaxInfoGroup; asOfDate: string | null }>()(
        `${tax}/deleteClientTaxes?caid=:caid`,
        change,
      ),
    ),
    availableLocalTaxes: mapAnswer(
      rows(
        post<LocalTaxGroup, { stateGeoAreaType: TaxGeoArea; asOfDate: string | null }>()(
          `${tax}/loadAvailableLocalTaxes?caid=:caid`,
        ),
        'availableLocalTaxes',
      ),
      (groups) => groups.flatMap(availableTaxesIn),
    ),
    /** The body is created with `newTaxAttributes`. */
    addLocalTaxes: done(
      post<unknown, SentContract['attrs']>()(`${tax}/addLocalTaxes?caid=:caid`, change),
    ),
  },
  // Keeps the original contracts, because changed records are sent back in the same format.
  { ...textsInUserLanguage, records: plain },
);
