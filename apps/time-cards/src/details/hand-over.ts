import { quon } from '@vandrel/quon/quon';
import { dayIn } from '@vandrel/time/clock';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { omit } from 'es-toolkit';
import type { TimeCardDetailsContext } from '../summary/hand-over';
import { codesIn, filtersFrom } from '../summary/summary-filters';
import type { DetailsStart } from './details';

const attention = {
  missing: 'missingPunches',
  exceptions: 'exceptions',
  unapproved: 'unapproved',
} as const;
const dataCodes = ['missingPunches', 'exceptions', 'withData', 'withoutData'] as const;

export function startFrom(context: TimeCardDetailsContext): DetailsStart {
  const {
    fromDate,
    toDate,
    navigationMode,
    appliedFilters,
    employeeSearchString = '',
    isDescending,
    approvalFilteredUserIds: only,
    outsideCustomDateRange = false,
  } = context;
  const hasNoPayPeriod = navigationMode === 'PayPeriod' && outsideCustomDateRange;
  const period: ShownPeriod = {
    from: dayIn(fromDate),
    to: dayIn(toDate),
    selection: navigationMode,
    hasNoPayPeriod,
  };
  const person = context.selectedEE ?? context.nameColumnInfo;
  if (!appliedFilters) return { period, person, only, isDescending };
  const { attention: looked = [], ...filters } = filtersFrom(appliedFilters);
  const codes = codesIn(appliedFilters.timeCardDataFilter);
  const data = [
    ...looked.map((one) => attention[one]),
    ...codes.flatMap((code) => dataCodes[code - 1] ?? []),
  ];
  return {
    period,
    person,
    only,
    isDescending,
    filters: { ...filters, data: [...new Set(data)], search: employeeSearchString },
  };
}

/**
 * The key in the browser's session storage from which other time screens read the state of the
 * card. The token of the time service is never stored there.
 */
const sessionKey = 'admin_timecarddetail_session_context';

export const keepCardContext = (context: object): Promise<unknown> =>
  quon.stores.sessionStore.set(
    sessionKey,
    JSON.stringify(omit(context as Record<string, unknown>, ['TOKEN_OBJ'])),
  );

/** Stores the days that were shown last, for the screen that opens next. */
export async function keepShownDays({ from, to }: ShownPeriod): Promise<void> {
  const known = JSON.parse((await quon.stores.sessionStore.get(sessionKey)) || '{}');
  await keepCardContext({ ...known, fromDate: from, toDate: to, isFromTimeCardDetails: true });
}
