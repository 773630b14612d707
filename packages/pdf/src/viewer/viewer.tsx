import './viewer.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Failure } from '@vandrel/framework/kit/failure';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { ZrtPager } from '@vandrel/zarnet/react/pager';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef, useState } from 'react';
import { usePdfText } from '../texts/texts';
import { PageCanvas } from './page-canvas';
import type { PageViewerController } from './page-viewer-controller';
import { ZoomButtons } from './zoom-buttons';
import type { ZoomController } from './zoom-controller';

export { followFingers } from './fingers';
export { PageViewerController } from './page-viewer-controller';
export { ZoomButtons } from './zoom-buttons';
export { ZoomController } from './zoom-controller';

export interface PageViewerProps {
  viewing: PageViewerController;
  /** The name of the document, for screen readers. */
  label: string;
  /** Saves the file on the device, as an `Action`. Without it, there is no download button. */
  download?: { readonly isRunning: boolean; run(): unknown };
  isDownloadOff?: boolean;
  autoId?: string;
}

/** The id by which the firm's automated tests find the error message. */
const failureId = 'documentviewer-fetch-error';

/**
 * Shows one page at a time, with buttons for turning pages, zoom and download. If the file can't be
 * shown, it says why.
 */
export const PageViewer = observer(function PageViewer({
  viewing,
  label,
  download,
  isDownloadOff,
  autoId,
}: PageViewerProps) {
  const text = usePdfText();
  const place = useRef<HTMLDivElement>(null);
  const width = useWidth(place);
  const { state } = viewing;
  const isShown = state === 'opening' || state === 'open';
  const hasFailed = state === 'failed' || state === 'damaged';
  const idOf = (part: string) => autoId && `${autoId}.${part}`;
  return (
    <section
      className="pdf-viewer"
      data-vndlautoid={autoId}
      aria-label={label}
      aria-busy={state === 'opening'}
    >
      {isShown && (
        <div className="pdf-tools">
          <ZoomButtons zooming={viewing.zooming} autoId={idOf('scaler')} />
          {viewing.count > 0 && (
            <ZrtPager
              data-vndlautoid={idOf('pager')}
              index={viewing.page - 1}
              pages={viewing.count}
              onZrtEventPagerPageChange={(event) => {
                event.preventDefault();
                viewing.turnTo(event.detail + 1);
              }}
            />
          )}
          {download && (
            <IconButton
              className="pdf-download"
              icon="disk-downloading"
              label={text(download.isRunning ? 'pdf.downloading' : 'pdf.download')}
              aria-busy={download.isRunning || undefined}
              disabled={isDownloadOff}
              data-vndlautoid={idOf('downloader')}
              onClick={() => void download.run()}
            />
          )}
        </div>
      )}
      {isShown && width && <CloseUp zooming={viewing.zooming} width={width} />}
      <div ref={place} id={hasFailed ? failureId : undefined} className="pdf-place">
        {isShown ? (
          width && (
            <PageCanvas
              viewing={viewing}
              width={width}
              label={label}
              autoId={idOf('pdfRenderer')}
            />
          )
        ) : (
          <UnreadableFile
            viewing={viewing}
            download={download}
            isDownloadOff={isDownloadOff}
            autoId={idOf('unknownTypeRenderer')}
          />
        )}
      </div>
    </section>
  );
});

/**
 * A zoom button for phones, where a whole page is too small to read. Not all users know the pinch
 * gesture or can use it.
 */
const CloseUp = observer(function CloseUp({
  zooming,
  width,
}: {
  zooming: ZoomController;
  width: number;
}) {
  const isClose = zooming.zoom !== 100;
  return (
    <QelButton
      className="pdf-close-up"
      kind="tertiary"
      icon={isClose ? 'cross-minus' : 'cross-plus'}
      text={isClose ? 'pdf.wholePage' : 'pdf.closeUp'}
      onClick={() => zooming.toggle(width)}
    />
  );
});

/**
 * Shown instead of the page if the file can't be shown. Users can still download it and open it in
 * another program.
 */
const UnreadableFile = observer(function UnreadableFile({
  viewing,
  download,
  isDownloadOff,
  autoId,
}: Omit<PageViewerProps, 'label'>) {
  const { state, error } = viewing;
  const save = download && (
    <QelButton
      text="pdf.download"
      loading={download.isRunning}
      disabled={isDownloadOff}
      onClick={() => void download.run()}
    />
  );
  if (state === 'failed') {
    return (
      <div className="pdf-failed">
        <Failure
          header="pdf.failed"
          error={error}
          action={{ text: 'qel.core.label.retry', run: viewing.retry }}
        />
        {save}
      </div>
    );
  }
  const icon = state === 'protected' ? 'lock-locked' : 'quon-i-document-docmoneyalert-01';
  return (
    <QelEmptyStateMessage
      icon={icon}
      title={`pdf.${state}`}
      description={`pdf.${state}Text`}
      autoId={autoId}
    >
      {save}
    </QelEmptyStateMessage>
  );
});

/**
 * Returns the width in whole pixels. It is undefined until it is measured, and while the element is
 * hidden.
 */
function useWidth(place: React.RefObject<HTMLElement | null>): number | undefined {
  const [width, setWidth] = useState<number>();
  useLayoutEffect(() => {
    const measure = () => setWidth((former) => Math.floor(place.current!.clientWidth) || former);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(place.current!);
    return () => observer.disconnect();
  }, [place]);
  return width;
}
