import { QelAlert } from '@vandrel/framework/kit/alert';

/** A document has not arrived on the user's device. */
export const DownloadErrorAlert = () => (
  <QelAlert
    status="ERROR"
    header="candidate.download.failed"
    text="candidate.download.failedText"
    autoId="profileTab-view-document-inline-error"
  />
);
