import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import './indication-group';

test.each([
  ['ltr', 'right'],
  ['rtl', 'left'],
] as const)('In the direction %s, the badge is on the upper %s corner', async (dir, side) => {
  const container = document.body.appendChild(
    Object.assign(document.createElement('div'), { dir }),
  );
  container.style.padding = '40px';
  render(
    html`<zrt-indication-group><b slot="indication">3</b><button>Messages</button></zrt-indication-group>`,
    container,
  );
  const rectangle = (selector: string) =>
    container.querySelector(selector)!.getBoundingClientRect();
  await vi.waitFor(() => {
    const badge = rectangle('b');
    const corner = rectangle('zrt-indication-group');
    expect(badge.left + badge.width / 2).toBeCloseTo(corner[side]);
    expect(badge.top + badge.height / 2).toBeCloseTo(corner.top);
    expect(corner.width).toBeCloseTo(rectangle('button').width);
  });
});
