import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { BaseDTO, type ContractClass, contract } from '@vandrel/framework/contracts';
import type { EntityKey } from '../records/records';

/** The types of the fields that the code reads. All others are `unknown`. */
interface Fields {
  caid: string;
  displayName: string;
  name: string;
  taxName: string;
  locationId: EntityKey;
  organizationId: EntityKey;
  positionId: EntityKey;
  productId: EntityKey;
  startDate: CalendarDate;
  endDate: CalendarDate;
  asOfDate: CalendarDate;
  includeWorkerCount: boolean;
  usesOrgs: boolean;
  usesOrganizations: boolean;
  usesLocations: boolean;
  isPEO: boolean;
  skipAddressCleanse: boolean;
}
/** The words in a string: `'name value'` becomes `'name' | 'value'`. */
type Words<S extends string> = S extends `${infer A} ${infer B}`
  ? A | Words<B>
  : S extends ''
    ? never
    : S;
type Of<S extends string> = {
  [F in Words<S>]?: (F extends keyof Fields ? Fields[F] : unknown) | null;
};
const clientTax =
  'taxName systemTax depositFilingRequirement hasTaxDiscount taxDiscount seasonalClient';
const clientTaxReasons =
  'companyHealthInsurance employeeHealthPlanDeduction exemptReasonDescription taxpayerId';
/** The fields of the base classes, in the order of the service. */
const baseClasses = {
  BaseEntity: '',
  CompanyRequest: 'caid',
  BaseTax: 'summaryName',
  RegulationRate: '',
  ActivityItem: '',
  BaseEmployeeEffectivityItem: '',
  ImportFileAttachment: '',
  ImportFileInfo: '',
  ClientTax: `${clientTax} ${clientTaxReasons}`,
} as const;
type BaseFields = { [B in keyof typeof baseClasses]: Of<(typeof baseClasses)[B]> } & {
  BaseDTO: object;
  AssociationItem: Of<'displayName'>;
  FilingRequirement: object;
  ClientTaxAddResponse: object;
};
type Areas = Record<string, { [B in keyof BaseFields]?: Record<string, string> }>;
/** All types of a union at once: `A | B` becomes `A & B`. */
type All<U> = (U extends unknown ? (u: U) => void : never) extends (i: infer I) => void ? I : never;
type Subclasses<T, B extends keyof BaseFields> = {
  [N in keyof T]: ContractClass<BaseFields[B] & Of<T[N] & string>>;
};
type Classes<T extends Areas> = All<
  {
    [A in keyof T]: { [B in keyof T[A] & keyof BaseFields]: Subclasses<T[A][B], B> }[keyof T[A] &
      keyof BaseFields];
  }[keyof T]
>;

/** Creates the classes. A base class has to come before the classes that extend it. */
function classesOf<const T extends Areas>(areas: T) {
  const classes: Record<string, ContractClass<object>> = { BaseDTO };
  const add = (area: string, baseClass: string, fieldsByName: Record<string, string>) => {
    for (const [name, fields] of Object.entries(fieldsByName)) {
      const fieldNames = fields.split(' ').filter(Boolean) as never[];
      const fullName = `com.vandrel.company.${area}.dto.${name}`;
      classes[name] = contract(fullName, classes[baseClass]!, fieldNames);
    }
  };
  add('base', 'BaseDTO', baseClasses);
  for (const [area, byBaseClass] of Object.entries(areas))
    for (const [baseClass, fieldsByName] of Object.entries(byBaseClass))
      add(area, baseClass, fieldsByName);
  return classes as Classes<T>;
}

/**
 * The classes of the service by area and base class, each with its own fields in order. The names
 * are unique across all areas.
 */
