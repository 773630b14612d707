import type { CorrectionOffer } from '../../shared/contribution-records';

/** The methods that have texts. Others aren't offered. */
const methods = ['qnec', 'refund', 'minimum', 'profit_share'] as const;

/** Returns the possible corrections, in the order in which they are shown. */
export const choicesIn = ({ options = [] }: CorrectionOffer) =>
  methods.flatMap((method) => {
    const option = options.find(({ correctionMethod }) => correctionMethod === method);
    return option ? { method, amount: option.amount } : [];
  });
