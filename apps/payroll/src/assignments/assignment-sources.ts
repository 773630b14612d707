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
  Charge,
  ClassCodeRecord,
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
  isPayCharged,
  isSpread,
  isUsuallySpread,
  stateName,
  usualClassText,
} from './assignment-text';
import type { AssignmentKind, AssignmentTarget } from './kinds';
import { asksToContinue } from './messages';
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
  optionsAbove?(place: AssignmentTarget): Option[];
  /** Options below the list. They are hidden during a search. */
  optionsBelow?(place: AssignmentTarget): Option[];
  loadOptions?(place: AssignmentTarget, query: ChoiceQuery): Promise<Page<Option>>;
  chosenOptions(place: AssignmentTarget): Option[];
  isMultiple?: boolean;
  isSearched?: boolean;
  /** Resolves with false if nothing has changed. */
  choose(place: AssignmentTarget, options: readonly Option[]): Promise<boolean> | boolean;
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
const firstIn = ({ check, row, line }: AssignmentTarget): PayComponent | undefined =>
  line ?? earningsIn(check, row)[0];

/**
 * Switches automatic distribution on or off for a row. Without the feature switch it applies to the
 * whole check.
 */
function spread(
  { check, row }: AssignmentTarget,
  field: 'job' | 'laborAssignment',
  useAutoDistribution: boolean,
) {
  const isByRow = isSwitchedOn('PAYROLL_AUTO_DISTRIBUTION_OVERRIDES_TOGGLE');
  for (const one of isByRow ? [row] : check.rows.keys()) {
    // Jobs that were chosen meanwhile no longer apply. They would be sent along with the
    // distribution.
    if (useAutoDistribution) for (const line of earningsIn(check, one)) line.restore(field);
    assign(check, one, { useAutoDistribution });
  }
}

