import { addDays } from '@vandrel/core/day';
import { asSearchText } from '@vandrel/core/search-text';
import { area, forUser, refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import type { AnswerReshaper } from '@vandrel/sandbox/other-forms';
import type { World } from '@vandrel/sandbox/world';
import { groupBy, omit, pick, sortBy, uniqBy } from 'es-toolkit';
import {
  type HoldPatch,
  HoldType,
  type ManagerMessage,
  PayPeriodStatus,
  type PayrollManagerUser,
  type TimeDelayPatch,
} from '../src/status-manager/records';
import { filterPayrolls } from './payroll-search';
import { type Colleague, colleaguesIn, holdRightsOf, SavedFilterBook } from './staff';
import { allServiceLocations, type WatchedPayroll, WatchedPayrolls } from './watched-payrolls';

const payrollsOf = (world: World) =>
  world.sharedBook('watched-payrolls', () => new WatchedPayrolls(world));
const filtersOf = (world: World) =>
  world.sharedBook('saved-payroll-filters', () => new SavedFilterBook());

/** Only for the firm's staff. The request has to name the user who is signed in. */
const forStaff = (answer: (asked: SandboxUserRequest) => unknown) =>
  forUser((asked) =>
    asked.user.kind === 'staff' && asked.parameters['userguid'] === `QELSSO:${asked.user.guid}`
      ? answer(asked)
      : refuse(403),
  );

const pageOf = <T>(all: readonly T[], page: string | undefined, size: number) => {
  const from = Number(page ?? 0) * size;
  const totalPages = Math.ceil(all.length / size);
  const pagination = {
    totalElements: all.length,
    totalPages,
    last: Number(page ?? 0) + 1 >= totalPages,
  };
  return { data: all.slice(from, from + size), pagination };
};

const reasons = {
  en: {
    INVOICE: [
      'The hold wasn’t removed: the invoice is unpaid',
      'Once it’s paid, the company can release the payroll on its dashboard.',
    ],
    WIRE: [
      'The hold wasn’t removed: the wire transfer hasn’t arrived',
      'No one can be paid until it does.',
    ],
    VERSION: [
      'Nothing changed: someone else has just changed this payroll',
      'Check it, then try again.',
    ],
    RIGHT: [
      'Nothing changed: you don’t have access to these holds',
      'Ask the company’s specialist.',
    ],
    GONE: ['There’s nothing left to remove', 'Someone else has already removed it.'],
  },
  es: {
    INVOICE: [
      'La retención no se quitó: la factura está sin pagar',
      'Cuando esté pagada, la empresa puede liberar la nómina en su tablero.',
    ],
    WIRE: [
      'La retención no se quitó: la transferencia no ha llegado',
      'No se puede pagar a nadie hasta que llegue.',
    ],
    VERSION: [
      'Sin cambios: otra persona acaba de cambiar esta nómina',
      'Revísela e inténtelo de nuevo.',
    ],
    RIGHT: [
      'Sin cambios: usted no tiene acceso a estas retenciones',
      'Pregunte al especialista de la empresa.',
    ],
    GONE: ['Ya no queda nada por quitar', 'Otra persona ya la quitó.'],
  },
} as const;
type Reason = keyof typeof reasons.en;

/** Returns one message for each reason, which lists the companies that it applies to. */
const refusals = (
  refused: readonly { reason: Reason; name: string }[],
  language: 'en' | 'es',
): ManagerMessage[] =>
  Object.entries(groupBy(refused, ({ reason }) => reason)).map(([reason, all]) => {
    const [title, summary] = reasons[language][reason as Reason];
    return {
      _messageId: `REFUSED_${reason}`,
      severity: 'ERROR',
      title,
      summary,
      description: all.map(({ name }) => name).join(', '),
    };
  });

function refusalOf(
  user: SandboxUserRequest['user'],
  payroll: WatchedPayroll,
  { version, attribute }: HoldPatch,
): Reason | undefined {
  const { hold, isPEOPayroll, hasWireArrived, modificationPending } = payroll;
  const { holdTypes, servesPeo } = holdRightsOf(user);
  const isLifted = attribute === 'active';
  if (!hold || (isLifted && modificationPending)) return 'GONE';
  if (!holdTypes.includes(hold.type.id) || (isPEOPayroll && !servesPeo)) return 'RIGHT';
  if (hold.version !== version) return 'VERSION';
  // A comment can be written for any kind of hold, but not every kind can be removed.
  if (!isLifted) return undefined;
  if (hold.type.id === HoldType.INVOICE) return 'INVOICE';
  return hold.type.id === HoldType.RISK && !hasWireArrived ? 'WIRE' : undefined;
}

function changeHolds({ world, user, body, language }: SandboxUserRequest) {
  const payrolls = payrollsOf(world);
  const refused: { reason: Reason; name: string }[] = [];
  const changedHoldIds: number[] = [];
  const { currentPayrolls } = payrolls;
  for (const patch of body.patchHoldsRequestObjects as HoldPatch[]) {
    const payrollsOfCompany = currentPayrolls.filter(
      ({ client }) => client.accountNumber === patch.clientAcctNumber,
    );
    const payroll = payrollsOfCompany.find(
      ({ hold }) => `${hold?.id}` === `${patch.clientPayrollHoldId}`,
    );
    const reason = payroll ? refusalOf(user, payroll, patch) : 'GONE';
    if (!payroll || reason) {
      const name = payrollsOfCompany[0]?.client.name ?? patch.clientAcctNumber;
      refused.push({ reason: reason ?? 'GONE', name });
      continue;
    }
    changedHoldIds.push(patch.clientPayrollHoldId);
    if (patch.attribute === 'active')
      payrolls.changeLater(payroll, () => payrolls.removeHold(payroll));
    else if (patch.attribute === 'holdText') payroll.hold!.comment = String(patch.value);
    else payrolls.tellCompany(payroll, String(patch.value));
  }
  const text = changedHoldIds.map((id) => `clientPayrollHoldId=${id}`).join(', ');
  const successes: ManagerMessage[] =
    changedHoldIds.length > 0 ? [{ _messageId: 'SUCCESS', text }] : [];
  return { content: { payrollManagerMessages: [...successes, ...refusals(refused, language)] } };
}

function removeTimeDelays({ world, body, language }: SandboxUserRequest) {
  const payrolls = payrollsOf(world);
  const refused: { reason: Reason; name: string }[] = [];
  const successes: ManagerMessage[] = [];
  const { currentPayrolls } = payrolls;
  const patches = body.patchProcessingDatesRequestObjects as TimeDelayPatch[];
  for (const { payrollId, clientAcctNumber, version } of patches) {
    const rows = currentPayrolls.filter(
      (one) =>
        `${one.payrollId}` === `${payrollId}` && one.client.accountNumber === clientAcctNumber,
    );
    const [payroll] = rows;
    if (
      !payroll?.payrollTimeDelayExpirationTs ||
      payroll.payrollTimeDelayExpirationVersion !== version
    ) {
      refused.push({ reason: 'GONE', name: payroll?.client.name ?? clientAcctNumber });
      continue;
    }
    const { name } = payroll.client;
    const text = `clientAcctNbr=CA:${clientAcctNumber}, payrollId=${payrollId}`;
    successes.push({
      _messageId: 'SUCCESS',
      text,
      severity: 'INFO',
      title: language === 'es' ? 'Quitado' : 'Removed',
      description: name,
    });
    for (const row of rows)
      payrolls.changeLater(row, () => Object.assign(row, { payrollTimeDelayExpirationTs: null }));
  }
  return { content: { payrollManagerMessages: [...successes, ...refusals(refused, language)] } };
}

const accountIn = (parameters: SandboxUserRequest['parameters']) =>
  parameters['cltacctnbrs']?.replace(/^CA:/, '');

function addHold({ world, user, parameters }: SandboxUserRequest) {
  const payrolls = payrollsOf(world);
  const payroll = payrolls.currentPayrolls.find(
    ({ client, payPeriodId }) =>
      client.accountNumber === accountIn(parameters) &&
      `${payPeriodId}` === parameters['payPeriodId'],
  );
  if (!payroll || payroll.payPeriodStatus.id === PayPeriodStatus.COMPLETED) return refuse(404);
  const me = payrolls.colleagues.find(({ id }) => id === user.username)!;
  payrolls.changeLater(payroll, () => payrolls.addReviewHold(payroll, me));
  return { content: { payrollManagerMessages: [{ _messageId: 'SUCCESS' }] } };
}

/**
 * Companies whose names begin with the same word are related. Some of them also share a tax number
 * (FEIN).
 */
function relationships({ world, parameters }: SandboxUserRequest) {
  const payrolls = payrollsOf(world).currentPayrolls;
  const number = parameters['filteredclient'];
  const clients = uniqBy(
    payrolls.map(({ client }) => client),
    ({ accountNumber }) => accountNumber,
  );
  const ownName = clients.find(({ accountNumber }) => accountNumber === number)?.name;
  const familyName = ownName?.split(' ')[0];
  const isShared = (account: string) => Number(account) % 3 === Number(number) % 3;
  const related = clients.filter(
    ({ accountNumber, name }) =>
      accountNumber !== number &&
      name.split(' ')[0] === familyName &&
      (!parameters['sameFein'] || isShared(accountNumber)),
  );
  const { data, pagination } = pageOf(related, parameters['page'], 5);
  const clientAffiliations = data.map(({ accountNumber, name }) => ({
    clientAcctNbr: accountNumber,
    clientName: name,
  }));
  return { content: { clientAffiliations }, metadata: { pagination } };
}

function payrollsProcessedTogether({ world, parameters }: SandboxUserRequest) {
  const { currentPayrolls } = payrollsOf(world);
  const requestedPayroll = currentPayrolls.find(
    ({ payrollId }) => `${payrollId}` === parameters['payrollId'],
  );
  const combinedPayrolls = currentPayrolls.filter(
    (payroll) =>
      requestedPayroll &&
      payroll.payrollId !== requestedPayroll.payrollId &&
      payroll.client.accountNumber === requestedPayroll.client.accountNumber &&
      payroll.payPeriodCheckDate === requestedPayroll.payPeriodCheckDate,
  );
  const data = combinedPayrolls.map((payroll) => ({
    ...pick(payroll, ['payPeriodId', 'client', 'startDate', 'endDate', 'payPeriodStatus']),
    checkDate: payroll.payPeriodCheckDate,
  }));
  return { content: { data, payrollManagerMessages: [] } };
}

function wireTransfer({ world, parameters }: SandboxUserRequest) {
  const payroll = payrollsOf(world).currentPayrolls.find(
    ({ payrollId }) => `${payrollId}` === parameters['payrollId'],
  );
  if (!payroll) return { content: {} };
  return {
    content: {
      data: {
        amount: `${100_000 + (payroll.payrollId % 977) * 131}.00`,
        dueDate: addDays(payroll.payPeriodCheckDate, -2),
        reference: `payroll-${payroll.payrollId}`,
        bankName: 'Harbor Savings',
        routingNumber: '011000015',
        accountNumber: '•••• 4418',
        hasArrived: payroll.hasWireArrived,
      },
    },
  };
}

function userRecord({ world, user, session, language }: SandboxUserRequest): {
  content: { data: PayrollManagerUser };
} {
  const me = { value: user.username, label: `${user.lastName}, ${user.firstName}` };
  return {
    content: {
      data: {
        guid: user.guid,
        sessionId: `${session.startedAt}`,
        ...filtersOf(world).filtersOf(user, language),
        defaultFilters: { primarySpecialist: me, payrollAssignedTo: me },
        ...holdRightsOf(user),
      },
    },
  };
}

const nameOf = ({ lastName, firstName, nickname, middleInitial }: Colleague) => ({
  lastName,
  firstName,
  nickname,
  middleInitial,
});

/** The real service may send ids as text instead of numbers. */
const writtenIds: AnswerReshaper = (answer) =>
  JSON.parse(
    JSON.stringify(answer, (name, value) =>
      /^id$|Id$/.test(name) && typeof value === 'number' ? `${value}` : value,
    ),
  );

/** The sample service for the payrolls of all companies, which the firm's staff watch. */
export const payrollStatus = area('payroll-status', {
  reshapeAnswer: writtenIds,
  sometimesMissing: [
    'cluster',
    'payPeriodCheckDate',
    'payPeriodStatus',
    'classification',
    'setDate',
  ],
  sandboxOnly: ['GET /psm-rem/internaluser'],
  routes: {
    'GET /psm-rem/internaluser': forStaff(userRecord),
    'POST /psm-rem/savedfilters': forStaff(({ world, user, body, language }) => {
      const filters = filtersOf(world);
      filters.filtersOf(user, language);
      filters.save(user, body);
      return { content: filters.filtersOf(user, language) };
    }),
    'DELETE /psm-rem/savedfilters/:filterId': forStaff(({ world, user, parameters, language }) => {
      const filters = filtersOf(world);
      filters.filtersOf(user, language);
      filters.remove(user, parameters['filterId']!);
      return { content: filters.filtersOf(user, language) };
    }),
    'POST /psm-rem/payrolls/search': forStaff(({ world, parameters, body }) => {
      const found = filterPayrolls(payrollsOf(world).currentPayrolls, body);
      const { data, pagination } = pageOf(found, parameters['pageNumber'], 100);
      const rows = data.map((payroll) =>
        omit(payroll, ['company', 'assignedTo', 'pendingChange', 'hasWireArrived']),
      );
      return { content: { data: rows, metaData: { pagination }, payrollManagerMessages: [] } };
    }),
    'GET /psm-rem/searchInternalUsers': forStaff(({ world, parameters }) => {
      const { personName = '', page } = parameters;
      const found = colleaguesIn(world).filter((colleague) => {
        const name = Object.values(nameOf(colleague)).join(' ');
        return asSearchText(name).includes(asSearchText(personName));
      });
      const sorted = sortBy(found, ['lastName', 'firstName']);
      const { data, pagination } = pageOf(sorted, page, 10);
      const internalUsers = data.map((one) => ({ ldapId: one.id, name: nameOf(one) }));
      return { content: { data: { internalUsers }, metaData: { pagination } } };
    }),
    'GET /psm-rem/servicelocations/search': forStaff(({ parameters }) => {
      const { serviceLocationName = '', page } = parameters;
      const places = allServiceLocations().map(({ cluster, branchName, branchNumber }) => ({
        value: branchNumber,
        label: `${cluster.toUpperCase()}-${branchName}`,
        type: 'BRANCH',
      }));
      const clusters = ['E', 'W', 'N', 'S'].map((value) => ({
        value,
        label: `Cluster ${value}`,
        type: 'CLUSTER',
      }));
      const found = [...clusters, ...places].filter(({ label }) =>
        asSearchText(label).includes(asSearchText(serviceLocationName)),
      );
      const { data, pagination } = pageOf(found, page, 10);
      return { content: { data: { serviceLocations: data }, metaData: { pagination } } };
    }),
    'PATCH /psm-rem/removetimedelay': forStaff(removeTimeDelays),
    'PATCH /psm-rem/payrollholds': forStaff(changeHolds),
    'POST /psm-rem/payrollholds': forStaff(addHold),
    'GET /psm-rem/clientrelationships': forStaff(relationships),
    'GET /psm-rem/payrolls/:payrollId': forStaff(payrollsProcessedTogether),
    'GET /psm-rem/riskmanagementholds': forStaff(wireTransfer),
  },
  applications: [
    {
      id: 'PAYROLL_STATUS_MANAGER',
      name: 'Payroll status',
      es: 'Estado de las nóminas',
      modes: ['applications', 'support'],
      displaySequence: 21,
      icon: 'search',
      globalClientSelector: false,
      for: ['staff'],
    },
  ],
});
