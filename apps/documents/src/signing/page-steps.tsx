import { QelButton } from '@vandrel/framework/kit/button';
import type { PageViewerController } from '@vandrel/pdf/viewer';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface PageStepsProps {
  viewing: PageViewerController;
  signing: { readonly isRunning: boolean; run(): unknown };
  ids: Record<'previous' | 'next' | 'sign', string>;
  /** Between the way back and the way on. */
  children?: ReactNode;
}

/** Through what somebody is to sign. They can sign once they have seen its last page. */
export const PageSteps = observer(function PageSteps({ viewing, signing, ids, children }: PageStepsProps) {
  const { page, isLast, turnTo } = viewing;
  return (
    <>
      {page > 1 && <QelButton text="qel.core.label.previous" autoId={ids.previous} onClick={() => turnTo(page - 1)} />}
      {children}
      {isLast ? (
        <QelButton kind="primary" text="documents.sign" loading={signing.isRunning} autoId={ids.sign} onClick={() => void signing.run()} />
      ) : (
        <QelButton kind="primary" text="qel.core.label.next" autoId={ids.next} onClick={() => turnTo(page + 1)} />
      )}
    </>
  );
});
