import { today } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { allocationTotals } from '../../allocations/rows';
import { ContactText, phoneOf } from '../../shared/contact-text';
import { amountText } from '../../shared/typed-cell';
import { deadlineOf } from '../compliance';
import { useSpecialistInfo } from '../notices';
import type { Key } from '../texts/en';
import { CorrectionFoot } from './correction-foot';
import { choicesIn } from './methods';
import { CorrectionOptionCard } from './option-card';
import { ProfitSharingPercentInput } from './percent-input';
import { useCorrection } from './wizard';

/** The step that shows the possible corrections with their costs. */
export const ChooseStep = observer(function ChooseStep() {
  const text = useText<Key>();
  const wizard = useCorrection();
  const { offer, method: chosenMethod, steps } = wizard;
  return (
    <>
      <header className="correction-choice">
        <h2>{text('retirement.correction.choose')}</h2>
        <SpecialistNotice />
      </header>
      <div className="correction-options">
        {choicesIn(offer).map(({ method, amount }) => {
          const allocation = wizard.allocationFor(method);
          const { total, forfeited } = allocation
            ? allocationTotals(allocation)
            : { total: amount, forfeited: 0 };
          return (
            <CorrectionOptionCard
              key={method}
              title={text(`retirement.correction.${method}`)}
              description={text(`retirement.correction.${method}Text`)}
              amount={total}
              amountPretext={text(
                method === 'refund'
                  ? 'retirement.correction.refunds'
                  : 'retirement.correction.gifts',
              )}
              amountSubtext={
                forfeited > 0 &&
                text('retirement.correction.outOfForfeitures', amountText(forfeited))
              }
              correctionMethod={method}
              currentCorrectionMethod={chosenMethod}
              setCorrectionMethod={wizard.choose}
            >
              {method === 'profit_share' && (
                <ProfitSharingPercentInput
                  edit={wizard.percentEdit}
                  minProfitSharingPercent={wizard.lowestPercent}
                />
              )}
            </CorrectionOptionCard>
          );
        })}
      </div>
      <CorrectionFoot
        back="retirement.verifyStepPage.distribute.button.back.label"
        next="retirement.verifyStepPage.distribute.button.continue.label"
      >
        <QelButton
          kind="primary"
          text="retirement.verifyStepPage.button.continue"
          disabled={!chosenMethod}
          loading={steps.isBusy}
          onClick={() => void wizard.continueToReview()}
        />
      </CorrectionFoot>
    </>
  );
});

/**
 * Shows the deadline, and the specialist whom the user can ask. Hidden if the company has no
 * specialist.
 */
const SpecialistNotice = observer(function SpecialistNotice() {
  const text = useText<Key>();
  const dates = useDates();
  const { test, year } = useCorrection().failed;
  const { value: specialist } = useSpecialistInfo();
  const [deadline] = useState(() => deadlineOf(year, today()));
  if (!specialist?.email || !deadline) return null;
  const { type, name, email } = specialist;
  const prefix = `retirement.${test}.notification` as const;
  const phone = phoneOf(specialist);
  const date = dates.day(deadline, 'long');
  const notice =
    type === 'STRATEGIC'
      ? text(`${prefix}.platinumAccount.description`, name, phone, email, date)
      : text(`${prefix}.${type === 'HUB' ? 'hub' : 'AICPA'}.description`, email, phone, date);
  return (
    <p>
      <ContactText text={notice} specialist={specialist} />
    </p>
  );
});
