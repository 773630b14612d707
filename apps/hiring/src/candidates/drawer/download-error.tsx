import { QelAlert } from '@vandrel/framework/kit/alert';

export const DownloadErrorAlert = () => (
  <QelAlert
    status="ERROR"
    header="candidate.download.failed"
    text="candidate.download.failedText"
    autoId="profileTab-view-document-inline-error"
  />
);
