import type { PayEntryPreferences } from '@vandrel/payroll/records';

/** The texts that form the sentence. */
export const autoCheckTextNames = [
  'using',
  'employee',
  'contractor',
  'employeeAndContractor',
  'salary',
  'standardHours',
  'recurringHours',
  'andText',
  'noDefaultPayPreferences',
] as const;
export type AutoCheckTexts = Readonly<Record<(typeof autoCheckTextNames)[number], string>>;

export interface AutoCheckSummary {
  somethingIsChecked: boolean;
  /** A sentence that describes which checks are created automatically. */
  generatedPreferencesLabel: string;
}

/**
 * Describes the automatic checks of a company. Contractors of a client of the employer organization
 * (PEO) never get them.
 */
export function autoCheckSummaryOf(
  preferences: PayEntryPreferences,
  isPEOClient: boolean,
  text: AutoCheckTexts,
): AutoCheckSummary {
  const {
    isAutoCheckForPaySalary: salaried,
    isAutoCheckForPayHourly: hourly,
    isAutoCheckForRecurringEarnings: recurring,
  } = preferences;
  const salariedContractors = !isPEOClient && preferences.isAutoCheckForPaySalariedContractors;
  const hourlyContractors = !isPEOClient && preferences.isAutoCheckForPayHourlyContractors;
  const hasEmployees = salaried || hourly;
  const hasContractors = salariedContractors || hourlyContractors;
  if (!hasEmployees && !hasContractors && !recurring) {
    return { somethingIsChecked: false, generatedPreferencesLabel: text.noDefaultPayPreferences };
  }

  const join = (items: readonly string[]) => {
    if (items.length < 3) return items.join(` ${text.andText} `);
    return `${items.slice(0, -1).join(', ')}, ${text.andText} ${items.at(-1)}`;
  };
  const pay = (hasSalary: boolean, hasHours: boolean) => [
    ...(hasSalary ? [text.salary] : []),
    ...(hasHours ? [text.standardHours] : []),
  ];
  const recurringHours = recurring ? [text.recurringHours] : [];

  const phrase = () => {
    if (salaried && hourly && salariedContractors && hourlyContractors) {
      return `${text.employeeAndContractor} ${join([...pay(true, true), ...recurringHours])}`;
    }
    if (hasEmployees && hasContractors) {
      const employees = `${text.employee} ${join(pay(salaried, hourly))}`;
      const contractors = `${text.contractor} ${join(pay(salariedContractors, hourlyContractors))}`;
      return join([employees, contractors, ...recurringHours]);
    }
    if (!hasEmployees && !hasContractors) return text.recurringHours;
    const kinds = pay(salaried || salariedContractors, hourly || hourlyContractors);
    return `${hasEmployees ? text.employee : text.contractor} ${join([...kinds, ...recurringHours])}`;
  };
  return { somethingIsChecked: true, generatedPreferencesLabel: `${text.using} ${phrase()}.` };
}
