import { textIdsAnd } from '@vandrel/framework/answers';
import type { ServiceOptions } from '@vandrel/framework/rest-service';
import { usualAnswers } from '../service/service';

/** The service behind payroll's card, its issues and its invoice: `restService(kvx, { … }, kvxAnswers)`. */
export const kvx = ['tovlik.payroll.kvx.remote.url', '/intelligentpayroll-rem'] as const;
/** Ids are texts, and so are the numbers of accounts. */
export const kvxAnswers: ServiceOptions = { ...usualAnswers, ...textIdsAnd(/Number$/) };

/** The same, with further headers. */
export const sending = (headers: Readonly<Record<string, string>>, options: ServiceOptions = usualAnswers): ServiceOptions => ({
  ...options,
  headers: () => ({ ...options.headers?.(), ...headers }),
});
