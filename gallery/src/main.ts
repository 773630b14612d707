import { showGallery } from './gallery';
import type { Settings } from './view';

let settings: Settings = { lang: 'en', dir: 'ltr' };

const show = () =>
  showGallery(document.body, location.hash.slice(1), settings, (chosen) => {
    settings = chosen;
    void show();
  });

addEventListener('hashchange', show);
void show();
