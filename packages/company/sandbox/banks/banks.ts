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
const looking = (handle: Handle) =>
  forUser((asked) =>
    asked.user.kind === 'staff' ? handle(asked, systemBanksOf(asked.world)) : refuse(403),
  );
const mayChange = ({ user }: SandboxUserRequest) => user.username !== 'limited';
const changing = (handle: Handle) =>
  looking((asked, banks) => (mayChange(asked) ? handle(asked, banks) : refuse(403)));

const bankAsked = ({ parameters }: SandboxUserRequest, banks: SystemBanks): KeptBank =>
  banks.find(parameters['id']) ?? refuse(404);
const shown = (bank: KeptBank) => omit(bank, ['requestId']);
const answered = (answer: KeptBank | BankRefusalReason, asked: SandboxUserRequest) =>
  'bankSitesMap' in answer ? { content: shown(answer) } : refuseWith(answer, asked);

const base = '/systembanks-rem/banks';

const routes: Routes = {
  'GET /sandbox/outside/routing-numbers': forUser(() =>
    outsidePage('Routing numbers', '<p>Every bank stands here with its number.</p>'),
  ),
  [`GET ${base}`]: looking((asked, { all }) => {
    const { search = '' } = asked.parameters;
    const text = search.trim().toLowerCase();
    const isMeant = ({ bankName = '', routingNumber }: KeptBank) =>
      bankName.toLowerCase().includes(text) || routingNumber.startsWith(text);
    return {
      content: all.filter(isMeant).map(shown),
      metadata: sandboxOnly({ mayChange: mayChange(asked) }),
    };
  }),
  [`GET ${base}/:id`]: looking((asked, banks) => ({ content: shown(bankAsked(asked, banks)) })),
  [`POST ${base}`]: changing((asked, banks) => {
    const { requestId } = asked.parameters;
    const known = findByRequestId(asked, requestId, banks.all, (bank) => bank.requestId);
    return known
      ? { content: shown(known) }
      : answered(banks.add(asked.body ?? {}, requestId), asked);
  }),
  [`PATCH ${base}/:id`]: changing((asked, banks) => {
    const bank = bankAsked(asked, banks);
    const changed =
      withJsonPatch(shown(bank), asked.body) ??
      refuse(400, [], 'The patch names something that this bank doesn’t have.');
    return answered(banks.change(bank, changed), asked);
  }),
  [`DELETE ${base}/:id/sites/:siteId`]: changing((asked, banks) => {
    const bank = bankAsked(asked, banks);
    const { siteId = '' } = asked.parameters;
    return Object.hasOwn(bank.bankSitesMap, siteId)
      ? answered(banks.removeSite(bank, siteId), asked)
      : refuse(404);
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
