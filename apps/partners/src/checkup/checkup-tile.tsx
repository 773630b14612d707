import { error as coreError, ignore } from '@vandrel/core/errors';
import { type ClientSelectionItem, openApp } from '@vandrel/framework/global-state';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact, uniq } from 'es-toolkit';
import { caidOf } from '../company';
import { IllustratedMessage } from '../illustrated-message';
import { annualCheckup, CHECKUP_TASKS_CHANGED } from '../offers/offers-service';
import { checkupTaskNames } from '../records/codes';
import type { AnnualCheckup } from '../records/offers';
import type { Key } from '../texts/en';

async function checkupOf(company: ClientSelectionItem) {
  const checkup = await annualCheckup(caidOf(company));
  if (!checkup)
    throw coreError(
      'The company has no annual check-up.',
      ignore({ data: 'response from getTasks is undefined' }),
    );
  const tasks = checkup.assignedTasks ?? [];
  const taskTypes = compact(tasks.map(({ categorizedTask }) => categorizedTask?.task?.name));
  return { ...checkup, distinctTaskTypes: uniq(taskTypes) };
}

const openOffers = () => openApp('MyOffers');

const taskTexts = new Map<string, Key>([
  [checkupTaskNames.takeTraining, 'checkup.TAKE_TRAINING'],
  [checkupTaskNames.seeOffers, 'checkup.SEE_OFFERS'],
]);

export function CheckupTile() {
  const text = useText<Key>();
  const checkup = useTile({ load: checkupOf, follows: CHECKUP_TASKS_CHANGED });
  if (!checkup) return null;
  const { distinctTaskTypes } = checkup;
  return (
    <QelCard header="checkup.title" description="checkup.text">
      {distinctTaskTypes.length > 0 ? (
        <QelCardList>
          {distinctTaskTypes.map((type) => (
            <li key={type}>
              <span>{text(taskTexts.get(type) ?? 'checkup.other')}</span>
              {type === checkupTaskNames.seeOffers && (
                <ZrtButton data-size="small" onClick={openOffers}>
                  {text('checkup.open')}
                </ZrtButton>
              )}
            </li>
          ))}
        </QelCardList>
      ) : (
        <NothingLeft checkup={checkup} />
      )}
    </QelCard>
  );
}

function NothingLeft({ checkup }: { checkup: AnnualCheckup }) {
  const text = useText<Key>();
  const look = {
    glyph: 'zarnet-g-glyph-star-aistars',
    className: 'zrt-container-divider zrt-container-content',
  };
  if (checkup.eligibleForWellnessOfferings || checkup.completedOffersTaskExists) {
    return (
      <IllustratedMessage
        {...look}
        testId="vandrel.annualcheckup.stage.noTasks"
        caption="checkup.ANNUAL_CHECKUP_COMPLETED_HEADER"
        description="checkup.ANNUAL_CHECKUP_COMPLETED_DESCRIPTION"
      />
    );
  }
  const testId = 'vandrel.annualcheckup.stage.notEligible';
  return (
    <IllustratedMessage
      {...look}
      testId={testId}
      caption="checkup.ANNUAL_CHECKUP_TASK_COMPLETE_HEADER"
      description="checkup.ANNUAL_CHECKUP_TASK_COMPLETE_DESCRIPTION"
    >
      <ZrtButton data-variant="tertiary" data-testid={`${testId}.goToMyPerks`} onClick={openOffers}>
        {text('checkup.ANNUAL_CHECKUP_GO_TO_MY_PERKS')}
        <svg zrt-glyph="" aria-hidden="true">
          <use href="#zarnet-g-glyph-link-out" />
        </svg>
      </ZrtButton>
    </IllustratedMessage>
  );
}
