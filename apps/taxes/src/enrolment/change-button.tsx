import { useAction } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { observer } from 'mobx-react-lite';
import { useGuide } from './guide';

/** Opens what was said before, for whoever may change it. */
export const ChangeButton = observer(function ChangeButton({ open, autoId }: { open(): unknown; autoId: string }) {
  const opening = useAction(open);
  if (!useGuide().mayChange) return null;
  return (
    <QelButton
      kind="tertiary"
      size="small"
      autoId={autoId}
      text="taxes.payments.change"
      loading={opening.isOn}
      onClick={() => void opening.run()}
    />
  );
});
