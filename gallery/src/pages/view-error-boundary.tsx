/*
 * Shows the fallback that appears after an error, and a boundary whose content renders normally.
 * The fallback is rendered directly, so no component has to throw.
 */
import { ErrorBoundary, ErrorBoundaryFallback } from '@vandrel/quon/view/error-boundary';
import { StageHeader } from '@vandrel/quon/view/stage-header';
import type { Page } from '../page';

/**
 * The error is passed straight to the fallback; an object with a count of 4 gives the state after
 * too many retries.
 */
const Stage = ({ error }: { error?: object }) => (
  <div className="zrt-flex">
    <StageHeader headerTitle="Missing details" showNavigateBackButton={false} />
    <ErrorBoundaryFallback testId="gallery" error={error} onRetry={() => undefined} />
  </div>
);

export const page: Page = {
  states: {
    'After an error': () => <Stage />,
    'After too many retries': () => <Stage error={{ count: 4 }} />,
    'Without an error': () => (
      <ErrorBoundary testId="gallery">
        <p>Juniper &amp; Finch Bakery</p>
      </ErrorBoundary>
    ),
  },
};
