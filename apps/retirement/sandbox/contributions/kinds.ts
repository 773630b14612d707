import type { Language } from '../accounts/notes';
import type { PlanTerms } from '../accounts/terms';

/** What payrolls bring of somebody's pay, and with it. `source` is where it goes in the account. */
export const kinds = {
  PRE: { source: 'preTax', total: 'preTaxTotal', column: 'Pre-tax', en: 'Pre-tax', es: 'Antes de impuestos' },
  ROT: { source: 'roth', total: 'rothTotal', column: 'Roth', en: 'Roth', es: 'Roth' },
  CUP: { source: 'catchUp', total: 'catchUpTotal', column: 'Catch-up', en: 'Catch-up', es: 'Puesta al día' },
  MAT: {
    source: 'employerMatch',
    total: 'employerMatchTotal',
    column: 'Employer match',
    en: 'Employer match',
    es: 'Aporte equivalente del empleador',
  },
} as const;
export type KindCode = keyof typeof kinds;
export const kindCodes = Object.keys(kinds) as KindCode[];

export const kindsIn = ({ summary: { contributionAndVesting: { isRothAllowed } = {} } }: PlanTerms): KindCode[] =>
  kindCodes.filter((code) => code !== 'ROT' || isRothAllowed);

/** Beside them, what is paid back of loans. */
export const loanKind = { code: 'LOAN', en: 'Loan payments', es: 'Pagos de préstamos' } as const satisfies Record<
  Language | 'code',
  string
>;
