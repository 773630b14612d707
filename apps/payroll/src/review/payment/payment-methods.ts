import type {
  ClientPayrollProduct,
  Eligibility,
  PaymentMethod,
  PayrollOverride,
} from '@vandrel/payroll/records';
import { PayrollApplicationConstants } from '../../constants';
import type { QuickPaymentOptions } from '../drawer-contexts';

const {
  PAYROLL_QUICK_PAYMENT_OPTIONS_DRAWER_ACH_VALUE: ACH,
  PAYROLL_QUICK_PAYMENT_OPTIONS_DRAWER_SDACH_VALUE: SDACH,
  PAYROLL_QUICK_PAYMENT_OPTIONS_DRAWER_RTP_VALUE: RTP,
} = PayrollApplicationConstants;

export { ACH, RTP, SDACH };

export const isAllowed = ({ validationErrors }: Eligibility): boolean => !validationErrors?.length;

export function methodOf({ rtpFlag, sdachFlag }: QuickPaymentOptions): PaymentMethod {
  if (rtpFlag) return RTP;
  return sdachFlag ? SDACH : ACH;
}
export const optionsOf = (method: PaymentMethod): QuickPaymentOptions => ({
  rtpFlag: method === RTP,
  sdachFlag: method === SDACH,
});

/** The codes of payment methods, in a company's products and in the overrides for a pay period. */
const DIRECT_DEPOSIT_PRODUCT_CONFIG_OVERRIDE_ID = 2001;
const SDA_PRODUCT_CONFIG_DEFAULT_ID = 2011;
const RTP_PRODUCT_CONFIG_DEFAULT_ID = 2012;
const SDA_PRODUCT_CONFIG_OVERRIDE_ID = 2021;
const RTP_PRODUCT_CONFIG_OVERRIDE_ID = 2022;

/**
 * Returns the company's usual payment method. The last product with a method applies. If one
 * product has both, the faster method does.
 */
export function usualPayment(products: readonly ClientPayrollProduct[]): {
  hasDirectDeposit: boolean;
  method: PaymentMethod | undefined;
} {
  const methods = products.flatMap(({ configurationOptions: options }): PaymentMethod[] => {
    if (options.includes(RTP_PRODUCT_CONFIG_DEFAULT_ID)) return [RTP];
    return options.includes(SDA_PRODUCT_CONFIG_DEFAULT_ID) ? [SDACH] : [];
  });
  return {
    hasDirectDeposit: products.some(
      ({ id }) => id === `${DIRECT_DEPOSIT_PRODUCT_CONFIG_OVERRIDE_ID}`,
    ),
    method: methods.at(-1),
  };
}

/**
 * Returns the payment method of this pay period. If there are several overrides and none allows a
 * faster method, the standard one applies.
 */
export function paymentAfter(
  overrides: readonly PayrollOverride[],
  usual: PaymentMethod,
): { isDirectDepositBlocked: boolean; method: PaymentMethod } {
  const overridesOf = (id: number) =>
    overrides.filter(({ productComponentId }) => Number(productComponentId) === id);
  const isAllowedHere = (id: number) => overridesOf(id).some(({ isBlocked }) => !isBlocked);
  const method = () => {
    if (isAllowedHere(RTP_PRODUCT_CONFIG_OVERRIDE_ID)) return RTP;
    if (isAllowedHere(SDA_PRODUCT_CONFIG_OVERRIDE_ID)) return SDACH;
    return overrides.length > 1 ? ACH : usual;
  };
  const directDeposit = overridesOf(DIRECT_DEPOSIT_PRODUCT_CONFIG_OVERRIDE_ID).at(-1);
  return { isDirectDepositBlocked: directDeposit?.isBlocked ?? false, method: method() };
}

interface UnavailableMethods {
  isRtpDisabled: boolean;
  isSdachDisabled: boolean;
}

/** Returns the method, or the next slower one that is available. */
export function allowedPayment(
  method: PaymentMethod,
  { isRtpDisabled, isSdachDisabled }: UnavailableMethods,
): PaymentMethod {
  const allowed = method === RTP && isRtpDisabled ? SDACH : method;
  return allowed === SDACH && isSdachDisabled ? ACH : allowed;
}
