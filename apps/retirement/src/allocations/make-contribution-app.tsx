import './allocations.css';
import { useAction } from '@vandrel/framework/action';
import { afterPaint } from '@vandrel/framework/after-paint';
import { useController } from '@vandrel/framework/controller';
import { isUnderWay, mayHaveArrived } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { keepScreenState } from '@vandrel/framework/way-back';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { rels } from '../shared/codes';
import type { Allocation } from '../shared/contribution-records';
import { KeptPageContext } from '../shared/kept-page-context';
import { LostAnswer } from '../shared/lost-answer';
import { RetirementPageFrame } from '../shared/page-frame';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { SumFoot } from '../shared/sum-foot';
import { amountText } from '../shared/typed-cell';
import { CalculatedProfitShareTable } from './allocation-view';
import { Confirmation } from './confirmation';
import { ids } from './ids';
import { LimitWarning } from './limit-warning';
import { ContributionRunWithMissingDataBanner } from './missing-data-banner';
import { NewContribution, readOrderFacts } from './new-contribution';
import { NoBankAccountMessage } from './no-bank-account-message';
import type { OrderFacts, OrderPageContext } from './order';
import { OrderForm } from './order-form';
import { allocationTotals } from './rows';
import type { Key } from './texts/en';

const messages = 'retirement.make.sending';
const opening = 'retirement.make';

/**
 * The page for an employer contribution. The user enters it, checks the amount for each employee,
 * and sends it.
 */
export const MakePSContributionApp = observer(function MakePSContributionApp() {
  const text = useText<Key>();
  const { pageContext } = useController(() => new KeptPageContext<OrderPageContext>(opening));
  return (
    <RetirementPageFrame
      rel={rels.makeContribution}
      title={text('retirement.erContributions.make')}
    >
      {({ company }) => pageContext && <Start company={company} context={pageContext} />}
    </RetirementPageFrame>
  );
});

interface MakeProps {
  company: PlanCompany;
  context: OrderPageContext;
}

function Start(props: MakeProps) {
  const { load } = useController(() => loadOnce(() => readOrderFacts(props.company)));
  return (
    <QelLoad
      className="quon-layout-macro-col-one"
      load={load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {(known) => <MakeContribution {...props} known={known} />}
    </QelLoad>
  );
}

const MakeContribution = observer(function MakeContribution({
  company,
  context,
  known,
}: MakeProps & { known: OrderFacts }) {
  const contribution = useController(() => new NewContribution(company, context, known));
  const place = useRef<HTMLDivElement>(null);
  const { allocation, phase, submitted, order } = contribution;
  const { type, ...amountAndPeriod } = order;
  /** The entered values. They go along to the employees' data, and come back from there. */
  const entered: OrderPageContext = {
    contributionType: type,
    ...amountAndPeriod,
    allocationHistory: context.allocationHistory,
  };
  const here = usePlace();
  const shownAllocation = useRef<Allocation>(undefined);
  // The allocation appears below the form, and the button that was clicked is gone. So the page
  // moves the focus and scrolls there, as users have to see the amounts before they send them.
  useEffect(() => {
    if (!allocation || allocation === shownAllocation.current) return;
    shownAllocation.current = allocation;
    // The user may open another page, and come back with the browser's back button.
    keepScreenState(opening, here, entered);
    place.current?.focus({ preventScroll: true });
    // The list draws its rows a moment later. Before that, the page may be too short to scroll.
    void afterPaint().then(() => place.current?.scrollIntoView({ block: 'start' }));
  }, [allocation]);
  useEffect(() => {
    if (submitted) keepScreenState(opening, here, {});
  }, [submitted]);
  if (submitted)
    return (
      <Confirmation submitted={submitted} allocation={allocation} onRead={contribution.forget} />
    );
  return (
    <>
      {!mayHaveArrived(phase) && <OrderForm contribution={contribution} />}
      {allocation && (
        <div ref={place} tabIndex={-1} className="retirement-made quon-layout-macro-col-one">
          <ContributionRunWithMissingDataBanner
            allocation={allocation}
            nextStepText="retirement.employerContributions.erContributionDetails.missingData.desc.run.again.allowed"
            context={{ caller: 'employerContributionsWithReviewDialog', ...entered }}
          />
          <LimitWarning company={company} allocation={allocation} order={order} />
          {!can(allocation, rels.bankInfo) && <NoBankAccountMessage />}
          <CalculatedProfitShareTable allocation={allocation} />
          <SendFoot contribution={contribution} allocation={allocation} />
        </div>
      )}
    </>
  );
});

/** Shows the amount that the employer will pay, and the button to send it. */
const SendFoot = observer(function SendFoot({
  contribution,
  allocation,
}: {
  contribution: NewContribution;
  allocation: Allocation;
}) {
  const text = useText<Key>();
  const sending = useAction(contribution.send, {
    id: messages,
    about: 'retirement.page.profitSharing',
  });
  const { total, funded } = allocationTotals(allocation);
  const { phase } = contribution;
  const canSend = total !== 0 && phase !== 'unknown' && can(allocation, rels.bankInfo);
  return (
    <SumFoot
      label={text('retirement.allocation.funded')}
      sum={amountText(funded)}
      notices={
        <>
          <QelMessages id={messages} />
          <LostAnswer
            phase={phase}
            unknown="retirement.make.unknown"
            notArrived="retirement.make.notArrived"
            findOut={contribution.findOut}
          />
        </>
      }
    >
      <QelButton
        kind="primary"
        text="retirement.make.send"
        autoId={ids.PLAN_INFO.ER_CONTRIBUTIONS.CHOOSE_CONTRIBUTION.SEND}
        disabled={!canSend}
        loading={sending.isRunning || isUnderWay(phase)}
        onClick={() => void sending.run()}
      />
    </SumFoot>
  );
});
