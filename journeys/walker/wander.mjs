import { clickOptions, isAnyVisible, onlyVisible } from './page.mjs';

const roles = ['button', 'link', 'tab', 'menuitem', 'option', 'treeitem'].map(
  (role) => `[role=${role}]`,
);
const isFree = ':not(:disabled, [readonly], [aria-disabled=true], [aria-busy=true])';
const fields = `:is(input:not([type=file], [type=radio], [type=checkbox]), select, textarea)${isFree}`;
/** Links to other sites are left out, as they would lead out of the portal. */
const pressable = `:is(button, a[href^="#"], [type=radio], [type=checkbox], ${roles})${isFree}`;

/** Values that most fields accept, by the field's label. The first rule that matches applies. */
const plausibleValues = [
  { label: /routing/i, value: '021000021' },
  { label: /zip|postal/i, value: '43215' },
  { label: /social|tax/i, value: '611200009' },
  { label: /mail/i, value: 'ida@example.com' },
  { label: /phone/i, value: '6145550199' },
  { label: /amount|pay|hours|percent|rate|number|\$/i, value: '12' },
  { label: /search/i, value: 'a' },
  { label: /(?:)/, value: 'Rye and spelt' },
];
/** Values that a page must show or refuse without breaking. */
const difficultValues = [
  '<img src=x onerror=alert(1)>',
  '"><script>alert(1)</script>',
  '=HYPERLINK("https://evil.example")',
  'Ann \u202Etxt.exe',
  'Ann O’Neil & “Söhne” 🥐',
  '   ',
  '-1',
  '99999999999999999999',
  '../../%00',
  'long '.repeat(1000),
];

async function fill({ random, typed }, field) {
  const describe = (element) => ({
    label: element.getAttribute('aria-label') ?? element.labels?.[0]?.textContent ?? element.name,
    type: element.type,
    optionCount: element.options?.length,
  });
  const { label, type, optionCount } = await field.evaluate(describe, undefined, clickOptions);
  if (optionCount) return field.selectOption({ index: random.upTo(optionCount) }, clickOptions);
  if (type === 'date')
    return field.fill(`2027-0${1 + random.upTo(9)}-1${random.upTo(10)}`, clickOptions);
  const plausible = plausibleValues.find((rule) => rule.label.test(label));
  const value = random.chance(0.3) ? random.pick(difficultValues) : plausible.value;
  typed.push(value);
  await field.fill(value, clickOptions);
}

/** Fills in the form on the screen and sends it, or presses any element. */
export async function wander(walk, tab) {
  const { random, note } = walk;
  const overlays = onlyVisible(
    tab.getByRole('dialog').or(tab.getByRole('menu')).or(tab.getByRole('listbox')),
  );
  const hasOverlay = (await overlays.count()) > 0;
  const screen = hasOverlay ? overlays.last() : tab.locator('main').first();

  const visibleFields = onlyVisible(screen.locator(fields));
  if ((await isAnyVisible(visibleFields)) && random.chance(0.4)) {
    const fieldCount = Math.min(12, await visibleFields.count());
    note(`fill in ${fieldCount} fields`);
    for (let index = 0; index < fieldCount; index += 1) await fill(walk, visibleFields.nth(index));
    const sendButtons = onlyVisible(screen.locator(`[data-variant=primary]${isFree}`));
    if (await isAnyVisible(sendButtons)) await walk.press(tab, sendButtons.last());
    return;
  }

  const elements = onlyVisible(screen.locator(pressable));
  const elementCount = await elements.count();
  if (elementCount === 0) return tab.keyboard.press('Escape');
  const element = elements.nth(random.upTo(elementCount));
  const name = await element.evaluate((one) => one.getAttribute('aria-label') ?? one.textContent);
  note(`press “${name.trim().slice(0, 60)}”`);
  await walk.press(tab, element);
}
