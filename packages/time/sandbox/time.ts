import {
  area,
  forAnybody,
  forUser,
  refuse as refuseRequest,
  type SandboxRequest,
  type SandboxUserRequest,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import type { World } from '@vandrel/sandbox/world';
import { isPlainObject, mapValues } from 'es-toolkit';
import {
  missingPunchBeta,
  type PunchSource,
  punchSources,
  serviceStatusCodes,
} from '../src/codes/codes';
import type { Envelope, ListQuery, ValueAnswer } from '../src/records/records';
import { adminApplications, adminStageHandlers, openClassicPage } from './admin-stage';
import { batchCardHandlers } from './batch/cards';
import { letterHandlers } from './batch/letters';
import { batchPeopleHandlers } from './batch/people';
import { batchTimeOffHandlers } from './batch/time-off';
import { TimeBook } from './book';
import { Refusal, type RequestContext } from './handlers';
import { timeAnswerForms } from './other-forms';
import { faultIn } from './parameters';
import { personAdjustmentHandlers } from './pay-adjustments/admin';
import { mileageHandlers } from './pay-adjustments/mileage';
import { employeeHandlers } from './people/employee';
import { hubHandlers } from './people/hub';
import { adminHandlers } from './people/rights';
import { statusBoardHandlers } from './people/status-board';
import { ownInsights } from './punches/insights';
import { mapServiceScript } from './punches/map-service';
import {
  keepEmployeePunches,
  missingPunchDay,
  saveManagerPunches,
  workerInsights,
} from './punches/missing-punches';
import { placeHandlers } from './punches/places';
import { draftHandlers } from './schedules/advanced';
import { availabilityHandlers } from './schedules/availability';
import { calendarSyncHandlers, signInToCalendar } from './schedules/calendar-sync';
import { capacityHandlers } from './schedules/capacity';
import { scheduleDetailHandlers } from './schedules/detail';
import { ownScheduleHandlers } from './schedules/own';
import { scheduleHandlers } from './schedules/shifts';
import { publishDue, scheduleTemplateHandlers } from './schedules/templates';
import { storedPerBook } from './stored-per-book';
import { taskHandlers } from './tasks/tasks';
import { adminTimeCardHandlers } from './time-cards/admin';
import { timeCardFilterHandlers } from './time-cards/filters';
import { timeCardLayoutHandlers } from './time-cards/layouts';
import { ownTimeCardHandlers } from './time-cards/own';
import { pointsHandlers } from './time-cards/points';
import { timeCardSummaryHandlers } from './time-cards/summary';
import { timesheetHandlers } from './time-cards/timesheet';
import { adminTimeOffHandlers } from './time-off/admin';
import { timeOffBalanceHandlers } from './time-off/balances';
import { olderTimeOffService } from './time-off/older-service';
import { ownTimeOffHandlers } from './time-off/own';
import { varyEmptyValues } from './vary-empty-values';

declare module '@vandrel/sandbox/world' {
  interface Books {
    time: TimeBook;
  }
}

interface Token {
  caid: string;
  /** The user who has requested the token. */
  requestedBy: string;
  /** The person whose time the token opens. */
  userGuid: string;
  endsAt: number;
}
const tokenLifetime = 30 * 60_000;
const tokensOf = (world: World) => world.sharedBook('time tokens', () => new Map<string, Token>());

function tokenOf(
  { world, user, request }: SandboxUserRequest,
  text = request.headers.get('proprietarytoken') ?? '',
): Token | undefined {
  const token = tokensOf(world).get(text);
  const isValid = token?.requestedBy === user.guid && token.endsAt > world.now().getTime();
  return isValid ? token : undefined;
}

type Handler = (params: any, context: RequestContext, query: ListQuery) => unknown;
const handlers: ReadonlyMap<string, Handler> = new Map(
  Object.entries({
    ...employeeHandlers,
    ...adminHandlers,
    ...adminStageHandlers,
    ...availabilityHandlers,
    ...batchCardHandlers,
    ...batchPeopleHandlers,
    ...batchTimeOffHandlers,
    ...hubHandlers,
    ...letterHandlers,
    ...mileageHandlers,
    ...ownScheduleHandlers,
    ...personAdjustmentHandlers,
    ...placeHandlers,
    ...pointsHandlers,
    ...calendarSyncHandlers,
    ...capacityHandlers,
    ...draftHandlers,
    ...scheduleHandlers,
    ...scheduleDetailHandlers,
    ...scheduleTemplateHandlers,
    ...statusBoardHandlers,
    ...taskHandlers,
    ...ownTimeCardHandlers,
    ...timeCardSummaryHandlers,
    ...timeCardLayoutHandlers,
    ...adminTimeCardHandlers,
    ...timeCardFilterHandlers,
    ...ownTimeOffHandlers,
    ...adminTimeOffHandlers,
    ...timeOffBalanceHandlers,
    ...timesheetHandlers,
  }),
);

/** Operations in which `null` has a meaning. */
const operationsWithNull = ['ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS'];
/**
 * Lists are usually in `value`. The responses of these operations are the list itself, a string, or
 * have another member name.
 */
const listForms: Record<string, (list: unknown, asked: SandboxUserRequest) => unknown> = {
  'ADMIN.HUB.GET_TIME_CLOCK_DETAILS': (list) => list,
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_SCHEDULE_TEMPLATE_ASSIGNMENTS': (list) => list,
  'ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL': (address) => address,
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER': (list) => ({
    ResultLaborLevelAssignmentsList: list,
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER': (list) => ({
    ResultHierarchyList: list,
  }),
  'EMPLOYEE.PUNCHPROMPT.GET_PUNCH_PROMPTS': (list, { toJson }) => ({ value: toJson(list) }),
};
/**
 * Converts a response, with some empty members as `null` or missing. The top level always keeps its
 * members.
 */
