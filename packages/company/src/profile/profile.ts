import { type Answer, answers, withoutAnswer } from '@vandrel/framework/answers';
import { del, get, patch, post, put, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';
import type { AnyAddress } from '../delivery/delivery';
import type {
  Bank,
  BankAccount,
  BusinessEntity,
  Choice,
  ClientIndustry,
  ClientInformation,
  ClientInformationChange,
  CompanyContact,
  ContactUser,
  DeliveryPackageAddress,
  Demographics,
  IndustryType,
  LegalAddress,
  NewDeliveryAddress,
  Operation,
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

const records = restService(
  companyBase,
  {
    industries: get<Answer<IndustryType[]>>()('/:caid/industrytypes'),
    /** Below one of them, or those of a name. */
    narrowerIndustries: get<Answer<IndustryType[]>>()('/:caid/industrytypes/children?parent=:parent?&name=:name?'),
    businessTypes: get<Answer<Choice[]>>()('/:caid/businesstypes'),
    industry: get<Answer<ClientIndustry[]>>()('/:caid/clientindustrytypes'),
    addIndustry: post<Answer<ClientIndustry[]>, { classificationCode: string; industryClassType?: string }>()(
      '/:caid/clientindustrytypes',
      change,
    ),
    changeIndustry: put<Answer<ClientIndustry[]>, { classificationCode: string; industryClassType?: string }>()(
      '/:caid/clientindustrytypes/:clientIndustryTypeId',
      change,
    ),
    businessEntity: get<Answer<BusinessEntity[]>>()('/:caid/clientbusinessentities'),
    changeBusinessEntity: put<Answer<BusinessEntity[]>, { businessEntityType: string }>()(
      '/:caid/clientbusinessentities/:clientBusinessEntityId',
      change,
    ),

    demographics: get<Answer<Demographics>>()('/:caid/clientdemographics'),
    changeDemographics: patch<Answer<Demographics>, { ceid: string; jsonPatch: Operation[] }[]>()(
      '/:caid/clientdemographics/client',
      change,
    ),
    changeDba: patch<Answer<Demographics>, { clientId: string; serviceModelType?: string; dbaNames: string[] }>()(
      '/:caid/clientdemographics/dba',
      change,
    ),
    legalAddress: get<Answer<LegalAddress>>()('/:caid/legaladdress'),

    /** For the firm’s staff. */
    clientInformation: get<Answer<ClientInformation>>()('/:caid/clientinformation'),
    changeClientInformation: patch<Answer<ClientInformation>, ClientInformationChange>()('/:caid/clientinformation', change),

    /** A form with the picture as its “file”. The header shows it, too. */
    uploadCompanyLogo: post<{ id: string }, FormData>()('/:caid/logo', change),
    /** Refused with 409 where somebody else has changed it meanwhile. */
    replaceCompanyLogo: put<{ id: string }, FormData>()('/:caid/logo/:replaceLogoId', change),
    /** Without messages it can be used as it is. */
    checkAddress: post<{ messages?: { messageText: string }[] }, AnyAddress>()(`/:caid/postaladdresses/validate?${account}`),

    deliveries: get<Answer<DeliveryPackageAddress[]>>()('/:caid/deliveryaddresses'),
    changeDeliveries: put<Answer<{ deliveryPackageId: string; deliveryEntAcctAddrId: string }[]>, DeliveryChange[]>()(
      '/:caid/deliveryaddresses',
      change,
    ),

    bank: get<Answer<{ banks?: Bank[] }[]>>()(
      `/:caid/systembanks/rte::rte?cltacctnbrs=CA::cltAcctNbr&projection=bankroutingnumberinformation&userguid=QELSSO::guid`,
    ),
    bankAccounts: get<Answer<StoredBankAccount[]>>()('/:caid/clientbankaccounts?cltacctnbrs=CA::cltAcctNbr'),
    addBankAccount: post<Answer<StoredBankAccount[]>, BankAccount>()('/:caid/clientbankaccounts?cltacctnbrs=CA::cltAcctNbr', change),

    contacts: get<Answer<CompanyContact[]>>()('/:caid/contacts'),
    contactUser: get<Answer<ContactUser>>()('/user/:contactId?caid=:caid'),
    addContacts: post<Answer<CompanyContact[]>, object[]>()('/:caid/contacts', change),

    /** Whether documents that were made from the present values would have to be thrown away. */
    mustCleanUp: get<Answer<{ isNeeded: boolean }>>()('/:caid/documents/cleanup'),
  },
  answers,
);

/** They may answer with nothing. */
const orders = restService(
  companyBase,
  {
    changeContacts: patch<unknown, { id: { caid: string; contactId: string }; jsonPatch: Operation[] }[]>()('/:caid/contacts', change),
    cleanUp: post<unknown>()('/:caid/documents/cleanup', change),
    removeCompanyLogo: del()('/:caid/logo/:logoId', change),
  },
  withoutAnswer,
);

/** What a company is, where it is, who speaks for it and from which account it pays. */
export const companyProfile = { ...records, ...orders };
