import './person.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { appContext, type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelTrail } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { placeOf } from '@vandrel/framework/place';
import { keep, kept } from '@vandrel/framework/way-back';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount } from '@vandrel/time/account';
import { displayDuration } from '@vandrel/time/clock';
import { statusTypes } from '@vandrel/time/codes';
import type { PersonDetails } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { ReactNode } from 'react';
import { openBoard } from '../../open-stage';
import type { EmployeeDetailsContext } from '../open-person';
import { Overtime, overtimeStateOf } from '../overtime';
import { Status } from '../people-list';
import type { Key } from '../texts/en';
import { timeOfPunch } from '../time-of-punch';
import { ExceptionsCard } from './exceptions-card';
import { PunchesCard } from './punches-card';
import { WeekCard } from './week-card';

const own = 'vandrel.app.time.admin.employeeDetails';

interface Props {
  /** Nobody, for whoever has come by a link of their own. */
  person?: { details: PersonDetails; preference: TimePreference; hasTimeCardViewAccess: boolean };
}

function Person({ person }: Props) {
  const text = useText<Key>();
  if (!person)
    return (
      <>
        <QelUnifiedHeader titleKey="app.time.shared.title.timeAndAttendance" />
        <QelEmptyStateMessage title={`${own}.nobody`}>
          <QelButton text="vandrel.app.time.admin.statusBoard.open" onClick={() => openBoard()} />
        </QelEmptyStateMessage>
      </>
    );
  const { details, preference, hasTimeCardViewAccess } = person;
  const { FirstName, LastName, EmpIdentifier, HomeOrgDisplayName, TransactionDateTime, WeeklySecs } = details;
  return (
    <div className="time-person">
      <QelUnifiedHeader
        titleKey={standardFormatName(FirstName, undefined, LastName)}
        information={[EmpIdentifier, HomeOrgDisplayName].filter(Boolean).join(' · ')}
      />
      <KeyFigures>
        <KeyFigure label={`${own}.status`}>
          <Status row={details} />
          {TransactionDateTime && (
            <small>
              {text(details.StatusType === statusTypes.ABSENT ? `${own}.lastPunch` : `${own}.since`)}{' '}
              {timeOfPunch(preference)(TransactionDateTime)}
            </small>
          )}
        </KeyFigure>
        {hasTimeCardViewAccess && WeeklySecs !== undefined && (
          <KeyFigure label={`${own}.thisWeek`}>{displayDuration(WeeklySecs, preference)}</KeyFigure>
        )}
        {hasTimeCardViewAccess && (
          <KeyFigure label="vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.approachingOvertime.label">
            {overtimeStateOf(details) && <Overtime row={details} preference={preference} />}
          </KeyFigure>
        )}
      </KeyFigures>
      <ExceptionsCard eeDetailsData={details} />
      {hasTimeCardViewAccess && (
        <div className="time-person-week">
          <WeekCard details={details} preference={preference} />
          <PunchesCard details={details} preference={preference} />
        </div>
      )}
    </div>
  );
}

/** The way back is there whatever becomes of the rest. */
const Frame = ({ children }: { children?: ReactNode }) => (
  <>
    <QelTrail otherwise={{ title: 'vandrel.app.time.admin.statusBoard.title' satisfies Key, open: openBoard }} />
    {children}
  </>
);

async function load({ proposed }: StateChange, context: unknown): Promise<Props> {
  const place = placeOf(proposed.app?.id ?? '');
  const { selectedEmployee, hasTimeCardViewAccess } =
    appContext<EmployeeDetailsContext>(context) ?? kept<EmployeeDetailsContext>('time.person', place) ?? {};
  if (!selectedEmployee) return {};
  // A reload and the browser's buttons lead here without a word about whom.
  keep('time.person', place, { selectedEmployee, hasTimeCardViewAccess });
  const account = timeAccount(workingCompany(proposed));
  const [details, preference, access] = await Promise.all([
    account.call('ADMIN.HUB.GET_EMPLOYEE_DETAILS', { UserID: selectedEmployee.userId }),
    account.preference(),
    account.access(),
  ]);
  // Whoever comes back to what they had left may have lost the right meanwhile.
  const maySee = hasTimeCardViewAccess === true && rightsIn(access).section('TIMECARD').view;
  return { person: { details, preference, hasTimeCardViewAccess: maySee } };
}

/** One person in the hub of time administration. */
export const AdminEEDetailsApp = withLazyloadBoundary(Person, Frame, load);
