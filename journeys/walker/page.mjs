// Finds elements in a tab of the browser.

/** A busy machine may take this long for a click, in milliseconds. */
export const clickOptions = { timeout: 4000 };
export const retryButtonName = /^(Try|Check|Load) again$/;
export const busySelector = ':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])';

export const pause = (time) => new Promise((resolve) => setTimeout(resolve, time));
export const firstLine = ({ message }) => message.split('\n')[0];

export const onlyVisible = (locator) => locator.filter({ visible: true });
export const isAnyVisible = async (locator) => (await onlyVisible(locator).count()) > 0;
export const dialog = (tab) => onlyVisible(tab.getByRole('dialog')).last();
/** A button that is visible, and neither disabled nor busy. */
export const button = (tab, name) =>
  onlyVisible(
    tab
      .getByRole('button', { name, exact: true })
      .and(tab.locator(':not(:disabled, [aria-busy=true], [aria-disabled=true])')),
  );

/** True while the page loads something. If a dialog is open, only the dialog counts. */
async function isLoading(tab) {
  if (await isAnyVisible(tab.getByRole('button', { name: retryButtonName }))) return false;
  if (await isAnyVisible(tab.getByRole('dialog')))
    return isAnyVisible(dialog(tab).locator(busySelector));
  // Parts below the window only load when the user scrolls to them.
  const isAnyInWindow = (elements) =>
    elements.some((element) => element.getBoundingClientRect().top < innerHeight);
  const isBusy = await onlyVisible(tab.locator(busySelector)).evaluateAll(isAnyInWindow);
  const textLength = await tab.evaluate('document.body.innerText.trim().length');
  return isBusy || textLength < 20;
}

/** Waits until the page has loaded everything. Returns false if this takes longer than the limit. */
export async function waitUntilIdle(tab, limit = 6000) {
  const end = Date.now() + limit;
  // The page counts as idle if it is so three times in a row.
  for (let idleChecks = 0; idleChecks < 3; await pause(70)) {
    if (Date.now() > end) return tab.isClosed();
    const isBusy = await isLoading(tab).catch(() => true);
    idleChecks = isBusy ? 0 : idleChecks + 1;
  }
  return true;
}
