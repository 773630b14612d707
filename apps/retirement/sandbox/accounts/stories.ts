import type { Distribution } from '../../src/shared/account-records';

/** Days count back from when the world began; a part is of what somebody owns at that time. */
interface LoanStory {
  daysAgo: number;
  part: number;
  paydays: number;
  /** Since then nothing has been paid. */
  stoppedDaysAgo?: number;
  account?: { name?: string };
  /** After so many payments the rest was spread over as many paydays again. */
  spreadAfter?: number;
}
export interface DistributionStory {
  daysAgo: number;
  type: NonNullable<Distribution['type']>;
  status: 'requested' | 'inReview' | 'paid' | 'declined';
  part: number;
  institution?: string;
  /** By check instead of into a bank account. */
  isByCheck?: true;
}
export interface Story {
  loans?: readonly LoanStory[];
  /** Is asked for, and not yet lent. */
  wishedLoan?: { daysAgo: number; cents: number };
  distributions?: readonly DistributionStory[];
  /** From another employer's plan. */
  rolloverIn?: { daysAgo: number; cents: number; institution: string };
  /** By their ids: a part of one fund goes into the other. */
  /** What they had in the plan that this one has taken the place of. */
  transfer?: { daysAgo: number; cents: number };
  exchange?: { daysAgo: number; from: string; to: string; part: number };
  /** What is not in percent, each payday. */
  catchUp?: number;
  /** The recordkeeper can't say anything of them now. */
  isDown?: 'DOWN' | 'DOWN_UNPLANNED';
}

const lakeshore = 'Lakeshore Retirement Services';
const known: Readonly<Record<string, Story>> = {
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
    distributions: [{ daysAgo: 3, type: 'withdrawal', status: 'requested', part: 0.1, isByCheck: true }],
  },
  // Luca Haas
  W1007: { isDown: 'DOWN_UNPLANNED' },
  // Delia Jankowski
  W1009: { loans: [{ daysAgo: 700, part: 0.3, paydays: 52, stoppedDaysAgo: 200 }] },
  // Adaeze Nwosu
  W1013: { wishedLoan: { daysAgo: 2, cents: 1_500_00 } },
  // Siobhán O'Keeffe
  W1014: { loans: [{ daysAgo: 400, part: 0.4, paydays: 52, account: { name: 'Checking •••• 4214' } }] },
  // Elio Pellegrini
  W1015: { isDown: 'DOWN' },
  // Hana Quispe
  W1016: { loans: [{ daysAgo: 300, part: 0.2, paydays: 26, account: {}, spreadAfter: 10 }] },
  // Kofi Tetteh
  W1019: { distributions: [{ daysAgo: 420, type: 'rollover', status: 'paid', part: 0.25, institution: lakeshore }] },
  // Pavel Novák, who has left
  W1030: { distributions: [{ daysAgo: 12, type: 'rollover', status: 'paid', part: 1, institution: lakeshore }] },
  // Ada Unnumbered
  W31004: { loans: [{ daysAgo: 250, part: 0.4, paydays: 52, stoppedDaysAgo: 31 }] },
};

const statuses = ['paid', 'inReview', 'declined', 'paid', 'requested'] as const;
/** Of the people of large companies, some have borrowed and some taken something out. */
function usual(number: number): Story {
  if (number < 10_000) return {};
  const daysAgo = 20 + ((number * 37) % 700);
  const isOdd = number % 2 === 1;
  return {
    ...(number % 10 === 4 && { loans: [{ daysAgo, part: 0.3, paydays: 52 }] }),
    ...(number % 11 === 5 && {
      distributions: [
        { daysAgo: Math.ceil(daysAgo / 2), type: isOdd ? 'hardship' : 'withdrawal', status: statuses[number % 5]!, part: 0.2 },
      ],
    }),
  };
}

export const storyOf = (weid: string | undefined): Story => (weid ? (known[weid] ?? usual(Number(weid.slice(1)))) : {});
