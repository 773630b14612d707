import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { lazyScreen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../user-menu/manifest';

test('Feedback can’t be sent without a comment', async () => {
  const { fetch } = await openApplication(
    { ...manifest, applications: { HERE: lazyScreen(async () => () => null) } },
    'HERE',
  );
  const drawers = inject(DrawerManager);
  await drawers.openDrawer('vandrel.app.drawer.userVoice', 'appDrawer', { customFields: {} });
  const comment = page.getByLabelText('Your comment');
  const send = button('Send');
  await comment.fill('  \n ');
  await send.click();
  await expect.element(page.getByText('Write a comment.')).toBeVisible();
  expect(fetch).not.toHaveBeenCalledWith(expect.stringContaining('feedback'), expect.anything());
  await comment.fill('Good');
  await send.click();
  await expect.poll(() => drawers.isOpen).toBe(false);
});
