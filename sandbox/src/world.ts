import { type Application, applications } from './applications';
import { type Person, people } from './people';

export interface Company {
  caid: string;
  clientId: string;
  displayId: string;
  name: string;
  ceid: string;
  configurations: string[];
  products: string[];
  people: Person[];
}

export interface User {
  username: string;
  password: string;
  guid: string;
  firstName: string;
  middleInitial?: string;
  lastName: string;
  email: string;
  kind: 'admin' | 'employee' | 'staff' | 'advisor' | 'newcomer';
  /** Of the companies that the user works for or in. */
  caids: string[];
  /** The sign-in before the present one, in seconds; 0 for never. */
  lastLogin: number;
  signedInAt: number;
  locked: boolean;
  failedAttempts: number;
  preferences: Record<string, unknown>;
}

export interface Session {
  user: User;
  startedAt: number;
}

export const samplePassword = 'sandbox';

/** Everything that the sample services know. What one service writes, the others read. */
export class World {
  readonly companies: Company[] = [
    {
      caid: 'A10071',
      clientId: '10071',
      displayId: '0071 4482',
      name: 'Juniper & Finch Bakery',
      ceid: 'E0071',
      configurations: ['PAYROLL', 'TIME'],
      products: ['PAYROLL', 'TIME', 'HR', 'HRPP'],
      people: people(24),
    },
    {
      caid: 'A10088',
      clientId: '10088',
      displayId: '0088 1720',
      name: 'Finch Street Catering',
      ceid: 'E0088',
      configurations: ['PAYROLL'],
      products: ['PAYROLL'],
      people: people(6, 24),
    },
  ];
  /** Where the firm's own staff work from. */
  readonly firm: Company = {
    caid: 'A00001',
    clientId: '1',
    displayId: 'INTERNAL',
    name: 'Client services',
    ceid: 'E0001',
    configurations: [],
    products: [],
    people: [],
  };
  readonly applications: Application[] = applications();
  readonly users: User[] = [
    user('admin', 'Nora', 'Okafor', ['A10071', 'A10088']),
    user('employee', 'Marisol', 'Alvarez', ['A10071']),
    user('staff', 'Theo', 'Lindgren', ['A00001']),
    user('advisor', 'Priya', 'Raman', ['A10071', 'A10088']),
    user('newcomer', 'Jonas', 'Weiss', []),
    { ...user('employee', 'Cole', 'Bennett', ['A10071']), username: 'locked', locked: true },
  ];
  readonly sessions = new Map<string, Session>();
  private readonly parts = new Map<string, unknown>();

  /** A service's own part of the world, made when it is first used. */
  part<T>(name: string, make: () => T): T {
    if (!this.parts.has(name)) this.parts.set(name, make());
    return this.parts.get(name) as T;
  }

  company(caid: string): Company | undefined {
    return [...this.companies, this.firm].find((company) => company.caid === caid || company.clientId === caid);
  }

  applicationsOf(user: User): Application[] {
    return this.applications.filter((app) => app.for.includes(user.kind));
  }
}

/** The firm's own staff help every company. */
export const worksFor = ({ kind, caids }: User, caid: string) => kind === 'staff' || caids.includes(caid);

function user(kind: User['kind'], firstName: string, lastName: string, caids: string[]): User {
  return {
    username: kind,
    password: samplePassword,
    guid: `guid-${kind}-${lastName.toLowerCase()}`,
    firstName,
    lastName,
    email: `${firstName}.${lastName}@example.com`.toLowerCase(),
    kind,
    caids,
    lastLogin: 0,
    signedInAt: 0,
    locked: false,
    failedAttempts: 0,
    preferences: {},
  };
}
