import type { TimeOperations } from '../src/operations/operations';

const timeCardRange =
  'StartDate EndDate DefaultPeriodType DateNavigation PayrollPolicyID PayPeriodType WorkWeekStartDay PayPeriodMonthlyDay ' +
  'PayPeriodSemiMonthlyDay CustomPayPeriodDateType PayrollPolicyStartDate PayrollPolicyEndDate LLDetailDisplayType DisplayedOrgUnit ' +
  'EmpGroupShiftsByTransactionDate DisplayDaySplitDayEnabled DisplayDaySplitDay';
const punch =
  'TransactionType EmployeeNote LaborLevelDetailID JobCostingDetailID LaborDistributionDetailID IsMobileDevice LocationCoordinates ' +
  'PunchPromptAnswers PostShiftTransactionDatetime';
const tripPoint =
  'MileageCalculationDataID Address Latitude Longitude Accuracy Distance SourceType';
const adjustment =
  'PayAdjustmentDataID PayAdjustmentID PayAdjustmentDate Unit Notes JCDetailID LDDetailID LLDetailID1 LLDetailID2 LLDetailID3 ' +
  'LLDetailID4 LLDetailID5 LLDetailID6 LLDetailID7 LLDetailID8 LLDetailID9 LLDetailID10 LLDetailID11';

const people = 'RangeStartDate RangeEndDate EmployeeUserIDList';
// Only the sandbox has the last one.
const shift =
  'EmployeeUserId MealsOrBreaks Transfers SelectedLLDetailID SelectedJCDetailID SelectedLDDetailID Note IsPublished';

const range = 'StartDate EndDate';
const groups = 'ScheduleByType ScheduleByDetailFilterIDs';

const changedAdjustment =
  'UserId PayAdjustmentDataID MgrApproved Note UseExtendedCheck UseEnhancedValidation PayAdjustmentDataModel';

