import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { createContext, type ReactNode, useContext, useMemo, useState } from 'react';

interface UploadErrors<PageError> {
  /** Newest first. */
  errors: readonly PageError[];
  addErrors(errors: readonly PageError[]): void;
  /** Errors are compared by identity (`===`). */
  removeError(error: PageError): void;
  /** Shows an error page instead of the whole view. */
  triggerCoffeeCup(): void;
  triggerRetryableCoffeeCup(retry: () => void): void;
  hideCoffeeCup(): void;
}
const UploadErrorsContext = createContext<UploadErrors<any> | undefined>(undefined);
export const useUploadErrors = <PageError,>(): UploadErrors<PageError> =>
  useContext(UploadErrorsContext)!;

export function UploadViewErrorProvider({ children }: { children: ReactNode }) {
  const [errors, setErrors] = useState<readonly unknown[]>([]);
  const [cup, setCup] = useState<{ retry?: () => void }>();
  const context = useMemo<UploadErrors<unknown>>(
    () => ({
      errors,
      addErrors: (added) => setErrors((present) => [...added, ...present]),
      removeError: (gone) => setErrors((present) => present.filter((one) => one !== gone)),
      triggerCoffeeCup: () => setCup({}),
      triggerRetryableCoffeeCup: (retry) => setCup({ retry }),
      hideCoffeeCup: () => setCup(undefined),
    }),
    [errors],
  );
  return (
    <UploadErrorsContext value={context}>
      {cup && (
        <QelEmptyStateMessage title="setup.requests.failed" description="setup.requests.failedText">
          {cup.retry && (
            <QelButton kind="primary" text="qel.core.label.retry" onClick={cup.retry} />
          )}
        </QelEmptyStateMessage>
      )}
      <div hidden={cup !== undefined}>{children}</div>
    </UploadErrorsContext>
  );
}
