import { expect, test } from 'vitest';
import { Choices, type Wanted } from './choices';

const letters = ['a', 'b', 'c', 'd', 'e'].map((id) => ({ id, displayName: id }));

function open() {
  const asked: Wanted[] = [];
  const answers: (() => void)[] = [];
  const choices = new Choices(async (wanted) => {
    asked.push(wanted);
    await new Promise<void>((resolve) => answers.push(resolve));
    const { page, search, above } = wanted;
    if (search) return { options: letters.filter(({ id }) => id === search), isLast: true };
    const options = letters.slice(page * 2, page * 2 + 2).map((one) => (above ? { ...one, id: `${above.id}.${one.id}` } : one));
    return { options, isLast: page === 2 };
  }, 'letters');
  const answer = async () => {
    for (const settle of answers.splice(0)) settle();
    await new Promise((resolve) => setTimeout(resolve));
  };
  return { choices, asked, answer, shown: () => choices.shown.options.map(({ id }) => id).join('') };
}

test('after several searches the list is there again, and goes on with its next page', async () => {
  const { choices, answer, shown, asked } = open();
  void choices.open();
  await answer();
  void choices.more();
  await answer();
  for (const text of ['e', 'b']) void choices.find(text);
  await answer();
  expect([shown(), choices.shown.isLast]).toEqual(['b', true]);
  choices.clear();
  expect([shown(), choices.shown.isLast]).toEqual(['abcd', false]);
  void choices.more();
  await answer();
  expect([shown(), choices.shown.isLast, asked.at(-1)!.page]).toEqual(['abcde', true, 2]);
});

test('what an option holds comes page by page, and none twice', async () => {
  const { choices, answer } = open();
  void choices.open();
  await answer();
  const [first] = choices.shown.options;
  void choices.expand(first!);
  await answer();
  // Two presses on "more", before the first has done anything.
  void choices.expand(first!);
  void choices.expand(first!);
  await answer();
  expect(first!.children?.map(({ id }) => id)).toEqual(['a.a', 'a.b', 'a.c', 'a.d']);
  expect(first!.showLoadMore).toBe(true);
});
