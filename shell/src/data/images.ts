import { recordOf } from '@vandrel/framework/answer-content';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { observable } from 'mobx';

export class UserImageGuidService {
  static readonly registeredName = 'UserImageGuidService';
  constructor(
    private readonly read = dataOperationFactory({
      callType: 'rest',
      method: 'GET',
      url: '/landing_remote/v1/user-image/:guid',
    }),
  ) {}

  /** Returns "error" if the user has no picture. */
  async getUserImageGuid(guid: string): Promise<string> {
    const { data } = await this.read({ guid });
    return `${recordOf(data, 'id') ?? 'error'}`;
  }
}

/** The picture ids by company account id. Companies without a picture are missing. */
export const companyImageIds = observable.map<string, string>();

export class CompanyImageGuidService {
  static readonly registeredName = 'CompanyImageGuidService';
  constructor(
    private readonly read = dataOperationFactory({
      callType: 'rest',
      method: 'GET',
      url: '/landing_remote/v1/company-images',
    }),
  ) {}

  async loadImageGuids(caids: readonly string[]): Promise<Record<string, string>> {
    if (caids.length === 0) return {};
    const { data } = await this.read({ caid: caids });
    return recordOf<Record<string, string>>(data) ?? {};
  }
}
