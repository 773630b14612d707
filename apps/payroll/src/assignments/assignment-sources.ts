import type { AnswerPage as FoundPage } from '@vandrel/framework/answers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { Option } from '@vandrel/framework/kit/selector';
import { translator } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import type { Page, PageQuery } from '@vandrel/framework/pages';
import { pickWithHidden } from '@vandrel/framework/rights';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type {
  AssignmentReference,
  ClassCodeRecord,
  JobOrAssignmentRecord,
  JobRecord,
  OrganizationRecord,
  ShiftRecord,
  TaxChoice,
} from '@vandrel/payroll/records';
import { hasMore, payrollService } from '@vandrel/payroll/service';
import { pick, sortBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { assign, earningsIn } from '../model/assigned';
import type { PayComponent } from '../model/pay-component';
import { PayrollState } from '../state/payroll-state';
import {
  differentialText,
  isDistributed,
  isPayAssigned,
  isUsuallyDistributed,
  stateName,
  usualClassText,
} from './assignment-text';
import type { AssignmentKind, AssignmentTarget } from './kinds';
import { askToContinue } from './messages';
import { NewJobs } from './new-jobs';
import type { Key } from './texts/en';

const textOf = translator<Key>();

interface ChoiceQuery extends PageQuery {
  /** An option that comes first, above the results of the request. */
  above?: Option;
}

/** Loads the choices for one kind of cell, and applies a choice. */
export interface AssignmentSource {
  /** Options above the list. They are hidden during a search. */
  optionsAbove?(target: AssignmentTarget): Option[];
  /** Options below the list. They are hidden during a search. */
  optionsBelow?(target: AssignmentTarget): Option[];
  loadOptions?(target: AssignmentTarget, query: ChoiceQuery): Promise<Page<Option>>;
  chosenOptions(target: AssignmentTarget): Option[];
  isMultiple?: boolean;
  isSearched?: boolean;
  /** Resolves with false if nothing has changed. */
  choose(target: AssignmentTarget, options: readonly Option[]): Promise<boolean> | boolean;
}

const special = (id: string, key: Key, secondaryText?: string): Option => ({
  id: `:${id}`,
  displayName: textOf(key),
  secondaryText,
});

const withId = (...ids: (string | null | undefined)[]): Option[] =>
  ids.map((id) => ({ id: id ?? '' }));

const clientId = () => inject(PayrollState).key.clientId;
export const pageOf = <T>(found: FoundPage<T>, optionOf: (record: T) => Option): Page<Option> => ({
  rows: found.rows.map(optionOf),
  hasMore: hasMore(found),
});
const payeeName = ({ check }: AssignmentTarget) =>
  check.payee.getFullNameV2({ isFirstNameFirst: true });
const firstLineOf = ({ check, row, line }: AssignmentTarget): PayComponent | undefined =>
  line ?? earningsIn(check, row)[0];

/**
 * Switches automatic distribution on or off for a row. Without the feature switch it applies to the
 * whole check.
 */
function setAutoDistribution(
  { check, row }: AssignmentTarget,
  field: WorkField,
  { useAutoDistribution }: { useAutoDistribution: boolean },
) {
  const isByRow = isSwitchedOn('PAYROLL_AUTO_DISTRIBUTION_OVERRIDES_TOGGLE');
  const rows = isByRow ? [row] : check.rows.keys();
  for (const changedRow of rows) {
    // Jobs that were chosen meanwhile no longer apply. They would be sent along with the
    // distribution.
    if (useAutoDistribution) for (const line of earningsIn(check, changedRow)) line.restore(field);
    assign(check, changedRow, { useAutoDistribution });
  }
}

type WorkField = 'job' | 'laborAssignment';

/** The choices for jobs and for labor assignments. A company uses only one of the two. */
function workSource(
  field: WorkField,
  loadPage: (
    target: AssignmentTarget,
    query: ChoiceQuery,
  ) => Promise<FoundPage<JobOrAssignmentRecord>>,
): AssignmentSource {
  const isAutomatic = (target: AssignmentTarget) =>
    isDistributed(target.check, firstLineOf(target));
  return {
    isSearched: true,
    optionsAbove(target) {
      const options: Option[] = [];
      if (isUsuallyDistributed(target.check)) {
        if (isAutomatic(target)) {
          options.push(special('view', 'payroll.charge.viewAuto'));
          options.push(special('alone', 'payroll.charge.disableAuto'));
        } else options.push(special('auto', 'payroll.charge.auto'));
      }
      if (field === 'laborAssignment')
        return [...options, special('none', 'payroll.charge.noLabor')];
      options.push(special('none', 'payroll.charge.noJob'));
      const newJobs = inject(NewJobs);
      if (newJobs.canAdd) options.push(special('add', 'payroll.charge.addJob'));
      return [...options, ...newJobs.addedJobs.map(optionOfJob)];
    },
    loadOptions: async (target, query) => pageOf(await loadPage(target, query), optionOfJob),
    chosenOptions: (target) =>
      withId(isAutomatic(target) ? ':auto' : (firstLineOf(target)?.[field]?.id ?? ':none')),
    async choose(target, [option]) {
      const { check, row } = target;
      if (option?.id === ':auto' || option?.id === ':alone') {
        const useAutoDistribution = option.id === ':auto';
        changeWork(target, () => setAutoDistribution(target, field, { useAutoDistribution }));
        return true;
      }
      const chosen = option?.['record'] as JobRecord | undefined;
      const isNew = chosen && inject(NewJobs).addedJobs.includes(chosen);
      const record = isNew ? await loadNewJob(chosen, (query) => loadPage(target, query)) : chosen;
      const isConfirmed = !record?.missing || (await confirmMissingRequirements(target, record));
      if (!isConfirmed) return false;
      changeWork(target, () => {
        setAutoDistribution(target, field, { useAutoDistribution: false });
        assign(check, row, { [field]: record ? pick(record, ['id', 'name', 'shift']) : null });
      });
      return true;
    },
  };
}
/**
 * Loads a newly created job. The drawer that created it returns neither its shift nor the
 * requirements that the worker doesn't meet.
 */
async function loadNewJob(
  job: JobRecord,
  search: (query: ChoiceQuery) => Promise<FoundPage<JobOrAssignmentRecord>>,
): Promise<JobRecord> {
  const page = await search({ page: 0, skip: 0, search: job.name }).catch(
    logAndSwallow('The shift and the requirements of a new job were not loaded.'),
  );
  const jobs = page?.rows as JobRecord[] | undefined;
  return jobs?.find(({ id }) => id === job.id) ?? job;
}
const optionOfJob = (record: JobOrAssignmentRecord): Option => ({
  id: record.id,
  displayName: record.name,
  record,
});
const confirmMissingRequirements = (target: AssignmentTarget, { missing = '' }: JobRecord) =>
  askToContinue(
    'vandrel.app.payroll.invalidJCLDSelection.message',
    'payroll.charge.missingText',
    'payroll.charge.missingHeader',
    [payeeName(target), missing],
  );

const optionOfDepartment = (record: OrganizationRecord): Option => ({
  id: record.id,
  displayName: record.name,
  hasChildren: record.hasChildren,
  record,
});

const confirmMissingRate = (target: AssignmentTarget, { fullName }: OrganizationRecord) =>
  askToContinue(
    'vandrel.app.payroll.noAssociatedRate.message',
    'payroll.charge.noRateText',
    'payroll.charge.noRateHeader',
    [fullName, payeeName(target)],
  );

const organization: AssignmentSource = {
  isSearched: true,
  optionsAbove({ check }) {
    const home = check.getWorker()?.homeOrganization;
    if (!home) return [];
    return [
      {
        id: home.id,
        displayName: home.name,
        secondaryText: textOf('payroll.charge.home'),
        record: { ...home, fullName: home.name },
      },
    ];
  },
  async loadOptions(_, { page, search, above }) {
    const answer = await payrollService.organizations({
      clientId: clientId(),
      page,
      search,
      above: above?.id,
    });
    if (!search) return pageOf(answer, optionOfDepartment);
    // Search results are a flat list, so each shows the path to its department.
    return pageOf(answer, (record) => ({
      ...optionOfDepartment(record),
      hasChildren: false,
      secondaryText: record.path,
    }));
  },
  chosenOptions: (target) => withId(firstLineOf(target)?.organization?.id),
  async choose(target, [option]) {
    const record = option?.['record'] as OrganizationRecord | undefined;
    const worker = target.check.getWorker();
    if (!record || !worker) return false;
    const hasRateThere = worker.organizationRates?.some(
      ({ organization: department }) => department.id === record.id,
    );
    const lacksRate =
      record.hasOwnRates &&
      worker.allPayRates &&
      !hasRateThere &&
      worker.homeOrganization?.id !== record.id;
    const isConfirmed = !lacksRate || (await confirmMissingRate(target, record));
    if (!isConfirmed) return false;
    assign(target.check, target.row, { organization: { id: record.id, name: record.fullName } });
    return true;
  },
};

/** Taxes of the worker's home state come first. */
const sortedTaxes = (taxes: readonly TaxChoice[]) =>
  sortBy(taxes, [
    ({ stateCode }) => stateCode === 'KY',
    ({ resident }) => !resident,
    ({ stateCode }) => stateCode,
    ({ name }) => name,
  ]);
const loadTaxes = async ({ check }: AssignmentTarget) =>
  payrollService.taxChoices({ clientId: clientId(), pk: check.payee.id });

const state: AssignmentSource = {
  async loadOptions(target) {
    const { states = [] } = await loadTaxes(target);
    const sorted = sortBy(states, [({ resident }) => !resident, (tax) => stateName(tax.state)]);
    const options = sorted.map((tax) => ({ id: tax.state, displayName: stateName(tax.state) }));
    if (options.length < 2) return { rows: options };
    return { rows: [special('check', 'payroll.charge.byCheck'), ...options] };
  },
  chosenOptions(target) {
    const line = firstLineOf(target);
    const chosenStates = line?.stateWithholdingsOverriddenIndicator && line.stateWithholdingStates;
    return withId(...(chosenStates || [':check']));
  },
  choose({ check, row }, [option]) {
    const isChosen = option?.id !== ':check';
    assign(check, row, {
      stateWithholdingStates: isChosen ? [String(option?.id)] : null,
      stateWithholdingsOverriddenIndicator: isChosen,
      stateWithholdingsDefaultIndicator: !isChosen,
    });
    return true;
  },
};

/**
 * The option for no local tax. It can't be combined with others. It is sent as a value because some
 * services drop an empty list, which would then mean the taxes of the check.
 */
const noLocalTax = { id: 'NONE', name: '' };
const local: AssignmentSource = {
  isMultiple: true,
  optionsAbove: () => [
    { ...special('check', 'payroll.charge.byCheck'), isAlone: true },
    { ...special('none', 'payroll.charge.noLocal'), isAlone: true },
  ],
  async loadOptions(target) {
    const { locals = [] } = await loadTaxes(target);
    return {
      rows: sortedTaxes(locals).map((record) => ({
        id: record.id,
        displayName: `${record.stateCode} - ${record.name}`,
        record,
      })),
    };
  },
  chosenOptions(target) {
    const taxes = firstLineOf(target)?.localTaxes;
    if (!taxes) return [{ id: ':check', isAlone: true }];
    if (taxes.every(({ id }) => id === noLocalTax.id)) return [{ id: ':none', isAlone: true }];
    return taxes.map((record) => ({ id: record.id, displayName: record.name, record }));
  },
  choose(target, options) {
    const records = options.flatMap(({ record }) => (record ? [record as TaxChoice] : []));
    const taxes: AssignmentReference[] = records.map((record) => pick(record, ['id', 'name']));
    if (options.some(({ id }) => id === ':none')) taxes.push(noLocalTax);
    assign(target.check, target.row, { localTaxes: taxes.length > 0 ? taxes : null });
    return true;
  },
};

const changeLine = ({ line }: AssignmentTarget, choice: Parameters<PayComponent['choose']>[0]) => {
  runInAction(() => line?.choose(choice));
  return line !== undefined;
};

/** The shift that belongs to the job or labor assignment of a line, if it has one. */
const shiftOfWork = ({ check, line }: AssignmentTarget) =>
  isPayAssigned() && !isDistributed(check, line)
    ? (line?.laborAssignment ?? line?.job)?.shift
    : undefined;

/** Earnings that use the shift of their job or labor assignment, even when that changes. */
const linesWithShiftOfWork = new WeakSet<PayComponent>();
/**
 * Assigns a row to another job or labor assignment. Earnings that used the shift of the old one get
 * the shift of the new one, or else the usual shift.
 */
function changeWork({ check, row }: AssignmentTarget, assignWork: () => void) {
  const targets = earningsIn(check, row).map((line) => ({ check, row, line }));
  const targetsWithShiftOfWork = targets.filter(
    (target) =>
      linesWithShiftOfWork.has(target.line) && target.line.shift === shiftOfWork(target)?.name,
  );
  runInAction(() => {
    assignWork();
    const usualShift = check.getWorker()?.shift;
    for (const target of targetsWithShiftOfWork) {
      const record = shiftOfWork(target) ?? (usualShift && { name: usualShift });
      void shift.choose(target, [{ id: ':work', record }]);
    }
  });
}

const shift: AssignmentSource = {
  isSearched: true,
  optionsAbove(target) {
    const record = shiftOfWork(target);
    return record
      ? [{ ...special('work', 'payroll.charge.shiftOfWork', differentialText(record)), record }]
      : [];
  },
  optionsBelow: () => [special('none', 'payroll.charge.noShift')],
  async loadOptions(_, { page, search }) {
    const answer = await payrollService.shifts({ clientId: clientId(), page, search });
    return pageOf(answer, (record) => ({
      id: record.name,
      displayName: record.name,
      secondaryText: differentialText(record),
      record,
    }));
  },
  // Empty without a shift, so that a long list opens at its start.
  chosenOptions: ({ line }) => withId(line?.shift),
  choose(target, [option]) {
    const record = option?.['record'] as ShiftRecord | undefined;
    const { line } = target;
    if (line && option?.id === ':work') linesWithShiftOfWork.add(line);
    else if (line) linesWithShiftOfWork.delete(line);
    // The worker's usual shift is already included in their rate.
    const isUsualShift = record?.name === target.check.getWorker()?.shift;
    return changeLine(target, {
      shift: record?.name ?? null,
      shiftDifferential:
        record && !isUsualShift ? pickWithHidden(record, ['diffAmount', 'diffPercentage']) : null,
    });
  },
};

const classCode: AssignmentSource = {
  isSearched: true,
  optionsAbove: ({ check }) => {
    const usual = usualClassText(check);
    return usual ? [special('usual', 'payroll.charge.ownClass', usual)] : [];
  },
  async loadOptions({ check }, { page, search }) {
    const answer = await payrollService.classCodes({
      clientId: clientId(),
      pk: check.payee.id,
      page,
      search,
    });
    return pageOf(answer, ({ code, description }: ClassCodeRecord) => ({
      id: code,
      displayName: code,
      secondaryText: description,
    }));
  },
  chosenOptions: ({ line }) => withId(line?.classCode ?? ':usual'),
  choose: (target, [option]) =>
    changeLine(target, { classCode: option?.id === ':usual' ? null : String(option?.id) }),
};

const overtimeFactor: AssignmentSource = {
  optionsAbove: () =>
    [1, 1.5, 2, 2.5, 3].map((factor) => ({
      id: `${factor}`,
      displayName: figureText(bigDecimalOf(factor)),
    })),
  chosenOptions: ({ line }) =>
    withId((line?.overrideOvertimeFactor ?? line?.overtimeFactor)?.toString()),
  choose: (target, [option]) => changeLine(target, { overrideOvertimeFactor: String(option?.id) }),
};

/** The id of the worker's rate that applies to a line until another rate is chosen. */
function usualRateId({ check, line }: AssignmentTarget): string {
  const departments = check.getWorker()?.organizationRates?.map((one) => one.organization) ?? [];
  const department = departments.find(({ id }) => id === line?.organization?.id);
  return department?.id ?? ':usual';
}

/**
 * The user can choose one of the worker's rates instead of typing one. Each rate belongs to a
 * shift, which is set with it.
 */
const rate: AssignmentSource = {
  optionsAbove({ check, line }) {
    const { allPayRates, organizationRates } = check.getWorker() ?? {};
    if (!allPayRates || !line) return [];
    const { workerRates } = line;
    const departments = organizationRates?.map((one) => one.organization) ?? [];
    // In the same order as `workerRates`.
    const choices = [{ id: ':usual', name: textOf('payroll.charge.usualRate') }, ...departments];
    return choices.map(({ id, name }, index) => ({
      id,
      displayName: figureText(bigDecimalOf(workerRates[index])),
      secondaryText: name,
      figure: workerRates[index],
    }));
  },
  chosenOptions: (target) => (target.line?.overrideRate ? [] : withId(usualRateId(target))),
  choose(target, [option]) {
    const figure = option?.id === usualRateId(target) ? null : option?.['figure'];
    return changeLine(target, {
      overrideRate: figure ?? null,
      shift: null,
      shiftDifferential: null,
    });
  },
};

/** The choices for the amount of recurring pay and deductions. */
const amount: AssignmentSource = {
  optionsAbove: ({ line }) => [
    special('standard', 'payroll.charge.standardAmount', figureText(line?.amount)),
    special('out', 'payroll.charge.leaveOut'),
  ],
  chosenOptions({ line }) {
    if (line?.blocked) return withId(':out');
    return line?.overrideAmount ? [] : withId(':standard');
  },
  choose(target, [option]) {
    if (option?.id === ':out') return changeLine(target, { blocked: true });
    return changeLine(target, { blocked: false, overrideAmount: null });
  },
};

export const sourceByAssignmentKind: Readonly<Record<AssignmentKind, AssignmentSource>> = {
  organization,
  job: workSource('job', (_, { page, search }) => {
    const checkdate = inject(PayrollState).selectedPayPeriod?.checkDate?.day;
    return payrollService.jobs({ clientId: clientId(), checkdate, page, search });
  }),
  laborAssignment: workSource('laborAssignment', (_, { page, search }) =>
    payrollService.laborAssignments({ clientId: clientId(), page, search }),
  ),
  state,
  local,
  shift,
  classCode,
  overtimeFactor,
  rate,
  amount,
};
