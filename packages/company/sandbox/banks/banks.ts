import {
  area,
  forUser,
  type Routes,
  refuse,
  type SandboxUserRequest,
  sandboxOnly,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { withJsonPatch } from '@vandrel/sandbox/json-patch';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import { omit } from 'es-toolkit';
import { type KeptBank, type SystemBanks, systemBanksOf } from './book';
import { type BankRefusalReason, refuseWith } from './texts';

type Handle = (asked: SandboxUserRequest, banks: SystemBanks) => unknown;
/**
 * Allows a request only for the firm's staff. The staff user "limited" can read, but not change
 * anything.
 */
const forStaff = (handle: Handle) =>
  forUser((asked) =>
    asked.user.kind === 'staff' ? handle(asked, systemBanksOf(asked.world)) : refuse(403),
  );
const mayChange = ({ user }: SandboxUserRequest) => user.username !== 'limited';
const forEditors = (handle: Handle) =>
  forStaff((asked, banks) => (mayChange(asked) ? handle(asked, banks) : refuse(403)));

const requestedBank = ({ parameters }: SandboxUserRequest, banks: SystemBanks): KeptBank =>
  banks.find(parameters['id']) ?? refuse(404);
const bankRecord = (bank: KeptBank) => omit(bank, ['requestId']);
const bankOrRefusal = (result: KeptBank | BankRefusalReason, asked: SandboxUserRequest) =>
  'bankSitesMap' in result ? { content: bankRecord(result) } : refuseWith(result, asked);

const base = '/systembanks-rem/banks';

const routes: Routes = {
  'GET /sandbox/outside/routing-numbers': forUser(() =>
    outsidePage('Routing numbers', '<p>Every bank stands here with its number.</p>'),
  ),
  [`GET ${base}`]: forStaff((asked, { all }) => {
    const { search = '' } = asked.parameters;
    const text = search.trim().toLowerCase();
    const isFound = ({ bankName = '', routingNumber }: KeptBank) =>
      bankName.toLowerCase().includes(text) || routingNumber.startsWith(text);
    return {
      content: all.filter(isFound).map(bankRecord),
      metadata: sandboxOnly({ mayChange: mayChange(asked) }),
    };
  }),
  [`GET ${base}/:id`]: forStaff((asked, banks) => ({
    content: bankRecord(requestedBank(asked, banks)),
  })),
  [`POST ${base}`]: forEditors((asked, banks) => {
    const { requestId } = asked.parameters;
    const existing = findByRequestId(asked, requestId, banks.all, (bank) => bank.requestId);
    if (existing) return { content: bankRecord(existing) };
    return bankOrRefusal(banks.add(asked.body ?? {}, requestId), asked);
  }),
  [`PATCH ${base}/:id`]: forEditors((asked, banks) => {
    const bank = requestedBank(asked, banks);
    const changed =
      withJsonPatch(bankRecord(bank), asked.body) ??
      refuse(400, { reason: 'The patch names something that this bank doesn’t have.' });
    return bankOrRefusal(banks.change(bank, changed), asked);
  }),
  [`DELETE ${base}/:id/sites/:siteId`]: forEditors((asked, banks) => {
    const bank = requestedBank(asked, banks);
    const { siteId = '' } = asked.parameters;
    if (!Object.hasOwn(bank.bankSitesMap, siteId)) return refuse(404);
    return bankOrRefusal(banks.removeSite(bank, siteId), asked);
  }),
};

/** The sample service for the banks that the firm's staff manage for all companies. */
export const systemBanks = area('system banks', {
  sometimesMissing: ['fractionFormNumber'],
  routes,
  applications: [
    {
      id: 'SystemBanks',
      name: 'System banks',
      es: 'Bancos del sistema',
      displaySequence: 118,
      modes: ['applications', 'support'],
      icon: 'taxes',
      globalClientSelector: false,
      for: ['staff'],
    },
  ],
});
