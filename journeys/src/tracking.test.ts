import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  heading,
  openFromNavigation,
  signedInPage,
  signIn,
  visitorPage,
} from './walk';

/** Returns the events that the analytics server has received and that contain this text. */
async function trackedEvents(
  { request }: Page,
  text: string,
): Promise<{ label: string; data: object }[]> {
  return (await request.get('/sandbox/tracked', { params: { find: text } })).json();
}

test('The error number shown on a failed page leads to the reported error', async () => {
  const page = await visitorPage();
  await addServiceCondition(page, { address: 'applicationRemote/load', status: 500 });
  await signIn(page, 'admin');
  const errorNotice = page.getByRole('alert').filter({ hasText: /-[\da-f]{12}/ });
  const [number] = (await errorNotice.innerText()).match(/[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/)!;
  // The errors must arrive before the next regular batch, as the user may call support and read out
  // this number at once.
  const labels = async () => (await trackedEvents(page, number)).map(({ label }) => label);
  await expect
    .poll(labels, { timeout: 4000 })
    .toEqual(['Startup workflow failed.', 'Critical error']);
  const [error] = await trackedEvents(page, number);
  expect(error!.data).toMatchObject({ causedBy: { causedBy: { status: 500 } } });
});

test('The latest events are sent when the user leaves the page', async () => {
  const page = await signedInPage('admin');
  await heading(page, /Nora/).waitFor();
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await page.goto('about:blank');
  await expect
    .poll(() => trackedEvents(page, 'Left Navigation'), { timeout: 4000 })
    .toHaveLength(1);
});
