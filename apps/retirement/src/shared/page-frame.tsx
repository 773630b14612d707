import './page-frame.css';
import { initials, standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { type Place, usePlace } from '@vandrel/framework/place';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { useChildTracker } from '@vandrel/quon/hooks';
import { QuonHeader } from '@vandrel/quon/react/header';
import { ZrtBreadcrumb } from '@vandrel/zarnet/react/breadcrumb';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { Fragment, type ReactNode } from 'react';
import { loadPlans } from './client';
import { retirementApps } from './codes';
import {
  CURRENT_SELECTION_CHANGED,
  type CurrentSelection,
  loadCurrentSelection,
  onSelectionReturn,
} from './current-selection';
import { ids } from './ids';
import { NoAccess } from './only-linked';
import { pageOf, parentPageIdsOf, type RetirementPageId } from './pages';
import { hidesPay } from './pay-figures';
import { can } from './remote';
import type { Key } from './texts/en';

interface PageSubject {
  /** Null if the company has no plan. */
  current: CurrentSelection | null;
  /** True if the user can select another company with a plan. */
  hasOtherCompanies: boolean;
}

async function loadPageSubject(place: Place): Promise<PageSubject> {
  const [current = null, { plansList }] = await Promise.all([
    loadCurrentSelection(place),
    loadPlans(place),
  ]);
  const companies = plansList.flatMap((plan) => plan.companies);
  return { current, hasOtherCompanies: companies.length > (current ? 1 : 0) };
}

/** Loads what a page shows, and updates it while the page is open. */
class PageSubjectController {
  readonly load = new Load(loadPageSubject, { follows: CURRENT_SELECTION_CHANGED });

  connect(place: Place) {
    return [this.load.start(place), onSelectionReturn(place, () => void this.load.reload())];
  }

  get current(): CurrentSelection | undefined {
    return this.load.value?.current ?? undefined;
  }
}

type PageText = string | ((current: CurrentSelection) => string);

export interface RetirementPageFrameProps {
  /**
   * The link that the user needs for this page. It belongs to the employee, or to the company on
   * other pages. Without it, the page says whom to ask for access.
   */
  rel?: string;
  /** A text, not a text key. By default, it is the name of the page or employee. */
  title?: PageText;
  /** The text for this page in the breadcrumbs, if it isn't the title. */
  step?: PageText;
  subtitle?: string;
  /** Shown next to the title. */
  actions?(current: CurrentSelection): ReactNode;
  /** Created again when another plan, company or employee is selected. */
  children(current: CurrentSelection): ReactNode;
}

/**
 * The frame of every page of a plan. It has the title, and below it the content or the reason why
 * there is none.
 */
export const RetirementPageFrame = observer(function RetirementPageFrame(
  props: RetirementPageFrameProps,
) {
  const { rel, children } = props;
  const id = usePlace().id as RetirementPageId;
  const subject = useController(() => new PageSubjectController());
  const page = pageOf(id);
  const [, ChildTracker] = useChildTracker({ root: page.root ?? id });
  const draw = ({ current, hasOtherCompanies }: PageSubject) => {
    if (!current) return <NoPlan hasOtherCompanies={hasOtherCompanies} from={page.label} />;
    const { plan, company, employee } = current;
    if (page.isOfPerson && !employee) return <NobodyChosen />;
    const employeeNumber = page.isOfPerson && employee?.employeeNumber;
    const linkedRecord = page.isOfPerson ? employee : company;
    const hasAccess = !rel || can(linkedRecord, rel);
    return (
      <Fragment key={[plan.id, company.companyId, employeeNumber].join()}>
        {page.hasPay && hidesPay(company) && (
          <QelAlert status="INFORMATION" autoId={ids.PAY_HIDDEN} text="retirement.payHidden" />
        )}
        {hasAccess ? children(current) : <NoAccess />}
      </Fragment>
    );
  };
  return (
    <ChildTracker>
      <Head id={id} subject={subject} {...props} />
      <QelLoad
        className="quon-layout-macro-col-one"
        load={subject.load}
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {draw}
      </QelLoad>
    </ChildTracker>
  );
});

interface HeadProps extends RetirementPageFrameProps {
  id: RetirementPageId;
  subject: PageSubjectController;
}

const Head = observer(function Head({ id, subject, title, step, subtitle, actions }: HeadProps) {
  const text = useText<Key>();
  const { current } = subject;
  const { label, isOfPerson } = pageOf(id);
  const { firstName, lastName } = (isOfPerson && current?.employee) || {};
  const employeeName = standardFormatName(firstName, lastName);
  const textOf = (pageText: PageText | undefined) =>
    typeof pageText === 'function' ? current && pageText(current) : pageText;
  return (
    <QuonHeader className="universal-header">
      <Trail id={id} step={textOf(step)} />
      {firstName && lastName && (
        <span slot="start" data-testid={ids.PICTURE}>
          <QelAvatar size="small" initials={initials(firstName, lastName)} />
        </span>
      )}
      <h1 slot="caption" data-testid={ids.TITLE}>
        {textOf(title) ?? (employeeName || text(label))}
      </h1>
      {title && employeeName && <span slot="description">{employeeName}</span>}
      {subtitle && <span slot="description">{subtitle}</span>}
      {current && (
        <span slot="description" className="retirement-company" data-testid={ids.COMPANY}>
          {text('retirement.companyAndPlan', current.company.companyName, current.plan.id)}
          {subject.load.value?.hasOtherCompanies && isAppAvailable(retirementApps.landing) && (
            <ZrtButton
              role="link"
              data-testid={ids.CHANGE_COMPANY}
              onClick={() => openAppWithTrail(label, { app: retirementApps.landing })}
            >
              {text('retirement.changeCompany')}
            </ZrtButton>
          )}
        </span>
      )}
      {current && actions && (
        <div slot="end" className="retirement-actions">
          {actions(current)}
        </div>
      )}
    </QuonHeader>
  );
});

/** The breadcrumbs, from the plan to this page. Pages that aren't available are left out. */
function Trail({ id, step }: { id: RetirementPageId; step: string | undefined }) {
  const text = useText<Key>();
  const parentIds = parentPageIdsOf(id).filter(isAppAvailable);
  if (parentIds.length === 0) return null;
  const { label, isUntrailed, testId } = pageOf(id);
  return (
    <ZrtBreadcrumb slot="top" aria-label={text('retirement.trail')} data-testid={ids.TRAIL}>
      <ol>
        {parentIds.map((parentId) => {
          const parent = pageOf(parentId);
          return (
            <li key={parentId}>
              <ZrtButton role="link" data-testid={parent.testId} onClick={() => openApp(parentId)}>
                {text(parent.label)}
              </ZrtButton>
            </li>
          );
        })}
        {!isUntrailed && (
          <li aria-current="page">
            <span data-testid={testId}>{step ?? text(label)}</span>
          </li>
        )}
      </ol>
    </ZrtBreadcrumb>
  );
}

interface NoPlanProps extends Pick<PageSubject, 'hasOtherCompanies'> {
  /** The text of the link back to this page. */
  from: Key;
}

const NoPlan = ({ hasOtherCompanies, from }: NoPlanProps) => (
  <QelEmptyStateMessage
    className="zrt-container"
    autoId={ids.EMPTY}
    icon="quon-i-money-piggybank-01"
    title="retirement.noPlan"
    description="retirement.noPlanText"
  >
    {hasOtherCompanies && isAppAvailable(retirementApps.landing) && (
      <QelButton
        text="retirement.changeCompany"
        onClick={() => openAppWithTrail(from, { app: retirementApps.landing })}
      />
    )}
  </QelEmptyStateMessage>
);

const NobodyChosen = () => (
  <QelEmptyStateMessage
    className="zrt-container"
    autoId={ids.EMPTY}
    icon="search_people"
    title="retirement.nobody"
    description="retirement.nobodyText"
  >
    {isAppAvailable(retirementApps.employees) && (
      <QelButton
        text="retirement.page.employees"
        onClick={() => openApp(retirementApps.employees)}
      />
    )}
  </QelEmptyStateMessage>
);
