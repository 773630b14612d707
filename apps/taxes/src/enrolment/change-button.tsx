import { useAction } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { observer } from 'mobx-react-lite';
import { useGuide } from './guide';

/** A button that lets the user change an earlier answer. Hidden if they may not. */
export const ChangeButton = observer(function ChangeButton({
  onClick,
  autoId,
}: {
  onClick(): unknown;
  autoId: string;
}) {
  const opening = useAction(onClick);
  if (!useGuide().canChange) return null;
  return (
    <QelButton
      kind="tertiary"
      size="small"
      autoId={autoId}
      text="taxes.payments.change"
      loading={opening.isRunning}
      onClick={() => void opening.run()}
    />
  );
});
