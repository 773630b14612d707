import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';

const sources = [
  ['bureauOfLaborStatistics', 'chart-line'],
  ['jobTitleAndLocation', 'location-pin'],
  ['payBands', 'data-money-usdollar'],
] as const;

function PayRateHelpDialog({ hide }: DialogProps) {
  const text = useText<Key>();
  return (
    <DialogFrame
      title="health.rates.howItWorks"
      actions={<QelButton kind="primary" text="health.gotIt" onClick={() => hide()} />}
    >
      <p>{text('health.rates.helpDialog.description')}</p>
      <ul className="health-help">
        {sources.map(([name, icon]) => (
          <li key={name}>
            <QelIcon name={icon} />
            <span>
              <strong>{text(`health.rates.helpDialog.${name}.title`)}</strong>
              {text(`health.rates.helpDialog.${name}.description`)}
            </span>
          </li>
        ))}
      </ul>
    </DialogFrame>
  );
}

export const showPayRateHelp = () => void openDialog(PayRateHelpDialog, undefined);
