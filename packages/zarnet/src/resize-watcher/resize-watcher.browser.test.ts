import { html, render } from 'lit';
import { expect, test } from 'vitest';
import './resize-watcher';

test.each([
  [
    'around its content',
    (listen: (event: Event) => void) =>
      html`<zrt-resize-watcher @zrtEventResizeWatcherResize=${listen}><p>Tile</p></zrt-resize-watcher>`,
  ],
  [
    'beside the content, in a row that has no box',
    (listen: (event: Event) => void) =>
      html`<div style="display: contents"><zrt-resize-watcher @zrtEventResizeWatcherResize=${listen}></zrt-resize-watcher><p>Tile</p></div>`,
  ],
])('The resize watcher reports each new width %s', async (_, content) => {
  const container = document.body.appendChild(document.createElement('div'));
  Object.assign(container.style, { width: '500px', display: 'flex', flexDirection: 'column' });
  const widths: number[] = [];
  render(
    content((event) => {
      widths.push((event as CustomEvent<number>).detail);
      // A change of the height must not fire an event, because only the width is watched.
      container.querySelector('p')!.append(document.createElement('br'), 'narrow');
    }),
    container,
  );
  await expect.poll(() => widths).toEqual([500]);
  container.hidden = true;
  await new Promise(requestAnimationFrame);
  container.hidden = false;
  container.style.width = '440px';
  await expect.poll(() => widths).toEqual([500, 440]);
});
