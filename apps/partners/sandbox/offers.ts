import {
  area,
  forUser,
  refuse,
  type SandboxRequest,
  type SandboxUserRequest,
  sandboxOnly,
} from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import type { Company, User, World } from '@vandrel/sandbox/world';
import { addDays } from 'date-fns';
import { escape as escaped } from 'es-toolkit';
import { checkupTaskNames, partnerSwitches } from '../src/records/codes';
import type {
  AccessibleBalance,
  AnnualCheckupAnswer,
  Offer,
  OfferAction,
  Referral,
} from '../src/records/offers';

const site = '/sandbox/outside/offers';
const outside = (key: string): OfferAction => ({ type: 'EXTERNAL_LINK', target: `${site}/${key}` });

type Row = [
  localeKey: string,
  en: string,
  es: string,
  partnerPublisher: string | undefined,
  action: OfferAction,
];
const rows: readonly Row[] = [
  ['payactiv', 'Pay on demand', 'Pago por adelantado', 'Early Bird Pay', { type: 'DRAWER' }],
  [
    'vandrelpay',
    'Pay card',
    'Tarjeta de pago',
    'Vandrel',
    { type: 'HELPCENTER', target: 'direct-deposit' },
  ],
  [
    'paypaldirectdeposit',
    'Direct deposit',
    'Depósito directo',
    'Pocketpay',
    { type: 'NETWORK_CALL' },
  ],
  ['finfit', 'Money check', 'Chequeo financiero', 'Evenkeel', { type: 'DRAWER' }],
  ['hnrblock', 'Tax return', 'Declaración de impuestos', 'Form & Figure', outside('hnrblock')],
  ['allstateauto', 'Car insurance', 'Seguro de auto', 'Fender Mutual', outside('allstateauto')],
  // This offer has no publisher.
  ['goskills', 'Online courses', 'Cursos en línea', undefined, outside('goskills')],
];
const partners = rows.map(([localeKey, en, es, partnerPublisher, action]) => ({
  localeKey,
  names: { en, es },
  partnerPublisher,
  action,
}));

/**
 * The state of the offers when the sandbox starts, by username: the connected partners, and how
 * much of their pay the employee can already get.
 */
const firstStates: Readonly<
  Record<
    string,
    { connected?: readonly string[]; balance?: number | null; hasSeenOffers?: boolean }
  >
> = {
  employee: { connected: ['payactiv', 'vandrelpay'], balance: 184.5 },
  colleague: { connected: ['payactiv'], balance: 0, hasSeenOffers: true },
  supervisor: { balance: 1234.5 },
  // The partner has no account for her yet.
  bookkeeper: { balance: null },
};

interface OfferState {
  connected: Set<string>;
  hasSeenOffers: boolean;
}
function stateOf(world: World, { username }: User): OfferState {
  const all = world.sharedBook('offers', () => new Map<string, OfferState>());
  const { connected = [], hasSeenOffers = false } = firstStates[username] ?? {};
  const state = all.get(username) ?? { connected: new Set(connected), hasSeenOffers };
  all.set(username, state);
  return state;
}

/** The companies whose employees get offers. New employees get them before their first day, too. */
const participants = ['A10071'];
const participantIn = ({ world, user }: SandboxUserRequest, company: Company) =>
  participants.includes(company.caid) ? world.book('people', company).find(user.weid) : undefined;
const employersOf = (asked: SandboxUserRequest) =>
  asked.companies.filter((company) => participantIn(asked, company)).map(({ caid }) => caid);