const withEmptyValues = (answer: unknown) =>
  isPlainObject(answer)
    ? { ...answer, ...mapValues(answer, (member) => varyEmptyValues(member)) }
    : varyEmptyValues(answer);

/** The responses to new records, by request id. A repeated request gets the same response. */
const savedAnswers = storedPerBook((): { requestId: string; answer: unknown }[] => []);

/** The time service has its own company ids: "T10071" is "A10071". */
const caidOf = (timeCaid: unknown) => `${timeCaid}`.replace(/^T/, 'A');

function answer(asked: SandboxRequest<'time'>, params: unknown) {
  const { user, book, language, parameters, request, toJson } = asked;
  const { operation = '', $skip: skip, $top: top, $filter: filter, $orderby: orderby } = parameters;
  const handle = handlers.get(operation);
  if (!handle) return refuseRequest(404);
  const fault = request.method === 'POST' && faultIn(operation, params as object);
  if (fault) return refuseRequest(400, { reason: fault });
  const requestId = request.headers.get('X-vndl-reqid') ?? undefined;
  const savedAnswer = findByRequestId(asked, requestId, savedAnswers(book), (one) => one.requestId);
  if (savedAnswer) return savedAnswer.answer;

  publishDue(book);
  const source = Number(request.headers.get('PunchSource') ?? punchSources.UNKNOWN) as PunchSource;
  const person = book.personOf(tokenOf(asked)!.userGuid);
  const context = { book, user, person, source, language, toJson };
  const query = {
    ...(skip && { skip: Number(skip) }),
    ...(top && { top: Number(top) }),
    filter,
    orderby,
  };
  try {
    const result = handle(params, context, query);
    const formList = listForms[operation];
    const formed = formList?.((result as ValueAnswer<unknown>).value, asked) ?? result;
    const response = operationsWithNull.includes(operation) ? formed : withEmptyValues(formed);
    const isSuccess = (response as Envelope | undefined)?.Success !== false;
    if (requestId && isSuccess) savedAnswers(book).push({ requestId, answer: response });
    return response;
  } catch (refusal) {
    if (!(refusal instanceof Refusal)) throw refusal;
    return { Success: false, ...refusal };
  }
}

