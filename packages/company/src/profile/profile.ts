import {
  asStrings,
  done,
  mapAnswer,
  optionalRecord,
  record,
  recordWithEnvelope,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, patch, post, put, restService } from '@vandrel/framework/rest-service';
import type { AnyAddress } from '../address/address';
import { companyBase, PACKAGES_CHANGED } from '../client/client';
import type { WorkingCompany } from '../identity/identity';
import { optionalCall } from '../optional-call/optional-call';
import type {
  Bank,
  BankAccount,
  BusinessEntity,
  ClientIndustry,
  ClientInformation,
  ClientInformationChange,
  CodedChoice,
  CompanyContact,
  ContactUser,
  DeliveryAddressChoice,
  DeliveryPackageAddress,
  Demographics,
  IndustryType,
  JsonPatchOperation,
  LegalAddress,
  StoredBankAccount,
} from './records';

export type * from './records';

/** Reported when a company's profile has changed. */
export const PROFILE_CHANGED = 'vandrel.app.company.profile.changed';
const change = { changesClient: true, tells: PROFILE_CHANGED };
const accountQuery = 'cltacctnbrs=CA::cltAcctNbr&userguid=QELSSO::guid';

interface DeliveryChange {
  deliveryPackageId: string;
  deliveryAddress: DeliveryAddressChoice;
}

interface ChosenIndustry {
  classificationCode: string;
  industryClassType?: string;
}

/**
 * Some services send a list of clients, of which the first one is the company. Its name is called
 * `legalName` there.
 */
type DemographicsAnswer = Demographics & {
  legalName?: string;
  clients?: DemographicsAnswer[];
  meta?: { additionalData?: { enterpriseOnly?: boolean } };
};
const demographicsIn = ({ clients, meta, ...company }: DemographicsAnswer): Demographics => {
  const { legalName = '', ...demographics } = clients?.[0] ?? company;
  return {
    isEnterpriseOnly: meta?.additionalData?.enterpriseOnly,
    ...demographics,
    companyName: demographics.companyName ?? legalName,
  };
};

/** A company's profile: its industry, addresses, contacts and bank accounts. */
export const companyProfile = restService(
  companyBase,
  {
    topIndustries: rows(get<IndustryType>()('/:caid/industrytypes')),
    /** Returns the industries below `parent`, or those with a matching name. */
    narrowerIndustries: rows(
      get<IndustryType>()('/:caid/industrytypes/children?parent=:parent?&name=:name?'),
    ),
    businessTypes: rows(get<CodedChoice>()('/:caid/businesstypes')),
    industry: rows(get<ClientIndustry>()('/:caid/clientindustrytypes')),
    addIndustry: done(post<unknown, ChosenIndustry>()('/:caid/clientindustrytypes', change)),
    changeIndustry: done(
      put<unknown, ChosenIndustry>()('/:caid/clientindustrytypes/:clientIndustryTypeId', change),
    ),
    businessEntity: rows(get<BusinessEntity>()('/:caid/clientbusinessentities')),
    changeBusinessEntity: done(
      put<unknown, { businessEntityType: string }>()(
        '/:caid/clientbusinessentities/:clientBusinessEntityId',
        change,
      ),
    ),

    demographics: mapAnswer(
      record(get<DemographicsAnswer>()('/:caid/clientdemographics')),
      demographicsIn,
    ),
    changeDemographics: done(
      patch<unknown, { ceid: string; jsonPatch: JsonPatchOperation[] }[]>()(
        '/:caid/clientdemographics/client',
        change,
      ),
    ),
    changeDba: done(
      patch<unknown, { clientId: string; serviceModelType?: string; dbaNames: string[] }>()(
        '/:caid/clientdemographics/dba',
        change,
      ),
    ),
    legalAddress: optionalCall(
      optionalRecord(get<LegalAddress>()('/:caid/legaladdress')),
      undefined,
    ),

    /** Only for the firm's staff. */
    clientInformation: record(get<ClientInformation>()('/:caid/clientinformation')),
    changeClientInformation: done(
      patch<unknown, ClientInformationChange>()('/:caid/clientinformation', change),
    ),

    /** Sends the picture as the form field "file". The page header shows it, too. */
    uploadCompanyLogo: optionalRecord(post<{ id: string }, FormData>()('/:caid/logo', change)),
    replaceCompanyLogo: optionalRecord(
      put<{ id: string }, FormData>()('/:caid/logo/:replaceLogoId', change),
    ),
    removeCompanyLogo: done(del()('/:caid/logo/:logoId', change)),

    /** A response without messages means that the address is correct. */
    checkAddress: recordWithEnvelope(
      post<{ messages?: { messageText: string }[] }, AnyAddress>()(
        `/:caid/postaladdresses/validate?${accountQuery}`,
      ),
    ),

    deliveries: rows(get<DeliveryPackageAddress>()('/:caid/deliveryaddresses')),
    /** Some services return the id of the new address. */
    changeDeliveries: rows(
      put<{ deliveryEntAcctAddrId?: string }, DeliveryChange[]>()('/:caid/deliveryaddresses', {
        ...change,
        tells: PACKAGES_CHANGED,
      }),
    ),

    bank: rows(
      get<Bank>()(
        `/:caid/systembanks/rte::rte?cltacctnbrs=CA::cltAcctNbr&projection=bankroutingnumberinformation&userguid=QELSSO::guid`,
      ),
      'banks',
    ),
    bankAccounts: rows(
      get<StoredBankAccount>()('/:caid/clientbankaccounts?cltacctnbrs=CA::cltAcctNbr'),
    ),
    addBankAccount: done(
      post<unknown, BankAccount>()('/:caid/clientbankaccounts?cltacctnbrs=CA::cltAcctNbr', change),
    ),

    contacts: rows(get<CompanyContact>()('/:caid/contacts')),
    contactUser: record(get<ContactUser>()('/user/:contactId?caid=:caid')),
    changeContacts: done(
      patch<
        unknown,
        { id: { caid: string; contactId: string }; jsonPatch: JsonPatchOperation[] }[]
      >()('/:caid/contacts', change),
    ),
    addContacts: done(post<unknown, object[]>()('/:caid/contacts', change)),

    /**
     * Whether documents with the present data exist. They have to be deleted before the data can
     * change.
     */
    needsCleanUp: optionalCall(record(get<{ isNeeded: boolean }>()('/:caid/documents/cleanup')), {
      isNeeded: false,
    }),
    cleanUp: done(post()('/:caid/documents/cleanup', change)),
  },
  // These values are strings, because the user can edit them.
  {
    ...textsInUserLanguage,
    ...asStrings(/^id$|I[dD]$|[nN]umber$|[cC]ode$|EntityType$|^(zip|plus4|subscriber)$/),
  },
);

/**
 * Loads the company's data, always with its account number and `ceid`. Changes need both, but not
 * every service returns them.
 */
export async function loadDemographics({
  caid,
  cltAcctNbr: accountNumber,
  ceid = '',
}: Pick<WorkingCompany, 'caid' | 'cltAcctNbr' | 'ceid'>): Promise<Demographics> {
  const demographics: Partial<Demographics> & Pick<Demographics, 'clientId' | 'companyName'> =
    await companyProfile.demographics({ caid });
  return { accountNumber, ceid, ...demographics };
}
