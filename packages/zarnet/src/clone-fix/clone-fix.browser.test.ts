import { expect, test } from 'vitest';
import './clone-fix';

test('A copied element is replaced by its content, but a moved one stays', () => {
  document.body.innerHTML =
    '<div><zrt-clone-fix><b slot="start">a</b><i>b</i></zrt-clone-fix></div><section><p></p></section>';
  const original = document.querySelector('zrt-clone-fix')!;
  const section = document.querySelector('section')!;
  section.append(original.cloneNode(true));
  expect(section.innerHTML).toBe('<p></p><b slot="start">a</b><i>b</i>');
  section.replaceChildren(original);
  expect(original.parentElement).toBe(section);
  expect(original.children).toHaveLength(2);
});
