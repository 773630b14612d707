import './person.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { logAndSwallow } from '@vandrel/framework/errors';
import { appContext, type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { placeOf } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState, openAppWithTrail } from '@vandrel/framework/way-back';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount } from '@vandrel/time/account';
import { timeCardAppOf } from '@vandrel/time/admin-stage';
import { displayDuration } from '@vandrel/time/clock';
import { statusTypes } from '@vandrel/time/codes';
import type { PersonDetails } from '@vandrel/time/operations';
import { loadPeriodContaining, type ShownPeriod } from '@vandrel/time/period-navigator';
import type { TimePreference } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { pick } from 'es-toolkit';
import type { ReactNode } from 'react';
import { openBoard } from '../../open-stage';
import type { EmployeeDetailsContext } from '../open-person';
import { Overtime, overtimeStateOf } from '../overtime';
import { PersonStatus } from '../people-list';
import { punchTimeFormatter } from '../punch-time-formatter';
import type { Key } from '../texts/en';
import { ExceptionsCard } from './exceptions-card';
import { PunchesCard } from './punches-card';
import { WeekCard } from './week-card';

const textPrefix = 'vandrel.app.time.admin.employeeDetails';

interface Props {
  /** Missing if the page was opened by a link that names no employee. */
  person?: {
    details: PersonDetails;
    preference: TimePreference;
    hasTimeCardViewAccess: boolean;
    /** Opens the employee's time card. Missing if the user may not see it. */
    openTimeCard?(): void;
  };
}

function Person({ person }: Props) {
  const text = useText<Key>();
  if (!person)
    return (
      <>
        <QelUnifiedHeader titleKey="app.time.shared.title.timeAndAttendance" />
        <QelEmptyStateMessage title={`${textPrefix}.nobody`}>
          <QelButton text="vandrel.app.time.admin.statusBoard.open" onClick={() => openBoard()} />
        </QelEmptyStateMessage>
      </>
    );
  const { details, preference, hasTimeCardViewAccess, openTimeCard } = person;
  const {
    FirstName,
    LastName,
    EmpIdentifier,
    HomeOrgDisplayName,
    TransactionDateTime,
    WeeklySecs,
  } = details;
  const sinceKey =
    details.StatusType === statusTypes.ABSENT ? `${textPrefix}.lastPunch` : `${textPrefix}.since`;
  return (
    <div className="time-person">
      <QelUnifiedHeader
        titleKey={standardFormatName(FirstName, LastName)}
        information={[EmpIdentifier, HomeOrgDisplayName].filter(Boolean).join(' · ')}
        actions={
          openTimeCard && (
            <QelButton
              text={`${textPrefix}.timeCard`}
              autoId="ADMIN_HUB.EE_DETAILS.TIME_CARD"
              onClick={openTimeCard}
            />
          )
        }
      />
      <KeyFigures>
        <KeyFigure label={`${textPrefix}.status`}>
          <PersonStatus row={details} />
          {TransactionDateTime && (
            <small>
              {text(sinceKey)} {punchTimeFormatter(preference)(TransactionDateTime)}
            </small>
          )}
        </KeyFigure>
        {hasTimeCardViewAccess && WeeklySecs !== undefined && (
          <>
            <KeyFigure label={`${textPrefix}.thisWeek`}>
              {displayDuration(WeeklySecs, preference)}
            </KeyFigure>
            <KeyFigure label="vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.approachingOvertime.label">
              {overtimeStateOf(details) && <Overtime row={details} preference={preference} />}
            </KeyFigure>
          </>
        )}
      </KeyFigures>
      <ExceptionsCard eeDetailsData={details} />
      {hasTimeCardViewAccess && (
        <div className="time-person-week">
          {details.days && <WeekCard days={details.days} preference={preference} />}
          {details.punches && <PunchesCard punches={details.punches} preference={preference} />}
        </div>
      )}
    </div>
  );
}

/** The back link is shown even if the rest of the page can't load. */
const Frame = ({ children }: { children?: ReactNode }) => (
  <>
    <QelBackLink
      otherwise={{ title: 'vandrel.app.time.admin.statusBoard.title', open: openBoard }}
    />
    {children}
  </>
);

/** Opens the employee's time card. Its back link leads to this page. */
function openTimeCardOf(
  details: PersonDetails,
  { from, to, selection }: ShownPeriod,
  app: string,
): void {
  const selectedEE = pick(details, ['UserID', 'FirstName', 'LastName', 'EmpIdentifier']);
  const context = {
    fromDate: from,
    toDate: to,
    navigationMode: selection,
    selectedEE,
    nameColumnInfo: selectedEE,
  };
  openAppWithTrail(`${textPrefix}.title`, { app }, context);
}

async function load({ proposed }: StateChange, context: unknown): Promise<Props> {
  const place = placeOf(proposed.app?.id ?? '');
  // After a reload, or with the browser's back button, there is no context. So the employee is
  // stored in the history entry.
  const { selectedEmployee, hasTimeCardViewAccess } =
    appContext<EmployeeDetailsContext>(context) ??
    keptScreenState<EmployeeDetailsContext>('time.person', place) ??
    {};
  if (!selectedEmployee) return {};
  keepScreenState('time.person', place, { selectedEmployee, hasTimeCardViewAccess });
  const account = timeAccount(workingCompany(proposed));
  const [details, preference, access, features, period] = await Promise.all([
    account.record('ADMIN.HUB.GET_EMPLOYEE_DETAILS', { UserID: selectedEmployee.userId }),
    account.preference(),
    account.access(),
    account.features(),
    hasTimeCardViewAccess
      ? loadPeriodContaining(account, 'PayPeriod', selectedEmployee.userId).catch(
          logAndSwallow('The pay period is not known.'),
        )
      : undefined,
  ]);
  // The stored right may be outdated, so it is checked again.
  const canViewTimeCard =
    hasTimeCardViewAccess === true && rightsIn(access).section('TIMECARD').view;
  const timeCardApp = timeCardAppOf(features.has('ADMINUNIFICATIONTIMECARDDETAILEDIT'));
  const openTimeCard =
    canViewTimeCard && timeCardApp && period
      ? () => openTimeCardOf(details, period, timeCardApp)
      : undefined;
  return {
    person: { details, preference, hasTimeCardViewAccess: canViewTimeCard, openTimeCard },
  };
}

/** The page with details of one employee. */
export const AdminEEDetailsApp = withLazyloadBoundary(Person, { Frame, mapLoadToProps: load });
