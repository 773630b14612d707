import { html, nothing, type TemplateResult } from 'lit';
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
        ${tags.map((tag) => html`<a href="#${tag}" aria-current=${tag === current ? 'page' : nothing}>${tag}</a>`)}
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
            <div class="gallery-stage">${state()}</div>
          </section>
        `,
      )}
    </div>
    <aside lang="en" aria-label="What it offers">
      ${properties.length > 0 ? list('Properties', properties.map(propertyRow)) : nothing} ${featureList('Attributes', features, 'attr')}
      ${featureList('Events', features, 'fires')} ${featureList('Slots', features, 'slot')} ${featureList('Parts', features, 'csspart')}
    </aside>
  </div>
`;

const propertyRow = ({ name, attribute, value }: PropertyRow) => html`
  <dt><code>${name}</code></dt>
  <dd>${attribute && attribute !== name ? html`attribute <code>${attribute}</code>` : nothing} ${value ? html`default <code>${value}</code>` : 'not set'}</dd>
`;

function featureList(title: string, features: Feature[], kind: Feature['kind']) {
  const rows = features.filter((feature) => feature.kind === kind);
  if (rows.length === 0) return nothing;
  return list(
    title,
    rows.map(({ name, text }) => html`<dt><code>${name}</code></dt><dd>${text}</dd>`),
  );
}

const list = (title: string, rows: TemplateResult[]) => html`
  <h2>${title}</h2>
  <dl>${rows}</dl>
`;
