import { companyService } from '@vandrel/company/client';
import { addDays, today } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { DrawerManager } from '@vandrel/framework/drawers';
import { onEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test.each([
  [
    'a job in time goes to the check that waits for it',
    today(),
    'Save',
    { newJob: expect.objectContaining({ segmentOne: '7700' }) },
  ],
  ['a later one does not', addDays(today(), 1), 'Save', {}],
  ['who gives it up loses nothing but the job', today(), 'Cancel', {}],
])('Adding a job from payroll: %s', async (_case, start, way, expected) => {
  await openApplication(manifest, 'COMPANY_HTML', 'group', { caid: 'A10140' });
  const hear = vi.fn();
  onEvent('ADD_NEW_JOB_EVENT', hear);
  const from = {
    jobSelectorElement: document.body,
    selectedCheck: { id: 7 },
    payrollAreaLocation: 'GRID',
  };
  await inject(DrawerManager).openDrawer(
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer',
    'appDrawer',
    {
      createNewJobSelectLocation: 'APP_PAYROLL',
      payPeriodCheckDate: CalendarDate.of(today()),
      ...from,
    },
  );
  await page.getByLabelText('Job number').fill('7700');
  await page.getByLabelText('Starts').fill(start);
  await button(way).click();
  if (way === 'Cancel') await button('Leave without saving').click();
  await expect.poll(() => hear.mock.calls).toEqual([[{ ...from, ...expected }]]);
});

test('Editing a job keeps a colleague’s changes, and a new job is created once despite a lost response', async () => {
  const { world, loseNextAnswer } = await openApplication(manifest, 'COMPANY_HTML', 'group', {
    caid: 'A10140',
  });
  const { jobs } = world.book('company', 'A10140');
  const named = (name: string) => jobs.records.filter(({ segmentTwo }) => segmentTwo === name);
  const [job] = jobs.records;
  const drawer = 'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer';
  const shown = await companyService.jobs({ caid: 'A10140' });
  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', { job: shown.jobs[0] });
  await page.getByLabelText('Job name').fill('Quay House');
  jobs.save({ ...job!, segmentThree: 'Attic' });
  await button('Save').click();
  await expect.poll(() => named('Quay House')).toMatchObject([{ segmentThree: 'Attic' }]);

  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', {});
  await page.getByLabelText('Job number').fill('7700');
  await page.getByLabelText('Job name').fill('Pier');
  loseNextAnswer('/jobs');
  await button('Save').click();
  await expect.poll(() => inject(DrawerManager).isOpen).toBe(false);
  expect(named('Pier')).toHaveLength(1);
});

test('A class code is kept when its own state is chosen, even after another state by mistake', async () => {
  await openApplication(manifest, 'COMPANY_HTML', 'group', { caid: 'A10140' });
  await inject(DrawerManager).openDrawer(
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer',
    'appDrawer',
    {},
  );
  const [code, state] = ['Workers’ compensation class code', 'State taxes'].map((name) =>
    page.getByLabelText(name),
  );
  await code!.selectOptions('5401 Roofing');
  await state!.selectOptions('Pennsylvania');
  await expect.element(code!).toHaveDisplayValue('5401 Roofing');
  await state!.selectOptions('Missouri');
  await expect.element(code!).toHaveValue('');
  await state!.selectOptions('Pennsylvania');
  await expect.element(code!).toHaveDisplayValue('5401 Roofing');
});
