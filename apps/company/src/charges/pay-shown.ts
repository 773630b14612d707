import { useRights } from '@vandrel/framework/rights';

const codes = { pay: 'V1_PAYRATE_SALARY_AMOUNTS' } as const;

/** Whether somebody may see what people earn, and so the rates by which parts of the company pay them. */
export const useIsPayShown = (): boolean => !useRights(codes).pay.isMasked;
