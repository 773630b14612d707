import { createRefuseWith, pairedRefusalTranslator } from '@vandrel/sandbox/refusals';
import { securityRoles } from '../../src/codes/codes';

export type BilingualText = readonly [en: string, es: string];

/** The names of the changed fields, in English and Spanish. */
export const fieldNames = {
  firstName: ['First name', 'Nombre'],
  lastName: ['Last name', 'Apellido'],
  companyName: ['Company name', 'Nombre de la empresa'],
  taxId: ['Tax ID', 'Número fiscal'],
  birthDate: ['Birth date', 'Fecha de nacimiento'],
  address: ['Address', 'Dirección'],
  deliveryAddress: ['Delivery address', 'Dirección de entrega'],
  bankAccount: ['Bank account', 'Cuenta bancaria'],
  access: ['Access to', 'Acceso a'],
  role: ['Role', 'Función'],
  contact: ['Requested by', 'Solicitado por'],
  effectiveDate: ['Effective date', 'Válido desde'],
} as const satisfies Record<string, BilingualText>;
export type FieldName = keyof typeof fieldNames;

export const roleNames: Readonly<Record<string, BilingualText>> = {
  [securityRoles.superAdministrator]: ['Super administrator', 'Superadministrador'],
  [securityRoles.companyAdministrator]: ['Company administrator', 'Administrador de la empresa'],
  [securityRoles.hrAdministrator]: ['HR administrator', 'Administrador de recursos humanos'],
  [securityRoles.payrollAdministrator]: ['Payroll administrator', 'Administrador de nómina'],
};

const message = pairedRefusalTranslator({
  APPROVAL102: [
    'Only {0} can decide on this request.',
    'Solo {0} puede decidir sobre esta solicitud.',
  ],
  APPROVAL103: [
    'You can’t decide on your own request.',
    'No puede decidir sobre su propia solicitud.',
  ],
  APPROVAL111: [
    'Choose the changes that need approval.',
    'Elija los cambios que necesitan aprobación.',
  ],
  APPROVAL112: [
    'Choose someone at the company who can approve requests.',
    'Elija a alguien de la empresa que pueda aprobar.',
  ],
});
export const refuseWith = createRefuseWith(message);
