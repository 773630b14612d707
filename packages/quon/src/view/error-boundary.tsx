import './error-boundary.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { ReactNode } from 'react';
import { useTracker } from '../hooks/use-tracker';
import { i10n } from '../i10n/i10n';
import { RenderFailureBoundary } from './render-failure-boundary';

const en = {
  sorry: 'Sorry about that...',
  notified:
    'Something went wrong while accessing this data. Our team has been notified to look into it.',
  retry: 'Retry',
};
const es: Record<keyof typeof en, string> = {
  sorry: 'Lo sentimos...',
  notified:
    'Algo ha salido mal al acceder a estos datos. Hemos avisado a nuestro equipo para que lo revise.',
  retry: 'Reintentar',
};
const text = i10n<keyof typeof en>({ en, es });

export interface ErrorBoundaryFallbackProps {
  onRetry?(): void;
  /** The error. Its `count` is the number of times it was reported. */
  error?: unknown;
  maxRetries?: number;
  testId?: string;
}

/**
 * An error message that replaces a view that couldn't be rendered. After `maxRetries` reports of
 * the same error, it offers no retry.
 */
export function ErrorBoundaryFallback({
  onRetry,
  error,
  maxRetries = 3,
  testId = '',
}: ErrorBoundaryFallbackProps) {
  const reports = (error as { count?: number } | undefined)?.count ?? 1;
  const id = `${testId}.errorContainer`;
  return (
    <div role="alert" className="qel-error-container" data-testid={id}>
      <div className="qel-error-content">
        <Illustration />
        <div className="qel-error-text-group">
          <h4>{text('sorry')}</h4>
          <p className="qel-error-text">{text('notified')}</p>
        </div>
        {onRetry && reports <= maxRetries && (
          <ZrtButton
            className="qel-error-button"
            data-variant="primary"
            data-testid={`${id}.retryButton`}
            onClick={() => onRetry()}
          >
            {text('retry')}
          </ZrtButton>
        )}
      </div>
    </div>
  );
}

const Illustration = () => (
  <svg
    className="qel-error-image"
    width="100"
    height="100"
    viewBox="0 0 100 100"
    fill="none"
    aria-hidden="true"
  >
    <circle cx="50" cy="50" r="48" fill="var(--zrt-brand-tint)" />
    <g stroke="currentColor" strokeWidth="3" strokeLinecap="round" strokeLinejoin="round">
      <path d="M38 66H33a12 12 0 0 1-1-24 19 19 0 0 1 36-2 13 13 0 0 1 0 26h-5" />
      <path d="M50 52v12M50 73v.1" />
    </g>
  </svg>
);

export interface ErrorBoundaryProps {
  /**
   * Prepares a retry, for example by resetting the errors of a query cache. The content is then
   * rendered again.
   */
  retry?(): unknown;
  testId?: string;
  children?: ReactNode;
}

/** Catches and reports errors while rendering, including failed queries. */
export function ErrorBoundary({ retry, testId, children }: ErrorBoundaryProps) {
  const tracker = useTracker();
  const fallback = (error: unknown, again: () => void) => {
    const onRetry = () => {
      retry?.();
      again();
    };
    return <ErrorBoundaryFallback error={error} onRetry={onRetry} testId={testId} />;
  };
  return (
    <RenderFailureBoundary onError={tracker.error} fallback={fallback}>
      {children}
    </RenderFailureBoundary>
  );
}
