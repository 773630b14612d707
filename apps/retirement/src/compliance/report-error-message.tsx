import { Failure } from '@vandrel/framework/kit/failure';
import { memo, useEffect, useRef } from 'react';
import { ids } from './ids';

/**
 * Says that a report couldn't be loaded. It scrolls into view, as the report's link may be further
 * down.
 */
export const ReportErrorMessage = memo(function ReportErrorMessage({
  reportError,
}: {
  reportError: boolean;
}) {
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (reportError) place.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
  }, [reportError]);
  return (
    reportError && (
      <div ref={place} data-testid={ids.COMPLIANCE_APP.REPORT_ERROR}>
        <Failure
          header="retirement.compliance.banner.reportError.title"
          text="retirement.compliance.banner.reportError.message"
        />
      </div>
    )
  );
});
