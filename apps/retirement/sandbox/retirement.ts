import { area } from '@vandrel/sandbox/area';
import { type AnswerReshaper, reshapeByDefault, reshapeInTurn } from '@vandrel/sandbox/other-forms';
import { type User, type World, worksFor } from '@vandrel/sandbox/world';
import { keyBy } from 'es-toolkit';
import type { EmployeeOverview } from '../src/shared/account-records';
import { retirementApps } from '../src/shared/codes';
import { Census } from './census';
import { employersIn, planIdOf } from './plans';
import { routes } from './routes';

const page = {
  modes: ['admin', 'applications', 'support'],
  systemAppCode: 'RET',
  multiSelect: 'CLIENT_SEARCH',
  for: ['admin', 'bookkeeper', 'advisor', 'staff'],
  concerns: (user: User, world: World) =>
    employersIn(world).some(({ parent }) => worksFor(user, parent.caid)),
} as const;

/** Pages that aren't in the menu, as users open them from other pages. */
const hidden = [
  ['planInfo', 'Plan info', 'Información del plan'],
  ['planActivity', 'Plan activity', 'Actividad del plan'],
  ['planSummary', 'Plan summary', 'Resumen del plan'],
  ['amendmentApproval', 'Plan amendment', 'Enmienda del plan'],
  ['amendmentApprovalStep', 'Plan amendment', 'Enmienda del plan'],
  ['documents', 'Documents and forms', 'Documentos y formularios'],
  ['lineup', 'Investment line-up', 'Opciones de inversión'],
  ['benchmarks', 'Benchmarks', 'Índices de referencia'],
  ['assets', 'Assets by fund', 'Activos por fondo'],
  ['defaults', 'Default investments', 'Inversiones predeterminadas'],
  ['reports', 'Plan reports', 'Informes del plan'],
  ['loansAndDistributions', 'Loans and distributions', 'Préstamos y distribuciones'],
  ['employee', 'Account', 'Cuenta'],
  ['accountActivity', 'Account activity', 'Actividad de la cuenta'],
  ['transactions', 'Transactions', 'Transacciones'],
  ['eligibility', 'Contributions and eligibility', 'Aportes y elegibilidad'],
  ['investments', 'Investments', 'Inversiones'],
  ['loans', 'Loans', 'Préstamos'],
  ['loan', 'Loan details', 'Detalles del préstamo'],
  ['withdrawals', 'Rollovers and withdrawals', 'Traspasos y retiros'],
  ['distribution', 'Distribution details', 'Detalles de la distribución'],
  ['payroll', 'Payroll contributions', 'Aportes de la nómina'],
  ['newPayroll', 'Send contributions', 'Enviar aportes'],
  ['importPayroll', 'Send contributions', 'Enviar aportes'],
  ['payrollDetails', 'Payroll details', 'Detalles de la nómina'],
  ['payrollTotals', 'Payroll totals', 'Totales de la nómina'],
  ['contributions', 'Employer contributions', 'Aportes del empleador'],
  ['contribution', 'Contribution details', 'Detalles del aporte'],
  ['profitSharing', 'Make a contribution', 'Hacer un aporte'],
  ['correction', 'ADP/ACP correction', 'Corrección de la prueba ADP/ACP'],
  ['formerCorrection', 'ADP/ACP correction', 'Corrección de la prueba ADP/ACP'],
  ['topHeavyCorrection', 'Top-heavy correction', 'Corrección por concentración'],
] as const satisfies readonly (readonly [
  part: keyof typeof retirementApps,
  name: string,
  es: string,
])[];

/**
 * Returns beneficiaries as an object by id. The service may do that instead of returning a list.
 */
const withBeneficiariesById: AnswerReshaper = (answer) => {
  const { content } = (answer ?? {}) as { content?: EmployeeOverview };
  const { beneficiaries } = content ?? {};
  if (!Array.isArray(beneficiaries)) return answer;
  const beneficiariesById = keyBy(beneficiaries, ({ beneficiaryId }) => beneficiaryId);
  return { ...(answer as object), content: { ...content, beneficiaries: beneficiariesById } };
};

/** The service for retirement plans and their participants. */
export const retirement = area('retirement', {
  book: (company, world) =>
    new Census(planIdOf(company), Number(company.clientId), world, { company }),
  routes,
  refuse: (description) =>
    Response.json({ errors: [{ code: 'refused', description }] }, { status: 422 }),
  reshapeAnswer: reshapeInTurn(withBeneficiariesById, reshapeByDefault),
  sandboxOnly: [
    'adpAcpDetails',
    'unallocatedAmount',
    'hasBankAccount',
    'outstandingBalance',
    'changes',
    'contacts',
  ],
  sometimesMissing: [
    'deferralRate',
    'enrollmentStatus',
    'operations',
    'description',
    'paymentMethod',
  ],
  applications: [
    {
      ...page,
      id: retirementApps.dashboard,
      name: 'Retirement',
      es: 'Jubilación',
      displaySequence: 75,
      icon: 'retirement',
    },
    {
      ...page,
      id: retirementApps.landing,
      name: 'Retirement plans',
      es: 'Planes de jubilación',
      isHidden: true,
    },
    {
      ...page,
      id: retirementApps.employees,
      name: 'Employee data',
      es: 'Datos de empleados',
      isHidden: true,
    },
    ...hidden.map(([part, name, es]) => ({
      ...page,
      id: retirementApps[part],
      name,
      es,
      isHidden: true,
    })),
    {
      ...page,
      id: retirementApps.compliance,
      name: 'Compliance',
      es: 'Cumplimiento',
      isHidden: true,
    },
    {
      ...page,
      id: retirementApps.form5500,
      name: 'Form 5500',
      es: 'Formulario 5500',
      isHidden: true,
    },
    {
      ...page,
      id: retirementApps.form8955,
      name: 'Form 8955-SSA',
      es: 'Formulario 8955-SSA',
      isHidden: true,
    },
  ],
});
