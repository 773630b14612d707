import './stage.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useDoubleClickGuard } from '@vandrel/framework/double-click-guard';
import { FormManager } from '@vandrel/framework/forms';
import { type ClientSelectionItem, clientPlatform } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { Query } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import {
  SupportEmployeeSelectionService,
  useSupportedEmployee,
} from '@vandrel/framework/support-employee';
import { timeAccount } from '@vandrel/time/account';
import { useRef, useState } from 'react';
import { Stage } from './stage';
import type { Key } from './texts/en';

/** Shows the time of the employee whom the firm's staff support. */
export function SupportedTime() {
  useSubappRegistration();
  const { company } = usePlace();
  if (clientPlatform(company, 'TLR'))
    return <TimeInCompany key={company!.caid} company={company!} />;
  return (
    <>
      <QelUnifiedHeader titleKey="app.time.support.title" />
      <QelEmptyStateMessage title="app.time.none.title" description="app.time.none.text" />
    </>
  );
}

/** Stands for the list of employees, for the double click guard. */
const employeeList = {};

function TimeInCompany({ company }: { company: ClientSelectionItem }) {
  const text = useText<Key>();
  const place = usePlace();
  const employee = useSupportedEmployee(place);
  const [isChanging, setIsChanging] = useState(false);
  const container = useRef<HTMLDivElement>(null);
  const name = employee && (employee.name ?? employee.userName);
  const isChoosing = !employee || isChanging;
  // The clock appears where the list was. Without this guard, a double click on a name could clock
  // the employee in.
  useDoubleClickGuard(() => (isChoosing ? employeeList : employee));

  const choose = async ({ id: guid, userName, name }: Supportable) => {
    if (guid !== employee?.guid) {
      try {
        await inject(FormManager).mayLeave();
      } catch {
        return;
      }
      inject(SupportEmployeeSelectionService).setSelectedEmployee(
        { guid, userName, name },
        company,
      );
    }
    setIsChanging(false);
    // The clicked row disappears, so the focus has to move.
    container.current?.focus({ preventScroll: true });
  };
  return (
    <div ref={container} tabIndex={-1} className="time-supported">
      <QelUnifiedHeader
        titleKey="app.time.support.title"
        information={
          isChoosing ? text('app.time.support.whom') : text('app.time.support.helping', name)
        }
        actions={
          employee && (
            <QelButton
              text={
                isChanging ? text('app.time.support.keep', name) : text('app.time.support.change')
              }
              autoId="app.time.support.change"
              onClick={() => setIsChanging(!isChanging)}
            />
          )
        }
      />
      {isChoosing && (
        <PersonPicker
          label="app.time.support.people"
          value={employee && { id: employee.guid }}
          load={findEmployees}
          onChange={choose}
          autoId="app.time.support.people"
        />
      )}
      {employee && (
        <div hidden={isChoosing}>
          <Stage account={timeAccount(company, place.id)} isDefault />
        </div>
      )}
    </div>
  );
}

interface Supportable extends PickedPerson {
  userName: string;
}

async function findEmployees(
  company: ClientSelectionItem,
  { search, page, size }: Query<Record<never, never>>,
) {
  const { rows, total } = await timeAccount(company).page(
    'ADMIN.SUPPORT.GET_EMPLOYEES',
    { SearchText: search },
    { query: { skip: (page - 1) * size, top: size } },
  );
  const people = rows.map(
    ({
      UserGuid: id,
      UserName: userName = '',
      FirstName,
      LastName,
      HomeOrgDisplayName,
      EmpIdentifier,
    }): Supportable => ({
      id,
      userName,
      name: standardFormatName(FirstName, LastName),
      detail: [HomeOrgDisplayName, EmpIdentifier].filter(Boolean).join(' · '),
    }),
  );
  return { rows: people, total };
}
