import { PayrollApplicationConstants } from '../../constants';
import type { ClientPayrollProduct, PaymentMethod, PayrollOverride } from '../../remote';

const {
  PAYROLL_QUICK_PAYMENT_OPTIONS_DRAWER_ACH_VALUE: ACH,
  PAYROLL_QUICK_PAYMENT_OPTIONS_DRAWER_SDACH_VALUE: SDACH,
  PAYROLL_QUICK_PAYMENT_OPTIONS_DRAWER_RTP_VALUE: RTP,
} = PayrollApplicationConstants;

export { ACH, RTP, SDACH };

/** By which a company's products, and the exceptions of a pay period, speak of ways to pay. */
export const DIRECT_DEPOSIT_PRODUCT_CONFIG_OVERRIDE_ID = 2001;
export const SDA_PRODUCT_CONFIG_DEFAULT_ID = 2011;
export const RTP_PRODUCT_CONFIG_DEFAULT_ID = 2012;
export const SDA_PRODUCT_CONFIG_OVERRIDE_ID = 2021;
export const RTP_PRODUCT_CONFIG_OVERRIDE_ID = 2022;

/** How the company usually pays. The last product that names a way decides, and in one product the faster way. */
export function usualPayment(products: readonly ClientPayrollProduct[]): { hasDirectDeposit: boolean; method: PaymentMethod | undefined } {
  const named = products.flatMap(({ configurationOptions: options }): PaymentMethod[] => {
    if (options.includes(RTP_PRODUCT_CONFIG_DEFAULT_ID)) return [RTP];
    return options.includes(SDA_PRODUCT_CONFIG_DEFAULT_ID) ? [SDACH] : [];
  });
  return { hasDirectDeposit: products.some(({ id }) => id === `${DIRECT_DEPOSIT_PRODUCT_CONFIG_OVERRIDE_ID}`), method: named.at(-1) };
}

/** How this pay period is paid. More than one exception, none of which opens a faster way, closes them. */
export function paymentAfter(
  overrides: readonly PayrollOverride[],
  usual: PaymentMethod,
): { isDirectDepositBlocked: boolean; method: PaymentMethod } {
  const last = (id: number) => overrides.findLast(({ productComponentId }) => productComponentId === id);
  const isOpened = (id: number) => overrides.some(({ productComponentId, isBlocked }) => productComponentId === id && !isBlocked);
  const method = () => {
    if (isOpened(RTP_PRODUCT_CONFIG_OVERRIDE_ID)) return RTP;
    if (isOpened(SDA_PRODUCT_CONFIG_OVERRIDE_ID)) return SDACH;
    return overrides.length > 1 ? ACH : usual;
  };
  return { isDirectDepositBlocked: last(DIRECT_DEPOSIT_PRODUCT_CONFIG_OVERRIDE_ID)?.isBlocked ?? false, method: method() };
}

export interface ClosedWays {
  isRtpDisabled: boolean;
  isSdachDisabled: boolean;
}

/** The next slower way, as long as one is closed. */
export function allowedPayment(method: PaymentMethod, { isRtpDisabled, isSdachDisabled }: ClosedWays): PaymentMethod {
  const slower = method === RTP && isRtpDisabled ? SDACH : method;
  return slower === SDACH && isSdachDisabled ? ACH : slower;
}
