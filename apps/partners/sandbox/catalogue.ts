import type { SandboxRequest } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import type { IntegratedApplication } from '../src/records/applications';
import { ConnectionStatus, PartnerType, SubStatus } from '../src/records/codes';
import type { PlanSelection, PlanType } from '../src/records/plans';

declare module '@vandrel/sandbox/world' {
  interface Books {
    'integrated applications': PartnerBook;
  }
}
export type AreaRequest = SandboxRequest<'integrated applications'>;

export interface PartnerApplication
  extends Omit<IntegratedApplication, 'photoId' | 'marketplaceUrl'> {
  name: string;
  hasPicture: boolean;
  /** The query of the partner's page on the sample site. */
  query?: string;
  /** The address that the partner entered, if it isn't the one on the sample site. */
  address?: string;
}

const { CONNECTED, NOT_CONNECTED, READY, PENDING, EXPIRED } = ConnectionStatus;
const { INT_PTNR, MARKETPLACE } = PartnerType;

type Row = [id: string, name: string, description?: string, more?: Partial<PartnerApplication>];
const rows: readonly Row[] = [
  [
    'tillpoint',
    'Tillpoint',
    'Sends tips and sales from your register to payroll.',
    { query: '?lang=en&mode=full#setup' },
  ],
  ['clockstone', 'Clockstone', 'Employees clock in at the door.', { isForTime: true }],
  ['ledgerleaf', 'Ledgerleaf', 'Adds each payroll to your books.'],
  ['vandrelpay', 'Vandrel Pay®', 'Pays employees on a card.'],
  ['bluebird', 'Bluebird Benefits', 'Health plans for small companies.', { type: MARKETPLACE }],
  ['harbor', 'Harbor Savings', 'Retirement plans.'],
  ['orchid', 'Orchid Forms', 'Forms that people fill out on their phones.', { type: MARKETPLACE }],
  // These partners have entered faulty data.
  [
    'copperpost',
    'Copperpost',
    'Sends checks and letters by mail.',
    { address: 'marketplace/copperpost' },
  ],
  ['quill', 'Quill & Ink', undefined, { address: '', hasPicture: false }],
  ['rosterrow', 'Roster Row', 'Schedules shifts and tracks hours.', { isForTime: true }],
  ['pennyjar', 'Penny Jar', 'Keeps receipts until they’re reimbursed.'],
  [
    'fernway',
    'Fernway Travel',
    'Books trips that follow your travel policy.',
    { type: MARKETPLACE, hasPicture: false },
  ],
];
const catalogue: readonly PartnerApplication[] = rows.map(([id, name, description, more]) => ({
  id,
  name,
  description,
  type: INT_PTNR,
  hasPicture: true,
  ...more,
}));

type Connection = Pick<
  IntegratedApplication,
  'connectionStatus' | 'connectionSubstatus' | 'createdByUser'
>;

const goods = 'Bread Cheese Coffee Flower Fruit Fuel Grain Ice Meat Wine'.split(' ');
const kinds = 'Orders Invoices Deliveries Prices Returns Stock'.split(' ');
/** Sixty applications, to try long lists. */
const larkspurApplications: readonly PartnerApplication[] = goods.flatMap((one) =>
  kinds.map((kind) => ({
    id: `${one}-${kind}`.toLowerCase(),
    name: `${one} ${kind}`,
    type: MARKETPLACE,
    hasPicture: false,
  })),
);

