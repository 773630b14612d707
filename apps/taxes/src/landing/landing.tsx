import './landing.css';
import { useController } from '@vandrel/framework/controller';
import { QuonError } from '@vandrel/quon/react/error';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { ReactNode } from 'react';
import { ids } from './ids';
import { NavigationCards } from './navigation-cards';
import { ReviewItems } from './review-items';
import { TaxCenter } from './tax-center';
import { UpcomingDatesCard } from './upcoming-dates';

export interface TaxCenterLandingProps {
  /** The company that it is about. */
  ssoCaid: string;
}

/** What the tax offices still want, by when, and the ways to all that has to do with taxes. */
function TaxCenterLandingView({ ssoCaid }: TaxCenterLandingProps) {
  const center = useController(() => new TaxCenter(ssoCaid));
  return (
    <div className="taxes-landing" data-testid={ids.TAX_CENTER_LANDING}>
      <ReviewItems center={center} />
      <UpcomingDatesCard load={center.dates} />
      <NavigationCards center={center} />
    </div>
  );
}

const Frame = ({ children }: { children?: ReactNode }) => children;

export const TaxCenterLandingStandalone = withLazyloadBoundary(
  TaxCenterLandingView,
  Frame,
  ({ ssoCaid }: TaxCenterLandingProps) => ({ ssoCaid }),
  { ErrorComponent: QuonError, onDirtyPrompt: async () => undefined },
);
