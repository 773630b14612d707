import { recordOf } from '../answer-content/answer-content';
import { dataOperationFactory } from '../data-operations/data-operations';
import { DataError } from '../errors/errors';

export class AuthService {
  static readonly registeredName = 'AuthService';
  constructor(
    private readonly read = dataOperationFactory({
      callType: 'rest',
      method: 'GET',
      url: '/landing_remote/token',
    }),
  ) {}

  async getUserAccessToken(): Promise<string> {
    const token = recordOf<string>((await this.read()).data, 'token');
    if (!token) throw new DataError('The service has given no access token.');
    return token;
  }
}
