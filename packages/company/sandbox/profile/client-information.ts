import { onlyIf, type Routes, refuse } from '@vandrel/sandbox/area';
import type { ClientInformation, ClientInformationChange } from '../../src/profile/records';
import { type AreaRequest, forEditors } from '../requests';

const staffOnly = onlyIf(({ user }: AreaRequest) => user.kind === 'staff');
const changeable: readonly (keyof ClientInformationChange)[] = [
  ...([
    'clientType',
    'revenueLocationNumber',
    'branchLocation',
    'payCluster',
    'serviceModelType',
  ] as const),
  ...(['classificationType', 'customerSupportLevel'] as const),
];

/**
 * Returns the firm's internal information about a client. Some clients have less of it than others.
 */
export function firstInformation({
  caid,
  clientId,
  displayId,
  branch,
  products,
}: AreaRequest['company']): ClientInformation {
  const at = Number(clientId);
  return {
    ...(products.length > 0 && {
      clientType: products.includes('PEO') ? 'PEO' : 'Payroll',
      payrollNumber: displayId.replace(' ', '-'),
    }),
    businessIds: [
      { name: 'Account', value: caid },
      { name: 'Client', value: clientId },
    ],
    ...(at % 3 !== 0 && { revenueLocationNumber: `${4000 + (at % 89)}`, payCluster: `C${at % 7}` }),
    branchLocation: branch,
    serviceModelType: 'CORE',
    ...(at % 2 === 1 && { classificationType: 'Standard', customerSupportLevel: 'Dedicated' }),
    isReloaded: at % 5 === 1,
    ...(at % 5 === 1 && {
      migratedFrom: 'Branch system',
      reloadPredecessors: [1, 2, 3, 4, 5].map((one) => `${displayId.slice(0, 4)} ${1100 + one}`),
    }),
  };
}

export const clientInformationRoutes: Routes<'company'> = {
  'GET /company-rem/:caid/clientinformation': staffOnly(({ book }) => ({
    content: book.clientInformation,
  })),
  'PATCH /company-rem/:caid/clientinformation': forEditors(
    'profile',
    staffOnly(({ book, body }) => {
      const strange = Object.keys(body ?? {}).filter(
        (name) => !changeable.includes(name as keyof ClientInformationChange),
      );
      if (strange.length > 0)
        return refuse(
          400,
          [],
          `There is no ${strange.join(', ')} to change, only ${changeable.join(', ')}.`,
        );
      return { content: Object.assign(book.clientInformation, body) };
    }),
  ),
};
