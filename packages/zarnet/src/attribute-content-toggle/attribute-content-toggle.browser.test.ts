/*
 * Draws a toggle with a second one nested in its `closed` child, changes the control's attribute
 * and checks which `b` is visible.
 */
import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import './attribute-content-toggle';

test('Shows the child for the current value, or else the fallback', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  const draw = (status: string, more: unknown = '') =>
    render(
      html`
        <button id="control" data-status=${status}>Status</button>
        <zrt-attribute-content-toggle for="control" attribute="data-status">
          <b data-attribute-value="open">Open</b>
          <div data-attribute-value="closed">
            <zrt-attribute-content-toggle for="control" attribute="title">
              <b data-attribute-value="closed">Inner</b><b data-attribute-fallback>!</b>
            </zrt-attribute-content-toggle>
          </div>
          <b data-attribute-fallback>Unknown</b>
          ${more}
        </zrt-attribute-content-toggle>
      `,
      container,
    );
  // Polls, because the toggle hears of a changed attribute through a mutation observer, after the
  // render.
  const shows = (expected: string) =>
    vi.waitFor(() => {
      const shown = [...container.querySelectorAll('b')].filter((child) => child.checkVisibility());
      expect(shown.map((child) => child.textContent)).toEqual([expected]);
    });
  draw('open');
  await shows('Open');
  // The button has no `title`, so the nested toggle shows its fallback. `Inner` would appear if
  // the outer toggle also chose among nested children.
  draw('closed');
  await shows('!');
  // Every plain object inherits a `constructor`, so this value must not count as a match.
  draw('constructor');
  await shows('Unknown');
  draw('paid', html`<b data-attribute-value="paid">Paid</b>`);
  await shows('Paid');
});
