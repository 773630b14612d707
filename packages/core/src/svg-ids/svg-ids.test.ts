import { expect, test, vi } from 'vitest';
import { uniquifySvgIds } from './svg-ids';

test('Replaces ids and all references to them, but no text that only looks like an id', () => {
  vi.spyOn(Math, 'random').mockReturnValue(0.0000421);
  const drawing = (
    a: string,
    ab: string,
    end: string,
  ) => `<svg aria-labelledby="t ${a}" aria-label="a ab">
    <style>#${a} .x, #${ab}{fill:#abc} .y{stroke:#a}</style>
    <defs>
      <linearGradient id="${a}" href='#${ab}'/><path id="${ab}" d="M0 0 a 5 5 ab" fill="#abc"/>
      <animate id="${end}" begin="0s;${end}.end+1s"/>
    </defs>
    <a id="b" href="#${ab}"><title id="t">a ab</title><g fill="url(#${a})" mask="url('#${ab}')" style="fill:url(&quot;#${a}&quot;)"/></a></svg>`;
  expect(uniquifySvgIds(drawing('a', 'abc', 'end'))).toBe(
    drawing('a-000042', 'abc-000042', 'end-000042'),
  );
});

test('Two copies of the same drawing get different ids', () => {
  const drawing =
    '<svg><defs><path id="a"/><path id="b"/></defs><use href="#a"/><use href="#b"/></svg>';
  expect(uniquifySvgIds(drawing)).not.toBe(uniquifySvgIds(drawing));
});

test.each([
  '',
  ' <svg><defs><g id="a"/></defs></svg>',
  '<svg id="a"><g/></svg>',
  '<svg><defs><g/></defs><g id="a"/></svg>',
])('Leaves a text without ids in `<defs>` unchanged: %s', (text) =>
  expect(uniquifySvgIds(text)).toBe(text),
);