function checkupOf(asked: SandboxRequest): AnnualCheckupAnswer {
  const { world, company, user } = asked;
  const person = participantIn(asked, company);
  if (!person) return {};
  const { hasSeenOffers } = stateOf(world, user);
  const isEligible = person.status === 'active';
  const soon = addDays(world.now(), 7).toISOString();
  const { trainings } = world.book('people', company).learning.trainingsOf(person);
  const due = trainings.filter(
    ({ completedDate, dueDate }) => !completedDate && dueDate && dueDate < soon,
  );
  const names: string[] = [];
  if (isEligible) names.push(...due.map(() => checkupTaskNames.takeTraining));
  if (isEligible && !hasSeenOffers) names.push(checkupTaskNames.seeOffers);
  return {
    content: {
      assignedTasks: names.map((name) => ({ categorizedTask: { task: { name } } })),
      eligibleForWellnessOfferings: isEligible,
      completedOffersTaskExists: hasSeenOffers,
    },
  };
}

function offersOf(asked: SandboxUserRequest): Offer[] {
  const caids = employersOf(asked);
  if (caids.length === 0) return [];
  const { connected } = stateOf(asked.world, asked.user);
  return partners.map(({ localeKey, names, partnerPublisher, action }, index) => ({
    partnerResource: {
      localeKey,
      oidcId: `oidc-${201 + index}`,
      partnerName: names[asked.language],
      partnerPublisher,
      caids,
    },
    isConnected: connected.has(localeKey),
    ...sandboxOnly({ action }),
  }));
}

/** Handles a request about one offer. The offer has to have an action of this type. */
const aboutOffer = (
  type: OfferAction['type'],
  answer: (asked: SandboxUserRequest, key: string) => unknown,
) =>
  forUser((asked) => {
    const key = asked.body?.applicationLocaleKey;
    const offer = offersOf(asked).find(({ partnerResource }) => partnerResource.localeKey === key);
    if (!offer) return refuse(404);
    return offer.action?.type === type ? answer(asked, key) : refuse(400);
  });

export const offers = area('offers', {
  sandboxOnly: ['consents'],
  routes: {
    'GET /empwellnesstasks-rem/api/me/caid/:caid/annual-checkup-tasks': checkupOf,
    'PATCH /empwellnesstasks-rem/api/me/offers-task/complete': forUser(({ world, user }) => {
      stateOf(world, user).hasSeenOffers = true;
    }),
    'GET /employeewellness-rem/v1/offers': forUser(offersOf),
    'PUT /employeewellness-rem/v1/consents': aboutOffer('DRAWER', ({ world, user, body }, key) => {
      const { connected } = stateOf(world, user);
      if (body.isGiven) connected.add(key);
      else connected.delete(key);
    }),
    'POST /employeewellness-rem/v1/referrals': aboutOffer(
      'NETWORK_CALL',
      ({ request }, key): Referral => ({
        referralUrlWithRedirect: new URL(`${site}/${key}?referral=1`, request.url).href,
      }),
    ),
    'GET /payondemand-rem/accessibleBalance': forUser((asked) => {
      const caids = new URL(asked.request.url).searchParams.getAll('caid');
      const employers = employersOf(asked);
      if (caids.length === 0 || !caids.every((caid) => employers.includes(caid)))
        return refuse(403);
      const { balance = 62.5 } = firstStates[asked.user.username] ?? {};
      // True if the user works for the company now. Others have no pay that they could get early.
      const earns = (caid: string) =>
        asked.world.company(caid)!.people.some(({ weid }) => weid === asked.user.weid);
      return caids.map(
        (caid): AccessibleBalance => ({
          data: { accessibleBalanceAmount: earns(caid) ? balance : null },
        }),
      );
    }),
    [`GET ${site}/:partner`]: forUser(({ parameters }) => {
      const partner = partners.find(({ localeKey }) => localeKey === parameters['partner']);
      if (!partner) return refuse(404);
      const { names, partnerPublisher = names.en } = partner;
      return outsidePage(partnerPublisher, `<p>${escaped(names.en)}</p>`);
    }),
  },
  switches: [partnerSwitches.payOnDemand],
  applications: [
    {
      id: 'MyOffers',
      name: 'Offers',
      es: 'Ofertas',
      launchType: 'COMPONENT',
      modes: ['employee'],
      displaySequence: 130,
      icon: 'offers',
      for: ['employee', 'admin', 'supervisor', 'bookkeeper'],
    },
  ],
});
