import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { type GlobalState, workingCompany } from '@vandrel/framework/global-state';
import { serviceBase } from '@vandrel/framework/page';

/** Something that the firm tells a user. */
export interface Communication {
  id: string;
  commContent: { title: string; description: string; firstVisibleDate: string };
  interactionState: { readDate?: string };
}

const communications = () => `${serviceBase('inappcommunication')}/inappcommunication-rem/user/communications`;

/** In the company and the role that the user is in. */
const placeOf = (company: string, state: GlobalState) => ({
  [company]: workingCompany(state)?.caid,
  mode: state.mode === 'employee' ? 'PERSONAL' : 'ADMIN',
  commTypes: ['UPDATE'],
});

/** What the firm has told the user. */
export class CommunicationService {
  static readonly registeredName = 'CommunicationService';
  constructor(
    private readonly search = dataOperationFactory<{ communications: Communication[] } | null>({
      callType: 'rest',
      method: 'GET',
      url: `${communications()}/search`,
      headers: { inv: 'TRUE' },
    }),
    private readonly change = dataOperationFactory({
      callType: 'rest',
      method: 'PATCH',
      url: communications(),
      headers: { 'Content-Type': 'application/json-patch+json' },
    }),
  ) {}

  /** The newest first. */
  async updates(state: GlobalState): Promise<Communication[]> {
    const { data } = await this.search({ ...placeOf('caid', state), sortBy: 'firstVisibleDate', withUserData: false });
    return data?.communications ?? [];
  }

  async markAllRead(state: GlobalState): Promise<void> {
    const document = [{ op: 'replace', path: '/interactionState/readDate', value: true }];
    await this.change({ ...placeOf('recipientCaid', state), priorToVisibleDate: new Date().toISOString() }, document);
  }
}
