import { standardFormatName } from '@vandrel/core/person-name';
import { openDrawer } from '@vandrel/framework/drawers';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { codeText, useText } from '@vandrel/framework/locale';
import { type Place, usePlace } from '@vandrel/framework/place';
import { createContext, useContext } from 'react';
import { rels, retirementApps } from '../shared/codes';
import { type CurrentSelection, chooseEmployee } from '../shared/current-selection';
import { censusDrawers } from '../shared/drawers';
import { missingNames } from '../shared/missing';
import type { PlanCompany, RetirementWorker } from '../shared/records';
import { can } from '../shared/remote';
import type { Key } from './texts/en';

/** The plan and the company of the list. */
export const CurrentSelectionContext = createContext<CurrentSelection | undefined>(undefined);

interface CellProps {
  row: RetirementWorker;
}

export const nameOf = ({
  firstName,
  lastName,
  payrollEmployeeNumber,
  employeeNumber,
}: RetirementWorker) =>
  standardFormatName(firstName, lastName) || `${payrollEmployeeNumber ?? employeeNumber}`;

export function Name({ row }: CellProps) {
  const text = useText<Key>();
  return (
    <span className="retirement-worker">
      <span className="qel-list-name">{nameOf(row)}</span>
      {row.payrollEmployeeNumber && (
        <small>{text('retirement.people.numberShort', row.payrollEmployeeNumber)}</small>
      )}
    </span>
  );
}

export function Missing({ row: { missingInfo = [] } }: CellProps) {
  if (missingInfo.length === 0) return '—';
  return <QelStatusIndicator statusType="WARNING" text={missingNames(missingInfo)} />;
}

const looks: Record<string, string> = { ENROLLED: 'SUCCESS', ELIGIBLE: 'INFORMATION' };

export function Enrollment({ row: { enrollmentStatus } }: CellProps) {
  if (!enrollmentStatus) return '—';
  return (
    <QelStatusIndicator
      statusType={looks[enrollmentStatus]}
      text={codeText('retirement.enrollment.', enrollmentStatus)}
    />
  );
}

export const Deferral = ({ row: { deferralRate } }: CellProps) =>
  deferralRate === undefined ? '—' : `${deferralRate}%`;

function openAccount(place: Place, current: CurrentSelection, row: RetirementWorker) {
  chooseEmployee(place, current, { ...row, payrollNumber: row.payrollEmployeeNumber });
  openApp(retirementApps.employee);
}

/**
 * Returns what a click on a name does. It opens the employee data for users who can edit it, and
 * the account for all others.
 */
export function openPersonHandler(
  place: Place,
  current: CurrentSelection,
): ((row: RetirementWorker) => unknown) | undefined {
  const { company } = current;
  if (can(company, rels.census))
    return (employee) => openDrawer(censusDrawers.edit, { company, employee });
  if (isAppAvailable(retirementApps.employee)) return (row) => openAccount(place, current, row);
  return undefined;
}

export const hasActions = (company: PlanCompany) =>
  can(company, rels.census) || isAppAvailable(retirementApps.employee);

/** Returns the actions for an employee. Each depends on a link from the service. */
function optionsFor(
  place: Place,
  current: CurrentSelection,
  row: RetirementWorker,
): RowMenuOption[] {
  const { company } = current;
  const context = { company, employee: row };
  const options: RowMenuOption[] = [];
  const addOption = (text: Key, onClick: () => void) => options.push({ text, onClick });
  if (isAppAvailable(retirementApps.employee))
    addOption('retirement.people.details', () => openAccount(place, current, row));
  if (can(company, rels.census)) {
    addOption('retirement.people.profile', () => openDrawer(censusDrawers.profile, context));
    addOption('retirement.people.edit', () => openDrawer(censusDrawers.edit, context));
  }
  if (can(row, rels.classification))
    addOption('retirement.people.classification', () =>
      openDrawer(censusDrawers.classification, context),
    );
  return options;
}

export function Actions({ row }: CellProps) {
  const text = useText<Key>();
  const place = usePlace();
  const current = useContext(CurrentSelectionContext)!;
  return (
    <QelRowMenu
      label={text('retirement.people.actionsFor', nameOf(row))}
      options={() => optionsFor(place, current, row)}
    />
  );
}
