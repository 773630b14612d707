import type { DialogProps } from '@vandrel/framework/dialogs';
import { openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.AUTOMATED_ROLLOVER;

/** Explains why the plan pays out small balances of former employees without a request. */
export function AutomaticRollovers() {
  const text = useText<Key>();
  const open = () =>
    void openDialog(HowItWorks, undefined, { name: id.DIALOG, width: 520, showClose: true });
  return (
    <QuonNotificationBanner data-variant="new" data-testid={id.BANNER}>
      <h2 slot="caption" className="quon-heading-04">
        {text('retirement.automaticRollovers')}
      </h2>
      <span slot="description">{text('retirement.automaticRollovers.text')}</span>
      <QelButton text="retirement.automaticRollovers.open" autoId={id.BUTTON} onClick={open} />
    </QuonNotificationBanner>
  );
}

/** Ranges for the balance that an employee has when they leave. */
const sizes = ['small', 'middle', 'large'] as const;

function HowItWorks({ hide }: DialogProps) {
  const text = useText<Key>();
  return (
    <DialogFrame
      testId={id.DIALOG}
      title="retirement.automaticRollovers.title"
      actions={<QelButton kind="primary" text="qel.core.label.close" onClick={() => hide()} />}
    >
      <p>{text('retirement.automaticRollovers.when')}</p>
      <ul>
        {sizes.map((size) => (
          <li key={size}>
            <strong>{text(`retirement.automaticRollovers.${size}`)}</strong>{' '}
            {text(`retirement.automaticRollovers.${size}Text`)}
          </li>
        ))}
      </ul>
      <p>{text('retirement.automaticRollovers.choice')}</p>
    </DialogFrame>
  );
}
