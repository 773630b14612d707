import './penalties.css';
import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import { useNarrow } from '@vandrel/framework/narrow';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { useRef } from 'react';
import { TaxPage } from '../shared/tax-page';
import { HelpBanner } from './help-banner';
import { ids } from './ids';
import { NoticeSection } from './notice-section';
import { loadNotices } from './notices';
import { noticeFormUrl } from './settings';
import { SubmitButton } from './submit-button';

/** The page with the company's tax penalties of the last year and their status. */
export function TaxCenterPenaltyTrackerApp() {
  useSubappRegistration();
  return (
    <TaxPage
      title="taxes.penalties.title"
      testId={ids.page}
      actions={noticeFormUrl && <SubmitButton />}
    >
      <PenaltyTracker />
    </TaxPage>
  );
}

function penaltyTracker() {
  const notices = new Load(loadNotices);
  return { notices, connect: ({ company }: PlaceInCompany) => notices.start(company.caid) };
}

function PenaltyTracker() {
  const { notices } = useController(penaltyTracker);
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place);
  return (
    <div ref={place}>
      {isNarrow !== undefined && (
        <QelLoad
          load={notices}
          partsId={ids.page}
          skeleton={<QelSkeleton className="zrt-container" />}
        >
          {() => (
            <div className="taxes-penalties">
              <NoticeSection
                key={`open ${isNarrow}`}
                kind="open"
                notices={notices}
                isNarrow={isNarrow}
              />
              <NoticeSection
                key={`closed ${isNarrow}`}
                kind="closed"
                notices={notices}
                isNarrow={isNarrow}
              />
              <HelpBanner />
            </div>
          )}
        </QelLoad>
      )}
    </div>
  );
}
