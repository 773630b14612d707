import { button } from '@vandrel/framework/fixtures';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { schedulerScript } from './scheduler-script';
import { newToken } from './scheduler-site';

test('The scheduler button waits for its token and reports the invitation that was sent', async () => {
  const { world } = signInToSandbox('admin');
  new Function(schedulerScript)();
  const element = document.createElement('cronofy-scheduler-button');
  const attributes = {
    'recipient-email': 'jo@example.com',
    'recipient-name': 'Jo Doe',
    'event-summary': 'Baker',
    'event-duration-minutes': '45',
  };
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, value);
  const created = vi.fn();
  element.addEventListener('cronofyschedulerrequestcreated', ({ detail }: any) =>
    created(detail.scheduling_request),
  );
  document.body.append(element);
  const request = button('Request interview');
  await expect.element(request).toBeDisabled();

  element.setAttribute('embed-token', 'made.up.token');
  await request.click();
  await button('Send invitation').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('not sent');

  element.setAttribute('embed-token', newToken(world, 'The bakery', 4));
  await button('Send invitation').click();
  await expect.poll(() => created).toHaveBeenCalledOnce();
  expect(created.mock.calls[0]![0]).toMatchObject({
    summary: 'Baker',
    duration: { minutes: 45 },
    primary_select_url: expect.any(String),
  });
  expect(world.outbox.at(-1)).toMatchObject({
    to: 'jo@example.com',
    subject: 'The bakery would like to meet you',
  });
  element.remove();
});
