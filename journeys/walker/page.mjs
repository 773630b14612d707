// What a tab shows.

/** For a press; a busy machine needs it. */
export const clickOptions = { timeout: 4000 };
export const retryButtonName = /^(Try|Check|Load) again$/;
export const busySelector = ':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])';

export const pause = (time) => new Promise((resolve) => setTimeout(resolve, time));
export const firstLine = ({ message }) => message.split('\n')[0];

export const onlyVisible = (locator) => locator.filter({ visible: true });
export const isAnyVisible = async (locator) => (await onlyVisible(locator).count()) > 0;
export const dialog = (tab) => onlyVisible(tab.getByRole('dialog')).last();
/** One that can be pressed. */
export const button = (tab, name) =>
  onlyVisible(
    tab
      .getByRole('button', { name, exact: true })
      .and(tab.locator(':not(:disabled, [aria-busy=true], [aria-disabled=true])')),
  );

/** Whether something is on its way. What stands under a question waits for its answer. */
async function isWaiting(tab) {
  if (await isAnyVisible(tab.getByRole('button', { name: retryButtonName }))) return false;
  if (await isAnyVisible(tab.getByRole('dialog')))
    return isAnyVisible(dialog(tab).locator(busySelector));
  // What stands further down may wait until somebody comes to it.
  const isInSight = (all) => all.some((one) => one.getBoundingClientRect().top < innerHeight);
  const isBusy = await onlyVisible(tab.locator(busySelector)).evaluateAll(isInSight);
  return isBusy || (await tab.evaluate('document.body.innerText.trim().length')) < 20;
}

/** Waits until nothing is on its way, and says whether that came in time. */
export async function waitUntilIdle(tab, limit = 6000) {
  const until = Date.now() + limit;
  for (let quiet = 0; quiet < 3; await pause(70)) {
    if (Date.now() > until) return tab.isClosed();
    quiet = (await isWaiting(tab).catch(() => true)) ? 0 : quiet + 1;
  }
  return true;
}
