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
  const payTexts = ({ hasSalary, hasHours }: { hasSalary: boolean; hasHours: boolean }) => [
    ...(hasSalary ? [text.salary] : []),
    ...(hasHours ? [text.standardHours] : []),
  ];
  const recurringHours = recurring ? [text.recurringHours] : [];

  const phrase = () => {
    if (salaried && hourly && salariedContractors && hourlyContractors) {
      const kinds = [text.salary, text.standardHours, ...recurringHours];
      return `${text.employeeAndContractor} ${join(kinds)}`;
    }
    if (!hasEmployees && !hasContractors) return text.recurringHours;
    const employeePay = payTexts({ hasSalary: salaried, hasHours: hourly });
    const contractorPay = payTexts({
      hasSalary: salariedContractors,
      hasHours: hourlyContractors,
    });
    if (hasEmployees && hasContractors) {
      const employees = `${text.employee} ${join(employeePay)}`;
      const contractors = `${text.contractor} ${join(contractorPay)}`;
      return join([employees, contractors, ...recurringHours]);
    }
    return hasEmployees
      ? `${text.employee} ${join([...employeePay, ...recurringHours])}`
      : `${text.contractor} ${join([...contractorPay, ...recurringHours])}`;
  };
  return { somethingIsChecked: true, generatedPreferencesLabel: `${text.using} ${phrase()}.` };
}
