import { inject } from '@vandrel/framework/injector';
import { PayrollState } from '../state/payroll-state';

/** The product codes that subscriptions contain. */
const BASIC_PAYROLL_PRODUCT_ID = 'PAYROLL';
export const VARLONE_PRODUCT_ID = 'VARLONE';
const KDS_BUNDLE_ID = 'KDS_BUNDLE';
export const KDS_PRODUCT_ID = 'KDS';
export const SOLVETTA_PRODUCT_ID = 'SOLVETTA';

const SHORTFALL_PRODUCT_CONFIG_ID = 2031;
const PRE_CHECK_PRODUCT_CONFIG_ID = 2041;
const ONSITE_CHECKS_PRODUCT_CONFIG_ID = 2051;
const BLANK_STOCK_PRODUCT_CONFIG_ID = 2052;
const PRE_PRINTED_STOCK_PRODUCT_CONFIG_ID = 2053;

const isConfigured = (option: number) =>
  inject(PayrollState).clientPayrollData?.clientPayrollProducts.some(({ configurationOptions }) =>
    configurationOptions.includes(option),
  ) ?? false;

/** True if the firm keeps track of deductions that the pay was too low for. */
export const hasShortFallsProduct = (): boolean =>
  isConfigured(SHORTFALL_PRODUCT_CONFIG_ID) &&
  inject(PayrollState).clientHasProduct([
    BASIC_PAYROLL_PRODUCT_ID,
    VARLONE_PRODUCT_ID,
    KDS_BUNDLE_ID,
    KDS_PRODUCT_ID,
  ]);

/** True if workers can see their checks before payday. */
export const isConfiguredForVandrelPreCheck = (): boolean =>
  isConfigured(PRE_CHECK_PRODUCT_CONFIG_ID);

/** True if the company can print checks on site after a payroll is processed. */
export const hasOnsiteChecks = (): boolean => isConfigured(ONSITE_CHECKS_PRODUCT_CONFIG_ID);
/**
 * True if the company can print single checks before the payroll is processed, on blank or
 * pre-printed paper.
 */
export const printsBeforeProcessing = (): boolean =>
  isConfigured(BLANK_STOCK_PRODUCT_CONFIG_ID) || isConfigured(PRE_PRINTED_STOCK_PRODUCT_CONFIG_ID);
