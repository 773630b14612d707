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
  /** What is shown, for a screen reader. */
  label: string;
  /** Saves the file on the device: an `Action`. Left out, it stays here. */
  download?: { readonly isRunning: boolean; run(): unknown };
  /** The file that is shown can’t be saved yet. */
  isDownloadOff?: boolean;
  /** For tests and automation. */
  autoId?: string;
}

/** Under this id the firm's tests look for what went wrong. */
const failures = 'documentviewer-fetch-error';

/** One page at a time, with all that people do to read it; of what can't be shown it says why. */
export const PageViewer = observer(function PageViewer({ viewing, label, download, isDownloadOff, autoId }: PageViewerProps) {
  const text = usePdfText();
  const place = useRef<HTMLDivElement>(null);
  const width = useWidth(place);
  const { state } = viewing;
  const isShown = state === 'opening' || state === 'open';
  const idOf = (part: string) => autoId && `${autoId}.${part}`;
  return (
    <section className="pdf-viewer" data-vndlautoid={autoId} aria-label={label} aria-busy={state === 'opening'}>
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
      <div ref={place} id={state === 'failed' || state === 'damaged' ? failures : undefined} className="pdf-place">
        {isShown ? (
          width && <PageCanvas viewing={viewing} width={width} label={label} autoId={idOf('pdfRenderer')} />
        ) : (
          <Unshown {...{ viewing, download, isDownloadOff }} autoId={idOf('unknownTypeRenderer')} />
        )}
      </div>
    </section>
  );
});

/** On a phone, where a whole page is too small to be read. Not everybody knows what two fingers do, or can do it. */
const CloseUp = observer(function CloseUp({ zooming, width }: { zooming: ZoomController; width: number }) {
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

/** What can't be shown can still be kept, and opened elsewhere. */
const Unshown = observer(function Unshown({ viewing, download, isDownloadOff, autoId }: Omit<PageViewerProps, 'label'>) {
  const { state, error } = viewing;
  const save = download && (
    <QelButton text="pdf.download" loading={download.isRunning} disabled={isDownloadOff} onClick={() => void download.run()} />
  );
  if (state === 'failed') {
    return (
      <div className="pdf-failed">
        <Failure header="pdf.failed" error={error} action={{ text: 'qel.core.label.retry', run: viewing.retry }} />
        {save}
      </div>
    );
  }
  const icon = state === 'protected' ? 'lock-locked' : 'quon-i-document-docmoneyalert-01';
  return (
    <QelEmptyStateMessage icon={icon} title={`pdf.${state}`} description={`pdf.${state}Text`} autoId={autoId}>
      {save}
    </QelEmptyStateMessage>
  );
});

/** In whole pixels; undefined until it has been measured, and while the place is hidden. */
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
