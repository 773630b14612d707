import axe from 'axe-core';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { drawTestDrawers } from '../drawers/fixture';
import { RemoteOperationError, UserCancellationError } from '../errors/errors';
import { draw } from '../fixtures/fixtures';
import { GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { QelReusableError } from '../kit/reusable-error';
import { ErrorHandler } from './error-displays';

const report = (error: unknown, id = 'shifts') =>
  inject(ErrorHandler).createErrorHandler(id)(error);
const alerts = () =>
  [...document.querySelectorAll('[role=alert]')].map((alert) => alert.textContent);
const shifts = <QelReusableError id="shifts" onRetry={() => undefined} />;

test('An error replaces the content, and a retry loads again and restores the typed input', async () => {
  const load = vi.fn();
  draw(
    <QelReusableError id="shifts" onRetry={load}>
      <input aria-label="Note" />
    </QelReusableError>,
  );
  const note = page.getByLabelText('Note');
  await note.fill('For Samir');
  report(new Error('ECONNRESET'));
  await expect.element(note).not.toBeVisible();
  expect(alerts()).toEqual([expect.not.stringContaining('ECONNRESET')]);
  const { violations } = await axe.run(document.body, {
    resultTypes: ['violations'],
    runOnly: ['wcag2a', 'wcag2aa'],
  });
  expect(violations).toEqual([]);
  await userEvent.keyboard('{Enter}');
  expect(load).toHaveBeenCalledOnce();
  expect(alerts()).toEqual([]);
  await expect.element(note).toHaveValue('For Samir');
  await expect.element(note).toHaveFocus();
});

const refused = Object.assign(new RemoteOperationError('Refused'), {
  messageGroup: { messages: [{ messageText: 'Late <b>shift</b>' }] },
});
test.each([
  ['a text', 'An unknown error occurred', 'An unknown error occurred'],
  ['the service’s message', refused, 'Late <b>shift</b>'],
])('The error display shows %s as plain text', async (_kind, error, text) => {
  draw(shifts);
  report(error);
  await expect.poll(alerts).toEqual([expect.stringContaining(text)]);
  inject(ErrorHandler).hideErrorComponent('shifts');
  await expect.poll(alerts).toEqual([]);
});

test('An error without a retry appears above the content and scrolls into view', async () => {
  draw(
    <QelReusableError id="shifts">
      <p style={{ height: 3000 }}>Form</p>
    </QelReusableError>,
  );
  const form = page.getByText('Form');
  await expect.element(form).toBeVisible();
  form.element().scrollIntoView({ block: 'end' });
  report('Not saved');
  await expect.element(page.getByText('Not saved')).toBeInViewport();
});

test('Shows no error if the user has canceled', async () => {
  draw(shifts);
  report(new UserCancellationError());
  report('Real');
  await expect.poll(alerts).toHaveLength(1);
  expect(alerts()[0]).toContain('Real');
});

test('If two displays have the same id, the newer one shows the error until it is removed', async () => {
  draw(<main>{shifts}</main>);
  await expect.poll(() => document.querySelector('main > div')).not.toBeNull();
  const upper = draw(<aside>{shifts}</aside>);
  await expect.poll(() => document.querySelector('aside > div')).not.toBeNull();
  const places = () =>
    [...document.querySelectorAll('[role=alert]')].map(
      (alert) => alert.closest('main, aside')!.localName,
    );
  report('First');
  await expect.poll(places).toEqual(['aside']);
  upper.unmount();
  report('Second');
  await expect.poll(places).toEqual(['main']);
});

test('An error waits for its display, but is dropped when the user leaves the screen', async () => {
  const { drawers } = await drawTestDrawers();
  report('Waits');
  const first = draw(shifts);
  await expect.poll(alerts).toEqual([expect.stringContaining('Waits')]);
  first.unmount();

  const ends = [
    () => drawers.openDrawer('a', 'appDrawer'),
    () => drawers.closeDrawer('a'),
    () => inject(GlobalStateService).setState({ mode: 'employee' }),
  ];
  for (const end of ends) {
    report('Of another screen');
    await end();
    const next = draw(<QelReusableError id="shifts">Loaded</QelReusableError>);
    await expect.element(page.getByText('Loaded')).toBeVisible();
    expect(alerts()).toEqual([]);
    next.unmount();
  }
});
