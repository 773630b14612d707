/*
 * Renders references to icons and measures them until their drawings arrive.
 */
import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { drawPageGlyphs } from './page-glyphs';

test('Draws known icons, uses a neutral icon for unknown names, and ignores other references', async () => {
  drawPageGlyphs();
  const container = document.body.appendChild(document.createElement('div'));
  const draw = (id: string) =>
    render(
      html`<svg zrt-glyph width="20" height="20"><use href=${`#${id}`}></use></svg><svg><use href="#gradient"></use></svg>`,
      container,
    );
  // A reference without a target draws nothing and has the width 0.
  const width = () => container.querySelector('use')!.getBoundingClientRect().width;
  // "constructor" is a name that plain objects inherit, so a careless lookup would find something
  // that isn't a drawing.
  for (const id of [
    'zarnet-g-glyph-cross-close',
    'zarnet-g-glyph-nobody-drew-this',
    'constructor',
  ]) {
    // The first call adds the elements, and later ones change just `href`, so both kinds of
    // observed changes are tested.
    draw(id);
    await expect.poll(width).toBeGreaterThan(5);
  }
  expect(document.getElementById('gradient')).toBeNull();
});
