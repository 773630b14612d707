import { answers, withoutAnswer } from '@vandrel/framework/answers';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { members } from '@vandrel/framework/contracts';
import type { ServerMessage } from '@vandrel/framework/messages';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';
import type { CompanyLocation, Figure, Key, Unit, UnitSummary } from '../records/records';

/** Whoever shows a company’s units, or who works in them, follows this. */
export const UNITS = 'vandrel.app.company.organizations.changed';
const change = { changesClient: true, tells: UNITS };

/** A unit as it is opened and saved. Without a `primaryId` it is new. */
export interface OrganizationDetail {
  primaryId?: Key;
  /** Level 0 is the whole company. */
  parent?: Key;
  type?: string;
  name: string;
  /** What companies with many units go by; `referenceNumber` in a `Unit`. */
  number?: string;
  displayName?: string;
  startDate?: CalendarDate;
  endDate?: CalendarDate;
  /** One of `payRates`; for `customPayRate`, the amount beside. */
  payRateId?: string;
  customPayRateAmount?: Figure;
}
export interface OrganizationUnit extends Unit {
  referenceNumber?: string;
  number?: string;
  displayName?: string;
  children: OrganizationUnit[];
}
export interface OrganizationSummary extends Omit<UnitSummary, 'summary'> {
  summary: OrganizationUnit;
  organizationDetail?: OrganizationDetail;
  /** Some answers have it all here. */
  items?: OrganizationSummary;
}
export const customPayRate = 'CUSTOM';

export interface LocationAssociation {
  locationId: Key;
  locationName?: string;
  associated?: boolean;
}
/** Whom a unit has, or may have: "CURRENT" those who are assigned, "OTHER" those who aren’t. */
export type AssociationFilter = 'CURRENT' | 'OTHER' | 'ALL';
/** Of a company’s units, as seen from its places. */
export interface AssociationItem {
  orgUnitId: Key;
  associated?: boolean;
  level?: number;
  locationAssociations?: Pick<CompanyLocation, 'primaryId'>[];
  children?: AssociationItem[];
}
export interface PartyItem {
  workerInfo: {
    workerID: string;
    demographics?: { partyName?: { firstName?: string; lastName?: string }; companyName?: string };
    /** Where they work; without a place nobody can be assigned. */
    employmentDetail?: { location?: Pick<CompanyLocation, 'primaryId'> & Partial<CompanyLocation> };
    employmentStatusType?: { id: string };
  };
}
export interface EmployeeAssociations {
  partyItems?: PartyItem[];
  orgHierarchy?: AssociationItem;
}
export interface EmployeeAssociationItem {
  orgUnitId: Key;
  workerId: string;
  locationId: Key;
}
interface Answered {
  messageGroup?: { messages: ServerMessage[] };
}

const units = '/:caid/organizations';
const unit = `${units}/:organizationId` as const;

/** How a company is divided. What is sent again is the unit that is there already, by its number and name below the same parent. */
export const organizationService = {
  ...restService(
    companyBase,
    {
      summary: get<OrganizationSummary>()(`${units}/summary?includeWorkerCount=:includeWorkerCount?`),
      /** With the whole tree, as `summary`. */
      detail: get<OrganizationSummary>()(`${unit}?includeWorkerCount=true`),
      payRates: get<{ payRates: { id: string; name: string; reportCode?: string }[] }>()(`${units}/payrates`),
      add: post<OrganizationSummary, { organizationDetail: OrganizationDetail }>()(units, change),
      /** It ends with its `endDate`. One with people in it can’t be ended. */
      save: put<OrganizationSummary, { organizationDetail: OrganizationDetail }>()(unit, change),
      locations: get<{ orgLocationAssociations: LocationAssociation[] }>()(`${unit}/locations?orgSiteAssociationFilter=:filter?`),
      saveLocations: put<{ orgLocationAssociations: LocationAssociation[] }, { orgLocationAssociations: LocationAssociation[] }>()(
        `${unit}/locations`,
        change,
      ),
      employees: get<EmployeeAssociations>()(`${unit}/employees?companyEmployeeAssignmentFilter=:filter`),
      /** Adds these people to it. Each leaves the unit in which they were. */
      assign: post<Answered, { items: EmployeeAssociationItem[] }>()(`${unit}/employees`, change),
    },
    { ...answers, read: (response) => members(answers.read!(response)) },
  ),
  ...restService(companyBase, { remove: del()(unit, change) }, withoutAnswer),
};
