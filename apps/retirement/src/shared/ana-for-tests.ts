import { GlobalStateService } from '@vandrel/framework/global-state';
import { placeOf } from '@vandrel/framework/place';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { chooseEmployee, loadCurrentSelection } from './current-selection';

/**
 * Opens a page for the employee Ana. `answers` has the response for each link, or the status of an
 * error.
 */
export async function openPageAboutAna(
  app: string,
  answers: Record<string, object | number>,
  context?: object,
) {
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  const { conditions } = await openApplication(manifest, app, 'admin', { context });
  for (const [rel, answer] of Object.entries(answers)) {
    const response = typeof answer === 'number' ? { status: answer } : { body: answer };
    conditions.add({ address: `/ana/${rel}`, ...response });
  }
  const place = placeOf(app);
  const links = Object.keys(answers).map((rel) => ({
    rel,
    href: `https://plans.example/retirement-rem/ana/${rel}`,
  }));
  const selection = (await loadCurrentSelection(place))!;
  chooseEmployee(place, selection, {
    employeeNumber: 7,
    firstName: 'Ana',
    lastName: 'Ruiz',
    links,
  });
  await expect.element(page.getByText('Ana Ruiz').first()).toBeVisible();
  return conditions;
}
