import { groupBy } from 'es-toolkit';
import { html, nothing, type TemplateResult } from 'lit';
import { isValidElement, type ReactElement } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import type { Description, Feature, Page } from './page';
import type { PropertyRow } from './properties';

export type Settings = { lang: 'en' | 'es'; dir: 'ltr' | 'rtl' };

const choices = { lang: { en: 'English', es: 'Español' }, dir: { ltr: 'Left to right', rtl: 'Right to left' } };

export function galleryView(
  tags: string[],
  current: string,
  settings: Settings,
  change: (settings: Settings) => void,
  content: TemplateResult,
) {
  const choice = (name: keyof Settings, label: string) => html`
    <label>
      ${label}
      <select @change=${(event: Event) => change({ ...settings, [name]: (event.target as HTMLSelectElement).value })}>
        ${Object.entries(choices[name]).map(
          ([value, text]) => html`<option value=${value} ?selected=${value === settings[name]}>${text}</option>`,
        )}
      </select>
    </label>
  `;
  return html`
    <header class="gallery-bar" lang="en">
      <a href="#">Elements</a>
      ${choice('lang', 'Language')} ${choice('dir', 'Direction')}
    </header>
    <div class="gallery">
      <nav lang="en" aria-label="Elements">
        ${tags.map((tag) => html`<a href="#?element=${tag}" aria-current=${tag === current ? 'page' : nothing}>${tag}</a>`)}
      </nav>
      <main>${content}</main>
    </div>
  `;
}

export const welcomeView = (count: number) => html`
  <h1 lang="en">Elements</h1>
  <p lang="en">${count} elements, each with every state it can be in. Choose one.</p>
`;

export const pageView = (tag: string, page: Page, { text, features }: Description, properties: PropertyRow[]) => html`
  <h1 lang="en">${tag}</h1>
  <p lang="en" class="gallery-about">${text}</p>
  <div class="gallery-page">
    <div class="gallery-states">
      ${Object.entries(page.states).map(
        ([name, state]) => html`
          <section class="zrt-container">
            <h2 lang="en">${name}</h2>
            <div class="gallery-stage">${stateView(state())}</div>
          </section>
        `,
      )}
    </div>
    <aside lang="en" aria-label="What it offers">
      ${properties.length > 0 ? list('Properties', properties.map(propertyRow)) : nothing} ${featureLists(features)}
    </aside>
  </div>
`;

const propertyRow = ({ name, attribute, value }: PropertyRow) => html`
  <dt><code>${name}</code></dt>
  <dd>${attribute && attribute !== name ? html`attribute <code>${attribute}</code>` : nothing} ${value ? html`default <code>${value}</code>` : 'not set'}</dd>
`;

/** Under their own name stand the components of the page kit. */
const titles = { attr: 'Attributes', fires: 'Events', slot: 'Slots', csspart: 'Parts' };

function featureLists(features: Feature[]) {
  const groups: Record<string, Feature[]> = groupBy(features, ({ kind }) => kind);
  const kinds = [...new Set([...Object.keys(titles), ...Object.keys(groups)])].filter((kind) => groups[kind]);
  return kinds.map((kind) =>
    list(
      Object.hasOwn(titles, kind) ? titles[kind as keyof typeof titles] : kind,
      groups[kind]!.map(({ name, text }) => html`<dt><code>${name}</code></dt><dd>${text}</dd>`),
    ),
  );
}

/** Where a component of the page kit is drawn, for as long as it is on the page. */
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

const stateView = (state: TemplateResult | ReactElement) =>
  isValidElement(state) ? Object.assign(new ComponentPlace(), { view: state }) : state;

const list = (title: string, rows: TemplateResult[]) => html`
  <h2>${title}</h2>
  <dl>${rows}</dl>
`;
