import { Action } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { openOutside } from '@vandrel/framework/open-outside';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ids } from './ids';
import { form } from './settings';

/** Leads to the firm's form for a notice that it doesn't know yet. */
export const SubmitButton = observer(function SubmitButton({ isInline = false }: { isInline?: boolean }) {
  const [opening] = useState(() => new Action(() => openOutside(form!)));
  return (
    <QelButton
      kind={isInline ? 'tertiary' : 'secondary'}
      size={isInline ? 'small' : 'normal'}
      icon="link-out"
      text="taxes.penalties.submit"
      autoId={isInline ? undefined : ids.submit}
      onClick={() => void opening.run()}
    />
  );
});
