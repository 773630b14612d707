import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { observer } from 'mobx-react-lite';
import { ids } from './ids';
import { noticeFormUrl } from './settings';

/** A button that opens the firm's form for a new tax notice. */
export const SubmitButton = observer(function SubmitButton({
  isInline = false,
}: {
  isInline?: boolean;
}) {
  return (
    <QelButton
      kind={isInline ? 'tertiary' : 'secondary'}
      size={isInline ? 'small' : 'normal'}
      icon="link-out"
      text="taxes.penalties.submit"
      autoId={isInline ? undefined : ids.submit}
      onClick={() => followLink(noticeFormUrl!)}
    />
  );
});
