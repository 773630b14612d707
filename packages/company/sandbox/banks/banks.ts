import { type AskedByUser, area, forUser, ours, type Routes, refuse } from '@vandrel/sandbox/area';
import { patched } from '@vandrel/sandbox/json-patch';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import { sentBefore } from '@vandrel/sandbox/sent-before';
import { omit } from 'es-toolkit';
import { type Fault, type KeptBank, type SystemBanks, systemBanksOf } from './book';
import { message } from './texts';

type Handle = (asked: AskedByUser, banks: SystemBanks) => unknown;
/** For the firm's staff. In her restricted role, somebody may only look. */
const looking = (handle: Handle) =>
  forUser((asked) => (asked.user.kind === 'staff' ? handle(asked, systemBanksOf(asked.world)) : refuse(403)));
const mayChange = ({ user }: AskedByUser) => user.username !== 'limited';
const changing = (handle: Handle) => looking((asked, banks) => (mayChange(asked) ? handle(asked, banks) : refuse(403)));
const changingOne = (handle: (bank: KeptBank, ...asked: Parameters<Handle>) => unknown) =>
  changing((asked, banks) => {
    const bank = banks.find(asked.parameters['id']);
    return bank ? handle(bank, asked, banks) : refuse(404);
  });

const shown = (bank: KeptBank) => omit(bank, ['requestId']);
const answered = (answer: KeptBank | Fault, { language }: AskedByUser) => {
  if ('bankSitesMap' in answer) return { content: shown(answer) };
  return refuse(422, [message(answer, language, answer.site ? { entityKey: answer.site } : undefined)]);
};

const base = '/systembanks-rem/banks';

const routes: Routes = {
  'GET /sandbox/outside/routing-numbers': forUser(() => outsidePage('Routing numbers', '<p>Every bank stands here with its number.</p>')),
  [`GET ${base}`]: looking((asked, { all }) => {
    const { search = '' } = asked.parameters;
    const text = search.trim().toLowerCase();
    const isMeant = ({ bankName = '', routingNumber }: KeptBank) => bankName.toLowerCase().includes(text) || routingNumber.startsWith(text);
    return { content: all.filter(isMeant).map(shown), metadata: ours({ mayChange: mayChange(asked) }) };
  }),
  [`GET ${base}/:id`]: looking(({ parameters }, banks) => {
    const bank = banks.find(parameters['id']);
    return bank ? { content: shown(bank) } : refuse(404);
  }),
  [`POST ${base}`]: changing((asked, banks) => {
    const { requestId } = asked.parameters;
    const known = sentBefore(asked, requestId, banks.all, (bank) => bank.requestId);
    return known ? { content: shown(known) } : answered(banks.add(asked.body ?? {}, requestId), asked);
  }),
  [`PATCH ${base}/:id`]: changingOne((bank, asked, banks) => {
    const changed = patched(shown(bank), asked.body);
    return changed
      ? answered(banks.change(bank, changed), asked)
      : refuse(400, [], 'The patch names something that this bank doesn’t have.');
  }),
  [`DELETE ${base}/:id/sites/:siteId`]: changingOne((bank, asked, banks) => {
    const { siteId = '' } = asked.parameters;
    return Object.hasOwn(bank.bankSitesMap, siteId) ? answered(banks.removeSite(bank, siteId), asked) : refuse(404);
  }),
};

/** What the firm's staff keep of banks, for all companies. */
export const systemBanks = area('system banks', {
  gaps: ['fractionFormNumber'],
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
