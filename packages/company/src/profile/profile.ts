import { asStrings, done, inLanguage, mapAnswer, optionalRecord, record, recordWithEnvelope, rows } from '@vandrel/framework/answers';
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
  DeliveryPackageAddress,
  Demographics,
  IndustryType,
  JsonPatchOperation,
  LegalAddress,
  NewDeliveryAddress,
  StoredBankAccount,
} from './records';

export type * from './records';

/** Whoever shows what a company is follows this. */
export const PROFILE = 'vandrel.app.company.profile.changed';
const change = { changesClient: true, tells: PROFILE };
const account = 'cltacctnbrs=CA::cltAcctNbr&userguid=QELSSO::guid';

interface DeliveryChange {
  deliveryPackageId: string;
  deliveryAddress: NewDeliveryAddress;
}

interface ChosenIndustry {
  classificationCode: string;
  industryClassType?: string;
}

/** Some list clients, the first of which is the company, and call its name otherwise. */
type Found = Demographics & { legalName?: string; clients?: Found[]; meta?: { additionalData?: { enterpriseOnly?: boolean } } };
const companyIn = ({ clients, meta, ...found }: Found): Demographics => {
  const { legalName = '', ...one } = clients?.[0] ?? found;
  return { isEnterpriseOnly: meta?.additionalData?.enterpriseOnly, ...one, companyName: one.companyName ?? legalName };
};

/** What a company is, where it is, who speaks for it and from which account it pays. */
export const companyProfile = restService(
  companyBase,
  {
    topIndustries: rows(get<IndustryType>()('/:caid/industrytypes')),
    /** Below one of them, or those of a name. */
    narrowerIndustries: rows(get<IndustryType>()('/:caid/industrytypes/children?parent=:parent?&name=:name?')),
    businessTypes: rows(get<CodedChoice>()('/:caid/businesstypes')),
    industry: rows(get<ClientIndustry>()('/:caid/clientindustrytypes')),
    addIndustry: done(post<unknown, ChosenIndustry>()('/:caid/clientindustrytypes', change)),
    changeIndustry: done(put<unknown, ChosenIndustry>()('/:caid/clientindustrytypes/:clientIndustryTypeId', change)),
    businessEntity: rows(get<BusinessEntity>()('/:caid/clientbusinessentities')),
    changeBusinessEntity: done(
      put<unknown, { businessEntityType: string }>()('/:caid/clientbusinessentities/:clientBusinessEntityId', change),
    ),

    demographics: mapAnswer(record(get<Found>()('/:caid/clientdemographics')), companyIn),
    changeDemographics: done(
      patch<unknown, { ceid: string; jsonPatch: JsonPatchOperation[] }[]>()('/:caid/clientdemographics/client', change),
    ),
    changeDba: done(
      patch<unknown, { clientId: string; serviceModelType?: string; dbaNames: string[] }>()('/:caid/clientdemographics/dba', change),
    ),
    legalAddress: optionalCall(optionalRecord(get<LegalAddress>()('/:caid/legaladdress')), undefined),

    /** For the firm’s staff. */
    clientInformation: record(get<ClientInformation>()('/:caid/clientinformation')),
    changeClientInformation: done(patch<unknown, ClientInformationChange>()('/:caid/clientinformation', change)),

    /** A form with the picture as its “file”. The header shows it, too. */
    uploadCompanyLogo: optionalRecord(post<{ id: string }, FormData>()('/:caid/logo', change)),
    replaceCompanyLogo: optionalRecord(put<{ id: string }, FormData>()('/:caid/logo/:replaceLogoId', change)),
    removeCompanyLogo: done(del()('/:caid/logo/:logoId', change)),

    /** Without messages it can be used as it is. */
    checkAddress: recordWithEnvelope(
      post<{ messages?: { messageText: string }[] }, AnyAddress>()(`/:caid/postaladdresses/validate?${account}`),
    ),

    deliveries: rows(get<DeliveryPackageAddress>()('/:caid/deliveryaddresses')),
    /** Some tell where they go now. */
    changeDeliveries: rows(
      put<{ deliveryEntAcctAddrId?: string }, DeliveryChange[]>()('/:caid/deliveryaddresses', { ...change, tells: PACKAGES_CHANGED }),
    ),

    bank: rows(
      get<Bank>()(`/:caid/systembanks/rte::rte?cltacctnbrs=CA::cltAcctNbr&projection=bankroutingnumberinformation&userguid=QELSSO::guid`),
      'banks',
    ),
    bankAccounts: rows(get<StoredBankAccount>()('/:caid/clientbankaccounts?cltacctnbrs=CA::cltAcctNbr')),
    addBankAccount: done(post<unknown, BankAccount>()('/:caid/clientbankaccounts?cltacctnbrs=CA::cltAcctNbr', change)),

    contacts: rows(get<CompanyContact>()('/:caid/contacts')),
    contactUser: record(get<ContactUser>()('/user/:contactId?caid=:caid')),
    changeContacts: done(
      patch<unknown, { id: { caid: string; contactId: string }; jsonPatch: JsonPatchOperation[] }[]>()('/:caid/contacts', change),
    ),
    addContacts: done(post<unknown, object[]>()('/:caid/contacts', change)),

    /** Whether documents that were made from the present values would have to be thrown away. */
    needsCleanUp: optionalCall(record(get<{ isNeeded: boolean }>()('/:caid/documents/cleanup')), { isNeeded: false }),
    cleanUp: done(post()('/:caid/documents/cleanup', change)),
  },
  // Whoever reads them may write in them.
  { ...inLanguage, ...asStrings(/^id$|I[dD]$|[nN]umber$|[cC]ode$|EntityType$|^(zip|plus4|subscriber)$/) },
);

type Numbers = Pick<WorkingCompany, 'caid' | 'cltAcctNbr' | 'ceid'>;
/** For whoever changes them: by its numbers a change goes out, whether the service repeats them or not. */
export async function demographicsOf({ caid, cltAcctNbr: accountNumber, ceid = '' }: Numbers): Promise<Demographics> {
  const found: Partial<Demographics> & Pick<Demographics, 'clientId' | 'companyName'> = await companyProfile.demographics({ caid });
  return { accountNumber, ceid, ...found };
}
