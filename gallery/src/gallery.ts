import '@vandrel/zarnet/styles/base.css';
import './gallery.css';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { frameworkTexts } from '@vandrel/framework/texts';
import { drawPageGlyphs } from '@vandrel/zarnet/page-glyphs';
import { html, render } from 'lit';
import { keyed } from 'lit/directives/keyed.js';
import { describe } from './description';
import { loadPage, tags } from './page';
import { galleryView, pageView, type Settings, welcomeView } from './view';

drawPageGlyphs();

/**
 * Draws the page of an element into the container. For an unknown tag, it draws only the list of
 * elements.
 */
export async function showGallery(
  container: HTMLElement,
  tag: string,
  settings: Settings,
  change: (settings: Settings) => void = () => undefined,
) {
  const content = tags.includes(tag)
    ? pageView(tag, await loadPage(tag), await describe(tag), settings)
    : welcomeView(tags.length);
  Object.assign(document.documentElement, settings);
  const locale = inject(LocaleService);
  locale.setLocaleId(settings.lang);
  locale.addTranslationPath(frameworkTexts);
  await locale.ready();
  // Elements read their language only when they are added to the page, so they are drawn again
  // after each change.
  const keyedContent = html`${keyed(`${tag} ${settings.lang} ${settings.dir}`, content)}`;
  render(galleryView(tags, tag, settings, change, keyedContent), container);
}
