import type { CorrectionOffer } from '../../shared/contribution-records';

/** Those that have words. */
const methods = ['qnec', 'refund', 'minimum', 'profit_share'] as const;

/** What there is to choose, in the order in which it is shown. */
export const choicesIn = ({ options = [] }: CorrectionOffer) =>
  methods.flatMap((method) => {
    const option = options.find(({ correctionMethod }) => correctionMethod === method);
    return option ? { method, amount: option.amount } : [];
  });
