import { Failure } from '@vandrel/framework/kit/failure';
import { memo, useEffect, useRef } from 'react';
import { ids } from './ids';

/** A report could not be fetched. Whoever has asked for it further down sees it, too. */
export const ReportErrorMessage = memo(function ReportErrorMessage({ reportError }: { reportError: boolean }) {
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (reportError) place.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
  }, [reportError]);
  return (
    reportError && (
      <div ref={place} data-testid={ids.COMPLIANCE_APP.REPORT_ERROR}>
        <Failure header="retirement.compliance.banner.reportError.title" text="retirement.compliance.banner.reportError.message" />
      </div>
    )
  );
});
