import { QelButton } from '@vandrel/framework/kit/button';
import type { PageViewerController } from '@vandrel/pdf/viewer';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface PageStepsProps {
  pageViewer: PageViewerController;
  signing: { readonly isRunning: boolean; run(): unknown };
  ids: Record<'previous' | 'next' | 'sign', string>;
  /** Shown between the buttons "previous" and "next". */
  children?: ReactNode;
}

/** The buttons that turn the pages of a document. The sign button only appears on the last page. */
export const PageSteps = observer(function PageSteps({
  pageViewer,
  signing,
  ids,
  children,
}: PageStepsProps) {
  const { page, isLast, turnTo } = pageViewer;
  return (
    <>
      {page > 1 && (
        <QelButton
          text="qel.core.label.previous"
          autoId={ids.previous}
          onClick={() => turnTo(page - 1)}
        />
      )}
      {children}
      {isLast ? (
        <QelButton
          kind="primary"
          text="documents.sign"
          loading={signing.isRunning}
          autoId={ids.sign}
          onClick={() => void signing.run()}
        />
      ) : (
        <QelButton
          kind="primary"
          text="qel.core.label.next"
          autoId={ids.next}
          onClick={() => turnTo(page + 1)}
        />
      )}
    </>
  );
});
