import { idsAsStringsAnd } from '@vandrel/framework/answers';
import type { ServiceOptions } from '@vandrel/framework/rest-service';
import { usualServiceOptions } from '../service/service';

/**
 * The address of the service for payroll's dashboard card, its issues and its invoice. Use it as
 * `restService(kvxServiceAddress, { … }, kvxServiceOptions)`.
 */
export const kvxServiceAddress = [
  'tovlik.payroll.kvx.remote.url',
  '/intelligentpayroll-rem',
] as const;
/** Converts ids and account numbers to text. */
export const kvxServiceOptions: ServiceOptions = {
  ...usualServiceOptions,
  ...idsAsStringsAnd(/Number$/),
};

export const withHeaders = (
  headers: Readonly<Record<string, string>>,
  options: ServiceOptions = usualServiceOptions,
): ServiceOptions => ({
  ...options,
  headers: () => ({ ...options.headers?.(), ...headers }),
});
