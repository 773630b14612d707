import { idsAsStringsAnd } from '@vandrel/framework/answers';
import type { ServiceOptions } from '@vandrel/framework/rest-service';
import { usualServiceOptions } from '../service/service';

/** The service behind payroll's card, its issues and its invoice: `restService(kvxServiceAddress, { … }, kvxServiceOptions)`. */
export const kvxServiceAddress = ['tovlik.payroll.kvx.remote.url', '/intelligentpayroll-rem'] as const;
/** Ids are texts, and so are the numbers of accounts. */
export const kvxServiceOptions: ServiceOptions = { ...usualServiceOptions, ...idsAsStringsAnd(/Number$/) };

/** The same, with further headers. */
export const withHeaders = (headers: Readonly<Record<string, string>>, options: ServiceOptions = usualServiceOptions): ServiceOptions => ({
  ...options,
  headers: () => ({ ...options.headers?.(), ...headers }),
});