/** The sample time service. It stores punches, and calculates everything else from them. */
export const time = area('time', {
  sandboxOnly: [
    'ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT',
    'ADMIN.BATCHACTION.ADD_PAYADJUSTMENT',
    'ADMIN.BATCHACTION.ADD_PUNCH',
    'ADMIN.BATCHACTION.ADD_WORK_SHIFT',
    'ADMIN.BATCHACTION.ADJUST_BALANCES',
    'ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS',
    'ADMIN.BATCHACTION.DELETE_PAYADJUSTMENT',
    'ADMIN.BATCHACTION.DELETE_TIME_CARDS',
    'ADMIN.BATCHACTION.FORECAST_TIMECARDS',
    'ADMIN.BATCHACTION.GET_FINAL_CHECK',
    'ADMIN.BATCHACTION.GET_OPTIONS',
    'ADMIN.BATCHACTION.GET_OUTCOME',
    'ADMIN.BATCHACTION.MANAGE_MODIFIERS',
    'ADMIN.BATCHACTION.OPEN_TIMECARDS',
    'ADMIN.BATCHACTION.PAUSE_ACCRUALS',
    'ADMIN.BATCHACTION.REASSIGN_LABOR_LEVELS',
    'ADMIN.BATCHACTION.RECALCULATE_BALANCES',
    'ADMIN.BATCHACTION.REPROCESS_TIMECARDS',
    'ADMIN.BATCHACTION.SCHEDULE_TIMEOFF',
    'ADMIN.TIMECARD.GET_REMINDER_USERS',
    'ADMIN.TIMECARD.GET_REPORT_OPTIONS',
    'ADMIN.TIMECARD.SEND_REMINDERS',
    'ADMIN.TIMECARD.SEND_TIMECARD_REPORT',
    'ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT',
    'ADMIN.TIMECARD.DELETE_PUNCHES',
    'ADMIN.TIMECARD.GET_ENTRY_OPTIONS',
    'ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY',
    'ADMIN.TIMECARD.GET_POINTS',
    'ADMIN.TIMECARD.GET_POINTS_HISTORY',
    'ADMIN.TIMECARD.GET_TIMECARD',
    'ADMIN.TIMECARD.GET_TIMECARD_APPROVALS',
    'ADMIN.TIMECARD.GET_TIMECARD_HISTORY',
    'ADMIN.TIMECARD.GET_TIMECARD_HISTORY_DETAILS',
    'ADMIN.TIMECARD.MOVE_ENTRIES',
    'ADMIN.TIMECARD.SAVE_MODIFIERS',
    'ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY',
    'ADMIN.TIMECARD.SAVE_WORK_PUNCHES',
    'ADMIN.SCHEDULE.GET_SCHEDULE_GROUPINGS',
    'ADMIN.SCHEDULE.GET_WAGE_ESTIMATES',
    'ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_TEMPLATE_SHIFT',
    'ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES',
    'ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE',
    'ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST',
    'ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST',
    'ADMIN.TASKS.ADD_MISSING_PUNCHES',
    'ADMIN.TASKS.GET_MISSING_PUNCHES',
    'ADMIN.TIMEOFF.DECIDE_REQUEST',
    'ADMIN.TIMEOFF.EDIT_REQUEST',
    'ADMIN.TIMEOFF.GET_BUYOUT_REQUEST',
    'ADMIN.TIMEOFF.GET_POLICY_HISTORY',
    'ADMIN.TIMEOFF.GET_REQUEST',
    'ADMIN.TIMEOFF.SAVE_ADJUSTMENTS',
    'ADMIN.TIMEOFF.SAVE_PAUSES',
    'ADMIN.TIMEOFF.UNASSIGN_POLICY',
    'ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS',
    'ADMIN.TIMETRACK.GEOLOCATION.GET_MAP_SERVICE_KEY',
    'ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA',
    'ADMIN.TIMETRACK.TIMECARD.APPROVE',
    'EMPLOYEE.CALENDARINTEGRATION.GET_CALENDAR_INTEGRATION',
    'EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR',
    'EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST',
    'EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY',
    'EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS',
    'EMPLOYEE.MILEAGECALCULATOR.CANCEL_TRIP',
    'EMPLOYEE.MILEAGECALCULATOR.GET_ROUTE',
    'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_DETAILS',
    'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_STATE',
    'EMPLOYEE.MILEAGECALCULATOR.SAVE_TRIP_DETAILS',
    'EMPLOYEE.MILEAGECALCULATOR.START_TRIP',
    'EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP',
    'EMPLOYEE.MILEAGECALCULATOR.UPDATE_ROUTE',
    'EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES',
    'EMPLOYEE.PAYADJUSTMENTDATA.DELETE_PAY_ADJUSTMENT_DATA',
    'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA',
    'EMPLOYEE.PAYROLLPOLICY.GET_PAYROLL_POLICY',
    'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST',
    'EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST',
    'EMPLOYEE.PTO.GET_TIME_OFF_POLICY',
    'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_AVAILABLE_SHIFTS',
    'EMPLOYEE.SCHEDULE.SHIFT_SWAP.REQUEST_SHIFT',
    'EMPLOYEE.STATUSBOARD.GET_STATUS_BOARD',
    'EMPLOYEE.TIMESHEET.GET_TIMESHEET_PREFERENCES',
    'day-data',
    'worker-insights',
  ],
  companyOf: (asked) =>
    asked.parameters['operation']
      ? tokenOf(asked)?.caid
      : caidOf(asked.parameters['caid'] ?? asked.body?.caid),
  canAsk: (_, { products }) => products.includes('TIME'),
  book: (company, world) => new TimeBook(company, world),
  routes: {
    'POST /time-rem/token': ({ world, user, company, book, body: { userGuid } }) => {
      // Only staff can open the time of another person.
      const isAllowed =
        userGuid === user.guid || (user.kind === 'staff' && book.personOf(userGuid));
      if (!isAllowed) return refuseRequest(403);
      const token = crypto.randomUUID();
      tokensOf(world).set(token, {
        caid: company.caid,
        requestedBy: user.guid,
        userGuid,
        endsAt: world.now().getTime() + tokenLifetime,
      });
      return { token };
    },
    'POST /time-rem/classic/open': forUser((asked) =>
      openClassicPage(asked, (token) => asked.world.company(tokenOf(asked, token)?.caid ?? '')),
    ),
    'GET /sandbox/outside/map-service': forAnybody(mapServiceScript),
    'GET /time-insights-rem/companies/:caid/insights': ownInsights,
    'GET /time-insights-rem/companies/:caid/workers/:userId/worker-insights': workerInsights,
    'GET /time-insights-rem/companies/:caid/insights/:insightId/day-data': missingPunchDay,
    'POST /time-insights-rem/saveEmployeeMissingTimePunch': keepEmployeePunches,
    'POST /time-insights-rem/saveMissingTimePunch': saveManagerPunches,
    'GET /pto-rem/rest/taa/do/Me/Employments/:erid/Timeoff': olderTimeOffService,
    'GET /time-rem/calendar/:caid/sign-in': signInToCalendar,
    'POST /time-rem/calendar/:caid/sign-in': signInToCalendar,
    'POST /time-rem/:operation': (asked) => answer(asked, asked.body ?? {}),
    'GET /time-rem/odata/:set/:operation': (asked) => answer(asked, asked.parameters),
    'GET /time-rem/schedule/odata/:set/:operation': (asked) => answer(asked, asked.parameters),
  },
  reshapeAnswer: timeAnswerForms,
  refuse: (Value) =>
    Response.json({ Success: false, StatusCode: serviceStatusCodes.INVALID_REQUEST, Value }),
  applications: [
    {
      id: 'TAHTML_EMP',
      name: 'Time',
      es: 'Tiempo',
      launchType: 'PAGE_TEMPLATE',
      modes: ['employee'],
      displaySequence: 30,
      filters: { products: ['TIME'] },
      icon: 'time',
      for: ['employee', 'supervisor', 'bookkeeper'],
    },
    {
      id: 'TAA_INTERNAL',
      name: 'Employee time',
      es: 'Tiempo de los empleados',
      launchType: 'PAGE_TEMPLATE',
      modes: ['applications', 'support'],
      displaySequence: 31,
      systemAppCode: 'TAA',
      multiSelect: 'USER_SEARCH',
      icon: 'time',
      for: ['staff'],
    },
    ...adminApplications,
  ],
  switches: [missingPunchBeta.overrideSwitch],
  registry: {
    urlPrefix: {
      nonCdn: { 'tovlik.time.remote.url': '/time-rem', 'tovlik.pto.remote.url': '/pto-rem' },
    },
  },
});
