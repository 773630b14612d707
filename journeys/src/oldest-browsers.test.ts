import { expect, test } from 'vitest';
import { button, menuitem, signIn, visitorPage } from './walk';

/** Removes the functions that Safari 15.4 doesn't have and the portal uses. */
function grow15() {
  const { supports } = CSS;
  CSS.supports = (...asked: [string]) =>
    !/:state|:popover-open/.test(asked.join()) && supports.apply(CSS, asked);
  const missing: [object, ...string[]][] = [
    [Array.prototype, 'toReversed', 'toSorted', 'toSpliced', 'with'],
    [URL, 'canParse'],
    [URLSearchParams.prototype, 'size'],
    [AbortSignal, 'timeout', 'any'],
    [Element.prototype, 'checkVisibility'],
    [HTMLElement.prototype, 'attachInternals', 'popover', 'showPopover', 'hidePopover'],
    [HTMLFormElement.prototype, 'requestSubmit'],
    [window, 'ElementInternals', 'navigation', 'requestIdleCallback'],
  ];
  for (const [owner, ...names] of missing)
    for (const name of names) Reflect.deleteProperty(owner, name);
  const Known = RegExp;
  window.RegExp = new Proxy(Known, {
    apply: (_, self, [source, flags]) => {
      if (`${source}`.includes('(?<=') || `${source}`.includes('(?<!'))
        throw new SyntaxError(`No lookbehind: ${source}`);
      return Reflect.apply(Known, self, [source, flags]);
    },
  });
}

test('A user can sign in, use a menu and save in the oldest supported browsers', async () => {
  const page = await visitorPage({ path: '/#?app=COMPANY_DOCS&clients=A10071' });
  const faults: string[] = [];
  page.on('pageerror', ({ message }) => faults.push(message));
  await page.addInitScript(grow15);
  await page.reload();
  await signIn(page, 'admin');
  await button(page, 'Actions for Closing checklist').click();
  await menuitem(page, 'Edit').click();
  await page.getByLabel('Name').fill('Closing checklist for nights');
  await button(page, 'Save').click();
  await button(page, 'Actions for Closing checklist for nights').waitFor();
  expect(faults).toEqual([]);
});
