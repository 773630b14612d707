import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { ids } from './ids';
import type { Frequency } from './periods';
import type { Key } from './texts/en';

const id = ids.PLAN_INFO.ER_CONTRIBUTIONS.ALREADY_FUNDED;

interface AlreadyFundedProps {
  /** "ye" is a year-end match. */
  type: 'profit_share' | 'ye';
  frequency: Frequency;
}

function headerFor({ type, frequency }: AlreadyFundedProps): Key {
  if (type === 'ye')
    return 'retirement.employerContributions.ye.alreadyFunded.dialog.annual.header';
  return frequency === 'annual'
    ? 'retirement.employerContributions.ps.alreadyFunded.dialog.annual.header'
    : 'retirement.employerContributions.ps.alreadyFunded.dialog.monQtr.header';
}
const texts = {
  annual: 'retirement.employerContributions.alreadyFunded.dialog.annual.bodyText',
  quarterly: 'retirement.employerContributions.ps.alreadyFunded.dialog.quarterly.bodyText',
  monthly: 'retirement.employerContributions.ps.alreadyFunded.dialog.monthly.bodyText',
} as const satisfies Record<Frequency, Key>;
const backTexts = {
  profit_share: 'retirement.employerContributions.ps.alreadyFunded.dialog.goBack.button',
  ye: 'retirement.employerContributions.ye.alreadyFunded.dialog.goIt.button',
} as const satisfies Record<AlreadyFundedProps['type'], Key>;

/**
 * Tells the user that there is already a contribution for this period. Returns true if they want to
 * open it.
 */
export const offerExistingContribution = async (data: AlreadyFundedProps): Promise<boolean> =>
  (await openDialog(AlreadyFunded, data, { width: 480 })) === true;

function AlreadyFunded({ data, hide }: DialogProps<AlreadyFundedProps, boolean>) {
  const text = useText<Key>();
  const { type, frequency } = data;
  return (
    <DialogFrame
      title={<span data-testid={id.TITLE}>{text(headerFor(data))}</span>}
      actions={
        <>
          <QelButton text={backTexts[type]} autoId={id.BACK_BUTTON} onClick={() => hide(false)} />
          {frequency === 'annual' && (
            <QelButton
              kind="primary"
              text="retirement.employerContributions.ps.alreadyFunded.dialog.viewContribution.button"
              autoId={id.VIEW_CONTRIBUTIONS_BUTTON}
              onClick={() => hide(true)}
            />
          )}
        </>
      }
    >
      <p data-testid={id.BODY}>{text(texts[frequency])}</p>
    </DialogFrame>
  );
}
