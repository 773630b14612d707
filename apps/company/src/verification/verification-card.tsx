import { logAndSwallow } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { reloadPage } from '@vandrel/framework/open-outside';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { OwnLinksList, useOwnLinks } from './own-links';
import type { LinkKey } from './texts/en';

/**
 * Shown to users without a company. It stays empty unless a company has a record that may belong to
 * them.
 */
const Card = observer(function Card() {
  const text = useText<LinkKey>();
  const [isVerified, setIsVerified] = useState(false);
  const links = useOwnLinks('card', () => setIsVerified(true));
  if (!links.load.value?.length) return null;
  return (
    <section className="company-links-card" aria-labelledby="company-links-title">
      <h2 id="company-links-title">{text('companyVerification.cardTitle')}</h2>
      <p className="company-links-text">{text('companyVerification.cardText')}</p>
      {isVerified && (
        <QelAlert
          status="SUCCESS"
          header="companyVerification.ready"
          text="companyVerification.readyText"
        >
          <QelButton
            kind="primary"
            size="small"
            text="companyVerification.reload"
            onClick={() => void reloadPage().catch(logAndSwallow('The user stays.'))}
          />
        </QelAlert>
      )}
      <OwnLinksList links={links} />
    </section>
  );
});

const NothingWhileLoading = () => null;
/** The card for its host, which decides when it is loaded. */
export const CompanyVerificationCard = withLazyloadBoundary(Card, {
  BusyComponent: NothingWhileLoading,
});
