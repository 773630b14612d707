import type { Distribution } from '../../src/shared/account-records';

/**
 * `daysAgo` counts back from the start of the sandbox. `part` is the part of the balance on that
 * day.
 */
interface LoanStory {
  daysAgo: number;
  part: number;
  paydays: number;
  /** The day on which payments stopped. */
  stoppedDaysAgo?: number;
  account?: { name?: string };
  /**
   * After this number of payments, the remaining debt was spread over the original number of
   * paydays again.
   */
  spreadAfter?: number;
}
export interface DistributionStory {
  daysAgo: number;
  type: NonNullable<Distribution['type']>;
  status: 'requested' | 'inReview' | 'paid' | 'declined';
  part: number;
  institution?: string;
  /** The money is paid by check instead of to a bank account. */
  isByCheck?: true;
}
export interface Story {
  loans?: readonly LoanStory[];
  /** A loan that was requested, but isn't paid out yet. */
  wishedLoan?: { daysAgo: number; cents: number };
  distributions?: readonly DistributionStory[];
  /** A rollover from another employer's plan. */
  rolloverIn?: { daysAgo: number; cents: number; institution: string };
  /** The balance from the company's former plan. */
  transfer?: { daysAgo: number; cents: number };
  /** A move between funds. `from` and `to` are fund ids, and `part` is from 0 to 1. */
  exchange?: { daysAgo: number; from: string; to: string; part: number };
  /** The catch-up contribution on each payday. It is a fixed amount, not a percentage. */
  catchUp?: number;
  /** Set if the recordkeeper has no data for this employee at the moment. */
  isDown?: 'DOWN' | 'DOWN_UNPLANNED';
}

const lakeshore = 'Lakeshore Retirement Services';
const storiesByWeid: Readonly<Record<string, Story>> = {
  // Marisol Alvarez
  W1000: {
    rolloverIn: { daysAgo: 1400, cents: 12_840_50, institution: lakeshore },
    loans: [
      { daysAgo: 640, part: 0.22, paydays: 78 },
      { daysAgo: 330, part: 0.12, paydays: 52, stoppedDaysAgo: 36 },
    ],
    distributions: [
      { daysAgo: 910, type: 'hardship', status: 'paid', part: 0.06 },
      { daysAgo: 210, type: 'withdrawal', status: 'declined', part: 0.2 },
      { daysAgo: 9, type: 'withdrawal', status: 'inReview', part: 0.05 },
    ],
    exchange: { daysAgo: 64, from: 'BDAGG', to: 'STBLV', part: 0.5 },
    catchUp: 25_00,
  },
  // Cole Bennett
  W1001: {
    transfer: { daysAgo: 900, cents: 780_000_00 },
    loans: [{ daysAgo: 1250, part: 0.35, paydays: 52 }],
    distributions: [
      { daysAgo: 3, type: 'withdrawal', status: 'requested', part: 0.1, isByCheck: true },
    ],
  },
  // Luca Haas
  W1007: { isDown: 'DOWN_UNPLANNED' },
  // Delia Jankowski
  W1009: { loans: [{ daysAgo: 700, part: 0.3, paydays: 52, stoppedDaysAgo: 200 }] },
  // Adaeze Nwosu
  W1013: { wishedLoan: { daysAgo: 2, cents: 1_500_00 } },
  // Siobhán O'Keeffe
  W1014: {
    loans: [{ daysAgo: 400, part: 0.4, paydays: 52, account: { name: 'Checking •••• 4214' } }],
  },
  // Elio Pellegrini
  W1015: { isDown: 'DOWN' },
  // Hana Quispe
  W1016: { loans: [{ daysAgo: 300, part: 0.2, paydays: 26, account: {}, spreadAfter: 10 }] },
  // Kofi Tetteh
  W1019: {
    distributions: [
      { daysAgo: 420, type: 'rollover', status: 'paid', part: 0.25, institution: lakeshore },
    ],
  },
  // Pavel Novák, who has left the company.
  W1030: {
    distributions: [
      { daysAgo: 12, type: 'rollover', status: 'paid', part: 1, institution: lakeshore },
    ],
  },
  // Ada Unnumbered
  W31004: { loans: [{ daysAgo: 250, part: 0.4, paydays: 52, stoppedDaysAgo: 31 }] },
};

const statuses = ['paid', 'inReview', 'declined', 'paid', 'requested'] as const;
/**
 * Returns the story of an employee in a large company. Some have a loan, and some have taken money
 * out.
 */
function usualStoryOf(number: number): Story {
  if (number < 10_000) return {};
  const daysAgo = 20 + ((number * 37) % 700);
  const isOdd = number % 2 === 1;
  return {
    ...(number % 10 === 4 && { loans: [{ daysAgo, part: 0.3, paydays: 52 }] }),
    ...(number % 11 === 5 && {
      distributions: [
        {
          daysAgo: Math.ceil(daysAgo / 2),
          type: isOdd ? 'hardship' : 'withdrawal',
          status: statuses[number % 5]!,
          part: 0.2,
        },
      ],
    }),
  };
}

export const storyOf = (weid: string | undefined): Story =>
  weid ? (storiesByWeid[weid] ?? usualStoryOf(Number(weid.slice(1)))) : {};
