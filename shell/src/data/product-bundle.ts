import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { recordOf } from '@vandrel/framework/answer-content';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { serviceBase } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';

interface CachedBundle {
  useCache: boolean;
  dateCreated?: string;
  clientProductBundleKey?: string;
}

/** Reports the payroll bundle of a client to analytics. It is loaded once a day. */
export class ClientProductBundleService {
  static readonly registeredName = 'ClientProductBundleService';
  private readonly loads = latestCallGuard();

  constructor(
    private readonly read = dataOperationFactory({
      callType: 'rest',
      method: 'GET',
      url: `${serviceBase('tovlik.landingaux.remote.url')}/landingaux-rem/client/:clientId/product/bundle`,
      headers: { accept: 'application/json' },
      retryCount: 2,
    }),
    private readonly storage = inject(LocalStorage),
  ) {}

  /** Resolves when the dimension is set. It never rejects. */
  async getClientProductBundle(clientId: string): Promise<void> {
    const bundle = await this.loads.take(this.findBundle(clientId));
    if (bundle !== OVERTAKEN) Tracker.static.setDimension('Bundle', bundle);
  }

  private async findBundle(clientId: string): Promise<string | undefined> {
    const key = `${clientId}-product-bundle`;
    const dateCreated = new Date().toLocaleDateString();
    const cached = this.storage.get<CachedBundle>(key);
    if (cached?.useCache && cached.dateCreated === dateCreated)
      return cached.clientProductBundleKey;
    try {
      const { data } = await this.read({ clientId });
      const clientProductBundleKey =
        recordOf<string>(data, 'payrollBundleType') ?? 'No Payroll Bundle';
      this.storage.set(key, {
        useCache: true,
        dateCreated,
        clientProductBundleKey,
      } satisfies CachedBundle);
      return clientProductBundleKey;
    } catch {
      if (!cached) this.storage.set(key, { useCache: false } satisfies CachedBundle);
      return 'None';
    }
  }
}
