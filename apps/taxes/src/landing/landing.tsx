import './landing.css';
import { useController } from '@vandrel/framework/controller';
import { useNarrow } from '@vandrel/framework/narrow';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { useRef } from 'react';
import { ids } from './ids';
import { NavigationCards } from './navigation-cards';
import { ReviewItems } from './review-items';
import { TaxCenterController } from './tax-center';
import { UpcomingDatesCard } from './upcoming-dates';

export interface TaxCenterLandingProps {
  ssoCaid: string;
}

/** The minimum width in pixels that shows the dates beside the other cards. */
const widthForDatesBeside = 861;

/** The tax center's home page, with open tasks, upcoming dates and links to all tax pages. */
function TaxCenterLandingView({ ssoCaid }: TaxCenterLandingProps) {
  const center = useController(() => new TaxCenterController(ssoCaid));
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place, widthForDatesBeside);
  return (
    <div ref={place} className="taxes-landing" data-testid={ids.TAX_CENTER_LANDING}>
      <ReviewItems center={center} />
      <UpcomingDatesCard load={center.dates} isNarrow={isNarrow} />
      <NavigationCards center={center} />
    </div>
  );
}

export const TaxCenterLandingStandalone = withLazyloadBoundary(TaxCenterLandingView, {
  mapLoadToProps: (props: TaxCenterLandingProps) => props,
});
