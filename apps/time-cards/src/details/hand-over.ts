import { quon } from '@vandrel/quon/quon';
import { dayIn } from '@vandrel/time/clock';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { omit } from 'es-toolkit';
import type { TimeCardDetailsContext } from '../summary/hand-over';
import { codesIn, filtersFrom } from '../summary/summary-filters';
import type { DetailsStart } from './details';

/** The names that the time card list has for some of the filters here. */
const dataOfAttention = {
  missing: 'missingPunches',
  exceptions: 'exceptions',
  unapproved: 'unapproved',
} as const;
/** The codes 1 to 4 of `timeCardDataFilter` stand for these filters. */
const dataOfCodes = ['missingPunches', 'exceptions', 'withData', 'withoutData'] as const;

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
  const { attention = [], ...filters } = filtersFrom(appliedFilters);
  const codes = codesIn(appliedFilters.timeCardDataFilter);
  const data = [
    ...attention.map((one) => dataOfAttention[one]),
    ...codes.flatMap((code) => dataOfCodes[code - 1] ?? []),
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
  const storedContext = JSON.parse((await quon.stores.sessionStore.get(sessionKey)) || '{}');
  await keepCardContext({
    ...storedContext,
    fromDate: from,
    toDate: to,
    isFromTimeCardDetails: true,
  });
}