const firstConnections: Readonly<Record<string, Readonly<Record<string, Connection>>>> = {
  A10071: {
    tillpoint: { connectionStatus: PENDING, createdByUser: 'Cole Bennett' },
    clockstone: {
      connectionStatus: CONNECTED,
      connectionSubstatus: SubStatus.TAA_SETUP_NEEDED,
      createdByUser: 'Nora Okafor',
    },
    ledgerleaf: { connectionStatus: CONNECTED, createdByUser: 'Nora Okafor' },
    vandrelpay: { connectionStatus: CONNECTED, createdByUser: 'Nora Okafor' },
    bluebird: { connectionStatus: EXPIRED, createdByUser: 'Cole Bennett' },
    harbor: { connectionStatus: READY },
    orchid: { connectionStatus: NOT_CONNECTED, createdByUser: 'Cole Bennett' },
    copperpost: { connectionStatus: CONNECTED, createdByUser: 'Nora Okafor' },
    // A status that the page doesn't know.
    quill: { connectionStatus: 'SUSPENDED' },
  },
  // This company has no application that needs an action.
  A10150: {
    ledgerleaf: { connectionStatus: CONNECTED, createdByUser: 'Ruth Amsel' },
    clockstone: { connectionStatus: CONNECTED, createdByUser: 'Ruth Amsel' },
  },
  A10120: Object.fromEntries(
    larkspurApplications.map(({ id }, index) => [
      id,
      { connectionStatus: index % 6 === 4 ? PENDING : CONNECTED, createdByUser: 'Ruth Amsel' },
    ]),
  ),
};

export class PartnerBook {
  private readonly offered: readonly PartnerApplication[];
  private readonly connections: Map<string, Connection>;
  readonly plans = new Map<PlanType, PlanSelection>([
    ['MEDICAL', { selected: ['M1'], isWaived: false }],
  ]);

  constructor({ caid }: Company) {
    this.offered = caid === 'A10120' ? [...catalogue, ...larkspurApplications] : catalogue;
    this.connections = new Map(Object.entries(firstConnections[caid] ?? {}));
  }

  get linked(): PartnerApplication[] {
    return this.offered
      .filter(({ id }) => this.connections.has(id))
      .map((one) => ({ ...one, ...this.connections.get(one.id) }));
  }
  get promotable(): PartnerApplication[] {
    return this.offered
      .filter(({ id }) => !this.connections.has(id))
      .map((one) => ({ ...one, connectionStatus: NOT_CONNECTED }));
  }
  find(id: string | undefined): PartnerApplication | undefined {
    return [...this.linked, ...this.promotable].find((one) => one.id === id);
  }

  /** Takes the next step towards a connected application, as `nextSteps` lists them. */
  takeNextStep(application: PartnerApplication, { firstName, lastName }: User): void {
    const { id, createdByUser, connectionStatus, isForTime } = application;
    if (connectionStatus === NOT_CONNECTED) {
      this.connections.set(id, {
        connectionStatus: PENDING,
        createdByUser: `${firstName} ${lastName}`,
      });
    } else {
      // A connected time clock still needs the setup for time and attendance.
      const isTimeOpen = connectionStatus === PENDING && isForTime;
      this.connections.set(id, {
        connectionStatus: CONNECTED,
        createdByUser,
        ...(isTimeOpen && { connectionSubstatus: SubStatus.TAA_SETUP_NEEDED }),
      });
    }
  }
}

/** The buttons on the partner's page, by the status of the connection. */
const nextSteps: Readonly<Record<string, string>> = {
  [NOT_CONNECTED]: 'Connect',
  [PENDING]: 'Finish setup',
  [EXPIRED]: 'Connect again',
  [SubStatus.TAA_SETUP_NEEDED]: 'Set up time and attendance',
};
export const nextStep = ({
  connectionStatus,
  connectionSubstatus,
}: PartnerApplication): string | undefined =>
  nextSteps[connectionSubstatus ?? connectionStatus ?? ''];

/**
 * Returns what a user may do with integrated applications. The service sends the applications even
 * to users who may not see them. Only the page hides them.
 */
export function rightsOf({ kind, username }: User) {
  const canConnect = kind === 'admin' && username !== 'cbennett';
  return {
    visible: ['admin', 'advisor', 'staff'].includes(kind),
    enabled: canConnect,
    enableFull: canConnect,
  };
}
