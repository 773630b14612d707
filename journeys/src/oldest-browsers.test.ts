import { expect, test } from 'vitest';
import { button, menuitem, signIn, visitorPage } from './walk';

/** Removes the functions that Safari 15.4 doesn't have and the portal uses. */
function removeNewFunctions() {
  const { supports } = CSS;
  CSS.supports = (...feature: [string]) =>
    !/:state|:popover-open/.test(feature.join()) && supports.apply(CSS, feature);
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
  const OriginalRegExp = RegExp;
  window.RegExp = new Proxy(OriginalRegExp, {
    apply: (_, self, [source, flags]) => {
      if (`${source}`.includes('(?<=') || `${source}`.includes('(?<!'))
        throw new SyntaxError(`No lookbehind: ${source}`);
      return Reflect.apply(OriginalRegExp, self, [source, flags]);
    },
  });
}

test('A user can sign in, use a menu and save in the oldest supported browsers', async () => {
  const page = await visitorPage({ path: '/#?app=COMPANY_DOCS&clients=A10071' });
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  await page.addInitScript(removeNewFunctions);
  await page.reload();
  await signIn(page, 'admin');
  await button(page, 'Actions for Closing checklist').click();
  await menuitem(page, 'Edit').click();
  await page.getByLabel('Name').fill('Closing checklist for nights');
  await button(page, 'Save').click();
  await button(page, 'Actions for Closing checklist for nights').waitFor();
  expect(errors).toEqual([]);
});
