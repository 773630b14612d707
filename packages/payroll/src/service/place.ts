import { inLanguage } from '@vandrel/framework/answers';
import type { ServiceOptions } from '@vandrel/framework/rest-service';
import { refusal } from './failures';
import { recordsIn } from './records-in';

export const place = ['tovlik.payroll.quon.rest.remote.url', '/payroll-rem'] as const;
/** Of all services that have to do with payroll. */
export const usualAnswers: ServiceOptions = { ...inLanguage, refuse: refusal };
export const payrollAnswers: ServiceOptions = { ...usualAnswers, records: (data, textOf) => recordsIn(data, textOf) };
