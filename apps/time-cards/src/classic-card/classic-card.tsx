import { useController } from '@vandrel/framework/controller';
import type { StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import type { TimeAccount } from '@vandrel/time/account';
import { Approver } from '@vandrel/time/approval';
import type { CardKind } from '../details/card-kind';
import { CardFrame, loadTimeCardStageProps } from '../details/details-app';
import { detailsRights } from '../details/entry/card-context';
import { Stage } from '../details/stage';
import { adjustmentRights, olderKind, viewOnlyKind } from '../pay-adjustments/adjustment-list';
import { measureRecordStep } from '../person-records/person-records';
import { periodChangeKind } from '../summary/summary-usage';
import { cardAnalytics } from './card-analytics';
import { CardTools } from './card-tools';
import { PeopleList } from './people-list';
import { readingTools } from './reading-tools';
import { ShowMissingPunchButton } from './show-missing-punch-button';

const levelNames = { PERIOD_LEVEL: 'ALL', DAY_LEVEL: 'DAY', SHIFT_LEVEL: 'SHIFT' } as const;
const loadingSteps = {
  people: {
    transaction: 'ADMIN_TIMECARD_DETAILS_LOAD_EMPLOYEE_LIST',
    tags: ['admin', 'load', 'eelist'],
  },
  card: { transaction: 'ADMIN_TIMECARD_LOAD_DETAILS', tags: ['admin', 'time card details load'] },
} as const;

async function kindFor(account: TimeAccount): Promise<CardKind> {
  const features = await account.features();
  const canChangeAdjustments = features.has('ADMINUNIFICATIONTIMECARDPAYADJUSTMENTADDEDITDELETE');
  const adjustments = canChangeAdjustments ? olderKind : viewOnlyKind;
  return {
    adjustments,
    minGridWidth: 820,
    rights: (access) => ({
      ...detailsRights(access),
      add: false,
      edit: false,
      delete: false,
      canApplyRules: false,
    }),
    views: (access) => [
      ...(detailsRights(access).view ? (['entries', 'totals'] as const) : []),
      ...(adjustmentRights(access, adjustments).view ? (['adjustments'] as const) : []),
    ],
    tools: readingTools,
    approver: (account, access) =>
      new Approver(account, access, (request) => {
        const [verb, level] = request.approveActions;
        const verbName = verb === 'UNAPPROVE_TIMECARD' ? 'UNAPPROVE' : 'APPROVE';
        const levelName = levelNames[level as keyof typeof levelNames];
        return account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', request, {
          transaction: `ADMIN_TIMECARD_DETAILS_${verbName}_${levelName}`,
        });
      }),
    Actions: CardTools,
    MissingPunches: ShowMissingPunchButton,
    People: PeopleList,
    measure(what, read) {
      const { transaction, tags } = loadingSteps[what];
      return measureRecordStep(transaction, tags, read);
    },
    onPeriodChange: (from, to) => cardAnalytics.changePeriod(periodChangeKind(to, from)),
  };
}

function classicCard() {
  const stageProps = new Load((change: StateChange, context: unknown) =>
    loadTimeCardStageProps(change, context, kindFor),
  );
  const connect = ({ id }: Place) => [
    inject(SubappManager).registerSubapp(stageProps, {
      id,
      load: async (change, context) => void stageProps.clearAndLoad(change, context),
    }),
    stageProps.end,
  ];
  return { stageProps, connect };
}

/**
 * One employee's time card, for companies that edit time cards elsewhere. Here it can only be read
 * and approved.
 */
export function ClassicCard() {
  const { stageProps } = useController(classicCard);
  return (
    <CardFrame onLeave={cardAnalytics.leave}>
      <QelLoad
        load={stageProps}
        header="vandrel.app.time.card.failed"
        skeleton={<QelSkeleton rows={8} />}
      >
        {(props) => <Stage {...props} />}
      </QelLoad>
    </CardFrame>
  );
}
