import './tiles.css';
import { followLink } from '@vandrel/framework/follow-link';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { LocaleService } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { MarketingItem } from '../records/tiles';
import { marketingService } from './services';

const shownAtOnce = 3;

/**
 * Returns the firm's news for accountants. Without news, or if the site fails, the tile is hidden.
 */
async function news(): Promise<MarketingItem[] | undefined> {
  const items = await marketingService.news().catch(() => []);
  return items.length > 0 ? items.slice(0, shownAtOnce) : undefined;
}

export function MarketingTile() {
  const items = useTile({ load: news });
  if (!items) return null;
  const language = inject(LocaleService).getLocaleId() === 'es' ? 'es' : 'en';
  return (
    <QelCard header="marketing.title">
      <QelCardList className="dashboard-news">
        {items.map(
          ({ link, [language]: item }, index) =>
            item && (
              <li key={link ?? index}>
                <div>
                  {link ? (
                    <ZrtButton data-variant="inline" role="link" onClick={() => followLink(link)}>
                      {item.title ?? link}
                      <QelIcon name="link-out" />
                    </ZrtButton>
                  ) : (
                    <strong>{item.title}</strong>
                  )}
                  <p>{item.text}</p>
                </div>
              </li>
            ),
        )}
      </QelCardList>
    </QelCard>
  );
}
