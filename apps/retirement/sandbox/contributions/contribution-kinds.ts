import type { Language } from '../accounts/movement-texts';
import type { PlanTerms } from '../accounts/terms';

/**
 * The contributions that come with each payroll. `source` is the part of the account that gets the
 * money.
 */
export const contributionKinds = {
  PRE: {
    source: 'preTax',
    total: 'preTaxTotal',
    column: 'Pre-tax',
    en: 'Pre-tax',
    es: 'Antes de impuestos',
  },
  ROT: { source: 'roth', total: 'rothTotal', column: 'Roth', en: 'Roth', es: 'Roth' },
  CUP: {
    source: 'catchUp',
    total: 'catchUpTotal',
    column: 'Catch-up',
    en: 'Catch-up',
    es: 'Puesta al día',
  },
  MAT: {
    source: 'employerMatch',
    total: 'employerMatchTotal',
    column: 'Employer match',
    en: 'Employer match',
    es: 'Aporte equivalente del empleador',
  },
} as const;
export type ContributionCode = keyof typeof contributionKinds;
export const contributionCodes = Object.keys(contributionKinds) as ContributionCode[];

export const contributionCodesOf = ({
  summary: { contributionAndVesting: { isRothAllowed } = {} },
}: PlanTerms): ContributionCode[] =>
  contributionCodes.filter((code) => code !== 'ROT' || isRothAllowed);

/** Loan payments come with payrolls, too, but they aren't contributions. */
export const loanKind = {
  code: 'LOAN',
  en: 'Loan payments',
  es: 'Pagos de préstamos',
} as const satisfies Record<Language | 'code', string>;
