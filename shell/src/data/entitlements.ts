import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { serviceBase } from '@vandrel/framework/page';

export const getEntitlements = () =>
  dataOperationFactory({
    callType: 'remote',
    baseUrl: `${serviceBase('tovlik.landing.remote.url')}/landing_remote/do/json/`,
    destination: 'applicationRemote',
    operation: 'getEntitlements',
    retryCount: 2,
    objectMapperOpts: { skipDecode: true },
  })();
