import type { List } from '@vandrel/framework/list';
import { tabStorage } from '@vandrel/framework/local-storage';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { StatusBoardPerson } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { BoardSettings } from './board-settings';

/** The employee that `TAA_ADMIN_HUB_EE_DETAILS` shows. Other screens use this context too. */
export interface EmployeeDetailsContext {
  selectedEmployee: { userId: number; firstName?: string; lastName?: string; employeeId?: string };
  hasTimeCardViewAccess: boolean;
  userPreferences?: TimePreference;
}

const SESSION_CONTEXT_KEY = 'admin_employee_status_board_session_context';

/**
 * Stores the state of the board for tools outside of this page. The page itself doesn't read it: it
 * restores its state by `way-back`.
 */
export function saveBoardState({ query, filters }: List<StatusBoardPerson, any>) {
  const { page, size, search, sort } = query;
  const boardState = {
    appliedFilters: filters.applied,
    currentPage: page - 1,
    fromEEDetails: false,
    pageSize: size,
    searchString: search,
    selectedFilters: filters.edited,
    showAllEmployees: filters.active.length === 0,
    columnSort: { currentColumn: sort?.by, sortOrder: sort?.direction },
  };
  tabStorage.set(SESSION_CONTEXT_KEY, boardState);
}

/** `from` is the title of the current screen, for the back link. */
export function openPerson(
  { UserID, FirstName, LastName, EmpIdentifier }: StatusBoardPerson,
  { preference, hasTimeCardViewAccess, hasAllFilters }: BoardSettings,
  from: string,
) {
  const context: EmployeeDetailsContext = {
    selectedEmployee: {
      userId: UserID,
      firstName: FirstName,
      lastName: LastName,
      employeeId: EmpIdentifier,
    },
    hasTimeCardViewAccess,
    ...(hasAllFilters && { userPreferences: preference }),
  };
  openAppWithTrail(from, { app: 'TAA_ADMIN_HUB_EE_DETAILS' }, context);
}
