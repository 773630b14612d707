import { groupBy } from 'es-toolkit';
import { html, nothing, type TemplateResult } from 'lit';
import { isValidElement, type ReactElement } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import type { Description, Feature } from './description';
import { markupOf } from './markup';
import type { Page } from './page';

export type Settings = { lang: 'en' | 'es'; dir: 'ltr' | 'rtl' };

const choices = {
  lang: { en: 'English', es: 'Español' },
  dir: { ltr: 'Left to right', rtl: 'Right to left' },
};

/**
 * Draws the page around the elements. Only the elements themselves use the selected language and
 * direction.
 */
export function galleryView(
  tags: string[],
  current: string,
  settings: Settings,
  change: (settings: Settings) => void,
  content: TemplateResult,
) {
  const choice = (name: keyof Settings, label: string) => html`
    <select aria-label=${label} @change=${(event: Event) => change({ ...settings, [name]: (event.target as HTMLSelectElement).value })}>
      ${Object.entries(choices[name]).map(
        ([value, text]) =>
          html`<option value=${value} ?selected=${value === settings[name]}>${text}</option>`,
      )}
    </select>
  `;
  return html`
    <header class="gallery-bar" lang="en" dir="ltr">
      <a href="#">Elements</a>
      ${choice('lang', 'Language')} ${choice('dir', 'Direction')}
    </header>
    <div class="gallery" lang="en" dir="ltr">
      <nav aria-label="Elements">
        ${tags.map((tag) => html`<a href="#?element=${tag}" aria-current=${tag === current ? 'page' : nothing}>${tag}</a>`)}
      </nav>
      <main>${content}</main>
    </div>
  `;
}

export const welcomeView = (count: number) => html`
  <h1>Elements</h1>
  <p class="gallery-about">${count} elements, each with every state it can be in and the markup for it. Choose one.</p>
  <p class="gallery-about">
    ${withCode('`gallery/errands` is a whole application to copy:')} <a href="/#?app=ERRANDS">see it at work</a>.
  </p>
  <p class="gallery-about">
    ${withCode('In React, `zrt-pager` is the component `ZrtPager`: it takes the properties under their names, and `onZrtEventPagerPageChange` listens for its event `zrtEventPagerPageChange`.')}
  </p>
`;

export const pageView = (
  tag: string,
  page: Page,
  { text, imports, features }: Description,
  settings: Settings,
) => html`
  <h1>${tag}</h1>
  <p class="gallery-about">${withCode(text)}</p>
  <div class="gallery-page">
    <div class="gallery-states">
      ${Object.entries(page.states).map(
        ([name, state]) => html`
          <section class="zrt-container">
            <h2>${name}</h2>
            ${stateView(state, settings)}
          </section>
        `,
      )}
    </div>
    <aside aria-label="What it offers">
      ${imports.length > 0 ? html`<h2>In markup and in React</h2><pre tabindex="0">${imports.join('\n')}</pre>` : nothing} ${featureLists(features)}
    </aside>
  </div>
`;

/** Shows the parts of a text between backticks as code. */
const withCode = (text: string) =>
  text.split('`').map((part, index) => (index % 2 ? html`<code>${part}</code>` : part));

/** The headings of the groups. React components have their own name as heading. */
const titles = {
  property: 'Properties',
  method: 'Methods',
  attr: 'Attributes',
  fires: 'Events',
  slot: 'Slots',
  csspart: 'Parts',
};

function featureLists(features: Feature[]) {
  const groups: Record<string, Feature[]> = groupBy(features, ({ kind }) => kind);
  const kinds = [...new Set([...Object.keys(titles), ...Object.keys(groups)])].filter(
    (kind) => groups[kind],
  );
  return kinds.map(
    (kind) => html`
      <h2>${Object.hasOwn(titles, kind) ? titles[kind as keyof typeof titles] : kind}</h2>
      <dl>${groups[kind]!.map(({ name, text }) => html`<dt><code>${name}</code></dt><dd>${withCode(text)}</dd>`)}</dl>
    `,
  );
}

function stateView(draw: () => TemplateResult | ReactElement, { lang, dir }: Settings) {
  const state = draw();
  const content = isValidElement(state)
    ? Object.assign(new ComponentPlace(), { view: state })
    : state;
  const write = ({ currentTarget }: Event) => {
    (currentTarget as Element).querySelector('pre')!.textContent = markupOf(
      draw() as TemplateResult,
    );
  };
  return html`
    <div class="gallery-stage" lang=${lang} dir=${dir}>${content}</div>
    ${isValidElement(state) ? nothing : html`<details @toggle=${write}><summary>Markup</summary><pre tabindex="0"></pre></details>`}
  `;
}

/** An element that shows a React component while it is on the page. */
class ComponentPlace extends HTMLElement {
  view?: ReactElement;
  private root?: Root;

  connectedCallback() {
    this.root = createRoot(this);
    flushSync(() => this.root!.render(this.view));
  }
  disconnectedCallback() {
    this.root?.unmount();
  }
}
customElements.define('gallery-component', ComponentPlace);
