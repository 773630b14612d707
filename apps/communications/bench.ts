import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

/** Opens a list of two hundred to-dos, fifty of them done. */
async function openNotifications({ page }: BenchVisit) {
  if (!page.url().includes('InAppCommNotificationsAdmApp'))
    await page.goto(new URL('/#?app=InAppCommNotificationsAdmApp&clients=A10120', page.url()).href);
  await page.getByRole('heading', { name: 'Notifications', level: 1 }).waitFor();
  await page.getByRole('button', { name: /^All/ }).click();
  await page.getByText('Confirm the tax rates of store 1', { exact: true }).waitFor();
}

/** Opens an inbox of five hundred messages and scrolls until all are loaded. */
async function openMessages({ page }: BenchVisit) {
  if (!page.url().includes('InAppCommMessagesAdmApp'))
    await page.goto(new URL('/#?app=InAppCommMessagesAdmApp&clients=A10120', page.url()).href);
  const rows = page.locator('.inbox-row');
  await rows.first().waitFor();
  for (let count = await rows.count(); count < 480; count = await rows.count()) {
    await rows.last().scrollIntoViewIfNeeded();
    await page.waitForFunction(
      (known) => document.querySelectorAll('.inbox-row').length > known,
      count,
    );
  }
  await rows.first().scrollIntoViewIfNeeded();
}

const onNotifications = benchActionFactory('group', openNotifications);
const onMessages = benchActionFactory('group', openMessages);
/**
 * Finds buttons by their test ids. Searching so many buttons by name would take longer than the
 * work that is measured.
 */
const part = (name: string) => `[data-testid="vandrel.app.${name}"]`;

export const actions: BenchAction[] = [
  onNotifications('Notifications narrowed to what is done', 1, async ({ page }) => {
    await page.locator(part('notifications.navfilter.done')).click();
    await page.locator(`${part('notifications.navfilter.done')}[aria-pressed=true]`).waitFor();
  }),
  onNotifications('Notifications in another order', 1, async ({ page }) => {
    const order = page.locator('.notifications-tools select');
    await order.selectOption((await order.inputValue()) === 'oldest' ? 'newest' : 'oldest');
  }),
  onMessages('One of many messages deleted', 1.3, async ({ page }) => {
    const first = page.locator(part('messages.list.item.0.title'));
    const title = await first.textContent();
    await page.locator(part('messages.list.item.0.icon.delete')).click();
    await first.filter({ hasNotText: title! }).waitFor();
  }),
];
