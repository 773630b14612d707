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

const newJob = expect.objectContaining({ segmentOne: '7700' });

test.each([
  {
    what: 'payroll gets a job that starts by the check date',
    start: today(),
    pressed: 'Save',
    answer: { newJob },
  },
  {
    what: 'payroll doesn’t get a job that starts after the check date',
    start: addDays(today(), 1),
    pressed: 'Save',
    answer: {},
  },
  {
    what: 'payroll gets its own data back if the user cancels',
    start: today(),
    pressed: 'Cancel',
    answer: {},
  },
])('Adding a job from payroll: $what', async ({ start, pressed, answer }) => {
  await openApplication(manifest, 'COMPANY_HTML', 'group', { caid: 'A10140' });
  const payrollListener = vi.fn();
  onEvent('ADD_NEW_JOB_EVENT', payrollListener);
  const payrollData = {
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
      ...payrollData,
    },
  );
  await page.getByLabelText('Job number').fill('7700');
  await page.getByLabelText('Starts').fill(start);
  await button(pressed).click();
  if (pressed === 'Cancel') await button('Leave without saving').click();
  await expect.poll(() => payrollListener.mock.calls).toEqual([[{ ...payrollData, ...answer }]]);
});

test('Editing a job keeps a colleague’s changes, and a new job is created once despite a lost response', async () => {
  const { world, loseNextAnswer } = await openApplication(manifest, 'COMPANY_HTML', 'group', {
    caid: 'A10140',
  });
  const { jobs } = world.book('company', 'A10140');
  const storedJobs = (name: string) => jobs.records.filter(({ segmentTwo }) => segmentTwo === name);
  const [job] = jobs.records;
  const drawer = 'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer';
  const shown = await companyService.jobs({ caid: 'A10140' });
  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', { job: shown.jobs[0] });
  await page.getByLabelText('Job name').fill('Quay House');
  const colleagueEdits = () => jobs.save({ ...job!, segmentThree: 'Attic' });
  colleagueEdits();
  await button('Save').click();
  await expect.poll(() => storedJobs('Quay House')).toMatchObject([{ segmentThree: 'Attic' }]);

  await inject(DrawerManager).openDrawer(drawer, 'appDrawer', {});
  await page.getByLabelText('Job number').fill('7700');
  await page.getByLabelText('Job name').fill('Pier');
  loseNextAnswer('/jobs');
  await button('Save').click();
  await expect.poll(() => inject(DrawerManager).isOpen).toBe(false);
  expect(storedJobs('Pier')).toHaveLength(1);
});

test('A class code is kept when its own state is chosen, even after another state by mistake', async () => {
  await openApplication(manifest, 'COMPANY_HTML', 'group', { caid: 'A10140' });
  await inject(DrawerManager).openDrawer(
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer',
    'appDrawer',
    {},
  );
  const code = page.getByLabelText('Workers’ compensation class code');
  const state = page.getByLabelText('State taxes');
  await code.selectOptions('5401 Roofing');
  await state.selectOptions('Pennsylvania');
  await expect.element(code).toHaveDisplayValue('5401 Roofing');
  await state.selectOptions('Missouri');
  await expect.element(code).toHaveValue('');
  await state.selectOptions('Pennsylvania');
  await expect.element(code).toHaveDisplayValue('5401 Roofing');
});
