import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { useState } from 'react';
import { expect } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { Schedules } from './schedules';

/** Opens the bakery's schedule. `prepare` runs before it, to set up the services. */
export async function openSchedule(
  prepare?: (visitor: Awaited<ReturnType<typeof openApplication>>) => void,
) {
  const SchedulesAfterClick = () => {
    const [isOpen, setIsOpen] = useState(false);
    return isOpen ? (
      <Schedules />
    ) : (
      <button type="button" onClick={() => setIsOpen(true)}>
        Open
      </button>
    );
  };
  const visitor = await openApplication(
    { ...manifest, applications: { SCHEDULE: screen(async () => SchedulesAfterClick) } },
    'SCHEDULE',
  );
  prepare?.(visitor);
  await page.getByRole('button', { name: 'Open', exact: true }).click();
  await expect.element(page.getByRole('row', { name: /Alvarez/ })).toBeVisible();
  return visitor;
}
