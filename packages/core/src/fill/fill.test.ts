import { expect, test } from 'vitest';
import { fill } from './fill';

test.each([
  ['{0} of {1}, {0}', ['$&', 2], '$& of 2, $&'],
  ['{0} {1} {2}', ['{1}', null], '{1}  {2}'],
  ['{{name}} {{ name }} {{toString}} {0}', { name: 'Ann' }, 'Ann Ann {{toString}} {0}'],
  ['Page @, ann@firm', 3, 'Page 3, ann3firm'],
  ['@ is too large', '$& @ {0}.pdf', '$& @ {0}.pdf is too large'],
  ['Until {0}. Ask {1}.', ['5:00 p. m.', 'Ann'], 'Until 5:00 p. m. Ask Ann.'],
  ['{{name}}. {{name}}.pdf', { name: 'Acme Inc.' }, 'Acme Inc. Acme Inc..pdf'],
  ['{0} is hired', ['Clay\u202ewell \u2067שלום'], 'Claywell שלום is hired'],
])('Fills the text %s with %j', (text, values, expected) => {
  expect(fill(text, values)).toBe(expected);
});
