import { dataOperationFactory } from '../data-operations/data-operations';

/** The signed-in user's access token, for services that want one. */
export class AuthService {
  static readonly registeredName = 'AuthService';
  constructor(
    private readonly read = dataOperationFactory<{ token: string }>({ callType: 'rest', method: 'GET', url: '/landing_remote/token' }),
  ) {}

  async getUserAccessToken(): Promise<string> {
    const { data } = await this.read();
    return data.token;
  }
}
