import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { guardedFieldRights } from '@vandrel/people/codes';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import { mapValues } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import type { CensusEmployee } from '../shared/census-records';
import { loadPlans } from '../shared/client';
import { workersOf } from '../shared/workers';
import { idempotentEmployeeSave } from './census-service';

test.each([
  ['are shown', {}],
  ['are hidden', { [guardedFieldRights.birthDate]: undefined }],
])(
  'A failed save isn’t mistaken for an existing employee with the same name when birth dates %s',
  async (_, hidden) => {
    const { conditions, loseNextAnswer, user, world } = signInToSandbox('admin');
    const worldUser = world.users.find(({ guid }) => guid === user.guid)!;
    const rights = mapValues(entitlementsByCompany(world, worldUser), (entitlements) => ({
      ...entitlements,
      components: { ...entitlements.components, ...hidden },
    }));
    inject(ClientEntitlementsService).setComponentPermissions(JSON.parse(JSON.stringify(rights)));
    vi.stubGlobal('location', new URL('https://portal.example/'));
    const { plansList } = await loadPlans({ company: undefined });
    const company = plansList[0]!.companies[0]!;
    const { retirementWorkers } = await workersOf(company);
    const { firstName, lastName, dateOfBirth } = retirementWorkers[0]!;
    const newEmployee = {
      firstName,
      lastName,
      dateOfBirth: dateOfBirth ?? '1990-02-03',
      taxPayerId: '611-20-0010',
      hireDate: '2024-06-03',
    } as CensusEmployee;

    const employeeSave = idempotentEmployeeSave(company);
    conditions.add({ address: '/census/employees', status: 500, times: 1 });
    await expect(employeeSave.save(newEmployee)).rejects.toThrow();
    loseNextAnswer('/census/employees');
    await employeeSave.save(newEmployee);

    const { retirementWorkers: workersAfterwards } = await workersOf(company);
    const namesakes = workersAfterwards.filter(
      (worker) => worker.firstName === firstName && worker.lastName === lastName,
    );
    expect(namesakes).toHaveLength(2);
  },
);