/** The parameters of the operations. Operations that only the sandbox has aren't listed. */
const knownParameters: Partial<Record<keyof TimeOperations, string>> = {
  'EMPLOYEE.TIMEUSER.GET_TIMEUSER': '',
  'EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT': '',
  'EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE': 'UserPreference',
  'EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS': '',
  'EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY': '',
  'EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY': 'AvailabilityList',
  'EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR': 'CalendarIntegrationRegistrationParameters',
  'EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR': 'EmployeeCalendarInfoId',
  'EMPLOYEE.CALENDARINTEGRATION.UPDATE_CALENDAR_INTEGRATION_DATA_TYPES':
    'CalendarIntegrationDataTypes CalendarIntegrationDataTypeDetails',
  'EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR': 'StartDate EndDate',
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS':
    'Date IncludeTimeOffData IncludeScheduleData',
  'EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE': 'StartDate EndDate',
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL':
    'StartDate EndDate LoadLaborLevelHierarchyData',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS': 'StartDate EndDate ScheduleIdList',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_REQUESTED_SHIFTS':
    'StartDate EndDate ScheduleIdList OpenShiftIdList',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS': 'ScheduleIdList EmployeeNote',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': 'ScheduleIdList',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT': 'ShiftID IsOpenShift',
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CALCULATE_ESTIMATED_WAGES':
    'ScheduleId AdvancedScheduleCapacityDetailId',
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE': 'EffectiveDate',
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE': 'EffectiveDate',
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER': 'ApplyToDate UserId',
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER': 'ApplyToDate UserId',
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
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_POLICY': 'EmployeeWEID PayrollEmpID',
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_REQUESTS': 'EmployeeWEID PayrollEmpID',
  'EMPLOYEE.MILEAGECALCULATOR.ADD_STOP': tripPoint,
  'EMPLOYEE.MILEAGECALCULATOR.END_TRIP': tripPoint,
  'ADMIN.HUB.GET_TIME_TOTALS': 'fromDate toDate',
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': 'fromDate toDate',
  'ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT': `${shift} ShiftStartDateTime ShiftEndDateTime`,
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY': 'UserIds',
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID': 'Weid PayrollEmployeeId',
  'ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY': 'UserId Availability',
  'ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES':
    'existingScheduleStartDate numberOfDays newCopyStartDate filteredEmployees',
  'ADMIN.SCHEDULE.COPY_PEOPLE_SHIFT_TO_MULTIPLE':
    'ScheduleId ScheduleDraftId CopyStartDate EmployeeUserIDList',
  'ADMIN.SCHEDULE.COPY_SINGLE_CAPACITY_SCHEDULE':
    'newCopyStartDate idOfShiftToCopy isDraft copyEmployeeAssignments',
  'ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT': 'CapacityDetailID IsDraft',
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_CAPACITY_SHIFTS': `${range} ${groups}`,
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_PEOPLE_SHIFTS': `${range} UserIDs`,
  'ADMIN.SCHEDULE.DELETE_PEOPLE_SHIFT': 'ScheduleId ScheduleDraftId UserID',
  'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT': `${shift} ScheduleID ScheduleDraftID NewShiftStart NewShiftEnd OrgIsModified`,
  'ADMIN.SCHEDULE.GET_EMPLOYEE_LIST':
    'SelectedTemplateIDs SelectedEmploymentStatuses SelectedOrganizationIDs SelectedCheckBoxItems SelectedUserGroupIDs ' +
    'SelectedCustomFilter EffectiveDate',
  'ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS': 'DateRangeStart DateRangeEnd SelectedUserIDs',
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES': `${range} ${groups}`,
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_WORKER_SHIFTS': 'RangeStartDate RangeEndDate UserIds',
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS': people,
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_COUNT': 'RangeStartDate RangeEndDate UserIds',
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES': 'UserIDs',
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES': `${range} ${groups}`,
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES': people,
  'ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT': 'userId scheduleId startDateTime endDateTime',
  'ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT': 'ScheduleId DestinationUserIDs DestinationDates',
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO':
    'DateRangeStart DateRangeEnd SelectedUserIDs',
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST':
    'SelectedTemplateIDs SelectedEmploymentStatuses SelectedOrganizationIDs SelectedCheckBoxItems SelectedCustomFilter ReturnHomeOrgs',
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE': people,
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME': people,
  'ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS': people,
  'ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT': 'ScheduleId UserId NewShiftStart NewShiftEnd',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_SCHEDULE_TEMPLATE':
    'userId scheduleTempName noOfDays startDate autoPublish publishAt publishUntil overrideAutoGenerated overrideManuallyCreated ' +
    'isPrivate scheduleTemplateId',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_SCHEDULE_TEMPLATE_ASSIGNMENT': 'scheduleTemplateAssignments',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_SCHEDULE_TEMPLATE': 'userId scheduleTemplateId',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_TEMPLATE_SHIFT': 'scheduleTempScheduleID',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL': '',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVELHIERARCHY': '',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_SCHEDULE_TEMPLATES': '',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ASSIGNMENTS_FOR_TEMPLATE': 'ScheduleTemplateID',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_SCHEDULE_TEMPLATE_ASSIGNMENTS': 'userIDs',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_SCHEDULE_TEMPLATE_SHIFTS': 'ScheduleTemplateId',
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.PUBLISH_SCHEDULE_TEMPLATE':
    'ScheduleTempID UserIDToProcess DeleteAfterFirstRun GenerateFrom GenerateTo SpecificEmployeeIDsToNotify',
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_ESTIMATED_WAGES_FOR_USERS': 'shiftSwapRequestId userIDs assumedId',
  'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER': 'ueid take',
  'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER': 'ueid take',
  'ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA': 'FromDate ToDate Filter',
  'ADMIN.TIMEOFF.GET_ADMIN_CALENDAR_MOBILE_INDICATORS': 'FromDate ToDate Filter',
  'ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS': 'FromDate ToDate Pagination Filter',
  'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST': 'FromDate ToDate Filter',
  'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA':
    'TLRUserID PayTypeID TimeOffAccrualTypes',
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES':
    'TLRUserID PayTypeID AsOfDate',
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT': 'TLRUserID',
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES': 'TLRUserID',
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCE_DETAILS': 'TLRUserID PayTypeID',
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.RECALCULATE_TIME_OFF_BALANCE':
    'TLRUserID PayTypeID RecalculateFrom',
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY':
    'TLRUserID TimeOffPolicyID EffectiveDate KeepFutureAssignFlag',
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_ACTIVE_TIME_OFF_POLICIES': '',
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_ACTIVE_TIMEOFFPOLICY_PAYTYPES': 'TLRUserID',
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY': 'TLRUserID',
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL': 'TLRUserID',
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_PAY_PERIOD_DATE_RANGE_FOR_BUYOUT':
    'ReferenceDate TLRUserID',
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.UPDATE_EMPLOYEE_TIME_OFF_ACCRUALS_DATA':
    'TLRUserID AccrualsStartDate AdditionalMonthsOfService',
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN':
    'TLRUserID TimeOffPolicyID EffectiveDate',
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.ADD_BUYOUT_REQUEST':
    'TLRUserId PayTypeID MgrNotes TimeOffPolicyDetailID PayAdjustmentID BuyoutEffectiveDate BuyoutHours',
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_EMPLOYEE_TIME_OFF_REQUESTS': 'userIDs startDate endDate',
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS':
    'StartDateTime EndDateTime',
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS': 'userIDs startDate endDate',
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS':
    'TLRUserId PayTypeID MgrNotes AddTimeOffRequestsItem',
  'ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL': '',
  'ADMIN.TIMETRACK.COMPTIMEREQUEST.GET_COMP_TIME_REQUESTS': 'requestId userId assumedId customerId',
  'ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL':
    'compTimeRequestId mgrNote isApprove userId assumedId',
  'ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA': 'SectionTypeID',
  'ADMIN.TIMETRACK.PAYADJUSTMENT.ACKNOWLEDGE_PAY_ADJUSTMENTS': 'EmployeeID PayAdjustments',
  'ADMIN.TIMETRACK.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_DATA':
    'userId assumedId payAdjustmentDataID customerId',
  'ADMIN.TIMETRACK.PAYADJUSTMENT.UNDO_ACKNOWLEDGE_PAY_ADJUSTMENTS': 'EmployeeID PayAdjustments',
  'ADMIN.TIMETRACK.TIMECARD.ACKNOWLEDGE_TIMECARD_EXCEPTION': 'userId ExceptionDetailID',
  'ADMIN.TIMETRACK.TIMECARD.APPROVE':
    'managerApprovalRole approveActions empIdAndHashDict fromDateNoTZ toDateNoTZ timeSlicePostsToProcess',
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_FILTERS': '',
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER': '',
  'ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES': '',
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.SET_DEFAULT_LAYOUT': 'CustomLayoutID',
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.UPSERT_CUSTOM_LAYOUT_FOR_USER':
    'CustomLayoutName CustomLayoutColumnList CustomLayoutID',
  'ADMIN.TIMETRACK.TIMECARD.PROCESS_TIMECARD_DIRECT':
    'UserID TransactionDateTime TransactionEndDateTime',
  'ADMIN.TIMETRACK.TIMECARD.SEND_TIMECARD_NOTIFICATION': 'UserID',
  'ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE': 'Role',
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE':
    'ReferenceDate DateNavigation EmployeeId',
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_EXCEPTION':
    'UserId AssumedId ExceptionDetailID customerId',
  'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST': 'fromDate toDate filterID',
  'ADMIN.TIMECARD.GET_PUNCH_LOCATIONS_BY_DATE':
    'fromDate toDate transactionTypes userIds filterId maxPunchRecords refTimeSlicePreID',
  ACKNOWLEDGEPAYADJUSTMENTS: 'EmployeeID PayAdjustments',
  ADDPAYADJUSTMENTDATA:
    'EmployeeID PayAdjustmentID PayAdjustmentDate Unit LLDetailIDs LLDetailIDJC LLDetailIDLD Note PayTypeId CopyDates CheckExactCopy',
  ADD_UPDATE_EMPLOYEE_ALERT_PREFERENCE: 'EmployeeAlerts',
  ADD_UPDATE_POINTS: 'PointsTrackingDataID Points UserID ApplyToDate Note PointsTrackingRuleID',
  COPY_CAPACITY_SCHEDULES: `ExistingScheduleStartDate NumberOfDays NewCopyStartDate ${groups} CopyEmployeeAssignments`,
  DELETEPAYADJUSTMENTDATA: 'EmployeeID PayAdjustmentDataID Note',
  DELETE_POINTS: 'PointsTrackingDataID',
  EXCUSE_UNEXCUSE_POINTS: 'PointsTrackingDataID IsExcused Note',
  GETPAYADJUSTMENTLABORLEVELHIERARCHYFORUSERWITHRATE: 'EffectiveDate UserID',
  GETPAYADJUSTMENTSBYUSER: 'EmployeeID FromDate ToDate SortAscending SortedColumn',
  GETEMPLOYEELIST: 'SelectedDate PayTypeID AnchorPointValidation ReturnHomeOrgs Filter',
  GETEMPLOYEES: 'ShowOnlyEmployeesAssignedToForecastPolicy',
  GETJCLDASSIGNMENTINFO: '',
  GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES: 'UserIDs PayTypeID',
  GETTIMEOFFREQUESTS: `${range} UserIDs`,
  GETUPCOMINGTIMEOFFREQUESTS: 'Cursor PageSize DirectReportsOnly',
  GETUSERPAYADJUSTMENTTYPESBYDATE: 'EmployeeID Date',
  GET_CAPACITY_SCHEDULE: `${range} ${groups}`,
  GET_EMPLOYEE_ALERT_PREFERENCE: '',
  GET_LABOR_LEVEL_ASSIGNMENTS_FOR_DATE: 'EffectiveDate',
  GET_POINTSTRACKING_RULE_FOR_USER: 'ApplyToDate UserID',
  GET_WORKER_SCHEDULE_WITH_DRAFTS: people,
  SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT:
    `${range} EmailAddress ReportFormatType LaborLevelID ReportType Target IncludeNonWork LaborLevelDetailsIDs NonWorkIDs ` +
    'ForecastHoursPerMonth',
  // Only the sandbox has the last one.
  SUBMITIMPORTACCRUALDATAREQUESTS: 'BatchActionType FormData UserIDs RequestID',
  UNDOACKNOWLEDGEPAYADJUSTMENTS: 'EmployeeID PayAdjustments',
  UPDATEPAYADJUSTMENTDATA: changedAdjustment,
  UPDATEPAYADJUSTMENTDATAV2: `${changedAdjustment} CheckExactCopy CopyDates`,
  UPSERT_CAPACITY_SHIFT: 'IsScheduleByLL ScheduleByType ScheduleByName CapacityShift',
  UPDATE_EXCEPTION_ACKNOWLEDGEMENT: 'UserID IsAcknowledge TimeSlicePostExceptionDetailIDs',
};

/** Returns what is wrong with the names of the parameters, or `undefined`. */
export function faultIn(operation: string, params: object): string | undefined {
  const names = knownParameters[operation as keyof TimeOperations]?.split(' ').filter(Boolean);
  if (!names) return undefined;
  const unknownNames = Object.keys(params).filter((name) => !names.includes(name));
  if (unknownNames.length === 0) return undefined;
  const expected = names.join(', ') || 'nothing';
  return `${operation} doesn’t know ${unknownNames.join(', ')}. It takes ${expected}.`;
}
