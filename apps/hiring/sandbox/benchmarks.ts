import {
  area,
  onlyIf,
  type Routes,
  refuse,
  type SandboxRequest,
  type SandboxUserRequest,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import type { Company, User } from '@vandrel/sandbox/world';
import type {
  BenchmarkCredits,
  BenchmarkEligibility,
  BenchmarkTerms,
  CreditPrice,
  CreditPurchase,
  CreditUse,
} from '../src/benchmarks/records';
import { BenchmarkBook, jobKnownAs } from './benchmarks-book';
import { benchmarkSitePath, benchmarkSiteRoutes } from './benchmarks-site';
import { reshapeHiringAnswer } from './reshape-answer';

declare module '@vandrel/sandbox/world' {
  interface Books {
    benchmarks: BenchmarkBook;
  }
}
type AreaRequest = SandboxRequest<'benchmarks'>;
interface Answer<Content> {
  content: Content;
}
const answer = <Content>(content: Content): Answer<Content> => ({ content });

const price: CreditPrice = { basePriceInfo: { credits: 5, price: 249.95 }, durationInMonths: 12 };
const agreement = { id: 3, url: `${benchmarkSitePath}/terms` };

const canBuy = ({ kind }: User, { caid }: Company) => kind === 'admin' && caid !== 'A10160';
const buying = onlyIf(({ user, company }: AreaRequest) => canBuy(user, company));

const terms = ({ book }: AreaRequest): Answer<BenchmarkTerms> =>
  answer({ hasAcknowledgements: book.hasAcknowledgements, agreement });
function accept(asked: AreaRequest) {
  asked.book.hasAcknowledgements = true;
  return terms(asked);
}

function purchase(asked: AreaRequest): Answer<BenchmarkCredits> {
  const { book, body } = asked;
  const { quantity, requestId }: Partial<CreditPurchase> = body ?? {};
  const known = findByRequestId(asked, requestId, book.purchases, (one) => one.requestId);
  if (known) return answer(book.credits);
  if (!book.hasAcknowledgements || quantity !== price.basePriceInfo.credits) return refuse(400);
  book.purchases.push({ quantity, requestId });
  return answer(book.credits);
}

function consume({ book, body, company }: AreaRequest): Answer<BenchmarkCredits> {
  const { caid, visierJobId = '', visierJobTitle }: Partial<CreditUse> = body ?? {};
  if (
    !book.hasAcknowledgements ||
    caid !== company.caid ||
    !jobKnownAs(visierJobId) ||
    !visierJobTitle
  )
    return refuse(400);
  const { freeCreditsAvailable = 0, paidCreditsAvailable = 0 } = book.credits;
  const hasCredit = freeCreditsAvailable + paidCreditsAvailable > 0;
  if (!hasCredit && !book.usedJobIds.has(visierJobId)) return refuse(409);
  book.usedJobIds.add(visierJobId);
  return answer(book.credits);
}

const credits = '/compbenchmark-rem/credits/caid/:caid';
const routes: Routes<'benchmarks'> = {
  'GET /compbenchmark-rem/eligibility/:caid': ({ user, company }): Answer<BenchmarkEligibility> =>
    answer({ purchasingAuthority: canBuy(user, company) }),
  'GET /compbenchmark-rem/terms/caid/:caid': terms,
  'PUT /compbenchmark-rem/terms/caid/:caid': buying(accept),
  'GET /compbenchmark-rem/benchmark/caid/:caid/current-credit-price': () => answer(price),
  [`GET ${credits}`]: ({ book }) => answer(book.credits),
  [`POST ${credits}/purchase`]: buying(purchase),
  [`POST ${credits}/consume`]: buying(consume),
};

/** The benchmark service identifies companies by their `ceid`. */
const companyOf = ({ world, parameters }: SandboxUserRequest) =>
  parameters['caid'] ?? world.companies.find(({ ceid }) => ceid === parameters['ceid'])?.caid;

export const benchmarks = area('benchmarks', {
  companyOf,
  canAsk: ({ kind }, { products }) => kind !== 'employee' && products.includes('HR'),
  book: (company, world) => new BenchmarkBook(company, world),
  routes: { ...routes, ...benchmarkSiteRoutes },
  reshapeAnswer: reshapeHiringAnswer,
  switches: ['COMPENSATION_BENCHMARKING_PPU_TOGGLE'],
  registry: {
    urlPrefix: {
      nonCdn: {
        'quon.reporting.visier.url': benchmarkSitePath,
        'quon.reporting.visier.auth0.url': `${benchmarkSitePath}/identity/`,
      },
    },
  },
});
