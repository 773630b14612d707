/*
 * Draws the gallery as lit templates: a bar with the settings, a list of links, and the content,
 * for which there is a welcome text and a page about one element. The current tag and settings
 * come from the caller, and a changed setting goes back through a callback. A state of a page is
 * either a lit template, shown with its markup, or a React element, hosted in a custom element
 * that keeps a React root while it is connected.
 */
import { groupBy } from 'es-toolkit';
import { html, nothing, type TemplateResult } from 'lit';
import { isValidElement, type ReactElement } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import type { Description, Feature } from './description';
import { markupOf } from './markup';
import type { Page } from './page';

export type Settings = { lang: 'en' | 'es'; dir: 'ltr' | 'rtl' };

/**
 * The keys become the option values that are handed back, so they must be the members of Settings.
 */
const settingTexts = {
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
  const settingField = (name: keyof Settings, label: string) => {
    // Passes on a copy with one field replaced and leaves the given settings as they are.
    const changeSetting = ({ target }: Event) =>
      change({ ...settings, [name]: (target as HTMLSelectElement).value });
    const options = Object.entries(settingTexts[name]).map(
      ([value, text]) =>
        html`<option value=${value} ?selected=${value === settings[name]}>${text}</option>`,
    );
    return html`<select aria-label=${label} @change=${changeSetting}>${options}</select>`;
  };
  // In the links below, lit's "nothing" removes aria-current altogether from those that are not
  // current.
  return html`
    <header class="gallery-bar" lang="en" dir="ltr">
      <a href="#">Elements</a>
      ${settingField('lang', 'Language')} ${settingField('dir', 'Direction')}
    </header>
    <div class="gallery" lang="en" dir="ltr">
      <nav aria-label="Elements">
        ${tags.map((tag) => html`<a href="#?element=${tag}" aria-current=${tag === current ? 'page' : nothing}>${tag}</a>`)}
      </nav>
      <main>${content}</main>
    </div>
  `;
}

/**
 * Uses withCode, a constant declared further down, which works because the call happens only when
 * the view is drawn.
 */
export const welcomeView = (count: number) => html`
  <h1>Elements</h1>
  <p class="gallery-about">Choose one of ${count} elements to see all its states, and the markup for them.</p>
  <p class="gallery-about">
    ${withCode('`gallery/errands` is a sample application that you can copy:')} <a href="/#?app=ERRANDS">open it</a>.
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
        ([name, drawState]) => html`
          <section class="zrt-container">
            <h2>${name}</h2>
            ${stateView(drawState, settings)}
          </section>
        `,
      )}
    </div>
    <aside aria-label="Documentation">
      ${imports.length > 0 ? html`<h2>In markup and in React</h2><pre tabindex="0">${imports.join('\n')}</pre>` : nothing} ${featureLists(features)}
    </aside>
  </div>
`;

/** Shows the parts of a text between backticks as code. */
const withCode = (text: string) =>
  text.split('`').map((part, index) => (index % 2 ? html`<code>${part}</code>` : part));

/** The headings of the groups. React components have their own name as heading. */
const groupTitles: Record<string, string> = {
  property: 'Properties',
  method: 'Methods',
  attr: 'Attributes',
  fires: 'Events',
  slot: 'Slots',
  csspart: 'Parts',
};

function featureLists(features: Feature[]) {
  const groups: Record<string, Feature[]> = groupBy(features, ({ kind }) => kind);
  // The usual groups come first, always in the same order.
  const kinds = new Set([...Object.keys(groupTitles), ...Object.keys(groups)]);
  // The set holds every titled kind, even one without features, and the lookup below needs a
  // group. Features of the kinds slot, Foo and attr come out as attr, slot, Foo, and Foo is its
  // own heading.
  const existingKinds = [...kinds].filter((kind) => groups[kind]);
  return existingKinds.map(
    (kind) => html`
      <h2>${groupTitles[kind] ?? kind}</h2>
      <dl>${groups[kind]!.map(({ name, text }) => html`<dt><code>${name}</code></dt><dd>${withCode(text)}</dd>`)}</dl>
    `,
  );
}

/**
 * Draws the state first, because only the result tells whether it is React or lit.
 */
function stateView(drawState: () => TemplateResult | ReactElement, { lang, dir }: Settings) {
  const state = drawState();
  if (isValidElement(state)) {
    // The view must be set before lit inserts the element, since connecting renders it at once.
    // Each redraw makes a new element, so state inside the React component is lost.
    const component = Object.assign(new GalleryComponent(), { view: state });
    return html`<div class="gallery-stage" lang=${lang} dir=${dir}>${component}</div>`;
  }
  const showMarkup = ({ currentTarget }: Event) => {
    // Draws the state again at each toggle, closing included, instead of reading the stage. The
    // cast holds because React elements have returned above.
    const markup = markupOf(drawState() as TemplateResult);
    (currentTarget as Element).querySelector('pre')!.textContent = markup;
  };
  return html`
    <div class="gallery-stage" lang=${lang} dir=${dir}>${state}</div>
    <details @toggle=${showMarkup}><summary>Markup</summary><pre tabindex="0"></pre></details>
  `;
}

/** An element that shows a React component while it is on the page. */
class GalleryComponent extends HTMLElement {
  /**
   * Read only on connection; a later assignment draws nothing until the element is connected
   * again.
   */
  view?: ReactElement;
  private root?: Root;

  connectedCallback() {
    // An unmounted root cannot render again, so every connection needs a new one.
    this.root = createRoot(this);
    // Without flushSync React would render later, and the element would still be empty when this
    // callback returns.
    flushSync(() => this.root!.render(this.view));
  }
  disconnectedCallback() {
    this.root?.unmount();
  }
}
// Must run before stateView creates an instance, because the constructor of an unregistered
// element class throws.
customElements.define('gallery-component', GalleryComponent);
