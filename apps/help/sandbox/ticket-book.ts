import type { Company, User, World } from '@vandrel/sandbox/world';
import { omit, pick, range } from 'es-toolkit';
import type { NewTicket, Ticket, TicketDetails } from '../src/records/tickets';

type Note = TicketDetails['supportHistory'][number];
interface StoredTicket extends Omit<TicketDetails, 'files'> {
  requestId?: string;
  files: readonly File[];
  /**
   * The next answer of the support team, and when it is due. It appears when the ticket is read
   * after that moment.
   */
  nextAnswer?: { due: number; text: string };
}

const lengthOfDay = 86_400_000;
const timeToAnswer = 4000;
const supporter = 'Ines Rautio';

interface Sample extends Pick<Ticket, 'title' | 'type' | 'ticketStatus'> {
  ageInDays: number;
  additionalDetails: string;
  answers: readonly string[];
}
const samples: readonly Sample[] = [
  {
    title: 'Tax notice from the state',
    type: 'PAYROLL',
    ticketStatus: 'IN_PROGRESS',
    ageInDays: 2,
    additionalDetails:
      'The state says it didn’t receive last quarter’s payment. The notice is dated the 3rd.',
    answers: ['We’ve asked the agency to trace the payment. You don’t need to do anything.'],
  },
  {
    title: 'Our accountant can’t open reports',
    type: 'ACCESS',
    ticketStatus: 'ANSWERED',
    ageInDays: 9,
    additionalDetails: 'She can see payrolls, but no reports.',
    answers: [
      'Her access didn’t include reports. We’ve added them.',
      'Please have her sign in again, and tell us if something is still missing.',
    ],
  },
  {
    title: 'Two paychecks for one person',
    type: 'PAYROLL',
    ticketStatus: 'CLOSED',
    ageInDays: 47,
    additionalDetails: 'One of our employees was paid twice in the same payroll.',
    answers: ['We’ve voided the second check. The taxes will be corrected in the next payroll.'],
  },
  {
    title: 'A new bank account for payroll',
    type: 'PAYROLL',
    ticketStatus: 'ANSWERED',
    ageInDays: 5,
    additionalDetails: 'Starting next month, please debit payroll from our new account.',
    answers: [
      'Please enter the account in your company settings. We’ll verify it with a small deposit, which takes two days.',
    ],
  },
  {
    title: 'The supervisor of our second shop can’t approve time',
    type: 'ACCESS',
    ticketStatus: 'OPEN',
    ageInDays: 1,
    additionalDetails: 'He can see his team’s time cards, but the button is missing.',
    answers: [],
  },
];
const usualCount = 3;
const listFields = [
  'id',
  'ticketNumber',
  'title',
  'type',
  'ticketStatus',
  'createdDate',
  'createdBy',
  'associatedClient',
] as const;
/** Companies with many employees have many tickets. */
const countOf = ({ headcount }: Company) => (headcount > 100 ? 120 : usualCount);

export class TicketBook {
  private readonly storedTickets: StoredTicket[];

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    const creator = world.users.find(
      ({ kind, caids }) => kind === 'admin' && caids.includes(company.caid),
    );
    // Gives the tickets of each company different numbers.
    const companyNumber = Number(company.clientId);
    const hour = companyNumber % 24;
    this.storedTickets = range(countOf(company)).map((index) => {
      const { ageInDays, answers, ...sample } = samples[(companyNumber + index) % samples.length]!;
      // The samples are repeated for companies with many tickets, each time nine days older.
      const repetition = Math.floor(index / samples.length);
      const age = (ageInDays + repetition * 9 + hour / 24) * lengthOfDay;
      const created = world.now().getTime() - age;
      return {
        ...this.identity(index, created, creator),
        ...sample,
        employees: [],
        files: [],
        supportHistory: answers.map((text, answerIndex) =>
          this.note(text, created + (answerIndex + 1) * 0.4 * lengthOfDay),
        ),
      };
    });
  }

  get tickets(): Ticket[] {
    this.catchUp();
    return this.storedTickets.map((one) => pick(one, listFields));
  }

  details(id: string | undefined): TicketDetails | undefined {
    this.catchUp();
    const found = this.storedTickets.find((one) => one.id === id);
    return (
      found && {
        ...omit(found, ['requestId', 'nextAnswer']),
        files: found.files.map(({ name }, index) => ({ id: `${index}`, name })),
      }
    );
  }
  fileOf(id: string | undefined, fileId: string | undefined): File | undefined {
    return this.storedTickets.find((one) => one.id === id)?.files[Number(fileId)];
  }

  findRequest(requestId: string): Ticket | undefined {
    const id = this.storedTickets.find((one) => one.requestId === requestId)?.id;
    return this.tickets.find((one) => one.id === id);
  }

  add(newTicket: NewTicket, files: readonly File[], creator: User, answer: string): Ticket {
    const {
      requestId,
      type,
      title,
      additionalDetails,
      employees = [],
      year,
      deliveryMethod,
      address,
    } = newTicket;
    const identity = this.identity(this.storedTickets.length, this.world.now().getTime(), creator);
    this.storedTickets.unshift({
      ...identity,
      requestId,
      type,
      title: title.trim(),
      additionalDetails,
      employees,
      year,
      deliveryMethod,
      address,
      files,
      ticketStatus: 'OPEN',
      supportHistory: [],
      nextAnswer: { due: Date.now() + timeToAnswer, text: answer },
    });
    return this.tickets[0]!;
  }

  private catchUp(): void {
    for (const one of this.storedTickets) {
      if (!one.nextAnswer || one.nextAnswer.due > Date.now()) continue;
      one.supportHistory.push(this.note(one.nextAnswer.text, this.world.now().getTime()));
      one.ticketStatus = 'IN_PROGRESS';
      delete one.nextAnswer;
    }
  }

  private identity(index: number, created: number, creator: User | undefined) {
    const { caid, clientId, name } = this.company;
    return {
      id: `${caid}-${index}`,
      ticketNumber: `${clientId}-${1001 + index}`,
      createdDate: new Date(created).toISOString(),
      createdBy: creator ? `${creator.firstName} ${creator.lastName}` : supporter,
      associatedClient: { caid, name },
    };
  }

  private readonly note = (text: string, moment: number): Note => ({
    id: crypto.randomUUID(),
    date: new Date(moment).toISOString(),
    from: supporter,
    text,
  });
}
