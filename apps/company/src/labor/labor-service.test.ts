import { companyService } from '@vandrel/company/client';
import { signIn } from '@vandrel/sandbox/for-tests';
import { pick } from 'es-toolkit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { LaborService } from './labor-service';

test('assignments are told with what their places are called, which may stand beside them or in the lists', async () => {
  const company = signIn('group').user.clients.find(({ caid }) => caid === 'A10120')!;
  const names = async () => {
    const { laborAssignments } = await new LaborService().load(company);
    return laborAssignments.map(({ location, organization }) => [location?.locationName, organization?.fullName]);
  };
  const before = await names();
  const told = await companyService.laborDistribution({ caid: company.caid });
  const bare = told.laborAssignments.map((one) => ({
    ...one,
    location: one.location && pick(one.location, ['primaryId']),
    organization: one.organization && pick(one.organization, ['primaryId']),
  }));
  const answers = vi.spyOn(companyService, 'laborDistribution');
  onTestFinished(() => answers.mockRestore());
  for (const lists of [told, { locations: [], organizations: [] }]) {
    answers.mockResolvedValue({ ...told, ...lists, laborAssignments: bare } as never);
    expect(await names()).toEqual(before);
  }
});
