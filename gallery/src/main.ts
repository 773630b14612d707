import { hashQuery } from '@vandrel/framework/hash-query';
import { showGallery } from './gallery';
import type { Settings } from './view';

let settings: Settings = { lang: 'en', dir: 'ltr' };

const show = () =>
  showGallery(document.body, String(hashQuery.read()['element'] ?? ''), settings, (chosen) => {
    settings = chosen;
    void show();
  });

addEventListener('hashchange', async () => {
  await show();
  scrollTo(0, 0);
});
await show();
document.querySelector('nav [aria-current]')?.scrollIntoView({ block: 'center' });
scrollTo(0, 0);
