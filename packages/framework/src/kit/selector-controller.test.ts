import { expect, test, vi } from 'vitest';
import type { Option } from '../options/options';
import { SelectorController, type SelectorSettings } from './selector-controller';

const offices = (): Option[] => [
  {
    id: 'north',
    displayName: 'North',
    selectable: false,
    children: [
      { id: 'n1', displayName: 'Bakery', children: [{ id: 'n1a', displayName: 'Ovens' }] },
      { id: 'n2', displayName: 'Café' },
    ],
  },
  { id: 'south', displayName: 'South', hasChildren: true, children: null },
];

function selector(offer: Partial<SelectorSettings> = {}) {
  const onApply = vi.fn();
  const controller = new SelectorController({
    options: offices(),
    value: [],
    isComplete: true,
    textOf: ({ displayName }) => displayName!,
    onApply,
    ...offer,
  });
  /**
   * Returns each row as text. Children are indented, "+" marks a collapsed row, "–" an expanded
   * one, and ">" the active one.
   */
  const lines = () => {
    const { rows, active } = controller.computeRows();
    return rows.map(({ option, level, isOpen, isMore }, index) => {
      const mark = isOpen === undefined || isMore ? '' : isOpen ? '–' : '+';
      return `${index === active ? '>' : ''}${' '.repeat(level - 1)}${mark}${isMore ? '…' : option.displayName}`;
    });
  };
  return { controller, lines, onApply };
}

test.each([
  ['', ['–North', ' –Bakery', '  Ovens', ' Café', '+South']],
  ['oven', ['–North', ' –Bakery', '>  Ovens']],
  ['BAK', ['–North', '> +Bakery']],
  [' cafe ', ['–North', '> Café']],
  ['north', ['>+North']],
  ['o', ['>–North', ' –Bakery', '  Ovens', ' Café', '+South']],
  ['west', []],
])(
  'A search for "%s" shows the matches below their parents, and activates the first match',
  (text, expected) => {
    const { controller, lines } = selector();
    controller.write(text);
    expect(lines()).toEqual(expected);
  },
);

test.each(['alvarez m', 'Marisol Alvarez'])('"%s" finds somebody listed by last name', (text) => {
  const { controller, lines } = selector({
    options: [{ id: 'W1', displayName: 'Alvarez, Marisol' }],
  });
  controller.write(text);
  expect(lines()).toEqual(['>Alvarez, Marisol']);
});

test('A collapsed tree is expanded after a search in it has been cleared', () => {
  const { controller, lines } = selector({ collapsed: true });
  expect(lines()).toEqual(['+North', '+South']);
  controller.write('oven');
  controller.write('');
  expect(lines()).toEqual(['–North', ' –Bakery', '  Ovens', ' Café', '+South']);
});

test('Opening an option loads its children page by page, and a failure closes it again', async () => {
  const options = offices();
  const south = options[1]!;
  const answers: (() => void)[] = [
    () =>
      Object.assign(south, {
        children: [{ id: 's1', displayName: 'Counter' }],
        showLoadMore: true,
      }),
    () =>
      Object.assign(south, {
        children: [...south.children!, { id: 's2', displayName: 'Delivery' }],
        showLoadMore: false,
      }),
  ];
  const onExpand = vi
    .fn()
    .mockRejectedValueOnce(new Error('No answer'))
    .mockImplementation(async () => answers.shift()!());
  const { controller, lines } = selector({ options, onExpand, collapsed: true });
  const open = () =>
    controller.toggle(controller.computeRows().rows.find(({ option }) => option === south)!);
  open();
  expect(lines()).toEqual(['+North', '–South']);
  await expect.poll(lines).toEqual(['+North', '+South']);
  open();
  await expect.poll(lines).toEqual(['+North', '–South', ' Counter', ' …']);
  controller.press(controller.computeRows().rows.at(-1)!);
  await expect.poll(lines).toEqual(['+North', '–South', ' Counter', ' Delivery']);
  expect(onExpand.mock.calls).toEqual([[south], [south], [south]]);
});

test('Options that exclude each other are never selected together, even by selecting all', () => {
  const options = ['a1', 'b1', 'a2', 'b2'].map((id) => ({ id, displayName: id }));
  const { controller } = selector({
    options,
    multiple: true,
    excludes: (one, other) => one.id.toString()[0] !== other.id.toString()[0],
  });
  const rowsOf = (isFree: boolean) =>
    controller.computeRows().rows.filter(({ option }) => !option.disabled === isFree);
  const free = () => rowsOf(true).map(({ option }) => option.id);
  const press = (id: string) =>
    controller.press(controller.computeRows().rows.find(({ option }) => option.id === id)!);
  press('b1');
  expect(free()).toEqual(['b1', 'b2']);
  press('b1');
  expect(free()).toHaveLength(4);
  controller.pick(options, true);
  expect([...controller.chosenOptions.keys()]).toEqual(['a1', 'a2']);
  press('a1');
  press('b2');
  expect([...controller.chosenOptions.keys()]).toEqual(['a2']);
});

test('An exclusive option replaces all others, and is removed when another one is chosen', () => {
  const { controller } = selector({
    options: [{ id: 'none', isAlone: true }, { id: 'a' }, { id: 'b' }],
    value: [{ id: 'none', isAlone: true }],
    multiple: true,
  });
  const chosenAfter = (id: string) => {
    controller.press(controller.computeRows().rows.find(({ option }) => option.id === id)!);
    return [...controller.chosenOptions.keys()];
  };
  expect(['a', 'b', 'none'].map(chosenAfter)).toEqual([['a'], ['a', 'b'], ['none']]);
});

test('The keyboard moves through the tree, opens and closes options, and chooses one', () => {
  const { controller, lines, onApply } = selector();
  const press = (...keys: string[]) => keys.map((key) => controller.pressKey(key, false));
  press('ArrowDown', 'ArrowLeft');
  expect(lines()).toEqual(['>+North', '+South']);
  press('ArrowUp', 'ArrowDown', 'Enter', 'b');
  expect(lines()).toEqual(['–North', '> –Bakery', '  Ovens', ' Café', '+South']);
  expect(onApply).not.toHaveBeenCalled();
  press('End', 'PageUp', 'ArrowDown', 'Enter');
  expect(onApply.mock.calls).toEqual([[[controller.settings.options[0]!.children![0]]]]);
  // In a search field with text, these keys move the cursor.
  controller.write('oven');
  expect(
    ['ArrowLeft', 'ArrowRight', 'Home', ' ', 'a'].map((key) => controller.pressKey(key, true)),
  ).toEqual(Array(5).fill(false));
});
