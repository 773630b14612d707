import { html, nothing } from 'lit';

export const glyph = (name: string, slot?: string) => html`
  <svg slot=${slot ?? nothing} zrt-glyph aria-hidden="true"><use href="#zarnet-g-glyph-${name}"></use></svg>
`;
