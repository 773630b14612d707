import { onlyIf, type Routes, refuse } from '@vandrel/sandbox/area';
import { forClientChanges } from '@vandrel/sandbox/refusals';
import { readAddress } from '../../src/address/address';
import { packageTypes } from '../../src/codes/codes';
import type { DeliveryAddressChoice, DeliveryPackageAddress } from '../../src/profile/records';
import type { DeliveryPackage } from '../../src/records/records';
import { systemBanksOf } from '../banks/book';
import { message, type Refusal, throwRefusal } from '../messages';
import { asKeptAddress, faultsOfAddress } from '../places/check';
import { type AreaRequest, forViewers } from '../requests';
import { businessTypes, industryOf, narrowerIndustries, topIndustries } from './industries';

export const forAdminsAndStaff = onlyIf(({ user }: AreaRequest) =>
  ['admin', 'staff'].includes(user.kind),
);
export const changeByAdminsAndStaff = (handle: (asked: AreaRequest) => unknown) =>
  forAdminsAndStaff(forClientChanges(handle));
/** The staff user "limited" can't see or change a new client's money. */
export const unlessRestricted = onlyIf(
  ({ world, company, user }: AreaRequest) => !world.book('onboarding', company).isRestricted(user),
);

const isRefusal = (answer: object): answer is Refusal => 'id' in answer;
/**
 * Returns the response to a change. Undefined means an invalid request, which the page never sends
 * unless it has a bug.
 */
function changeResponse(asked: AreaRequest, result: object | undefined, mistake: string) {
  if (result === undefined) return refuse(400, { reason: mistake });
  return isRefusal(result) ? throwRefusal(result, asked) : { content: result };
}

const industryRecord = ({ book: { profile }, company, language }: AreaRequest) => {
  const industryType = profile.industry && industryOf(language, profile.industry);
  return {
    content: industryType ? [{ clientIndustryTypeId: `${company.clientId}-I`, industryType }] : [],
  };
};
function chooseIndustry(asked: AreaRequest): unknown {
  const { classificationCode, industryClassType } = asked.body ?? {};
  const chosenIndustry = industryOf(asked.language, `${classificationCode}`, industryClassType);
  if (!chosenIndustry)
    return refuse(400, {
      reason: 'Name one of GET /:caid/industrytypes by its “classificationCode”.',
    });
  asked.book.profile.industry = chosenIndustry.classificationCode;
  return industryRecord(asked);
}

const entityOf = ({ book: { profile }, company }: AreaRequest) => ({
  content: [
    { businessEntityId: `${company.clientId}-B`, businessEntityType: profile.businessType },
  ],
});

/** The packages that every company gets, even if it doesn't have payroll. */
const mailedPackages = ({ book }: AreaRequest) =>
  book.deliveries.packages.filter(
    ({ deliveryPackageType: type }) => type === packageTypes.quarter || type === packageTypes.year,
  );
function packageRecord({
  deliveryPackageId,
  deliveryPackageType,
  deliveryAddress,
}: DeliveryPackage): DeliveryPackageAddress {
  const {
    entUuid,
    postalAddressType,
    poBoxNumber,
    address1,
    address2,
    city,
    stateName,
    countryName,
  } = deliveryAddress.postalAddress!;
  const { postalCode } = readAddress(deliveryAddress.postalAddress);
  const postalAddress = {
    postalAddressType,
    poBoxNumber,
    address1,
    address2,
    city,
    stateName,
    countryName,
    postalCode,
  };
  return {
    deliveryPackageType,
    deliveryPackageId: `${deliveryPackageId}`,
    deliveryAddress: { entUuid, postalAddress },
  };
}
function sendElsewhere(asked: AreaRequest): unknown {
  const changes = asked.body as readonly {
    deliveryPackageId: string;
    deliveryAddress: DeliveryAddressChoice;
  }[];
  const packagesById = new Map(
    mailedPackages(asked).map((one) => [`${one.deliveryPackageId}`, one]),
  );
  const areKnown =
    Array.isArray(changes) &&
    changes.length > 0 &&
    changes.every(({ deliveryPackageId }) => packagesById.has(deliveryPackageId));
  if (!areKnown)
    return refuse(400, { reason: 'Send a list with ids out of GET /:caid/deliveryaddresses.' });
  const newAddresses: { deliveryEntAcctAddrId?: string }[] = [];
  for (const { deliveryPackageId, deliveryAddress } of changes) {
    const postalAddress =
      'postalAddress' in deliveryAddress
        ? { postalAddress: asKeptAddress(deliveryAddress.postalAddress) }
        : {};
    const changed = asked.book.deliveries.change(packagesById.get(deliveryPackageId)!, {
      ...deliveryAddress,
      ...postalAddress,
    });
    if ('id' in changed) return throwRefusal(changed, asked);
    newAddresses.push({ deliveryEntAcctAddrId: changed.deliveryAddress.postalAddress?.entUuid });
  }
  // The response only contains an address if a single package was changed.
  return newAddresses.length === 1 ? newAddresses[0] : undefined;
}

/**
 * Returns the company as the first client of a list. Users who can't change the profile see only
 * the last digits of the tax id.
 */
function demographics({ book, user, language }: AreaRequest) {
  const {
    companyName: legalName,
    taxpayerIdNumber,
    ...others
  } = book.profile.demographics(language);
  const isWhole = book.mayChange(user, 'profile');
  return {
    clients: [
      {
        legalName,
        ...others,
        taxpayerIdNumber: isWhole
          ? taxpayerIdNumber
          : taxpayerIdNumber?.replace(/\d(?=\d{4})/g, '•'),
      },
    ],
    meta: { additionalData: { enterpriseOnly: false } },
  };
}

