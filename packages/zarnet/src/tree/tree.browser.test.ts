import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../button/button';
import '../expand-collapse-behavior/expand-collapse-behavior';
import '../treeitem/treeitem';
import './tree';

const box = (id: string) =>
  html`<input slot="start" type="checkbox" id=${id} /><label for=${id}>${id}</label>`;
const leaf = (id: string) => html`<zrt-treeitem>${box(id)}</zrt-treeitem>`;

test.each([
  { dir: 'ltr', inward: '{ArrowRight}', outward: '{ArrowLeft}' },
  { dir: 'rtl', inward: '{ArrowLeft}', outward: '{ArrowRight}' },
])(
  'The arrow keys move through the tree, and expand and collapse a branch, in the direction $dir',
  async ({ dir, inward, outward }) => {
    const container = document.body.appendChild(
      Object.assign(document.createElement('div'), { dir }),
    );
    render(
      html`
      <zrt-tree aria-label="Organisation">
        <zrt-treeitem id="branch">
          <zrt-button slot="start" aria-controls="nested"><zrt-expand-collapse-behavior></zrt-expand-collapse-behavior></zrt-button>
          ${box('Kitchen')}
          <zrt-tree slot="nested" id="nested">${leaf('Bakers')}${leaf('Cleaners')}</zrt-tree>
        </zrt-treeitem>
        ${leaf('Office')}
      </zrt-tree>
    `,
      container,
    );
    const branch = container.querySelector('#branch')!;
    await expect.poll(() => branch.ariaExpanded).toBe('false');
    expect([...container.querySelectorAll('zrt-tree')].map((tree) => tree.role)).toEqual([
      'tree',
      'group',
    ]);
    const press = async (keys: string) => {
      await userEvent.keyboard(keys);
      return document.activeElement?.id;
    };
    container.querySelector<HTMLElement>('#Kitchen')!.focus();
    expect(await press('{ArrowDown}')).toBe('Office');
    expect(await press('{ArrowUp}')).toBe('Kitchen');
    expect(await press(inward)).toBe('Kitchen');
    await expect.poll(() => branch.ariaExpanded).toBe('true');
    expect(await press('{ArrowDown}')).toBe('Bakers');
    expect(await press(outward)).toBe('Kitchen');
    expect(await press(inward)).toBe('Bakers');
    expect(await press('{End}')).toBe('Office');
    expect(await press(`{Home}${outward}`)).toBe('Kitchen');
    await expect.poll(() => branch.ariaExpanded).toBe('false');
  },
);

test('A tree inside another tree is a branch of it', async () => {
  const container = document.body.appendChild(
    Object.assign(document.createElement('div'), { role: 'tree' }),
  );
  const tree = container.appendChild(document.createElement('zrt-tree'));
  await expect.poll(() => tree.role).toBe('group');
});
