import type { MovementKind } from './ledger';

export type Language = 'en' | 'es';

export const movementTexts: Readonly<Record<MovementKind, Record<Language, string>>> = {
  contribution: { en: 'Employee contribution', es: 'Aporte del empleado' },
  match: { en: 'Employer match', es: 'Aporte equivalente del empleador' },
  profitSharing: { en: 'Profit sharing', es: 'Participación en las ganancias' },
  interest: { en: 'Interest reinvested', es: 'Intereses reinvertidos' },
  fee: { en: 'Recordkeeping fee', es: 'Comisión de administración' },
  loan: { en: 'Loan', es: 'Préstamo' },
  repayment: { en: 'Repayment of loan', es: 'Pago del préstamo' },
  rolloverIn: { en: 'Rollover from another plan', es: 'Traspaso desde otro plan' },
  rolloverOut: { en: 'Rollover to another plan', es: 'Traspaso a otro plan' },
  withdrawal: { en: 'Withdrawal', es: 'Retiro' },
  hardship: { en: 'Hardship withdrawal', es: 'Retiro por dificultades económicas' },
  exchange: { en: 'Exchange between funds', es: 'Cambio entre fondos' },
  forfeiture: { en: 'Forfeiture', es: 'Fondos no adquiridos' },
  forfeitureUsed: { en: 'Forfeitures used', es: 'Fondos no adquiridos usados' },
  transfer: { en: 'Transfer from the former plan', es: 'Transferencia desde el plan anterior' },
  yearEndMatch: { en: 'Year-end match', es: 'Aporte equivalente de fin de año' },
  forfeitureShare: { en: 'Share of forfeitures', es: 'Parte de los fondos no adquiridos' },
  nonElective: { en: 'Nonelective contribution', es: 'Aporte no electivo' },
  qnec: { en: 'Qualified nonelective contribution', es: 'Aporte no electivo calificado' },
  topHeavy: { en: 'Top-heavy minimum', es: 'Mínimo por concentración' },
  refund: { en: 'Refund of excess contributions', es: 'Devolución de aportes en exceso' },
};
