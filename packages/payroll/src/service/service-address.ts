import { textsInUserLanguage } from '@vandrel/framework/answers';
import type { ServiceOptions } from '@vandrel/framework/rest-service';
import { asPayrollError } from './failures';
import { recordsIn } from './records-in';

export const payrollServiceAddress = [
  'tovlik.payroll.quon.rest.remote.url',
  '/payroll-rem',
] as const;
export const usualServiceOptions: ServiceOptions = {
  ...textsInUserLanguage,
  refuse: asPayrollError,
};
export const payrollServiceOptions: ServiceOptions = {
  ...usualServiceOptions,
  records: (data, textOf) => recordsIn(data, textOf),
};