const company = '/company-rem/:caid';

export const profileRoutes: Routes<'company'> = {
  [`GET ${company}/industrytypes`]: ({ language }) => ({ content: topIndustries(language) }),
  [`GET ${company}/industrytypes/children`]: ({ language, parameters }) => ({
    content: narrowerIndustries(language, parameters),
  }),
  [`GET ${company}/businesstypes`]: ({ language }) => ({ content: businessTypes(language) }),
  [`GET ${company}/clientindustrytypes`]: forViewers('profile', industryRecord),
  [`POST ${company}/clientindustrytypes`]: changeByAdminsAndStaff(chooseIndustry),
  [`PUT ${company}/clientindustrytypes/:clientIndustryTypeId`]: changeByAdminsAndStaff((asked) =>
    asked.book.profile.industry &&
    asked.parameters['clientIndustryTypeId'] === `${asked.company.clientId}-I`
      ? chooseIndustry(asked)
      : refuse(404),
  ),
  [`GET ${company}/clientbusinessentities`]: forAdminsAndStaff(entityOf),
  [`PUT ${company}/clientbusinessentities/:clientBusinessEntityId`]: changeByAdminsAndStaff(
    (asked) => {
      const { businessEntityType } = asked.body ?? {};
      if (asked.parameters['clientBusinessEntityId'] !== `${asked.company.clientId}-B`)
        return refuse(404);
      if (!businessTypes('en').some(({ code }) => code === businessEntityType))
        return refuse(400, { reason: 'See GET /:caid/businesstypes.' });
      asked.book.profile.businessType = businessEntityType;
      return entityOf(asked);
    },
  ),

  [`GET ${company}/clientdemographics`]: forViewers('profile', demographics),
  [`PATCH ${company}/clientdemographics/client`]: changeByAdminsAndStaff((asked) => {
    const [change, ...more] = Array.isArray(asked.body) ? asked.body : [];
    const isValid = change?.ceid === asked.company.ceid && more.length === 0;
    return changeResponse(
      asked,
      isValid ? asked.book.profile.change(change.jsonPatch, asked.language) : undefined,
      'See `JsonPatchOperation` in the records.',
    );
  }),
  [`PATCH ${company}/clientdemographics/dba`]: changeByAdminsAndStaff(
    ({ book, body, language, company: { clientId } }) => {
      if (body?.clientId !== clientId || !Array.isArray(body.dbaNames))
        return refuse(400, { reason: `“clientId” is ${clientId} here.` });
      book.profile.dbaNames = body.dbaNames
        .map((name: unknown) => `${name ?? ''}`.trim())
        .filter(Boolean);
      return { content: book.profile.demographics(language) };
    },
  ),
  [`GET ${company}/legaladdress`]: forViewers('profile', ({ book }) => ({
    content: book.profile.legalAddress,
  })),
  [`POST ${company}/postaladdresses/validate`]: ({ body, language }) => {
    const faults = faultsOfAddress(body ?? {});
    return faults.length > 0 ? { messages: faults.map((fault) => message(fault, language)) } : {};
  },

  [`GET ${company}/deliveryaddresses`]: forAdminsAndStaff((asked) => ({
    content: mailedPackages(asked).map(packageRecord),
  })),
  [`PUT ${company}/deliveryaddresses`]: changeByAdminsAndStaff(sendElsewhere),

  [`GET ${company}/systembanks/:rte`]: ({ world, parameters: { rte = '' } }) => {
    const bankName = systemBanksOf(world).nameOf(rte.replace(/^rte:/, ''));
    return { content: [bankName ? { banks: [{ bankName, routingNumberType: 'ACH' }] } : {}] };
  },
  [`GET ${company}/clientbankaccounts`]: forAdminsAndStaff(
    unlessRestricted(({ book }) => ({ content: book.profile.bankAccounts })),
  ),
  [`POST ${company}/clientbankaccounts`]: changeByAdminsAndStaff(
    unlessRestricted((asked) => {
      const added = asked.book.profile.addBankAccount(asked.body ?? {});
      return 'id' in added ? throwRefusal(added, asked) : { content: [added] };
    }),
  ),

  [`GET ${company}/contacts`]: forAdminsAndStaff(({ book }) => ({
    content: book.contacts.contacts,
  })),
  [`PATCH ${company}/contacts`]: changeByAdminsAndStaff((asked) =>
    changeResponse(
      asked,
      Array.isArray(asked.body) ? asked.book.contacts.change(asked.body) : undefined,
      'Name contacts of this company.',
    ),
  ),
  [`POST ${company}/contacts`]: changeByAdminsAndStaff((asked) =>
    changeResponse(
      asked,
      Array.isArray(asked.body) ? asked.book.contacts.add(asked.body) : undefined,
      'Send a list of contacts.',
    ),
  ),
  'GET /company-rem/user/:contactId': forAdminsAndStaff(
    ({ world, company: { caid }, parameters }) => {
      const user =
        world.users.find(
          ({ guid, caids }) => guid === parameters['contactId'] && caids.includes(caid),
        ) ?? refuse(404);
      const { firstName, lastName, email, phone } = user;
      return {
        content: {
          firstName,
          lastName,
          emailAddress: email,
          ...(phone && { primaryTelephone: phone }),
        },
      };
    },
  ),

  [`GET ${company}/documents/cleanup`]: forAdminsAndStaff(({ book }) => ({
    content: { isNeeded: book.profile.needsCleanUp },
  })),
  [`POST ${company}/documents/cleanup`]: changeByAdminsAndStaff(({ book }) =>
    book.profile.cleanUp(),
  ),
};
