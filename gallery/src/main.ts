import { hashQuery } from '@vandrel/framework/hash-query';
import { showGallery } from './gallery';
import type { Settings } from './view';

let settings: Settings = { lang: 'en', dir: 'ltr' };

function show(): Promise<void> {
  const tag = String(hashQuery.read()['element'] ?? '');
  return showGallery(document.body, tag, settings, (newSettings) => {
    settings = newSettings;
    void show();
  });
}

addEventListener('hashchange', async () => {
  await show();
  scrollTo(0, 0);
});
await show();
document.querySelector('nav [aria-current]')?.scrollIntoView({ block: 'center' });
scrollTo(0, 0);
