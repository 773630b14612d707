import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { mileageAnalytics } from './mileage-analytics';
import type { Key } from './texts/en';

const area = 'app.time.employee.dialogs.locationAccuracyPrompt';

interface Question {
  currentLocation: string;
}
interface Answer {
  IsUserAcceptedAccuracy: boolean;
}

/** Asks whether the location is correct, because the device reports a low accuracy. */
export async function askToAcceptLocation(currentLocation: string): Promise<boolean> {
  mileageAnalytics.askForAccuracy();
  const answer = await openDialog(
    LocationAccuracyPrompt,
    { currentLocation },
    { width: 343, showClose: true, closeByDocument: true },
  );
  const hasAccepted = answer?.IsUserAcceptedAccuracy === true;
  if (hasAccepted) mileageAnalytics.acceptAccuracy();
  else mileageAnalytics.dismissAccuracy();
  return hasAccepted;
}

function LocationAccuracyPrompt({ data, hide }: DialogProps<Question, Answer>) {
  const text = useText<Key>();
  const buttonFor = (key: 'no' | 'yes') => ({
    text: text(`${area}.button.${key}`),
    autoId: `${area}.button.${key}`,
    onClick: () => hide({ IsUserAcceptedAccuracy: key === 'yes' }),
  });
  return (
    <DialogFrame
      title={`${area}.title`}
      actions={
        <>
          <QelButton kind="secondary" {...buttonFor('no')} />
          <QelButton kind="primary" {...buttonFor('yes')} />
        </>
      }
    >
      <p data-vndlautoid={`${area}.description`}>{text(`${area}.description`)}</p>
      <p className="trip-place" data-vndlautoid={`${area}.gps-indicator`}>
        <small data-vndlautoid={`${area}.gps-location-header`}>
          {text(`${area}.gps-location-header`)}
        </small>
        <strong data-vndlautoid={`${area}.gps-location-address`}>{data.currentLocation}</strong>
      </p>
    </DialogFrame>
  );
}
