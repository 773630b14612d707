import { isMissing } from '@vandrel/framework/errors';
import { Failure } from '@vandrel/framework/kit/failure';
import { useTracker } from '@vandrel/quon/hooks';
import { QuonError } from '@vandrel/quon/react/error';
import { QuonRetryBehavior } from '@vandrel/quon/react/retry-behavior';
import { RenderFailureBoundary } from '@vandrel/quon/view/render-failure-boundary';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type ReactNode, useRef } from 'react';

const maxRetries = 3;

/** Shows an error instead of a component that failed to draw, with a few retries. */
export function TicketErrorBoundary({ children }: { children?: ReactNode }) {
  const tracker = useTracker();
  const retryCount = useRef(0);
  const fallback = (error: unknown, drawAgain: () => void) => {
    const retry = () => {
      retryCount.current += 1;
      drawAgain();
    };
    return (
      <QuonError className="tickets-error" data-testid="oops" error={error}>
        <ZrtButton slot="retry" data-variant="primary" data-testid="error-retry-button">
          {/* It is drawn anew after each retry, and doesn't remember the earlier ones. */}
          <QuonRetryBehavior
            data-testid="error-retry-behavior"
            limit={maxRetries - retryCount.current}
            onQuonEventRetry={retry}
          />
        </ZrtButton>
      </QuonError>
    );
  };
  return (
    <RenderFailureBoundary onError={tracker.error} fallback={fallback}>
      {children}
    </RenderFailureBoundary>
  );
}

const testId = 'ticketDetails.error';

export function TicketDetailsError({ error, onRetry }: { error: unknown; onRetry(): unknown }) {
  // A retry wouldn't help if the ticket doesn't exist.
  if (isMissing(error)) return <Failure error={error} />;
  return (
    <div className="zrt-container" data-testid={`${testId}-container`}>
      <QuonError data-testid={`${testId}-component`} error={error}>
        <ZrtButton slot="retry" data-variant="primary" data-testid={`${testId}-retry-button`}>
          <QuonRetryBehavior
            data-testid={`${testId}-retry-behavior`}
            limit={1}
            onQuonEventRetry={() => void onRetry()}
          />
        </ZrtButton>
      </QuonError>
    </div>
  );
}
