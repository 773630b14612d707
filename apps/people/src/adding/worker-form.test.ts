import { type NewWorker, newWorkerTypes } from '@vandrel/people/adding';
import { expect, test } from 'vitest';
import { taxIdPattern } from '../person/tax-id-pattern';
import { formOf, newWorkerOf, newWorkerTypeOf } from './worker-form';

const typed = {
  companyName: 'Doe Ovens',
  firstName: ' Jo ',
  lastName: 'Doe\tQuill\t',
  phone: '+1 (614) 555-0123',
  jobTitle: 'Cook',
  birthDate: '1990-05-17',
};
const address = {
  line1: '1 Mill Street',
  city: 'Tacoma',
  state: 'WA',
  postalCode: '98402',
  country: 'US',
};
const pay = { amount: '1250.5', per: 'YEAR' } as const;
const {
  birthDate,
  companyName,
  phone: _,
  ...names
} = { ...typed, firstName: 'Jo', lastName: 'Doe Quill' };

test.each<[addType: NonNullable<Parameters<typeof formOf>[0]['addType']>, NewWorker]>([
  [
    newWorkerTypes.employee,
    { ...names, birthDate, workerType: 'EMPLOYEE', phone: '6145550123', address, pay },
  ],
  [
    newWorkerTypes.independentContractor,
    {
      ...names,
      workerType: 'CONTRACTOR',
      phone: '6145550123',
      address,
      pay: { ...pay, per: 'HOUR' },
    },
  ],
  [
    newWorkerTypes.companyContractor,
    {
      companyName,
      jobTitle: 'Cook',
      workerType: 'CONTRACTOR',
      phone: '6145550123',
      address,
      pay: { ...pay, per: 'HOUR' },
    },
  ],
])('Only the fields that apply to the worker type are sent: %s', (addType, worker) => {
  expect(
    newWorkerOf(formOf({ clientId: '1', addType, worker: { ...typed, address, pay } })),
  ).toEqual(worker);
});

test.each([
  [{ workerType: 'EMPLOYEE' }, newWorkerTypes.employee],
  [{ workerType: 'CONTRACTOR' }, newWorkerTypes.independentContractor],
  [{ workerType: 'INDEPENDENT_CONTRACTOR' }, newWorkerTypes.independentContractor],
  [
    { workerType: 'COMPANY_CONTRACTOR', companyName: 'Quill & Co.' },
    newWorkerTypes.companyContractor,
  ],
])('A worker with %o opens in the form with the right worker type', (worker, addType) => {
  expect(newWorkerTypeOf(worker)).toBe(addType);
});

test('The form ignores invalid values passed in by another application', () => {
  const worker = { firstName: 7, taxId: null, toString: 'x', lastName: 'Doe' } as never;
  expect(formOf({ clientId: '1', addType: 'ROBOT' as never, worker })).toMatchObject({
    addType: 'EMPLOYEE',
    firstName: '',
    taxId: '',
    lastName: 'Doe',
  });
});

test.each([
  ['123-45-6789', true],
  ['987 65 2300', true],
  ['12-3450000', true],
  ['000-00-0000', false],
  ['111111111', false],
  ['123-45-678', false],
])('%s is accepted as a tax ID: %s', (typed, isOne) => {
  expect(new RegExp(`^(?:${taxIdPattern})$`, 'v').test(typed)).toBe(isOne);
});
