import { yearOf } from '@vandrel/core/day';
import type { TitledTable } from '@vandrel/sandbox/files';
import { rels } from '../src/shared/codes';
import type { DocumentContent, PlanDocument, PlanDocuments } from '../src/shared/plan-records';
import type { Language } from './accounts/movement-texts';
import { termsOf } from './accounts/terms';
import { companyPathOf, type Employer, link } from './plans';

type Words = Readonly<Record<Language, string>>;
interface Row {
  key: string;
  name: Words;
  kind?: PlanDocument['kind'];
  /** The labels of the files, if the document has several. */
  files?: readonly Words[];
  /** True if the document is the same for all plans. */
  isStatic?: true;
  /** True if there is no download, as the document is delivered in another way. */
  isManual?: true;
  /** The age in months. */
  age?: number;
}

const english: Words = { en: 'English', es: 'Inglés' };
const spanish: Words = { en: 'Spanish', es: 'Español' };

const documents: readonly Row[] = [
  {
    key: 'adoption-agreement',
    name: { en: 'Adoption agreement', es: 'Contrato de adopción' },
    age: 26,
  },
  {
    key: 'summary-description',
    name: { en: 'Summary plan description', es: 'Descripción resumida del plan' },
    files: [english, spanish],
    age: 25,
  },
  {
    key: 'safe-harbor-notice',
    name: { en: 'Annual participant notice', es: 'Aviso anual a los participantes' },
    kind: 'ANNUAL_NOTICE',
    files: [english, spanish],
    age: 1,
  },
  {
    key: 'fee-disclosure',
    name: { en: 'Fee disclosure', es: 'Divulgación de comisiones' },
    kind: 'ANNUAL_NOTICE',
    age: 2,
  },
  {
    key: 'default-investments',
    name: { en: 'Notice of default investments', es: 'Aviso de inversiones predeterminadas' },
    kind: 'ANNUAL_NOTICE',
    age: 2,
  },
  {
    key: 'welcome-kit',
    name: { en: 'Welcome kit', es: 'Paquete de bienvenida' },
    kind: 'ONBOARDING',
    files: [
      { en: 'Guide', es: 'Guía' },
      { en: 'Checklist', es: 'Lista de tareas' },
    ],
    age: 8,
  },
  {
    key: 'plan-basics',
    name: { en: 'How a 401(k) works', es: 'Cómo funciona un 401(k)' },
    kind: 'ONBOARDING',
    isStatic: true,
  },
  {
    key: 'fidelity-bond',
    name: { en: 'Fidelity bond', es: 'Fianza de fidelidad' },
    isManual: true,
  },
];
const forms: readonly Row[] = [
  {
    key: 'beneficiary-form',
    name: { en: 'Beneficiary designation', es: 'Designación de beneficiarios' },
    kind: 'ONBOARDING',
    files: [english, spanish],
  },
  {
    key: 'enrollment-form',
    name: { en: 'Enrollment form', es: 'Formulario de inscripción' },
    kind: 'ONBOARDING',
    isStatic: true,
  },
  {
    key: 'rollover-form',
    name: { en: 'Rollover request', es: 'Solicitud de traspaso' },
    isStatic: true,
  },
  // This form is in the list, but its file can't be downloaded.
  {
    key: 'loan-form',
    name: { en: 'Loan application on paper', es: 'Solicitud de préstamo en papel' },
  },
];
const keyWithoutFile = 'loan-form';

const monthsBefore = (today: string, months: number) => {
  const at = yearOf(today) * 12 + Number(today.slice(5, 7)) - 1 - months;
  return `${Math.floor(at / 12)}-${`${(at % 12) + 1}`.padStart(2, '0')}-01`;
};

export function documentsOf(
  { companyId, planId }: Employer,
  today: string,
  language: Language,
  employeesToNotify?: readonly string[],
): PlanDocuments {
  const contentOf = ({ key, files, isStatic }: Row): DocumentContent[] => {
    if (isStatic) return [{ link: link(rels.staticDocument, `/retirement-rem/library/${key}`) }];
    const address = `${companyPathOf(companyId)}/documents/${key}`;
    if (!files)
      return [{ link: link('planDocument', address), body: { retirementPlanId: planId } }];
    return files.map((label, index) => ({
      link: link('planDocument', `${address}?part=${index + 1}`),
      displayLabel: label[language],
    }));
  };
  const rowTypeOf = ({ isManual, files }: Row) => {
    if (isManual) return 'MANUAL';
    return files ? 'MULTIPLE' : 'SINGLE';
  };
  const record = (row: Row): PlanDocument => ({
    key: row.key,
    name: row.name[language],
    rowType: rowTypeOf(row),
    ...(row.kind && { kind: row.kind }),
    ...(row.age && { date: monthsBefore(today, row.age) }),
    content: row.isManual ? [] : contentOf(row),
  });
  const description = {
    en: 'You’re in a pooled plan. Notify these employees within 30 days that they can join.',
    es: 'Su plan es conjunto. Estos empleados ya pueden participar, y hay que avisarles en un plazo de 30 días.',
  }[language];
  return {
    documents: documents.map(record),
    forms: forms.map(record),
    ...(employeesToNotify && {
      pepNotification: { description, employees: [...employeesToNotify] },
    }),
  };
}

function factsOf({ planId }: Employer): string[][] {
  const { summary, yearsToVest, maxLoans } = termsOf(planId);
  return [
    ['Employer match', summary.contributionAndVesting?.matchFormula ?? ''],
    ['Years until the match is fully vested', `${yearsToVest}`],
    ['Loans at a time', `${maxLoans}`],
  ];
}

interface DocumentRequest {
  key: string;
  /** The number of the file, if the document has several. */
  part?: string;
  language: Language;
  /** Missing for documents that are the same for all plans. */
  employer?: Employer;
}
/** Returns the content of a document. Returns undefined if it doesn't exist. */
export function documentSheet({
  key,
  part = '1',
  language,
  employer,
}: DocumentRequest): TitledTable | undefined {
  const row = [...documents, ...forms].find(
    (one) => one.key === key && Boolean(one.isStatic) === !employer && !one.isManual,
  );
  const label = row?.files?.[Number(part) - 1];
  if (!row || key === keyWithoutFile || (row.files && !label)) return undefined;
  const titleLanguage = () => {
    if (label === english) return 'en';
    return label === spanish ? 'es' : language;
  };
  const isLanguage = label === english || label === spanish;
  return {
    title: row.name[titleLanguage()],
    subtitle: employer && `${employer.companyName} · ${employer.planId}`,
    head: label && !isLanguage ? [label[language]] : [],
    columns: ['', ''],
    rows: employer ? factsOf(employer) : [['', 'The same for all plans of the firm']],
  };
}
