import { withoutNulls } from '@vandrel/framework/answers';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { type GlobalState, workingCompany } from '@vandrel/framework/global-state';
import { serviceBase } from '@vandrel/framework/page';

/** Something that the firm tells a user. */
export interface Communication {
  id?: string;
  commContent?: { title?: string; description?: string; firstVisibleDate?: string };
  interactionState?: { readDate?: string };
}
interface Found {
  communications?: Communication[];
}

const address = () => `${serviceBase('inappcommunication')}/inappcommunication-rem/user/communications`;

/** What is meant for the user, in the role that they are in. */
const audience = ({ mode }: GlobalState) => ({ mode: mode === 'employee' ? 'PERSONAL' : 'ADMIN', commTypes: ['UPDATE'] });

/** What the firm has told the user. */
export class CommunicationService {
  static readonly registeredName = 'CommunicationService';
  constructor(
    private readonly search = dataOperationFactory<Found | null>({
      callType: 'rest',
      method: 'GET',
      url: `${address()}/search`,
      headers: { inv: 'TRUE' },
    }),
    private readonly change = dataOperationFactory({
      callType: 'rest',
      method: 'PATCH',
      url: address(),
      headers: { 'Content-Type': 'application/json-patch+json' },
    }),
  ) {}

  /** The newest first. */
  async updates(state: GlobalState): Promise<Communication[]> {
    const { caid } = workingCompany(state) ?? {};
    const { data } = await this.search({ caid, ...audience(state), sortBy: 'firstVisibleDate', withUserData: false });
    return (withoutNulls(data) as Found | null)?.communications ?? [];
  }

  async markAllRead(state: GlobalState): Promise<void> {
    const document = [{ op: 'replace', path: '/interactionState/readDate', value: true }];
    const recipientCaid = workingCompany(state)?.caid;
    await this.change({ recipientCaid, ...audience(state), priorToVisibleDate: new Date().toISOString() }, document);
  }
}
