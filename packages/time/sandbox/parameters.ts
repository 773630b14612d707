import type { TimeOperations } from '../src/operations/operations';

const timeCardRange =
  'StartDate EndDate DefaultPeriodType DateNavigation PayrollPolicyID PayPeriodType WorkWeekStartDay PayPeriodMonthlyDay ' +
  'PayPeriodSemiMonthlyDay CustomPayPeriodDateType PayrollPolicyStartDate PayrollPolicyEndDate LLDetailDisplayType DisplayedOrgUnit ' +
  'EmpGroupShiftsByTransactionDate DisplayDaySplitDayEnabled DisplayDaySplitDay';
const punch =
  'TransactionType EmployeeNote LaborLevelDetailID JobCostingDetailID LaborDistributionDetailID IsMobileDevice LocationCoordinates ' +
  'PunchPromptAnswers PostShiftTransactionDatetime';
const tripPoint = 'MileageCalculationDataID Address Latitude Longitude Accuracy Distance SourceType';
const adjustment =
  'PayAdjustmentDataID PayAdjustmentID PayAdjustmentDate Unit Notes JCDetailID LDDetailID LLDetailID1 LLDetailID2 LLDetailID3 ' +
  'LLDetailID4 LLDetailID5 LLDetailID6 LLDetailID7 LLDetailID8 LLDetailID9 LLDetailID10 LLDetailID11';

/** What operations take. Of the others only the sample service knows it. */
const taken: Partial<Record<keyof TimeOperations, string>> = {
  'EMPLOYEE.TIMEUSER.GET_TIMEUSER': '',
  'EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT': '',
  'EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE': 'UserPreference',
  'EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS': '',
  'EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY': '',
  'EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY': 'AvailabilityList',
  'EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR': 'CalendarIntegrationRegistrationParameters',
  'EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR': 'EmployeeCalendarInfoId',
  'EMPLOYEE.CALENDARINTEGRATION.UPDATE_CALENDAR_INTEGRATION_DATA_TYPES': 'CalendarIntegrationDataTypes CalendarIntegrationDataTypeDetails',
  'EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR': 'StartDate EndDate',
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': 'Date IncludeTimeOffData IncludeScheduleData',
  'EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE': 'StartDate EndDate',
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': 'StartDate EndDate LoadLaborLevelHierarchyData',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS': 'StartDate EndDate ScheduleIdList',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_REQUESTED_SHIFTS': 'StartDate EndDate ScheduleIdList OpenShiftIdList',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS': 'ScheduleIdList EmployeeNote',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': 'ScheduleIdList',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT': 'ShiftID IsOpenShift',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CALCULATE_ESTIMATED_WAGES': 'ScheduleId AdvancedScheduleCapacityDetailId',
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE': 'EffectiveDate',
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE': 'EffectiveDate',
  'EMPLOYEE.LABORLEVEL.VALIDATE_LABORLEVELS': 'LaborLevelValidation',
  'EMPLOYEE.PUNCH.ADD_PUNCH': punch,
  'EMPLOYEE.PUNCH.ADD_MISSING_PUNCH': 'MissingPunches',
  'EMPLOYEE.PUNCH.GET_NEXT_LOGICAL_TRANSACTION_TYPE': 'StatusType',
  'EMPLOYEE.PUNCHPROMPT.GET_PUNCH_PROMPTS': '',
  'EMPLOYEE.TIMECARD.GET_TIMECARDS': timeCardRange,
  'EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS': 'StartDateTime EndDateTime',
  'EMPLOYEE.TIMECARD.APPROVE_SHIFTS': 'TspRecordsToChangeApproval NewStatus',
  'EMPLOYEE.TIMESHEET.SUBMIT_TIMESHEET_ENTRIES': 'StartDate EndDate SectionType TimeSheetDetails',
  'EMPLOYEE.PAYADJUSTMENT.GET_LL_OVERRIDE_PAY_RATE': 'LLDetailID EffectiveDate',
  'EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS': 'PreferenceID',
  'EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA': 'StartDate EndDate',
  'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA': adjustment,
  'EMPLOYEE.PAYADJUSTMENTDATA.UPDATE_EMPLOYEE_APPROVAL': 'PayAdjustmentDataIDs IsApproved',
  'EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS': '',
  'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST': 'AddTimeOffRequest',
  'EMPLOYEE.PTO.GET_BUYOUT_BALANCES': '',
  'EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE': 'PayTypeID AsOfDate',
  'EMPLOYEE.PTO.GET_TIME_OFF_ACCRUAL_DETAILS': 'PayTypeID',
  'EMPLOYEE.MILEAGECALCULATOR.ADD_STOP': tripPoint,
  'EMPLOYEE.MILEAGECALCULATOR.END_TRIP': tripPoint,
  'ADMIN.HUB.GET_TIME_TOTALS': 'fromDate toDate',
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': 'fromDate toDate',
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID': 'Weid PayrollEmployeeId',
  'ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY': 'UserId Availability',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL': '',
  'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER': 'ueid take',
  'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER': 'ueid take',
  'ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL': '',
  'ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA': 'SectionTypeID',
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_FILTERS': '',
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER': '',
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE': 'ReferenceDate DateNavigation EmployeeId',
  'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST': 'fromDate toDate filterID',
};

/** What is wrong with the parameters of an operation. */
export function faultIn(operation: string, params: object): string | undefined {
  const names = taken[operation as keyof TimeOperations]?.split(' ').filter(Boolean);
  const unknown = names && Object.keys(params).filter((name) => !names.includes(name));
  return unknown?.length ? `${operation} doesn’t know ${unknown.join(', ')}. It takes ${names!.join(', ') || 'nothing'}.` : undefined;
}
