import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelField } from '@vandrel/framework/kit/field';
import { EditStep } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { exampleOf, formatIdNumber, longestOf, patternOf } from '../shared/id-format';
import { useGuide } from './guide';
import { ids, stepId } from './ids';
import { LookUpInstructions, RegistrationInstructions } from './instructions';
import { numberNameOf } from './names';
import type { Key } from './texts/en';

/** The step for entering the number, with instructions for finding it. */
export const NumberStep = observer(function NumberStep() {
  const text = useText<Key>();
  const guide = useGuide();
  const { agency, step } = guide;
  const { turnaroundTime, validFormatMasks = [] } = agency;
  const name = numberNameOf(agency);
  const examples = validFormatMasks.map(exampleOf).join(` ${text('taxes.registration.or')} `);
  const edit = useController(
    () =>
      new EditForm({
        start: { number: '' },
        loadCurrent: async () => ({ number: await guide.readCurrentNumber() }),
        save: ({ number }) => guide.saveNumber(number),
        about: agency.agencyName,
      }),
  );
  const enter = (typed: string) => {
    // The error messages belong to the former number.
    inject(ServerMessageService).areas.clear(edit.formId);
    const number = formatIdNumber(validFormatMasks, typed).trimStart();
    const maxLength = longestOf(validFormatMasks);
    // If the text is too long, its spaces are removed first, so that all digits of a number such as
    // "12 345 67 80" fit.
    const fittingNumber = number.length > maxLength ? number.replace(/\s/g, '') : number;
    edit.change({ number: fittingNumber.slice(0, maxLength) });
  };
  return (
    <EditStep
      edit={edit}
      errorId={ids.PATCH_FAILED}
      className="taxes-registration-step"
      text="taxes.registration.save"
    >
      {({ number }) => (
        <>
          {step === 'pending' && (
            <PictureBanner
              icon="quon-i-time-calendar-01"
              title={text('taxes.registration.pending', name)}
              text={
                turnaroundTime
                  ? text('taxes.registration.pendingTime', turnaroundTime)
                  : 'taxes.registration.pendingText'
              }
              partIds={{
                picture: `${stepId(step)}.calendarWithBellIcon`,
                text: `${stepId(step)}.description`,
              }}
            />
          )}
          <AgencyDetailsCard agency={agency} collapsible />
          {step === 'lookUp' && <LookUpInstructions />}
          {step === 'register' && <RegistrationInstructions />}
          <QelCard>
            <QelField
              name="number"
              label={text('taxes.registration.yourNumber', name)}
              required
              error={
                number.trim() && examples
                  ? text('taxes.registration.wrong', examples)
                  : ('taxes.registration.missing' satisfies Key)
              }
              value={number}
              onChange={enter}
              partId={(part) => (part === 'error' ? ids.TAX_PAYER_ID_ERROR : undefined)}
            >
              {(control) => (
                <>
                  <input
                    {...control}
                    pattern={patternOf(validFormatMasks)}
                    data-testid={ids.TAX_PAYER_ID}
                  />
                  {examples && (
                    <small slot="bottom" data-testid={ids.ID_FORMAT}>
                      {text('taxes.registration.example', examples)}
                    </small>
                  )}
                </>
              )}
            </QelField>
          </QelCard>
        </>
      )}
    </EditStep>
  );
});