/** The choices for jobs and for labor assignments. A company uses only one of the two. */
function charged(
  field: 'job' | 'laborAssignment',
  ask: (place: AssignmentTarget, query: ChoiceQuery) => Promise<FoundPage<Charge>>,
): AssignmentSource {
  const isAuto = (place: AssignmentTarget) => isSpread(place.check, firstIn(place));
  return {
    isSearched: true,
    optionsAbove(place) {
      const isJob = field === 'job';
      const auto = isAuto(place)
        ? [
            special('view', 'payroll.charge.viewAuto'),
            special('alone', 'payroll.charge.disableAuto'),
          ]
        : [special('auto', 'payroll.charge.auto')];
      return [
        ...(isUsuallySpread(place.check) ? auto : []),
        special('none', isJob ? 'payroll.charge.noJob' : 'payroll.charge.noLabor'),
        ...(isJob && inject(NewJobs).canAdd ? [special('add', 'payroll.charge.addJob')] : []),
        ...(isJob ? inject(NewJobs).added.map(optionOfJob) : []),
      ];
    },
    loadOptions: async (place, query) => pageOf(await ask(place, query), optionOfJob),
    chosenOptions: (place) =>
      withId(isAuto(place) ? ':auto' : (firstIn(place)?.[field]?.id ?? ':none')),
    async choose(place, [option]) {
      const { check, row } = place;
      if (option?.id === ':auto' || option?.id === ':alone') {
        withShiftOfWork(place, () => spread(place, field, option.id === ':auto'));
        return true;
      }
      const chosen = option?.['record'] as JobRecord | undefined;
      const isNew = chosen && inject(NewJobs).added.includes(chosen);
      const record = isNew ? await asListed(chosen, (query) => ask(place, query)) : chosen;
      if (record?.missing && !(await fits(place, record))) return false;
      withShiftOfWork(place, () => {
        spread(place, field, false);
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
async function asListed(
  job: JobRecord,
  find: (query: ChoiceQuery) => Promise<FoundPage<Charge>>,
): Promise<JobRecord> {
  const found = await find({ page: 0, skip: 0, search: job.name }).catch(
    logAndSwallow('Nobody can tell what belongs to a new job.'),
  );
  return (found?.rows as JobRecord[] | undefined)?.find(({ id }) => id === job.id) ?? job;
}
const optionOfJob = (record: Charge): Option => ({
  id: record.id,
  displayName: record.name,
  record,
});
const fits = (place: AssignmentTarget, { missing = '' }: JobRecord) =>
  asksToContinue(
    'vandrel.app.payroll.invalidJCLDSelection.message',
    'payroll.charge.missingText',
    'payroll.charge.missingHeader',
    [payeeName(place), missing],
  );

const optionOfDepartment = (record: OrganizationRecord): Option => ({
  id: record.id,
  displayName: record.name,
  hasChildren: record.hasChildren,
  record,
});

const organization: AssignmentSource = {
  isSearched: true,
  optionsAbove({ check }) {
    const home = check.getWorker()?.homeOrganization;
    return home
      ? [
          {
            id: home.id,
            displayName: home.name,
            secondaryText: textOf('payroll.charge.home'),
            record: { ...home, fullName: home.name },
          },
        ]
      : [];
  },
  async loadOptions(_, { page, search, above }) {
    const answer = await payrollService.organizations({
      clientId: clientId(),
      page,
      search,
      above: above?.id,
    });
    // Search results are a flat list, so each shows the path to its department.
    return pageOf(answer, (record) =>
      search
        ? { ...optionOfDepartment(record), hasChildren: false, secondaryText: record.path }
        : optionOfDepartment(record),
    );
  },
  chosenOptions: (place) => withId(firstIn(place)?.organization?.id),
  async choose(place, [option]) {
    const record = option?.['record'] as OrganizationRecord | undefined;
    const worker = place.check.getWorker();
    if (!record || !worker) return false;
    const isPaidThere = worker.organizationRates?.some((one) => one.organization.id === record.id);
    const lacksRate =
      record.hasOwnRates &&
      worker.allPayRates &&
      !isPaidThere &&
      worker.homeOrganization?.id !== record.id;
    const args = [record.fullName, payeeName(place)];
    const text = 'payroll.charge.noRateText';
    const header = 'payroll.charge.noRateHeader';
    if (
      lacksRate &&
      !(await asksToContinue('vandrel.app.payroll.noAssociatedRate.message', text, header, args))
    )
      return false;
    assign(place.check, place.row, { organization: { id: record.id, name: record.fullName } });
    return true;
  },
};

/** Taxes of the worker's home state come first. */
const inOrder = (taxes: readonly TaxChoice[]) =>
  sortBy(taxes, [
    ({ stateCode }) => stateCode === 'KY',
    ({ resident }) => !resident,
    ({ stateCode }) => stateCode,
    ({ name }) => name,
  ]);
const taxesOf = async ({ check }: AssignmentTarget) =>
  payrollService.taxChoices({ clientId: clientId(), pk: check.payee.id });

const state: AssignmentSource = {
  async loadOptions(place) {
    const { states = [] } = await taxesOf(place);
    const ordered = sortBy(states, [({ resident }) => !resident, (tax) => stateName(tax.state)]);
    const options = ordered.map((tax) => ({ id: tax.state, displayName: stateName(tax.state) }));
    return {
      rows: options.length > 1 ? [special('check', 'payroll.charge.byCheck'), ...options] : options,
    };
  },
  chosenOptions(place) {
    const line = firstIn(place);
    return withId(
      ...((line?.stateWithholdingsOverriddenIndicator && line.stateWithholdingStates) || [
        ':check',
      ]),
    );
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
  async loadOptions(place) {
    const { locals = [] } = await taxesOf(place);
    return {
      rows: inOrder(locals).map((record) => ({
        id: record.id,
        displayName: `${record.stateCode} - ${record.name}`,
        record,
      })),
    };
  },
  chosenOptions(place) {
    const taxes = firstIn(place)?.localTaxes;
    if (!taxes) return [{ id: ':check', isAlone: true }];
    if (taxes.every(({ id }) => id === noLocalTax.id)) return [{ id: ':none', isAlone: true }];
    return taxes.map((record) => ({ id: record.id, displayName: record.name, record }));
  },
  choose(place, options) {
    const taxes = options.flatMap(({ record }): AssignmentReference[] =>
      record ? [pick(record as TaxChoice, ['id', 'name'])] : [],
    );
    if (options.some(({ id }) => id === ':none')) taxes.push(noLocalTax);
    assign(place.check, place.row, { localTaxes: taxes.length > 0 ? taxes : null });
    return true;
  },
};

const change = ({ line }: AssignmentTarget, choice: Parameters<PayComponent['choose']>[0]) => {
  runInAction(() => line?.choose(choice));
  return line !== undefined;
};

/** The shift that belongs to the job or labor assignment of a line, if it has one. */
const shiftOfWork = ({ check, line }: AssignmentTarget) =>
  isPayCharged() && !isSpread(check, line)
    ? (line?.laborAssignment ?? line?.job)?.shift
    : undefined;

/** Earnings that use the shift of their job or labor assignment, even when that changes. */
const paidByWork = new WeakSet<PayComponent>();
/**
 * Assigns a row to another job or labor assignment. Earnings that used the shift of the old one get
 * the shift of the new one, or else the usual shift.
 */
function withShiftOfWork({ check, row }: AssignmentTarget, charge: () => void) {
  const places = earningsIn(check, row).map((line) => ({ check, row, line }));
  const following = places.filter(
    (place) => paidByWork.has(place.line) && place.line.shift === shiftOfWork(place)?.name,
  );
  runInAction(() => {
    charge();
    const own = check.getWorker()?.shift;
    for (const place of following) {
      const record = shiftOfWork(place) ?? (own && { name: own });
      void shift.choose(place, [{ id: ':work', record }]);
    }
  });
}

const shift: AssignmentSource = {
  isSearched: true,
  optionsAbove(place) {
    const record = shiftOfWork(place);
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
  choose(place, [option]) {
    const record = option?.['record'] as ShiftRecord | undefined;
    const { line } = place;
    if (line && option?.id === ':work') paidByWork.add(line);
    else if (line) paidByWork.delete(line);
    // The worker's own shift is already included in their rate.
    const isOwn = record?.name === place.check.getWorker()?.shift;
    return change(place, {
      shift: record?.name ?? null,
      shiftDifferential:
        record && !isOwn ? pickWithHidden(record, ['diffAmount', 'diffPercentage']) : null,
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
  choose: (place, [option]) =>
    change(place, { classCode: option?.id === ':usual' ? null : String(option?.id) }),
};

const overtimeFactor: AssignmentSource = {
  optionsAbove: () =>
    [1, 1.5, 2, 2.5, 3].map((factor) => ({
      id: `${factor}`,
      displayName: figureText(bigDecimalOf(factor)),
    })),
  chosenOptions: ({ line }) =>
    withId((line?.overrideOvertimeFactor ?? line?.overtimeFactor)?.toString()),
  choose: (place, [option]) => change(place, { overrideOvertimeFactor: String(option?.id) }),
};

/** The id of the worker's rate that applies to a line until another rate is chosen. */
function ownRate({ check, line }: AssignmentTarget): string {
  const rates = check.getWorker()?.organizationRates ?? [];
  return (
    rates.find(({ organization: department }) => department.id === line?.organization?.id)
      ?.organization.id ?? ':usual'
  );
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
    const departments = organizationRates?.map(({ organization: department }) => department) ?? [];
    return [{ id: ':usual', name: textOf('payroll.charge.usualRate') }, ...departments].map(
      ({ id, name }, index) => ({
        id,
        displayName: figureText(bigDecimalOf(workerRates[index])),
        secondaryText: name,
        figure: workerRates[index],
      }),
    );
  },
  chosenOptions: (place) => (place.line?.overrideRate ? [] : withId(ownRate(place))),
  choose(place, [option]) {
    const figure = option?.id === ownRate(place) ? null : option?.['figure'];
    return change(place, { overrideRate: figure ?? null, shift: null, shiftDifferential: null });
  },
};

/** The choices for the amount of recurring pay and deductions. */
const amount: AssignmentSource = {
  optionsAbove: ({ line }) => [
    special('standard', 'payroll.charge.standardAmount', figureText(line?.amount)),
    special('out', 'payroll.charge.leaveOut'),
  ],
  chosenOptions: ({ line }) =>
    line?.blocked ? withId(':out') : line?.overrideAmount ? [] : withId(':standard'),
  choose: (place, [option]) =>
    change(
      place,
      option?.id === ':out' ? { blocked: true } : { blocked: false, overrideAmount: null },
    ),
};

export const sourceByAssignmentKind: Readonly<Record<AssignmentKind, AssignmentSource>> = {
  organization,
  job: charged('job', (_, { page, search }) => {
    const checkdate = inject(PayrollState).selectedPayPeriod?.checkDate?.day;
    return payrollService.jobs({ clientId: clientId(), checkdate, page, search });
  }),
  laborAssignment: charged('laborAssignment', (_, { page, search }) =>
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
