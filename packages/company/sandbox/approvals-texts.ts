import { messagesOf } from '@vandrel/sandbox/refusals';
import { securityRoles } from '../src/codes/codes';

export type Words = readonly [en: string, es: string];

/** What changes, in words. */
export const fieldNames = {
  firstName: ['First name', 'Nombre'],
  lastName: ['Last name', 'Apellido'],
  companyName: ['Company name', 'Nombre de la empresa'],
  bankAccount: ['Bank account', 'Cuenta bancaria'],
  access: ['Access to', 'Acceso a'],
  role: ['Role', 'Función'],
  contact: ['Asked for by', 'Pedido por'],
} as const satisfies Record<string, Words>;
export type FieldName = keyof typeof fieldNames;

export const roleNames: Readonly<Record<string, Words>> = {
  [securityRoles.superAdministrator]: ['Super administrator', 'Superadministrador'],
  [securityRoles.companyAdministrator]: ['Company administrator', 'Administrador de la empresa'],
  [securityRoles.hrAdministrator]: ['HR administrator', 'Administrador de recursos humanos'],
  [securityRoles.payrollAdministrator]: ['Payroll administrator', 'Administrador de nómina'],
};

export const message = messagesOf({
  APPROVAL101: ['{0} has decided on this request already.', '{0} ya decidió sobre esta solicitud.'],
  APPROVAL102: ['Only {0} can decide on this request.', 'Solo {0} puede decidir sobre esta solicitud.'],
  APPROVAL103: ['Nobody can decide on what they have asked for themselves.', 'Nadie puede decidir sobre lo que pidió.'],
  APPROVAL111: ['Choose what the rule is about.', 'Elija de qué trata la regla.'],
  APPROVAL112: ['Choose somebody who works for the company and can agree.', 'Elija a alguien de la empresa que pueda aprobar.'],
  APPROVAL113: [
    'There is a rule for some of these changes already. Change that one, or delete it first.',
    'Ya hay una regla para algunos de estos cambios. Cámbiela o elimínela primero.',
  ],
  APPROVAL114: [
    'Somebody else has changed this rule meanwhile. Open it again to see how it is now.',
    'Mientras tanto, otra persona cambió esta regla. Ábrala otra vez para ver cómo está ahora.',
  ],
});
