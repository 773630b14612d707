import { QelButton } from '@vandrel/framework/kit/button';
import type { Viewing } from '@vandrel/pdf/viewer';
import { observer } from 'mobx-react-lite';

interface PageStepsProps {
  viewing: Viewing;
  signing: { readonly isOn: boolean; run(): unknown };
  ids: Record<'previous' | 'next' | 'sign', string>;
}

/** Through what somebody is to sign. They can sign once they have seen its last page. */
export const PageSteps = observer(function PageSteps({ viewing, signing, ids }: PageStepsProps) {
  const { page, isLast, turnTo } = viewing;
  return (
    <>
      {page > 1 && <QelButton text="qel.core.label.previous" autoId={ids.previous} onClick={() => turnTo(page - 1)} />}
      {isLast ? (
        <QelButton kind="primary" text="documents.sign" loading={signing.isOn} autoId={ids.sign} onClick={() => void signing.run()} />
      ) : (
        <QelButton kind="primary" text="qel.core.label.next" autoId={ids.next} onClick={() => turnTo(page + 1)} />
      )}
    </>
  );
});
