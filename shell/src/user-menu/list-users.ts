import { recordOf } from '@vandrel/framework/answer-content';
import { BaseDTO, contract } from '@vandrel/framework/contracts';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { serviceBase } from '@vandrel/framework/page';
import { ClientInfoId } from '../client-access/client-access-remote';

export interface CompanyUser {
  userLoginName: string;
  userFirstName?: string;
  userLastName?: string;
}
export interface RunningProcess {
  userFirstName?: string;
  processName?: string;
}
export interface UsersList {
  users: readonly CompanyUser[];
  runningProcesses: readonly RunningProcess[];
  /** True if staff are also working for the company. */
  vandrelUsers: boolean;
}

const UsersListRequest = contract(
  'com.vandrel.qel.common.client.access.dto.UsersListRequest',
  BaseDTO,
  ['QELCaid'],
);

export class ListUsersDataService {
  static readonly registeredName = 'ListUsersDataService';

  constructor(
    private readonly listUsers = dataOperationFactory({
      callType: 'remote',
      baseUrl: `${serviceBase('tovlik.landing.remote.url')}/landing_remote/do/json/`,
      destination: 'clientAccessRemote',
      operation: 'listUsers',
      generateOperationParams: (_params, client: string) =>
        Object.assign(new UsersListRequest(), {
          QELCaid: Object.assign(new ClientInfoId(), { client }),
        }),
    }),
  ) {}

  async getList(displayId: string): Promise<UsersList> {
    const { data } = await this.listUsers({}, displayId);
    const {
      users = [],
      runningProcesses = [],
      vandrelUsers,
    } = recordOf<Partial<UsersList>>(data) ?? {};
    return { users, runningProcesses, vandrelUsers: vandrelUsers === true };
  }
}
