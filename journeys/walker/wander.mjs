import { clickOptions, isAnyVisible, onlyVisible } from './page.mjs';

const roles = ['button', 'link', 'tab', 'menuitem', 'option', 'treeitem'].map(
  (role) => `[role=${role}]`,
);
const isFree = ':not(:disabled, [readonly], [aria-disabled=true], [aria-busy=true])';
const fields = `:is(input:not([type=file], [type=radio], [type=checkbox]), select, textarea)${isFree}`;
/** Links to elsewhere would lead out of the portal. */
const pressable = `:is(button, a[href^="#"], [type=radio], [type=checkbox], ${roles})${isFree}`;

/** What most fields take, by what they are called. */
const plausible = [
  [/routing/i, '021000021'],
  [/zip|postal/i, '43215'],
  [/social|tax/i, '611200009'],
  [/mail/i, 'ida@example.com'],
  [/phone/i, '6145550199'],
  [/amount|pay|hours|percent|rate|number|\$/i, '12'],
  [/search/i, 'a'],
  [/./, 'Rye and spelt'],
];
const hostile = [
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
  const aboutIt = (element) => ({
    label: element.getAttribute('aria-label') ?? element.labels?.[0]?.textContent ?? element.name,
    type: element.type,
    choices: element.options?.length,
  });
  const { label, type, choices } = await field.evaluate(aboutIt, undefined, clickOptions);
  if (choices) return field.selectOption({ index: random.upTo(choices) }, clickOptions);
  if (type === 'date')
    return field.fill(`2027-0${1 + random.upTo(9)}-1${random.upTo(10)}`, clickOptions);
  const value = random.chance(0.3)
    ? random.pick(hostile)
    : plausible.find(([name]) => name.test(label || '-'))[1];
  typed.push(value);
  await field.fill(value, clickOptions);
}

/**
 * Does what the screen offers: fills in the form that stands there and sends it, or presses
 * anything.
 */
export async function wander(walk, tab) {
  const { random, note } = walk;
  const over = onlyVisible(
    tab.getByRole('dialog').or(tab.getByRole('menu')).or(tab.getByRole('listbox')),
  );
  const place = (await over.count()) > 0 ? over.last() : tab.locator('main').first();
  const open = onlyVisible(place.locator(fields));
  if ((await isAnyVisible(open)) && random.chance(0.4)) {
    const count = Math.min(12, await open.count());
    note(`fill in ${count} fields`);
    for (let at = 0; at < count; at += 1) await fill(walk, open.nth(at));
    const send = onlyVisible(place.locator(`[data-variant=primary]${isFree}`));
    if (await isAnyVisible(send)) await walk.press(tab, send.last());
    return;
  }
  const all = onlyVisible(place.locator(pressable));
  const count = await all.count();
  if (count === 0) return tab.keyboard.press('Escape');
  const one = all.nth(random.upTo(count));
  note(
    `press “${await one.evaluate((element) => (element.getAttribute('aria-label') ?? element.textContent).trim().slice(0, 60))}”`,
  );
  await walk.press(tab, one);
}