export const dto = classesOf({
  addresscleanse: { BaseEntity: { AddressCleanseInfo: 'invalidAddress normalizedAddress' } },
  agencies: {
    BaseDTO: { AgencyResponse: 'agency', GetAgencyListResponse: 'agencyList' },
    CompanyRequest: {
      AgencyRequest: 'agency',
      GetAgencyListRequest: 'filter',
      GetNewAgencyItemRequest: 'type',
    },
  },
  'associations.base': {
    BaseEntity: { AssociationItem: 'displayName' },
    BaseDTO: {
      LoadAssociationViewsResponse: 'views',
      OrgSiteAssociationFilter: 'includeAssociatedHere includeNotAssociatedHere includeAll',
    },
    ActivityItem: { AssociationView: '' },
    CompanyRequest: { LoadAssociationViewsRequest: 'inputId' },
  },
  'associations.bankAccount': {
    BaseDTO: { GetBankAccountAssociationsResponse: 'bankAccountAssociations' },
    AssociationItem: { BankAccountAssociationItem: '' },
    CompanyRequest: { GetBankAccountAssociationsRequest: '' },
  },
  'associations.location': {
    BaseDTO: {
      GetLocationAssociationsResponse: 'locationAssociations',
      GetLocationDetailResponse: 'location',
      GetLocationEmployeeAssociationsResponse: 'partyItems orgSites usesOrganizations',
      GetLocationEmployeeEffectivityResponse: 'partyItems orgSites usesOrganizations',
      GetLocationOrganizationAssociationsResponse: 'locationOrgAssociations',
      SaveLocationEmployeeEffectivityResponse: 'partyItems orgSites usesOrgs',
      SaveLocationEmployeesResponse: 'partyItems orgSites usesOrganizations',
      SaveLocationOrganizationsResponse: 'locationOrgAssociations',
    },
    CompanyRequest: {
      GetLocationAssociationsRequest: '',
      GetLocationDetailRequest: 'locationId',
      GetLocationEmployeeAssociationsRequest: 'locationId companyEmployeeAssignmentFilter',
      GetLocationEmployeeEffectivityRequest: 'locationId companyDateFilter',
      GetLocationOrganizationAssociationsRequest: 'locationId',
      GetLocationProductBankAccountsRequest: 'locationId',
      SaveLocationProductBankAccountsRequest: 'locationId orgSiteProductBankAccountAssociations',
    },
    AssociationItem: {
      LocationAssociationItem: 'businessLocation startDate endDate',
      LocationEmployeeAssociationItem: 'orgSiteId partyItem',
    },
    BaseEmployeeEffectivityItem: { LocationEmployeeEffectivityItem: 'orgUnitId locationId' },
  },
  'associations.organization': {
    BaseDTO: {
      GetOrganizationAssociationsResponse: 'orgAssociations',
      GetOrganizationEmployeeEffectivityResponse: 'partyItems orgSites usesLocations',
      GetOrganizationLocationAssociationsResponse: 'orgLocationAssociations',
      SaveOrganizationEmployeeEffectivityResponse: 'partyItems orgSites usesLocations',
      SaveOrganizationEmployeesResponse: 'partyItems orgSites usesLocations',
      SaveOrganizationLocationsResponse: 'orgLocationAssociations',
    },
    CompanyRequest: {
      SaveLocationOrganizationsRequest: 'locationId locationOrgAssociations',
      GetOrganizationAssociationsRequest: 'organizationId',
      GetOrganizationEmployeeAssociationsRequest: 'organizationId companyEmployeeAssignmentFilter',
      GetOrganizationEmployeeEffectivityRequest: 'organizationId companyDateFilter',
      GetOrganizationLocationAssociationsRequest: 'organizationId orgSiteAssociationFilter',
      GetOrganizationProductBankAccountsRequest: 'organizationId',
      SaveOrganizationProductBankAccountsRequest:
        'organizationId orgSiteProductBankAccountAssociations',
    },
    AssociationItem: { OrganizationEmployeeAssociationItem: 'orgUnitId workerId locationId' },
    BaseEmployeeEffectivityItem: { OrganizationEmployeeEffectivityItem: 'orgUnitId locationId' },
  },
  'associations.position': {
    BaseDTO: {
      GetPositionAssociationsResponse: 'positionAssociations',
      GetPositionDetailResponse: 'position',
      GetPositionEffectivityResponse: 'partyItems position',
      GetPositionEmployeeAssociationsResponse: 'partyItems positions',
      SavePositionEmployeeEffectivityResponse: 'partyItems position',
      SavePositionEmployeesResponse: 'partyItems positions',
    },
    CompanyRequest: {
      GetPositionAssociationsRequest: '',
      GetPositionDetailRequest: 'positionId',
      GetPositionEffectivityRequest: 'positionId companyDateFilter',
      GetPositionEmployeeAssociationsRequest: 'positionId companyEmployeeAssignmentFilter',
    },
    AssociationItem: {
      PositionAssociationItem: 'startDate endDate',
      PositionEmployeeAssociationItem: 'positionId workerId partyItem',
    },
    BaseEmployeeEffectivityItem: { PositionEmployeeEffectivityItem: 'positionId' },
  },
  'associations.product': {
    BaseEntity: { Product: 'name', ProductBankAccountMap: 'productId bankAccountId' },
    BaseDTO: { GetProductAssociationsResponse: 'productAssociations' },
    CompanyRequest: {
      GetProductAssociationsRequest: '',
      GetProductBankAccountAssociationsRequest: 'productId',
      SaveProductBankAccountAssociationsRequest: 'productId orgSiteProductBankAccountAssociations',
    },
    AssociationItem: { ProductAssociationItem: '' },
  },
  bankAccount: {
    BaseDTO: { GetBankAccountSummaryResponse: '', SaveBankAccountsResponse: '' },
    CompanyRequest: {
      GetBankAccountSummaryRequest: 'bankAccountId',
      LoadBankAccountsRequest: 'companyDateFilter',
      SaveBankAccountsRequest: 'defaultBank primaryFiskonBank',
    },
  },
  customFields: {
    BaseDTO: {
      LoadCustomFieldsResponse: 'categories',
      SaveCustomCategoryResponse: 'customCategory',
      SaveCustomFieldResponse: 'customField',
      SaveCustomFieldsResponse: 'categories',
    },
    CompanyRequest: {
      SaveCustomCategoriesRequest: 'customCategories',
      SaveCustomCategoryRequest: 'customCategory moveFieldsToCategory customFields',
      SaveCustomFieldRequest: 'customField',
      SaveCustomFieldsRequest: 'customCategory customField',
    },
  },
  groups: {
    BaseEntity: { GroupUser: 'firstName lastName internal' },
    BaseDTO: {
      DeleteGroupResponse: 'companyGroup',
      GroupDetailResponse: 'companyGroup searchCriteriaSet organizationSummary',
      GroupsResponse: 'companyGroups',
      NameValue: 'name value',
      SaveGroupResponse: 'companyGroup',
      SearchResponse: 'groupMembers hasMembersNotAccessible',
    },
    CompanyRequest: {
      DeleteGroupRequest: 'companyGroup',
      GroupDetailRequest: 'companyGroup',
      LoadGroupsRequest: 'groupsFilter',
      SaveGroupRequest: 'companyGroup',
      SearchRequest: 'companyGroup',
    },
  },
  importFile: {
    BaseDTO: { ImportFileProcessRequest: 'clientNumber importFileInfo' },
    ImportFileAttachment: { ImportCompanyFileAttachment: 'fileType' },
    ImportFileInfo: { ImportCompanyFileInfo: 'fileType ecsGuid' },
  },
  importHistory: { BaseDTO: { ImportCompanyHistoryLoadResponse: 'importFileHistory' } },
  locations: {
    BaseDTO: {
      AddressesResponse: 'existingAddresses',
      DeleteLocationResponse: 'companyLocation',
      LocationsResponse: 'companyLocations usesOrgs hasLocations',
      SaveLocationResponse: 'companyLocation linkedLocations addressCleanseInfo',
      WorkerSummary: 'workerID workerName',
    },
    CompanyRequest: {
      DeleteLocationRequest: 'companyLocation',
      GetExistingAddressesRequest: '',
      LoadLocationsRequest: 'companyDateFilter includeWorkerCount',
      SaveLocationRequest: 'companyLocation selectedLocations skipAddressCleanse',
    },
  },
  organizations: {
    BaseDTO: {
      AddOrganizationResponse: 'organizationDetail summary',
      DeleteOrganizationResponse: 'organizationDetail',
      GetOrganizationDetailResponse: 'organizationDetail',
      SaveOrganizationResponse: 'organizationDetail summary',
    },
    CompanyRequest: {
      AddOrganizationRequest: 'organizationDetail',
      DeleteOrganizationRequest: 'organizationDetail',
      GetOrganizationDetailRequest: 'organizationId',
      GetOrganizationSummaryRequest: 'companyDateFilter includeWorkerCount',
      SaveOrganizationRequest: 'organizationDetail',
    },
  },
  position: {
    BaseDTO: {
      PositionsResponse: 'companyPositions hasPositions',
      SavePositionResponse: 'companyPosition',
    },
    CompanyRequest: {
      LoadPositionsRequest: 'companyDateFilter includeWorkerCount',
      SavePositionRequest: 'companyPosition',
    },
  },
  productBankDefault: {
    BaseDTO: {
      LoadProductBankDefaultResponse: 'productBankDefaultItems',
      SaveProductBankDefaultResponse: '',
    },
    CompanyRequest: {
      LoadProductBankDefaultRequest: '',
      SaveProductBankDefaultRequest: 'productBankDefaultItems',
    },
  },
  root: {
    BaseDTO: { GetPartyItemsForDateResponse: 'partyItems' },
    CompanyRequest: { ActivityListRequest: '', GetPartyItemsForDateRequest: 'asOfDate' },
  },
  withholdingsAndTaxes: {
    BaseEntity: {
      AvailableLocalTax: 'taxName regIds isPAAct32Local',
      AvailableLocalTaxes: 'jurisdictionName localTaxes',
      AvailableLocalTaxesData: 'countyName localTaxesData',
      FilingRequirement: 'filingRequirementUsageType filingRequirementDeterminationRuleType',
      ClientRegTaxUnitCount: 'clientRegQuarter clientRegYear reportableNumber',
      SortableTax: 'taxName taxTypeName sortWeight',
      GoverningAgency: '',
      TaxDiscount: 'selected name',
      TaxGroup: 'taxGroupType name',
      TaxSchedule: 'taxCalculationPK regulationRates taxCalculationType',
      LocalTaxDefaults: 'localStates',
      StateTaxGroupDefault: 'state taxes',
    },
    BaseDTO: {
      ClientTaxAddResponse: '',
      CreateTaxResponse: 'createdTaxes',
      LocalTaxInfoGroup: 'localTax',
      AvailableLocalTaxesResponse: 'availableLocalTaxes resultsCount',
      ParentJurisdiction: 'geoAreaName',
      ScheduleHistory: 'date source filingSchedule reason',
      TaxServiceHistory: 'taxService status date reason',
      ClientTaxAreaRate: 'areaOverrideTaxRate geographicAreaTaxGroup',
      LoadEmployeeDefaultsResponse: 'isPEO employeeTaxDefaults',
      SaveEmployeeDefaultsResponse: 'employeeTaxDefaultLocation',
    },
    ClientTax: {
      LocalTax: 'isColoradoOPT multiLocalResidentOptInIndicator',
      FederalBackupWithholding: '',
      FederalMedicare: '',
      FederalSocialSecurity: '',
      FederalUnemployment: '',
      IncomeTax: 'isSeasonalEmployer reconciliationFormType w3KindOfEmployer',
      StateBackupWithholding: '',
      StateDisability: 'geoAreaType statePrivateDBLPlanID',
      StateWorkersCompensation: '',
      Surcharge: '',
    },
    CompanyRequest: {
      ClientTaxAddRequest: 'existingOrgRegIdsToFetch requestedRegIds persistTaxes',
      ClientTaxDeleteRequest: 'taxInfoGroup asOfDate',
      ClientTaxSaveRequest: 'taxInfoGroup asOfDate',
      GetClientTaxDetailRequest: 'pkList asOfDate',
      GetClientTaxSummaryRequest: 'asOfDate',
      AvailableLocalTaxesRequest: 'stateGeoAreaType asOfDate',
      LoadEmployeeDefaultsRequest: '',
      SaveEmployeeDefaultsRequest: 'federalTaxes employeeTaxDefaultLocation',
    },
    ClientTaxAddResponse: { GetClientTaxSummaryResponse: 'taxSummaryGroupList' },
    BaseTax: { TaxSummary: 'isIncomplete taxCategory pkList' },
    FilingRequirement: {
      ClientFilingRequirement: 'filingSchedule filingScheduleChangeReason',
      SystemFilingRequirement: 'filingSchedules',
    },
    RegulationRate: { AreaOverrideTaxRate: '' },
  },
});

const constants = <const N extends readonly string[]>(...names: N) =>
  Object.freeze(Object.fromEntries(names.map((name) => [name, name]))) as {
    readonly [K in N[number]]: K;
  };
/** Which associations a request returns. Each constant has its own name as the value. @public */
export const BankAccountAssociationsViewType = constants('SUMMARY', 'PRODUCTS');
/** @public */
export const LocationAssociationsViewType = constants(
  'SUMMARY',
  'EMPLOYEES',
  'ORGANIZATIONS',
  'BANKS',
);
/** @public */
export const OrganizationAssociationsViewType = constants(
  'SUMMARY',
  'EMPLOYEES',
  'LOCATIONS',
  'BANKS',
);
/** @public */
export const PositionAssociationsViewType = constants('SUMMARY', 'EMPLOYEES');
